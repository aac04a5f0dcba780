import { useEffect, useState } from "react";
import type { LearningText } from "../content/texts.ts";
import { useChineseWriting } from "../controls/index.ts";
import { useLearner } from "../data/learner.ts";
import { SoundFiles } from "../data/sound/soundFiles.ts";
import { SoundPlayer } from "../data/sound/soundPlayer.ts";
import { Reader } from "./reader.ts";
import { ReaderScreen } from "./ReaderScreen.tsx";

export function OpenText({ text }: { text: LearningText }) {
  const learner = useLearner();
  const writing = useChineseWriting();
  const [reader, setReader] = useState<Reader | null>(null);
  useEffect(() => {
    const opened = new Reader(text, { learner, writing, player: new SoundPlayer(new SoundFiles()) });
    setReader(opened);
    return () => opened.close();
    // The text opens once: a changed script or font shows without starting over.
    // eslint-disable-next-line react/exhaustive-deps
  }, [text, learner]);
  return reader && <ReaderScreen reader={reader} />;
}
