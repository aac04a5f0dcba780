import { useEffect, useRef } from "react";
import { SoundButton, showNotice, useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { wordSounds } from "../../../learner/sound/wordSounds.ts";
import type { SpokenWord, WordHere } from "../../../rules/words/wordHere.ts";

/** Says a word, and tells when it can't be heard. What leaves the screen is silent. `asRead`: in its very tones, or not at all. */
export function useWordSound({ word, pinyin }: SpokenWord, asRead = false): () => Promise<void> {
  const learner = useLearner();
  const sounds = learner.use(wordSounds);
  const isPlaying = useRef(false);
  useEffect(
    () => () => {
      if (isPlaying.current) sounds.stop();
    },
    [sounds],
  );
  return async () => {
    isPlaying.current = true;
    const ending = await sounds.play(word, pinyin, { asRead });
    isPlaying.current = false;
    if (ending !== "missing") return;
    const isMissing = sounds.isMissing(word, pinyin);
    const comesLater = asRead && !isMissing;
    showNotice(comesLater ? "The sounds come with the connection." : "This word can't be heard right now.");
    // Editors want to know which words nobody can hear.
    if (isMissing) {
      learner.surroundings.reportError("word sound", new Error(`No sound for ${word}, ${pinyin}`));
    }
  };
}

export function WordSound({ here }: { here: WordHere }) {
  const { writtenHere } = useChineseWriting();
  return <SoundButton play={useWordSound(here)} label={`Listen to ${writtenHere(here)}`} />;
}
