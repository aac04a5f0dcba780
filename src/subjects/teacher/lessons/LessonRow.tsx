import { observer } from "mobx-react-lite";
import {
  Amount,
  LevelFlag,
  RoundButton,
  TourStep,
  SpacedText,
  useChineseWriting,
} from "../../../controls/index.ts";
import { useAction } from "../../../journeys/useAction.ts";
import { momentText } from "../../../rules/calendar.ts";
import type { ClassLessonArticle } from "../../../rules/people/classes.ts";
import { editLesson } from "../classPages.ts";
import type { Classroom, LessonFilter } from "../classroom.ts";
import { confirmRemoval } from "../parts/confirmRemoval.ts";
import { ListRow } from "../parts/ListRow.tsx";
import { countOutcomes, isOutcomeDone, OutcomeTally, StateChip } from "../parts/Outcomes.tsx";
import styles from "./LessonRow.module.css";

interface LessonRowProps {
  classroom: Classroom;
  lesson: ClassLessonArticle;
  /** Of the list, to which "back" leads. */
  state: LessonFilter;
  isChosen: boolean;
}

export const LessonRow = observer(function LessonRow({ classroom, lesson, state, isChosen }: LessonRowProps) {
  const { lang, writtenTitle } = useChineseWriting();
  const title = writtenTitle(lesson);
  const { busy, run } = useAction("The lesson could not be removed.");
  const { students } = classroom;
  const homework = students?.map((student) => ({ student, lesson }));
  const remove = async () => {
    const isSure = await confirmRemoval(
      `Are you sure you want to remove ${title} from the class?`,
      "You will lose access to all data and progress of your students for this lesson. This action is not reversible.",
    );
    if (isSure) run(() => classroom.removeLesson(lesson.textId));
  };

  return (
    <ListRow
      here={{ class: classroom.id, page: "lessons", state }}
      opens={{ lesson: lesson.textId }}
      isChosen={isChosen}
      className={styles.lesson}
      title={
        <span lang={lang} className="zh card-size">
          <SpacedText text={title} />
        </span>
      }
    >
      <p className={styles.marks}>
        {lesson.hskLevel > 0 && <LevelFlag level={lesson.hskLevel} />}
        <StateChip lesson={lesson} />
      </p>
      <div className={styles.done}>
        <p className={styles.count}>
          <span>Done by: </span>
          <b>
            <Amount value={countOutcomes(homework, isOutcomeDone)} />/<Amount value={students?.length} />
          </b>
          <span> students</span>
        </p>
        <div className={styles.strokes}>
          <OutcomeTally of={homework} />
        </div>
      </div>
      <Moment area="starts" label="Starts:" moment={lesson.startingDate} />
      <Moment area="ends" label="Ends:" moment={lesson.deadline} />
      <TourStep
        tourKey="edit-lesson"
        title="Edit or remove"
        description="You can edit a lesson or remove it by clicking on these buttons"
      >
        <span className={styles.tools}>
          <RoundButton
            kind="plain"
            icon="pencil-simple"
            label={`Edit ${title}`}
            onClick={() => editLesson(classroom.id, lesson.textId)}
          />
          <RoundButton
            kind="plain"
            icon="trash"
            label={`Remove ${title}`}
            busy={busy}
            onClick={() => void remove()}
          />
        </span>
      </TourStep>
    </ListRow>
  );
});

const Moment = ({ area, label, moment }: { area: "starts" | "ends"; label: string; moment: number }) => (
  <p className={styles[area]}>
    <span>{label}</span> {momentText(moment, "E, d MMM y")}
  </p>
);
