import { lastSegment } from "../../cloud/documents.ts";
import { withoutMarks } from "../../content/chineseText.ts";
import { typeOfTextId } from "../../content/textProgress.ts";
import { learningTextFromDocument, type DialogueLine } from "../../content/texts.ts";
import { cutIntoWords, judgeByWordOrder, orderOf } from "../../content/wordOrder.ts";
import type { Documents } from "../documents/index.ts";
import type { CloudFunction } from "./index.ts";
import { traditionalWith } from "./traditional.ts";

/** Sentences to put in order are short; more words would only keep the server busy. */
const LONGEST = 200;

/** Judges a translation that the learner put in order: the known orders first, then the rules of word order. */
export const judgeWordOrder: CloudFunction<"judgeWordOrder"> = (
  argument,
  { person, documents, dictionary },
) => {
  const [answer = "", id = "", , isSimplified = true] = Array.isArray(argument) ? argument : [];
  if (typeof answer !== "string" || typeof id !== "string") return ["", "", false, false];
  const unsure = [answer, id, false, false] as const;
  const line = answer.length <= LONGEST ? lineOf(documents, person.uid, id) : undefined;
  if (!line) return unsure;

  const inScript = isSimplified === false ? traditionalWith(dictionary()) : (word: string) => word;
  const known = orderOf(line.tSimplified, inScript);
  const plain = withoutMarks(answer);
  const others = (line.simplifiedAlt ?? []).map((other) => withoutMarks(inScript(other)));
  if (plain === known.words.join("") || others.includes(plain)) return [answer, id, true, true];
  const words = cutIntoWords(plain, known.words);
  const judgement = words ? judgeByWordOrder(known, words) : "unsure";
  return judgement === "unsure" ? unsure : [answer, id, judgement === "right", true];
};

/** A line of a lesson, whose id begins with that of the lesson, or of a text that the person may read. */
function lineOf(
  documents: Pick<Documents, "read" | "find">,
  uid: string,
  id: string,
): DialogueLine | undefined {
  const [, lesson] = /^(\d+)_/.exec(id) ?? [];
  const found = lesson
    ? [{ path: `cn_articles_lessons/${lesson}`, data: documents.read(`cn_articles_lessons/${lesson}`) }]
    : [
        ...documents.find({ collection: "cn_articles_private", where: [["creator", "==", uid]] }),
        ...documents.find({ collection: "cn_articles_private", where: [["users", "has", uid]] }),
      ];
  for (const { path, data } of found) {
    const textId = lastSegment(path);
    const text = learningTextFromDocument(textId, typeOfTextId(textId), data, () => {});
    const line = text?.sentences.find((one) => one.id === id);
    if (line) return line;
  }
  return undefined;
}
