import { withoutMarks } from "../../rules/chinese/chineseText.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import { learningTextFromDocument, type DialogueLine } from "../../rules/texts/texts.ts";
import { cutIntoWords, judgeByWordOrder, orderOf } from "../../rules/chinese/wordOrder.ts";
import { Rights } from "../rights/rights.ts";
import type { CloudFunction, FunctionContext } from "../functionContext.ts";
import { traditionalWith } from "./traditionalWith.ts";

/** Sentences to put in order are short; more words would only keep the server busy. */
const LONGEST = 200;

/** Judges a translation that the learner put in order: the known orders first, then the rules of word order. */
export const judgeWordOrder: CloudFunction<"judgeWordOrder"> = (argument, context) => {
  const { answer, sentenceId: id, isSimplified } = argument;
  const unsure = [answer, id, false, false] as const;
  const line = answer.length <= LONGEST ? lineOf(context, id) : undefined;
  if (!line || line.tSimplified.length > LONGEST) return unsure;

  const inScript = isSimplified ? (word: string) => word : traditionalWith(context.dictionary());
  const order = orderOf(line.tSimplified, inScript);
  const plain = withoutMarks(answer);
  const others = (line.simplifiedAlt ?? []).map((other) => withoutMarks(inScript(other)));
  if (plain === order.words.join("") || others.includes(plain)) return [answer, id, true, true];
  const words = cutIntoWords(plain, order.words);
  const judgement = words ? judgeByWordOrder(order, words) : "unsure";
  return judgement === "unsure" ? unsure : [answer, id, judgement === "right", true];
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
