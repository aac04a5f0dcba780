import { CloudError } from "../../cloud/errors.ts";
import { isPunctuation, withoutMarks } from "../../rules/chinese/chineseText.ts";
import { cutIntoWords } from "../../rules/chinese/wordOrder.ts";
import { userSettings } from "../../rules/people/settings.ts";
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

/** In characters. Sentences to put in order are short, and so is what they mean. */
const LONGEST = 200;
const LONGEST_MEANING = 1000;

/** Judges a translation that the learner put in order. */
export const judgeWordOrder: CloudFunction<"judgeWordOrder"> = async ({ answer, sentenceId }, context) => {
  const { judge, documents, person } = context;
  const line = judge && lineOf(context, sentenceId);
  const example = line?.tSimplified.join("") ?? "";
  const words = (line?.tSimplified ?? []).filter((word) => !isPunctuation(word)).map(withoutMarks);
  const isOrder = example.length <= LONGEST && cutIntoWords(withoutMarks(answer), words) !== undefined;
  const judged =
    line && isOrder
      ? await judge({
          sentence: answer,
          words,
          example,
          level: userSettings.in(documents, person.uid).hsk,
          meaning: line.translation.slice(0, LONGEST_MEANING),
        })
      : undefined;
  // No answer that it isn't judged: the app before this one asks here first, and goes by its own rules only after a failure.
  if (!judged) throw new CloudError("deadline-exceeded", "Nobody can tell.");
  return [answer, judged.explanation, judged.isCorrect, true];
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
