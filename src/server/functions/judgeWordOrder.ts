import { isPunctuation, withoutMarks } from "../../rules/chinese/chineseText.ts";
import { cutIntoWords, judgeByWordOrder } from "../../rules/chinese/wordOrder.ts";
import { kindsIn } from "../../rules/dictionary/index.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import { learningTextFromDocument, type DialogueLine } from "../../rules/texts/texts.ts";
import { Rights } from "../rights/rights.ts";
import type { CloudFunction, FunctionContext } from "../functionContext.ts";
import { traditionalWith } from "./traditionalWith.ts";

/** Sentences to put in order are short; more words would only keep the server busy. */
const LONGEST = 200;

/** Judges a translation that the learner put in order, by the rules that the phone has too. */
export const judgeWordOrder: CloudFunction<"judgeWordOrder"> = (argument, context) => {
  const { answer, sentenceId: id, isSimplified } = argument;
  const unsure = [answer, "", false, false] as const;
  const line = answer.length <= LONGEST ? lineOf(context, id) : undefined;
  if (!line || line.tSimplified.length > LONGEST) return unsure;

  const inScript = isSimplified ? undefined : traditionalWith(context.dictionary());
  const words = line.tSimplified.filter((word) => !isPunctuation(word)).map(withoutMarks);
  const order = cutIntoWords(withoutMarks(answer), words, inScript);
  if (!order) return unsure;
  const kindOf = kindsIn(context.wordBook().find);
  const { judgement, explanation } = judgeByWordOrder(line, order, kindOf, inScript);
  return [answer, explanation, judgement === "right", judgement !== "unsure"];
};

/** A line of a text that the person may read. Its id begins with that of the text. */
function lineOf({ documents, person }: FunctionContext, id: string): DialogueLine | undefined {
  const [, textId] = /^([^_/]+)_/.exec(id) ?? [];
  if (textId === undefined) return undefined;
  const type = typeOfTextId(textId);
  const path = `cn_articles_${type === "lesson" ? "lessons" : "private"}/${textId}`;
  const data = documents.read(path);
  if (!new Rights(person).canRead(path, data)) return undefined;
  return learningTextFromDocument(textId, type, data)?.sentences.find((line) => line.id === id);
}
