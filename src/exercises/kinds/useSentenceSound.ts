import { useEffect, useState } from "react";
import type { DialogueLine } from "../../content/texts.ts";
import { SoundFiles } from "../../data/sound/soundFiles.ts";
import { SoundPlayer } from "../../data/sound/soundPlayer.ts";

/** Recordings are spoken slowly enough at ".8". */
export const SPEEDS = [
  { label: ".6", rate: 0.8 },
  { label: ".8", rate: 1 },
  { label: "1", rate: 1.2 },
];
const USUAL = 1;

/** A sentence that sounds as soon as it is shown, and again at a tap. */
export function useSentenceSound(sentence: DialogueLine) {
  const [player] = useState(() => new SoundPlayer(new SoundFiles()));
  const [speed, setSpeed] = useState(USUAL);
  const [isMissing, setIsMissing] = useState(false);
  const play = () =>
    player
      .play(
        { path: `cn_audio_sentences/${sentence.id}.mp3`, words: sentence.tSimplified },
        { rate: SPEEDS[speed]!.rate },
      )
      .then((ending) => setIsMissing(ending === "missing"));
  useEffect(() => {
    void play();
    return () => player.stop();
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the sentence appears
  }, [player]);
  return { play, isMissing, speed, nextSpeed: () => setSpeed((speed + 1) % SPEEDS.length) };
}
