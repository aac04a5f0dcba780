/*
 * Judges a learner's answer by rules, either words put in order or a sentence of their own. Both
 * judges compare in simplified characters, or with a converter to traditional, and pack the result
 * into a positional reply. An undecided answer is marked as such and not as wrong.
 */
import type { Argument, Reply } from "../../cloud/functions.ts";
import { isPunctuation, withoutMarks } from "../../rules/chinese/chineseText.ts";
import { judgeOwnSentence } from "../../rules/chinese/ownSentences.ts";
import { cutIntoWords, judgeByWordOrder } from "../../rules/chinese/wordOrder.ts";
import { kindsIn, piecesOf } from "../../rules/dictionary/index.ts";
import type { DialogueLine } from "../../rules/texts/texts.ts";
import type { Language } from "./describeLine.ts";
import { traditionalWith } from "./traditionalWith.ts";

export interface Ordered {
  readonly line: DialogueLine;
  readonly answer: string;
  readonly isSimplified: boolean;
}

/** By the rules that the phone has too. */
export function judgeOrder(
  { line, answer, isSimplified }: Ordered,
  { dictionary, book }: Language,
): Reply<"judgeWordOrder"> {
  const inScript = isSimplified ? undefined : traditionalWith(dictionary);
  const words = line.tSimplified.filter((word) => !isPunctuation(word)).map(withoutMarks);
  const order = cutIntoWords(withoutMarks(answer), words, inScript);
  // An answer that can't be cut into the line's words stays undecided: the last false says so, as
  // for "unsure" below.
  if (!order) return [answer, "", false, false];
  const { judgement, explanation } = judgeByWordOrder(line, order, kindsIn(book.find), inScript);
  return [answer, explanation, judgement === "right", judgement !== "unsure"];
}

/** By rules, as far as they need no more than the one model. */
export function judgeSentence(
  { answer, isSimplified, model }: Argument<"judgeSentence">,
  { dictionary, book, simplify }: Language,
): Reply<"judgeSentence"> {
  const inSimplified = isSimplified ? (text: string) => text : simplify;
  const lines = [{ tSimplified: piecesOf(dictionary, inSimplified(model)), tPinyin: [] }];
  // Only pieces of the answer itself count as words in `isWord` below, not those of the model.
  const own = new Set(piecesOf(dictionary, inSimplified(answer)));
  const vocabulary = {
    kindOf: kindsIn(book.find),
    isWord: (word: string) => own.has(word),
    measuresOf: (thing: string) => dictionary.measuresOf(thing),
  };
  const judged = judgeOwnSentence(inSimplified(answer), lines, vocabulary);
  const inScript = isSimplified ? (text: string) => text : traditionalWith(dictionary);
  const isWrong = judged.judgement === "wrong";
  // Here the decided flag comes first and the right flag second, the reverse of `judgeOrder`:
  // "wrong" gives true, false. Only Han runs of the explanation are converted, so its other text
  // stays.
  return [
    judged.judgement !== "unsure",
    judged.judgement === "right",
    isWrong ? inScript(judged.correction) : answer,
    judged.explanation.replace(/\p{Script=Han}+/gu, inScript),
  ];
}
