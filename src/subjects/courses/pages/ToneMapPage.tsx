import { useState } from "react";
import { ToneContour } from "../../../controls/index.ts";
import { MOMENTS } from "../courseMoments.ts";
import { CoursePart } from "../CoursePart.tsx";
import { LessonTitle } from "../LessonText.tsx";
import { Listen } from "../Listen.tsx";
import { StepContinueButton } from "../StepContinueButton.tsx";
import { TONES, type TonedSyllable } from "../tones.ts";
import css from "./tones.module.css";

/** The four tones beside each other. Each is pale until it has been heard. */
export function ToneMapPage({ syllables }: { syllables: readonly TonedSyllable[] }) {
  const [heard, setHeard] = useState<ReadonlySet<TonedSyllable>>(new Set());
  const at = MOMENTS.toneMap;
  return (
    <>
      <LessonTitle plain at={at.text}>
        Play the audio of each tone to tell the difference
      </LessonTitle>
      <CoursePart above at={at.tones} className={css.lanes}>
        {syllables.map((syllable) => {
          const { key, colour } = TONES[syllable.tone];
          return (
            <div key={key} style={{ "--colour": colour }}>
              <Listen
                spoken={syllable}
                label={`${syllable.pinyin}, ${key} tone`}
                className={heard.has(syllable) ? `${css.lane} ${css.heard}` : css.lane}
                onHeard={() => setHeard(new Set(heard).add(syllable))}
              >
                <b>{key}</b>
                <ToneContour staff tone={syllable.tone} />
                <span className={css.sound}>{syllable.pinyin}</span>
              </Listen>
            </div>
          );
        })}
      </CoursePart>
      <StepContinueButton at={at.button} several isHeard={heard.size === syllables.length}>
        Practice with 'ma'
      </StepContinueButton>
    </>
  );
}
