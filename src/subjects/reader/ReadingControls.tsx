import { observer } from "mobx-react-lite";
import { useState } from "react";
import {
  Button,
  Dialog,
  Dock,
  RoundButton,
  TourStep,
  useArrowKeys,
  useGuidedTour,
} from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { wordLevels } from "../../journeys/wordLists.ts";
import { useLearner } from "../../learner/learner.ts";
import { HSK_LEVELS } from "../../rules/words/hskLevels.ts";
import { DisplayOptions } from "./DisplayOptions.tsx";
import { isAsking } from "./flow.ts";
import { practiseWords } from "./LessonEnd.tsx";
import type { Reader } from "./reader.ts";
import styles from "./ReadingControls.module.css";

type Open = "restart" | "mode" | "options" | null;

/** At the foot of the page: the tools and, line by line, the main button. */
export const ReadingControls = observer(function ReadingControls({ reader }: { reader: Reader }) {
  const [open, setOpen] = useState<Open>(null);
  const close = () => setOpen(null);
  const { isInteractive, toolsShown } = reader.style;
  useGuidedTour(reader.variant === "article" && !isAsking(reader.flow) ? "article" : undefined, "listening");
  return (
    <Dock>
      {(!isInteractive || toolsShown) && <Tools reader={reader} onOpen={setOpen} />}
      {isInteractive && <CheckBar reader={reader} />}
      <Question
        open={open === "restart"}
        title="Restart lesson"
        message="Are you sure you want to restart this lesson? Don’t worry! Your progress on completed words, sentences, and the overall lesson won’t be lost."
        onYes={reader.restart}
        onClose={close}
      />
      <Question open={open === "mode"} {...modeQuestion(reader)} onYes={reader.switchMode} onClose={close} />
      <DisplayOptions reader={reader} open={open === "options"} onClose={close} />
    </Dock>
  );
});

const Tools = observer(function Tools({ reader, onOpen }: { reader: Reader; onOpen: (what: Open) => void }) {
  const { listening, isFavorite } = reader;
  const { isInteractive } = reader.style;
  const keys = useArrowKeys<HTMLDivElement>();
  const likeText = async () => {
    if (await journeys().needAccount()) reader.toggleFavorite();
  };
  return (
    <div {...keys} className={styles.tools} role="toolbar" aria-label="Reading tools">
      <RoundButton
        icon={isInteractive ? "list-bullets" : "chats"}
        label={isInteractive ? "Reading mode" : "Interactive mode"}
        onClick={() => onOpen("mode")}
      />
      {isInteractive ? (
        <RoundButton icon="arrow-counter-clockwise" label="Restart" onClick={() => onOpen("restart")} />
      ) : (
        <WordsButton reader={reader} />
      )}
      <RoundButton
        icon="heart"
        label="Favorite"
        pressed={isFavorite === true}
        disabled={isFavorite === undefined}
        className={styles.favorite}
        onClick={() => void likeText()}
      />
      <RoundButton icon="sliders-horizontal" label="Display options" onClick={() => onOpen("options")} />
      <TourStep
        tourKey="listening"
        title="Listening"
        description={`Tap to listen to the lesson being read out loud.${
          isInteractive ? " Start, stop and replay anywhere in the article" : ""
        }`}
        targetRadius={50}
        targetPadding={10}
      >
        <RoundButton
          icon={listening.isOn ? "pause" : "headphones"}
          label={listening.isOn ? "Stop listening" : "Listen"}
          pressed={listening.isOn}
          busy={listening.isWaiting}
          onClick={listening.toggle}
        />
      </TourStep>
    </div>
  );
});

const CheckBar = observer(function CheckBar({ reader }: { reader: Reader }) {
  const { label, enabled, busy } = reader.button;
  const goOn = () => {
    if (reader.endsWithPractice) practiseWords(reader);
    else if (reader.flow.step === "finished") journeys().goBack();
    else reader.press();
  };
  return (
    <div className={styles.check}>
      <RoundButton
        icon="gear-six"
        label="Tools"
        big
        pressed={reader.style.toolsShown}
        onClick={reader.style.toggleTools}
      />
      <Button className="grow" resting={!enabled && !busy} busy={busy} onClick={goOn}>
        {label}
      </Button>
      <WordsButton reader={reader} big />
    </div>
  );
});

/** The words of this text, from which they are practised: at first those of the learner's level still to learn. */
const WordsButton = ({ reader, big = false }: { reader: Reader; big?: boolean }) => {
  const { hskLevel } = useLearner().settings;
  return (
    <RoundButton
      icon="cards"
      label="Words of this text"
      big={big}
      onClick={() =>
        journeys().openPage("words", {
          text: reader.text.textId,
          hskLevels: HSK_LEVELS.map((level) => (level === hskLevel ? "1" : "0")).join("") + "0",
          stages: wordLevels(-1, 0),
        })
      }
    />
  );
};

interface QuestionProps {
  open: boolean;
  title: string;
  message: string;
  onYes: () => void;
  onClose: () => void;
}

function Question({ open, title, message, onYes, onClose }: QuestionProps) {
  const yes = () => {
    onClose();
    onYes();
  };
  const buttons = (
    <>
      <Button short kind="quiet" onClick={onClose}>
        No
      </Button>
      <Button short onClick={yes}>
        Yes
      </Button>
    </>
  );
  return <Dialog open={open} onClose={onClose} title={title} message={message} buttons={buttons} />;
}

function modeQuestion({ style, variant }: Reader) {
  if (!style.isInteractive) {
    return {
      title: "Interactive mode",
      message:
        "Are you sure you want to switch to interactive mode? This will start the article from the beginning and include interactive exercises. Don’t worry! You will still keep your lesson completion progress",
    };
  }
  const whole = variant === "dialogue" ? "the whole lesson dialogue" : "the whole lesson";
  return {
    title: "Reading mode",
    message: `Are you sure you want to switch to reading comprehension mode? This will show ${whole} without interactive exercise elements. Don't worry! You will still keep your lesson completion progress`,
  };
}
