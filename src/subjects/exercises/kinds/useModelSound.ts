import { useEffect, useState } from "react";
import { useLearner } from "../../../data/learner.ts";
import { SoundFiles } from "../../../data/sound/soundFiles.ts";
import { SoundPlayer } from "../../../data/sound/soundPlayer.ts";
import { wordSounds } from "../../../data/sound/wordSounds.ts";
import type { Exercise } from "../engine/session.ts";

/** Recordings are spoken slowly enough at ".8". */
const SPEEDS = [
  { label: ".6x", rate: 0.8 },
  { label: ".8x", rate: 1 },
  { label: "1x", rate: 1.2 },
];
const USUAL = 1;

/** The sentence of an exercise, otherwise its word, to be heard at a tap, or as soon as it is shown. */
export function useModelSound({ sentence, word, prompt }: Exercise, { atOnce }: { atOnce: boolean }) {
  const words = useLearner().use(wordSounds);
  const [player] = useState(() => new SoundPlayer(new SoundFiles()));
  const [place, setPlace] = useState(USUAL);
  const [isMissing, setIsMissing] = useState(false);
  const { label, rate } = SPEEDS[place]!;
  const say = () =>
    sentence
      ? player.play({ path: `cn_audio_sentences/${sentence.id}.mp3`, words: sentence.tSimplified }, { rate })
      : words.play(word.word, prompt.pinyin, rate);
  const play = () => say().then((ending) => setIsMissing(ending === "missing"));
  const stop = () => {
    player.stop();
    words.stop();
  };
  useEffect(() => {
    if (atOnce) void play();
    return stop;
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the exercise appears
  }, [player]);
  return { play, stop, isMissing, speed: label, nextSpeed: () => setPlace((place + 1) % SPEEDS.length) };
}
