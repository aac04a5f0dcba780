import { observer } from "mobx-react-lite";
import { useState, type ReactNode } from "react";
import {
  Button,
  Dock,
  HanRunText,
  Icon,
  Page as Frame,
  Screen,
  topicIcon,
  useArrowKeys,
  useChineseWriting,
} from "../../../controls/index.ts";
import { useBackStep } from "../../../journeys/backStep.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useLearner } from "../../../learner/learner.ts";
import { categoryTitle } from "../../../rules/texts/categories.ts";
import { ForTeachers } from "../ForTeachers.tsx";
import { Hint } from "../parts/Hint.tsx";
import { WaitingForClasses } from "../parts/WaitingForClasses.tsx";
import { teacherClasses } from "../teacherClasses.ts";
import styles from "./NewLessonPage.module.css";

/** Which article the class gets: one that is written, or a new one. */
export function Page({ parameters: { class: id = "" } }: PageProps) {
  const [isPicking, setPicking] = useState(false);
  const leaveList = () => setPicking(false);
  useBackStep(isPicking, leaveList);
  return (
    <ForTeachers>
      {isPicking ? (
        <ArticlePickList id={id} onBack={leaveList} />
      ) : (
        <SourceChoice id={id} onPick={() => setPicking(true)} />
      )}
    </ForTeachers>
  );
}

const SOURCES = {
  existing: { icon: "book-open", text: "Select an existing private article" },
  new: { icon: "note-pencil", text: "Create a new private article" },
} as const;

function SourceChoice({ id, onPick }: { id: string; onPick: () => void }) {
  const [source, setSource] = useState<keyof typeof SOURCES>("existing");
  const goOn = () => {
    if (source === "existing") onPick();
    else journeys().replacePage("newArticle", { next: "lessonDates", class: id });
  };
  return (
    <Step onNext={goOn} next="Continue" backIcon="close" onBack={() => journeys().goBack()}>
      <p>
        Select an existing private article from previous classrooms or create a completely new article for the
        lesson:
      </p>
      <div className={styles.sources} role="radiogroup" aria-label="Article">
        {(Object.keys(SOURCES) as (keyof typeof SOURCES)[]).map((value) => (
          <label key={value} className={`card ${styles.source}`}>
            <Icon name={SOURCES[value].icon} filled={source === value} />
            <span className="strong grow">{SOURCES[value].text}</span>
            <input type="radio" name="source" checked={source === value} onChange={() => setSource(value)} />
          </label>
        ))}
      </div>
    </Step>
  );
}

/** The teacher's own articles that this class doesn't have yet. Unfinished ones are not in the list. */
const ArticlePickList = observer(function ArticlePickList({
  id,
  onBack,
}: {
  id: string;
  onBack: () => void;
}) {
  const learner = useLearner();
  const classroom = learner.use(teacherClasses).of(id);
  const { writtenTitle } = useChineseWriting();
  const [chosen, setChosen] = useState<string>();
  const keys = useArrowKeys<HTMLUListElement>();
  const given = classroom.all;
  const articles =
    given &&
    learner.textLists.own?.filter(({ id: text, state }) => state !== "inProgress" && !given.has(text));
  const isEmpty = articles?.length === 0;
  const goOn = () => journeys().replacePage("lessonDates", { class: id, text: chosen!, from: "list" });
  return (
    <Step
      onBack={onBack}
      onNext={isEmpty ? onBack : goOn}
      next={isEmpty ? "Back" : "Next"}
      disabled={!isEmpty && chosen === undefined}
    >
      <p>Choose below a private article you have created in other classrooms:</p>
      {!articles && <WaitingForClasses text="Your articles come as soon as you are online." />}
      {isEmpty && <Hint>No private articles available</Hint>}
      {articles && !isEmpty && (
        <ul {...keys} className={`card ${styles.articles}`}>
          {articles.map((article) => (
            <li key={article.id}>
              <button
                type="button"
                aria-pressed={article.id === chosen}
                onClick={() => setChosen(article.id === chosen ? undefined : article.id)}
              >
                <Icon name={topicIcon(article.category)} />
                <span>
                  <span className="strong">
                    <HanRunText text={writtenTitle(article) || "No title"} />
                  </span>
                  <small className="dim">{categoryTitle(article.category)}</small>
                </span>
              </button>
            </li>
          ))}
        </ul>
      )}
    </Step>
  );
});

interface StepProps {
  next: string;
  onNext: () => void;
  disabled?: boolean;
  onBack: () => void;
  backIcon?: "close";
  children: ReactNode;
}

const Step = ({ next, onNext, disabled = false, onBack, backIcon, children }: StepProps) => (
  <Screen landmark={false}>
    <Frame
      title="Create new lesson"
      landscape="foot"
      onBack={onBack}
      backIcon={backIcon}
      // In reach, however many articles there are.
      dock={
        <Dock>
          <Button wide disabled={disabled} onClick={onNext}>
            {next}
          </Button>
        </Dock>
      }
    >
      <div className={styles.step}>{children}</div>
    </Frame>
  </Screen>
);
