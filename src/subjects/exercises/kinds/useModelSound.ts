import { useEffect, useState } from "react";
import { tellUnheard } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { lineSoundPath, soundFiles } from "../../../learner/sound/soundFiles.ts";
import { type SoundEnding, SoundPlayer } from "../../../learner/sound/soundPlayer.ts";
import { SPEED_LABELS, SPEEDS } from "../../../learner/sound/speeds.ts";
import { wordSounds } from "../../../learner/sound/wordSounds.ts";
import { USUAL_SPEED } from "../../../rules/people/preferences.ts";
import type { Exercise } from "../engine/trainingSession.ts";

/** The sentence of an exercise, otherwise its word, to be heard at a tap, or as soon as it is shown. */
export function useModelSound({ sentence, word, prompt }: Exercise, { atOnce }: { atOnce: boolean }) {
  const learner = useLearner();
  const words = learner.use(wordSounds);
  const [player] = useState(() => new SoundPlayer(learner.use(soundFiles)));
  const [index, setIndex] = useState(SPEED_LABELS.indexOf(USUAL_SPEED));
  const [isMissing, setIsMissing] = useState(false);
  const speed = SPEED_LABELS[index]!;
  const rate = SPEEDS[speed];
  const say = () =>
    sentence
      ? player.play({ path: lineSoundPath(sentence.id), words: sentence.tSimplified }, { rate })
      : words.play(word.word, prompt.pinyin, { rate });
  const note = (ending: SoundEnding) => setIsMissing(ending === "missing");
  const stop = () => {
    player.stop();
    words.stop();
  };
  useEffect(() => {
    if (atOnce) void say().then(note);
    return stop;
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the exercise appears
  }, [player]);
  return {
    /** At a tap, which shouldn't seem to do nothing. */
    async play() {
      const ending = await say();
      note(ending);
      if (ending === "missing") tellUnheard();
    },
    stop,
    isMissing,
    speed: `${Number(speed)}x`.replace(/^0/, ""),
    /** Also for what sounds now. */
    nextSpeed() {
      const next = (index + 1) % SPEED_LABELS.length;
      setIndex(next);
      player.changeRate(SPEEDS[SPEED_LABELS[next]!]);
    },
  };
}
