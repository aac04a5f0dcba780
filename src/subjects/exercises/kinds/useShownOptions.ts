import { useChineseWriting } from "../../../controls/index.ts";
import { hereAsked } from "../engine/answerMeanings.ts";
import { optionKind } from "../engine/answerOptions.ts";
import type { Exercise } from "../engine/trainingSession.ts";

/**
 * As the learner reads them. 头发 is 頭髮, though 发 alone would be 發: the characters of the word look as they do in
 * it.
 */
export function useShownOptions({ type, word, choice }: Exercise): readonly string[] {
  const { traditionalOf, toPreferredScript, writtenHere } = useChineseWriting();
  const { options = [], correct = [] } = choice ?? {};
  const kind = optionKind(type);
  if (!traditionalOf || kind === "pinyin" || kind === "english") return options;
  const written = writtenHere(hereAsked(word));
  const characters = Array.from(written);
  return options.map((option, index) => {
    if (option === word.word) return written;
    const inWord = correct.indexOf(index);
    const isItself = option === Array.from(word.word)[inWord];
    return (isItself && characters[inWord]) || toPreferredScript(option);
  });
}
