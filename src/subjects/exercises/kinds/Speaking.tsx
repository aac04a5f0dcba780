import { useEffect, useRef, useState } from "react";
import {
  AnnotatedSentence,
  Button,
  RoundButton,
  Row,
  ScoreLegend,
  Sheet,
  SoundButton,
} from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { LineWordSheet } from "../../dictionary/index.ts";
import type { Verdict } from "../arrange/arranging.ts";
import { PAUSE_TEXT } from "../engine/chooseKinds.ts";
import { OBSTACLES } from "../speaking/obstacle.ts";
import { canRecordOwnVoice } from "../speaking/ownVoice.ts";
import type { Assessment } from "../speaking/pronunciation.ts";
import { speech } from "../speaking/speechRecognition.ts";
import { useSpeaking } from "../speaking/useSpeaking.ts";
import { Answered } from "./AnsweredWord.tsx";
import { ExerciseFrame } from "./ExerciseFrame.tsx";
import type { ExerciseProps } from "./exerciseProps.ts";
import { RecordButton } from "./RecordButton.tsx";
import { useModelSound } from "./useModelSound.ts";
import frame from "./ExerciseFrame.module.css";
import styles from "./Speaking.module.css";

const VERDICTS: Record<Assessment["status"], Verdict> = {
  passed: "right",
  failed: "wrong",
  doubtful: "notJudged",
};

/** Hear a word or a sentence, say it, and see which syllables were good. */
export function Speaking({ exercise, training }: ExerciseProps) {
  const { word, prompt, sentence } = exercise;
  const model = useModelSound(exercise, { atOnce: false });
  const own = useOwnSound(model.stop);
  const [assessment, setAssessment] = useState<Assessment>();
  const [verdict, setVerdict] = useState<Verdict>();
  const learner = useLearner();
  const [isNew] = useState(() => !learner.wordProgress.records.get(word.word));
  const [showsPinyin, setShowsPinyin] = useState(isNew);
  const [showsTranslation, setShowsTranslation] = useState(isNew);
  const [isSkipping, setIsSkipping] = useState(false);
  const [tapped, setTapped] = useState<number>();
  const line = sentence ?? { tSimplified: [word.word], tPinyin: [prompt.pinyin] };
  const translation = sentence?.translation ?? prompt.english;
  const { state } = learner.use(speech);
  const { phase, message, ownVoice, tap } = useSpeaking({
    said: { words: line.tSimplified, pinyin: line.tPinyin },
    isWord: !sentence,
    onBegin() {
      model.stop();
      own.stop();
    },
    onJudged(judged) {
      const status = judged?.status ?? "doubtful";
      if (status !== "doubtful") training.answer(word, status === "passed");
      setAssessment(judged);
      setVerdict(VERDICTS[status]);
    },
    onDecline: training.pauseSpeaking,
  });

  return (
    <>
      <ExerciseFrame
        exercise={exercise}
        task={sentence ? "Repeat the sentence" : "Repeat the word"}
        verdict={verdict}
        onNext={training.next}
        foot={
          <div className={styles.foot}>
            <RecordButton phase={phase} message={message} onTap={tap} />
            <Button kind="plain" onClick={() => setIsSkipping(true)}>
              Skip exercise
            </Button>
          </div>
        }
        feedback={
          <div className="stack">
            {verdict === "notJudged" && (
              <p className="dim">
                {assessment
                  ? "It couldn't be heard clearly enough to tell, so this doesn't count."
                  : state === "noMicrophone" || state === "offline"
                    ? OBSTACLES[state]
                    : "Your browser didn't answer, so this doesn't count."}
              </p>
            )}
            <p className="translation">{translation}</p>
            {assessment && <ScoreLegend line={line} scores={assessment.scores} />}
            {!sentence && <Answered word={word} english={prompt.english} />}
          </div>
        }
      >
        <div className={frame.asked}>
          <div className={styles.said}>
            <AnnotatedSentence
              line={line}
              scale={sentence ? 1.3 : 2.2}
              showPinyin={showsPinyin || verdict !== undefined}
              scores={assessment?.scores}
              translation={showsTranslation && !verdict ? translation : undefined}
              onWordTap={sentence && ((_, index) => setTapped(index))}
              selectedIndex={tapped}
            />
          </div>
          <div className={styles.tools}>
            <SoundButton
              kind="floating"
              play={() => {
                own.stop();
                return model.play();
              }}
            />
            <RoundButton text={model.speed} label={`Speed ${model.speed}`} onClick={model.nextSpeed} />
            {canRecordOwnVoice() && (
              <RoundButton
                icon="user-sound"
                label="Listen to yourself"
                disabled={!ownVoice}
                onClick={() => own.play(ownVoice!)}
              />
            )}
            <RoundButton
              icon="text-aa"
              label="Pinyin"
              pressed={showsPinyin}
              onClick={() => setShowsPinyin(!showsPinyin)}
            />
            <RoundButton
              icon="translate"
              label="Translation"
              pressed={showsTranslation}
              onClick={() => setShowsTranslation(!showsTranslation)}
            />
          </div>
        </div>
      </ExerciseFrame>
      <Sheet open={isSkipping} onClose={() => setIsSkipping(false)} title="Skip exercise" titleHidden>
        <Row icon="skip-forward" title="Skip this exercise" onClick={training.next} />
        <Row icon="timer" title={`Skip exercise type for ${PAUSE_TEXT}`} onClick={training.pauseSpeaking} />
      </Sheet>
      <LineWordSheet line={sentence} index={tapped} onClose={() => setTapped(undefined)} />
    </>
  );
}

/** What the learner has said, as one voice: it is silent while anything else sounds. */
function useOwnSound(onBegin: () => void) {
  const audio = useRef<HTMLAudioElement>(undefined);
  const stop = () => audio.current?.pause();
  useEffect(() => stop, []);
  return {
    play(recording: string) {
      stop();
      onBegin();
      audio.current = new Audio(recording);
      void audio.current.play();
    },
    stop,
  };
}
