import { observer } from "mobx-react-lite";
import { Amount, Select, TourStep, useGuidedTour } from "../../../controls/index.ts";
import { NothingYet } from "../class/NothingYet.tsx";
import { turnTo } from "../classPages.ts";
import type { Classroom, LessonFilter } from "../classroom.ts";
import { ColumnNames } from "../parts/ColumnNames.tsx";
import { ListHead } from "../parts/ListHead.tsx";
import { SmallPrint } from "../parts/SmallPrint.tsx";
import { WaitingForClasses } from "../parts/WaitingForClasses.tsx";
import { LessonRow } from "./LessonRow.tsx";
import styles from "./LessonsList.module.css";

const FILTERS = [
  { value: "all", label: "All" },
  { value: "active", label: "Active" },
  { value: "inactive", label: "Inactive" },
  { value: "closed", label: "Closed" },
] as const;

interface LessonsListProps {
  classroom: Classroom;
  chosen: string | undefined;
  state: LessonFilter;
  onInvite: () => void;
}

export const LessonsList = observer(function LessonsList({
  classroom,
  chosen,
  state,
  onInvite,
}: LessonsListProps) {
  const lessons = classroom.lessonsIn(state);
  // With a lesson, whose buttons belong to it.
  useGuidedTour(lessons?.length ? "classLessons" : undefined, "lessons state edit-lesson");
  const choose = (filter: LessonFilter) => turnTo({ class: classroom.id, page: "lessons", state: filter });
  return (
    <>
      <ListHead>
        <TourStep
          tourKey="lessons"
          title="Lessons"
          description="New lessons will be added here. You can click on a lesson to see the students' progress"
        >
          <h2>
            <Amount value={classroom.lessonsIn("active")?.length} of="active lesson" />
          </h2>
        </TourStep>
        <TourStep tourKey="state" title="Filter" description="You can filter the lessons by the status here">
          <Select label="Status" choices={FILTERS} value={state} onChange={choose} />
        </TourStep>
      </ListHead>
      {!lessons ? (
        <WaitingForClasses text="Your lessons come as soon as you are online." />
      ) : lessons.length === 0 ? (
        state === "all" ? (
          <NothingYet classroom={classroom} of="lessons" onInvite={onInvite} />
        ) : (
          <SmallPrint>No {state} lessons in this class</SmallPrint>
        )
      ) : (
        <div className={styles.lessons}>
          <ColumnNames names={["Title", "Starting Date", "Deadline Date", "Done by"]} />
          <ul className="cards">
            {lessons.map((lesson) => (
              <LessonRow
                key={lesson.textId}
                classroom={classroom}
                lesson={lesson}
                state={state}
                isChosen={lesson.textId === chosen}
              />
            ))}
          </ul>
        </div>
      )}
    </>
  );
});
