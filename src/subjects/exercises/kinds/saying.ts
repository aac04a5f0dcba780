import type { Learner } from "../../../learner/learner.ts";
import { wordSounds } from "../../../learner/sound/wordSounds.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { hereAsked } from "../engine/answerMeanings.ts";

const pinyinOf = (word: WordDetails) => hereAsked(word).pinyin;

export const sayWord = (learner: Learner, word: WordDetails, pinyin = pinyinOf(word)) =>
  learner.use(wordSounds).play(word.word, pinyin);

/** Fetches words one after the other, so that those wanted first aren't held up. */
export async function fetchSounds(learner: Learner, words: readonly WordDetails[], readAs = pinyinOf) {
  for (const word of words) await learner.use(wordSounds).prepare(word.word, readAs(word));
}
