import { observer } from "mobx-react-lite";
import { useState } from "react";
import { HanRunText, Icon, topicIcon, useArrowKeys, useChineseWriting } from "../../../controls/index.ts";
import { useBackStep } from "../../../journeys/backStep.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useLearner } from "../../../learner/learner.ts";
import { categoryTitle } from "../../../rules/texts/categories.ts";
import { ForTeachers } from "../ForTeachers.tsx";
import { SmallPrint } from "../parts/SmallPrint.tsx";
import { WaitingForClasses } from "../parts/WaitingForClasses.tsx";
import { teacherClasses } from "../teacherClasses.ts";
import { Step } from "./Step.tsx";
import styles from "./NewLessonPage.module.css";

const TITLE = "Create new lesson";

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
    <Step title={TITLE} onNext={goOn} next="Continue" backIcon="close" onBack={() => journeys().goBack()}>
      <p className={styles.intro}>
        Select an existing private article from previous classrooms or create a completely new article for the
        lesson:
      </p>
      <div className={styles.sources} role="radiogroup" aria-label="Article">
        {(Object.keys(SOURCES) as (keyof typeof SOURCES)[]).map((value) => (
          <label key={value} className={`card ${styles.source}`}>
            <Icon name={SOURCES[value].icon} filled={source === value} />
            <span className="strong">{SOURCES[value].text}</span>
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
  // "Back" leads to the list again, for whoever has picked the wrong one.
  const goOn = () => journeys().openPage("lessonDates", { class: id, text: chosen!, from: "list" });
  return (
    <Step
      title={TITLE}
      onBack={onBack}
      onNext={isEmpty ? onBack : goOn}
      next={isEmpty ? "Back" : "Next"}
      disabled={!isEmpty && chosen === undefined}
    >
      <p>Choose below a private article you have created in other classrooms:</p>
      {!articles && <WaitingForClasses text="Your articles come as soon as you are online." />}
      {isEmpty && <SmallPrint>No private articles available</SmallPrint>}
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
