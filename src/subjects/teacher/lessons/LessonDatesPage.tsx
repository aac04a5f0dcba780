import { observer } from "mobx-react-lite";
import { useCallback, useState } from "react";
import {
  Bone,
  Card,
  CheckRow,
  Empty,
  Field,
  HanRunText,
  useChineseWriting,
  Icon,
  type IconName,
  type ListedTitle,
  Loading,
  openUnasked,
  Frame,
  showAppDialog,
  Waiting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useAction } from "../../../journeys/useAction.ts";
import { useOnceInView } from "../../../journeys/useOnceInView.ts";
import { useLearner } from "../../../learner/learner.ts";
import { textRepository } from "../../../learner/texts/textRepository.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { dayOf, momentText, timeText } from "../../../rules/calendar.ts";
import {
  assignmentState,
  faultOfDates,
  hasBegun,
  type ClassLessonArticle,
  type LessonDates as Dates,
} from "../../../rules/people/classes.ts";
import { MINUTE, DAY } from "../../../rules/time.ts";
import { NO_SUCH_CLASS } from "../classPages.ts";
import type { Classroom } from "../classroom.ts";
import { ForTeachers } from "../ForTeachers.tsx";
import { StateChip } from "../parts/Outcomes.tsx";
import { teacherClasses } from "../teacherClasses.ts";
import { Step } from "./Step.tsx";
import styles from "./LessonDatesPage.module.css";

/** So long after its first day a new lesson is due, unless the teacher chooses otherwise. */
const USUAL_TIME = 7 * DAY;

const TITLE = "Lesson configuration";
const leave = () => journeys().goBack();
/** Below lie the list from which the article was picked, and the page that has opened it. */
const leaveWithList = () => journeys().goBackOver(2);

const EXPLANATIONS = {
  updated:
    "Private article updated. Below you can change the starting date if the status of the lesson is 'inactive', and change the deadline if the lesson is not 'closed'.",
  written:
    "New private article created. To assign it to your students select the date to make it visible to students and set a deadline for the lesson:",
  picked:
    "To assign the lesson selected to your students choose a starting date and deadline for the new lesson:",
} as const;

/** The last step of giving an article to a class, and what follows when its article was edited. */
export const Page = observer(function LessonDatesPage({ parameters }: PageProps) {
  const { class: id = "", text: textId = "", from } = parameters;
  const learner = useLearner();
  const classes = learner.use(teacherClasses);
  const classroom = classes.of(id);
  const before = classroom.records.get(textId);
  // One that was just written comes into the list when the server has finished it.
  const article = learner.textLists.own?.find((entry) => entry.id === textId);
  const title = article ?? before;
  const isKnown = classroom.all && title !== undefined && article?.state !== "inProgress";
  const isGone = classes.all?.has(id) === false;
  return (
    <ForTeachers>
      {isKnown && !isGone ? (
        <DatesForm
          classroom={classroom}
          textId={textId}
          title={title}
          lesson={before}
          isPicked={from === "list"}
        />
      ) : (
        <Frame title={TITLE} landscape="foot" onBack={leave} backIcon="close">
          {isGone ? <Empty {...NO_SUCH_CLASS} /> : <Preparing textId={textId} />}
        </Frame>
      )}
    </ForTeachers>
  );
});

function Preparing({ textId }: { textId: string }) {
  const texts = useLearner().use(textRepository);
  const { value: found } = useAnswer(useCallback(() => texts.findNewest(textId), [texts, textId]));
  if (found === "gone" || found === "not-shared")
    return <Empty title="Article not found" text="It may have been deleted." />;
  return (
    <Waiting>
      <Loading>
        <p>Your article is being prepared...</p>
        <Bone height={300} />
      </Loading>
    </Waiting>
  );
}

interface DatesFormProps {
  classroom: Classroom;
  textId: string;
  title: ListedTitle;
  lesson: ClassLessonArticle | undefined;
  isPicked: boolean;
}

const DatesForm = observer(function DatesForm({
  classroom,
  textId,
  title,
  lesson,
  isPicked,
}: DatesFormProps) {
  const now = useLearner().clock.now;
  const { writtenTitle } = useChineseWriting();
  // As it was when the teacher came here: it changes as soon as the server has taken the dates.
  const [before] = useState(lesson);
  const [dates, setDates] = useState<Dates>(() => {
    const start = Math.floor(now / MINUTE) * MINUTE;
    return before ?? { startingDate: start, deadline: start + USUAL_TIME };
  });
  const [keeps, setKeeps] = useState(false);
  const { busy, run } = useAction("The lesson could not be saved.");
  const onceInView = useOnceInView();

  const isBegun = before !== undefined && hasBegun(before, now);
  const isClosed = before !== undefined && assignmentState(before, now) === "closed";
  // It may have begun, or ended, while the teacher was choosing.
  const chosen = {
    startingDate: keeps || isBegun ? before!.startingDate : dates.startingDate,
    deadline: keeps || isClosed ? before!.deadline : dates.deadline,
  };
  const { startingDate, deadline } = chosen;
  const isTyping = Number.isNaN(startingDate + deadline);
  const fault = isTyping ? "Choose a date and a time" : faultOfDates(chosen, before, now);
  const save = async () => {
    const { success } = await classroom.assign({
      textId,
      startingDate,
      deadline,
      isNew: before === undefined,
    });
    const [title, message] = success
      ? [
          before ? "Article updated successfully" : "Lesson assigned to your students!",
          "You can follow in the lessons tab the progress of each student.",
        ]
      : [
          before ? "Lesson could not be updated" : "Lesson could not be assigned to students",
          "The lesson is already assigned or an error happened, please try again later",
        ];
    if (success) onceInView(isPicked ? leaveWithList : leave);
    openUnasked({
      kind: "answer",
      open: () => showAppDialog({ title, message, primaryLabel: "Accept", onPrimary: () => {} }),
    });
  };

  return (
    <Step
      title={TITLE}
      next="Set configuration"
      onNext={() => run(save)}
      busy={busy}
      fault={fault}
      onBack={leave}
      {...(!isPicked && { backIcon: "close" })}
    >
      <section className={`card ${styles.lesson}`}>
        <p className="small dim">Article title:</p>
        <h2>
          <HanRunText text={writtenTitle(title)} />
        </h2>
        {before && <StateChip lesson={before} />}
        <p className="small dim">{EXPLANATIONS[before ? "updated" : isPicked ? "picked" : "written"]}</p>
      </section>
      <Card rows>
        <MomentField
          label="Starting Date"
          icon="calendar-blank"
          value={startingDate}
          locked={keeps || isBegun}
          onChange={(moment) => setDates({ ...dates, startingDate: moment })}
        />
        <MomentField
          label="Deadline Date"
          icon="flag"
          value={deadline}
          locked={keeps || isClosed}
          onChange={(moment) => setDates({ ...dates, deadline: moment })}
        />
        {before && (
          <div className={styles.keep}>
            <CheckRow ticked={keeps} onToggle={setKeeps}>
              Keep previous dates
            </CheckRow>
          </div>
        )}
      </Card>
    </Step>
  );
});

interface MomentFieldProps {
  label: string;
  icon: IconName;
  value: number;
  locked: boolean;
  /** NaN while something is missing. */
  onChange: (moment: number) => void;
}

/**
 * A day and a time, which mostly stay as they are: their fields open with a tap. What is typed there stays as it is,
 * also while it makes no date yet.
 */
function MomentField({ label, icon, value, locked, onChange }: MomentFieldProps) {
  const [open, setOpen] = useState(false);
  const [typed, setTyped] = useState(() => ({ day: dayOf(value), time: timeText(value) }));
  const change = (part: Partial<typeof typed>) => {
    const next = { ...typed, ...part };
    setTyped(next);
    onChange(Date.parse(`${next.day}T${next.time}`));
  };
  return (
    <div className={styles.moment}>
      <button
        type="button"
        className={locked ? "row off" : "row"}
        disabled={locked}
        aria-expanded={open && !locked}
        onClick={() => setOpen(!open)}
      >
        <span className="pic">
          <Icon name={icon} />
        </span>
        <span className="texts">
          <span className="small dim">{label}</span>
          <span className="strong">{Number.isNaN(value) ? "…" : momentText(value)}</span>
        </span>
        <Icon name={locked ? "lock-key" : open ? "caret-up" : "caret-down"} size="small" />
      </button>
      {open && !locked && (
        <div className={styles.fields}>
          <Field
            label={`${label}, day`}
            type="date"
            max="2100-01-01"
            value={typed.day}
            onChange={(day) => change({ day })}
            begins
          />
          <Field
            label={`${label}, time`}
            type="time"
            value={typed.time}
            onChange={(time) => change({ time })}
          />
        </div>
      )}
    </div>
  );
}
