import { observer } from "mobx-react-lite";
import { useEffect, useRef, useState, type ReactNode } from "react";
import { Bar, Button, Empty, Page as Frame, RoundButton, Spinner } from "../../controls/index.ts";
import { useLearner, type Learner } from "../../data/learner.ts";
import type { WordDetails } from "../../content/words.ts";
import { playCue } from "../../data/sound/cues.ts";
import { wordSounds } from "../../data/sound/wordSounds.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { trainingFromParameters } from "../../journeys/training.ts";
import { askedEntry } from "../engine/meanings.ts";
import { SCREENS } from "../kinds/screens.ts";
import { loadTraining } from "./material.ts";
import { Training } from "./training.ts";
import styles from "./TrainingPage.module.css";

/** A training session: one exercise after the other, under its progress. */
export function Page({ parameters }: PageProps) {
  const learner = useLearner();
  const [attempt, setAttempt] = useState(1);
  const begun = useRef(0);
  /** null: the words can't be had now. */
  const [training, setTraining] = useState<Training | null>();
  useEffect(() => {
    // Once for each attempt: whoever looks something up comes back to the same exercise.
    if (begun.current === attempt) return;
    begun.current = attempt;
    void begin(learner, parameters).then(setTraining);
  }, [learner, parameters, attempt]);
  if (training) return <Session training={training} name={nameOf(parameters)} />;
  if (training === undefined) return <Waiting />;
  return (
    <Message
      title="No connection"
      text="These words are not on your phone yet. Try again when you are online."
    >
      <Button onClick={() => setAttempt(attempt + 1)}>Try again</Button>
    </Message>
  );
}

async function begin(learner: Learner, parameters: PageProps["parameters"]) {
  try {
    const loaded = await loadTraining(learner, trainingFromParameters(parameters));
    journeys().logEvent("level_start", { level_name: nameOf(parameters) });
    void prepareSounds(learner, loaded.material.words);
    const canShow = (type: keyof typeof SCREENS) => SCREENS[type] !== undefined;
    return new Training(learner, { ...loaded, material: { ...loaded.material, canShow } }, playCue);
  } catch (error) {
    learner.surroundings.reportError("begin training", error);
    return null;
  }
}

const nameOf = ({ text = "training" }: PageProps["parameters"]) => text;

/** One after the other, so that the first exercise isn't held up. Without a sound an exercise can be skipped. */
async function prepareSounds(learner: Learner, words: readonly WordDetails[]) {
  const sounds = learner.use(wordSounds);
  for (const word of words) await sounds.prepare(word.word, askedEntry(word).pinyin ?? "");
}

const leave = () => journeys().goBack();

const Session = observer(function Session({ training, name }: { training: Training; name: string }) {
  const { exercise, session, share, words } = training;
  useEffect(() => {
    const saveWhenHidden = () => document.visibilityState === "hidden" && training.save();
    document.addEventListener("visibilitychange", saveWhenHidden);
    return () => {
      document.removeEventListener("visibilitychange", saveWhenHidden);
      training.save();
    };
  }, [training]);
  const isDone = !exercise && session.answered.size > 0;
  useEffect(() => {
    if (!isDone) return;
    const practised = words.map(({ word }) => word).join();
    journeys().logEvent("level_end", { level_name: name, success: 1 });
    journeys().replacePage("jb72", { words: practised, risen: [...session.risen].join() });
  }, [isDone, words, session, name]);

  if (isDone) return <Waiting />;
  const Exercise = exercise && SCREENS[exercise.type];
  if (!Exercise) {
    return (
      <Message
        title="Nothing to practise"
        text="No exercise fits these words right now. Choose other skills or words, or see which exercises are switched on in your settings."
      >
        <Button onClick={leave}>Back</Button>
      </Message>
    );
  }
  return (
    <Frame>
      <header className={styles.head}>
        <RoundButton icon="x" label="Close" onClick={leave} />
        <Bar done={share} label="Progress of this training" />
      </header>
      <Exercise key={exercise.number} exercise={exercise} training={training} />
    </Frame>
  );
});

const Waiting = () => (
  <Frame onBack={leave} backIcon="close">
    <div className="notice-page">
      <Spinner />
    </div>
  </Frame>
);

const Message = ({ title, text, children }: { title: string; text: string; children: ReactNode }) => (
  <Frame onBack={leave} backIcon="close" landscape="foot">
    <Empty title={title} text={text}>
      {children}
    </Empty>
  </Frame>
);
