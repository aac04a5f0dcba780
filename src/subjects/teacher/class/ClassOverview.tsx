import { observer } from "mobx-react-lite";
import { Amount, useWide } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { dayOf, dayText } from "../../../rules/calendar.ts";
import { byDeadline, type ClassLessonArticle, type TeacherStudent } from "../../../rules/people/classes.ts";
import { categoryNamed } from "../../../rules/texts/categories.ts";
import type { TextListEntry } from "../../../rules/texts/textListEntry.ts";
import { PathSectionList } from "../../texts/index.ts";
import { chooseRow } from "../classPages.ts";
import type { Classroom } from "../classroom.ts";
import { countOutcomes, isOutcomeDone, OutcomeTally } from "../parts/Outcomes.tsx";
import { StudentFace } from "../parts/StudentFace.tsx";
import { WaitingForClasses } from "../parts/WaitingForClasses.tsx";
import { NothingYet } from "./NothingYet.tsx";
import styles from "./ClassOverview.module.css";

const entryOf = (lesson: ClassLessonArticle): TextListEntry => ({
  id: lesson.textId,
  category: categoryNamed(lesson.category),
  titleWords: lesson.titleWords,
  traditionalTitle: lesson.traditionalTitle,
  englishTitle: lesson.titleEnglish,
  hskLevel: lesson.hskLevel,
  date: dayOf(lesson.deadline),
});

/** All lessons of the class as a path, in the order in which they are due, and who has done them. */
export const ClassOverview = observer(function ClassOverview({
  classroom,
  onInvite,
}: {
  classroom: Classroom;
  onInvite: () => void;
}) {
  const { hskLevel } = useLearner().settings;
  const { lessons, students = [] } = classroom;
  if (!lessons) return <WaitingForClasses text="Your lessons come as soon as you are online." />;
  const entries = byDeadline(lessons).map(entryOf);
  if (entries.length === 0) return <NothingYet classroom={classroom} of="lessons" onInvite={onInvite} />;
  return (
    <div className={styles.overview}>
      <PathSectionList
        entries={entries}
        hskLevel={hskLevel}
        id={classroom.id}
        allOpen
        below={({ id }) => <DoneBy classroom={classroom} lesson={classroom.records.get(id)!} />}
      />
      {students.length > 0 && (
        <section className={`card ${styles.doers}`}>
          <h2>Done so far</h2>
          {students.map((student) => (
            <Doer key={student.userId} classroom={classroom} student={student} />
          ))}
        </section>
      )}
    </div>
  );
});

interface DoneByProps {
  classroom: Classroom;
  lesson: ClassLessonArticle;
}

/** Until when, and how many of the class have finished it. */
const DoneBy = observer(function DoneBy({ classroom, lesson }: DoneByProps) {
  const homework = classroom.students?.map((student) => ({ student, lesson }));
  return (
    <div className={styles.due}>
      <span>Due {dayText(lesson.deadline, "E, d MMM")}</span>
      <OutcomeTally of={homework} />
    </div>
  );
});

/** A student and what became of the lessons. A tap tells more. */
const Doer = observer(function Doer({
  classroom,
  student,
}: {
  classroom: Classroom;
  student: TeacherStudent;
}) {
  const isWide = useWide();
  const homework = classroom.lessons?.map((lesson) => ({ student, lesson }));
  const open = () =>
    chooseRow(
      { class: classroom.id, page: "students" },
      { student: student.userId },
      { isWide, isChosen: false },
    );
  return (
    <button type="button" onClick={open}>
      <StudentFace student={student} size={40} />
      <b>{classroom.nameOf(student)}</b>
      <span className={styles.done}>
        <Amount value={countOutcomes(homework, isOutcomeDone)} />/<Amount value={homework?.length} />
      </span>
      <OutcomeTally of={homework} />
    </button>
  );
});
