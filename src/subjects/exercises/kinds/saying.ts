import type { Learner } from "../../../learner/learner.ts";
import { phoneVoice } from "../../../learner/sound/phoneVoice.ts";
import { lineSoundPath, soundFiles } from "../../../learner/sound/soundFiles.ts";
import { wordSounds } from "../../../learner/sound/wordSounds.ts";
import type { DialogueLine } from "../../../rules/texts/texts.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { hereAsked } from "../engine/answerMeanings.ts";
import type { TextIndex } from "../engine/textIndex.ts";

const pinyinOf = (word: WordDetails) => hereAsked(word).pinyin;

export const sayWord = (learner: Learner, word: WordDetails, pinyin = pinyinOf(word)) =>
  learner.use(wordSounds).play(word.word, pinyin);

/** Fetches words one after the other, so that those wanted first aren't held up. */
export async function fetchSounds(learner: Learner, words: readonly WordDetails[], readAs = pinyinOf) {
  for (const word of words) await learner.use(wordSounds).prepare(word.word, readAs(word));
}

/** The sentences that these words may be asked in. Whether one can be heard is known at once, also in a tunnel. */
export function sentencesToHear(
  learner: Learner,
  words: readonly WordDetails[],
  text: TextIndex | undefined,
) {
  const files = learner.use(soundFiles);
  const ids = new Set(words.flatMap(({ word }) => [...(text?.linesByWord.get(word) ?? [])]));
  const onPhone = new Set<string>();
  const note = async (id: string, sound: Promise<unknown>) => {
    if (await sound) onPhone.add(id);
  };
  for (const id of ids) void note(id, files.onPhone(lineSoundPath(id)));
  return {
    canHear: ({ id }: Pick<DialogueLine, "id">) =>
      learner.cloud.online || onPhone.has(id) || phoneVoice.isReliable,
    async fetch() {
      for (const id of ids) if (!onPhone.has(id)) await note(id, files.load(lineSoundPath(id)));
    },
  };
}
