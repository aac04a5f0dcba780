import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import {
  dialogueLine,
  type DialogueLine,
  lessonText,
  privateText,
  storedLine,
} from "../../rules/texts/texts.ts";
import type { CloudFunction, FunctionContext } from "../functionContext.ts";
import { Rights } from "../rights/rights.ts";

/** In characters. Sentences to put in order are short; longer ones would only keep the server busy. */
const LONGEST = 200;
const MOST_ORDERS = 20;

/** Judges a translation that the learner put in order. */
export const judgeWordOrder: CloudFunction<"judgeWordOrder"> = async (argument, context) => {
  const { answer, sentenceId, isSimplified } = argument;
  const line = lineOf(context, sentenceId);
  if (!line || line.tSimplified.join("").length > LONGEST) return [answer, "", false, false];
  const orders = line.simplifiedAlt?.filter((other) => other.length <= LONGEST).slice(0, MOST_ORDERS);
  return context.workshop.judgeOrder({ line: { ...line, simplifiedAlt: orders }, answer, isSimplified });
};

/** A line of a text that the person may read. Its id begins with that of the text. */
function lineOf({ documents, person }: FunctionContext, id: string): DialogueLine | undefined {
  const [, textId] = /^([^_/]+)_/.exec(id) ?? [];
  if (textId === undefined) return undefined;
  const path = (typeOfTextId(textId) === "lesson" ? lessonText : privateText).at(textId);
  const data = documents.read(path);
  if (!new Rights(person).canRead(path, data)) return undefined;
  const line = storedLine(textId, data, id);
  return line && dialogueLine.fromCloud(line);
}
