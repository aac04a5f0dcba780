import { SoundButton, showNotice } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { wordSounds } from "../../data/sound/wordSounds.ts";

/** Says a word. */
export function WordSound({ word, pinyin }: { word: string; pinyin: string }) {
  const learner = useLearner();
  const play = async () => {
    const ending = await learner.use(wordSounds).play(word, pinyin);
    if (ending !== "missing") return;
    showNotice("This word can't be heard right now.");
    // Editors want to know which words nobody can hear; in a tunnel it is only the connection.
    if (navigator.onLine) {
      learner.surroundings.reportError("word sound", new Error(`No sound for ${word}, ${pinyin}`));
    }
  };
  return <SoundButton play={play} label={`Listen to ${word}`} />;
}
