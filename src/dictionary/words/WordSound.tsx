import { SoundButton, showNotice } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { wordSounds } from "../../data/sound/wordSounds.ts";

/** Says a word. */
export function WordSound({ word, pinyin }: { word: string; pinyin: string }) {
  const learner = useLearner();
  const play = async () => {
    const ending = await learner.use(wordSounds).play(word, pinyin);
    if (ending === "missing") showNotice("This word can't be heard right now.");
  };
  return <SoundButton play={play} label={`Listen to ${word}`} />;
}
