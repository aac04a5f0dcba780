import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useState, type ComponentProps } from "react";
import { CloudError } from "../../../cloud/errors.ts";
import {
  Button,
  ChineseWritingContext,
  Empty,
  Frame,
  ProgressHead,
  showTop,
  sinceLastTap,
  Spinner,
  TakesLong,
  useWritingOf,
  Waiting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { trainingFromParameters } from "../../../journeys/trainingRequest.ts";
import { fetchCodeAhead } from "../../../learner/fetchCode.ts";
import { useLearner, type Learner } from "../../../learner/learner.ts";
import { playCue } from "../../../learner/sound/cues.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import type { ExerciseType } from "../../../rules/records/codes.ts";
import { pause } from "../../../rules/time.ts";
import { EXERCISES } from "../../../rules/words/exercises.ts";
import { wordKey } from "../../../rules/words/wordHere.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { hereAsked } from "../engine/answerMeanings.ts";
import { fetchSounds, sentencesToHear } from "../kinds/saying.ts";
import { SCREENS } from "../kinds/screens.ts";
import { OBSTACLES } from "../speaking/obstacle.ts";
import { speech } from "../speaking/speechRecognition.ts";
import { loadTraining } from "./material.ts";
import { OtherSkills } from "./OtherSkills.tsx";
import { Training } from "./training.ts";
import { fetchStrokes } from "./writableWords.ts";
import styles from "./TrainingPage.module.css";

/**
 * A session that begins while the eye is still on the last page startles: it begins so long after the last tap. Its first
 * sounds arrive meanwhile.
 */
const OPENING = 1000;

/** A training session: one exercise after the other, under its progress. */
export const Page = observer(function Page(props: PageProps) {
  const { wordProgress, textProgress, days } = useLearner();
  // Answers build on what is known of the word, the text and the day. An account with many words takes its time.
  if (wordProgress.all && textProgress.all && days.value) return <Prepared {...props} />;
  return (
    <Frame onBack={leave} backIcon="close" landscape="foot">
      <Waiting text="Your words come as soon as you are online.">
        <Empty alone bear="sitting" title="Here come your words" />
      </Waiting>
    </Frame>
  );
});

function Prepared({ parameters }: PageProps) {
  const learner = useLearner();
  // Anyone who looks something up comes back to the same exercise.
  const [asked] = useState(parameters);
  const {
    value: training,
    knowledge,
    askAgain,
  } = useAnswer(useCallback(() => begin(learner, asked), [learner, asked]));
  if (training) return <Session training={training} parameters={parameters} />;
  if (knowledge === "loading") {
    return (
      <Message bear="sitting" title="Here come your words">
        <TakesLong onRetry={askAgain} />
      </Message>
    );
  }
  return (
    <Message
      title="No connection"
      text="These words are not on your phone yet. Try again when you are online."
    >
      <Button onClick={askAgain}>Try again</Button>
    </Message>
  );
}

async function begin(learner: Learner, parameters: PageProps["parameters"]) {
  const opened = pause(OPENING - sinceLastTap());
  const voices = learner.use(speech);
  const request = trainingFromParameters(parameters);
  const loaded = await loadTraining(learner, request);
  const { words, text } = loaded.material;
  const writable = new Set<string>();
  const strokes = fetchStrokes(learner, words, writable);
  const sentences = sentencesToHear(learner, words, text);
  void fetchItsEnd(learner, words).then(sentences.fetch);
  const [isKnown] = await Promise.all([
    !request.skills?.includes("writing") || strokes.soon,
    opened,
    voices.ready,
  ]);
  const isAllWriting = request.skills?.join() === "writing";
  if (isAllWriting && !isKnown && writable.size === 0) {
    if (!learner.cloud.online) throw new CloudError("unavailable");
    // The line is only slow: the page offers another try meanwhile.
    await strokes.first;
  }
  journeys().logEvent("level_start", { level_name: nameOf(parameters) });
  const canShow = (type: ExerciseType, { word }: WordDetails) => {
    const { asksFor } = EXERCISES[type];
    if (asksFor === "speech") return voices.state === "ready";
    return asksFor !== "writing" || writable.has(word);
  };
  return new Training(
    learner,
    { ...loaded, material: { ...loaded.material, canShow, canHear: sentences.canHear } },
    playCue,
  );
}

const nameOf = ({ text = "training" }: PageProps["parameters"]) => text;

/** What the session needs until its end, which may be in a tunnel. Nothing waits for it. */
async function fetchItsEnd(learner: Learner, words: readonly WordDetails[]) {
  await learner.surroundings.ask(() => fetchCodeAhead(() => import("./DonePage.tsx")));
  await fetchSounds(learner, words);
}

const leave = () => journeys().goBack();
const openSettings = () => journeys().requestTab("user", "settings");

/** Why there is no exercise, and no word that was practised. */
const NOTHING = {
  counted: {
    title: "Nothing counts this time",
    text: "You passed over all exercises, or nobody could judge your answers.",
  },
  switchedOn: {
    title: "These exercises are switched off",
    text: "Your settings leave out all exercises that fit here. You can switch them on again there.",
  },
  fitting: {
    title: "Nothing to practice",
    text: "No exercise fits these words right now. Choose other skills or words.",
  },
};

interface SessionProps extends PageProps {
  training: Training;
}

const Session = observer(function Session({ training, parameters }: SessionProps) {
  const { exercise, session, share, words, practised, completesText, brokenOff, list } = training;
  // A sentence looks as it does in its text, and a word alone as it is asked.
  const { sentence, word } = exercise ?? {};
  const writing = useWritingOf(word?.word, sentence ? undefined : word?.traditional);
  const isDone = !exercise && practised.length > 0;
  useEffect(() => {
    if (!isDone) return;
    journeys().logEvent("level_end", { level_name: nameOf(parameters), success: brokenOff ? 0 : 1 });
    journeys().replacePage("trainingDone", {
      words: practised.map((word) => wordKey(hereAsked(word))).join(),
      risen: [...session.risen].join(),
      ...(completesText && { completes: "text" }),
      ...(brokenOff && { brokenOff }),
      training: new URLSearchParams({
        ...parameters,
        ...(list && { words: list.join() }),
        ...(session.material.plan.flashCards && { cards: "yes" }),
      }).toString(),
    });
  }, [isDone, practised, session, completesText, brokenOff, list, parameters]);

  if (isDone) return <Between />;
  const Exercise = exercise && SCREENS[EXERCISES[exercise.type].asksFor];
  if (!Exercise && brokenOff) {
    return (
      <Message title="No speaking now" text={OBSTACLES[brokenOff]}>
        <OtherSkills training={parameters} />
        <Button kind="quiet" onClick={leave}>
          Back
        </Button>
      </Message>
    );
  }
  if (!Exercise) {
    const wasAsked = words.length > 0 && session.leftOut.size === 0;
    const isSwitchedOff = !wasAsked && training.isSwitchedOff;
    return (
      <Message {...(wasAsked ? NOTHING.counted : isSwitchedOff ? NOTHING.switchedOn : NOTHING.fitting)}>
        {isSwitchedOff && <Button onClick={openSettings}>Open settings</Button>}
        {words.length > 0 && (
          <Button kind={isSwitchedOff ? "quiet" : "main"} onClick={training.turnCards}>
            Use flash cards
          </Button>
        )}
        <Button kind="quiet" onClick={leave}>
          Back
        </Button>
      </Message>
    );
  }
  return (
    <Frame className={styles.page} landscape="foot">
      <ProgressHead done={share} label="Progress of this training" onClose={leave} />
      <div key={exercise.number} ref={showTop}>
        <ChineseWritingContext value={writing}>
          <Exercise exercise={exercise} training={training} />
        </ChineseWritingContext>
      </div>
    </Frame>
  );
});

const Between = () => (
  <Frame onBack={leave} backIcon="close">
    <div className="notice-page">
      <Spinner />
    </div>
  </Frame>
);

const Message = (props: ComponentProps<typeof Empty>) => (
  <Frame onBack={leave} backIcon="close" landscape="foot">
    <Empty alone {...props} />
  </Frame>
);
