import { observer } from "mobx-react-lite";
import { Activity, useEffect, useState } from "react";
import { Screen, tellWhenFree, useWide } from "../../../controls/index.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { TeacherClass } from "../../../rules/people/classes.ts";
import type { TimeFilter } from "../../../rules/records/codes.ts";
import { classPageIn, lessonFilterIn, turnTo, type ClassPage } from "../classPages.ts";
import type { Classroom, LessonFilter } from "../classroom.ts";
import { Invitation } from "../joining/Invitation.tsx";
import { LessonPanel } from "../lessons/LessonPanel.tsx";
import { LessonsList } from "../lessons/LessonsList.tsx";
import { SmallPrint } from "../parts/SmallPrint.tsx";
import { StudentPanel } from "../students/StudentPanel.tsx";
import { StudentsList } from "../students/StudentsList.tsx";
import { teacherClasses } from "../teacherClasses.ts";
import { ClassOverview } from "./ClassOverview.tsx";
import { ClassSettings } from "./ClassSettings.tsx";
import { NarrowClass } from "./NarrowClass.tsx";
import { WideClass } from "./WideClass.tsx";
import styles from "./ClassHome.module.css";

interface ClassHomeProps {
  id: string;
  teacherClass: TeacherClass;
  parameters: PageProps["parameters"];
}

/** Four pages of a class: on a phone behind a bar, on a wide screen behind a menu, with what is chosen beside. */
export const ClassHome = observer(function ClassHome({ id, teacherClass, parameters }: ClassHomeProps) {
  const learner = useLearner();
  const classroom = learner.use(teacherClasses).of(id);
  const { online } = learner.cloud;
  const page = classPageIn(parameters);
  const isWide = useWide();
  const [inviting, setInviting] = useState(false);
  const invite = () => setInviting(true);
  const state = lessonFilterIn(parameters);
  // For all students: on a phone each is a page of its own.
  const [span, setSpan] = useState<TimeFilter>("currentWeek");
  useEffect(() => setSpan("currentWeek"), [page]);
  const { students } = teacherClass;
  const chosen = parameters.student ?? parameters.lesson;
  const round = useRound();
  // Somebody may have finished a lesson meanwhile, or the connection is back.
  useEffect(() => void classroom.load(), [classroom, students, page, chosen, round, online]);
  useWelcome(teacherClass.name, parameters);

  const student = classroom.students?.find(({ userId }) => userId === parameters.student);
  const lesson = classroom.records.get(parameters.lesson ?? "");
  const panel = student ? (
    <StudentPanel classroom={classroom} student={student} span={span} onSpan={setSpan} isWide={isWide} />
  ) : (
    lesson && <LessonPanel key={lesson.textId} classroom={classroom} lesson={lesson} isWide={isWide} />
  );
  const isPanelAlone = panel !== undefined && !isWide;

  const ClassFrame = isWide ? WideClass : NarrowClass;
  return (
    <>
      <Activity mode={isPanelAlone ? "hidden" : "visible"}>
        <Screen key={page} landmark={!isWide}>
          <ClassFrame
            id={id}
            name={teacherClass.name}
            page={page}
            onInvite={invite}
            aside={panel}
            chosen={student ? classroom.nameOf(student) : lesson?.title}
          >
            <div className={styles.page}>
              {page === "overview" && <ClassOverview classroom={classroom} onInvite={invite} />}
              {page === "students" && (
                <StudentsList
                  classroom={classroom}
                  chosen={student?.userId}
                  onInvite={invite}
                  span={span}
                  onSpan={setSpan}
                />
              )}
              {page === "lessons" && (
                <LessonsList classroom={classroom} chosen={lesson?.textId} state={state} onInvite={invite} />
              )}
              {page === "settings" && <ClassSettings classroom={classroom} teacherClass={teacherClass} />}
              {isWide && !panel && <DetailsHint page={page} classroom={classroom} state={state} />}
            </div>
          </ClassFrame>
        </Screen>
      </Activity>
      {isPanelAlone && <Screen opens>{panel}</Screen>}
      <Invitation open={inviting} teacherClass={teacherClass} onClose={() => setInviting(false)} />
    </>
  );
});

/** The list has all the room until somebody chooses a row. */
const DetailsHint = observer(function DetailsHint({
  page,
  classroom,
  state,
}: {
  page: ClassPage;
  classroom: Classroom;
  state: LessonFilter;
}) {
  const rows = {
    students: classroom.students?.length,
    lessons: classroom.lessonsIn(state)?.length,
    overview: 0,
    settings: 0,
  };
  if (!rows[page]) return null;
  return <SmallPrint>Click a {page.slice(0, -1)} to see here the details...</SmallPrint>;
});

const ROUND = 30_000;

/** Grows while the teacher looks on, and when they come back to the app: students go on learning. */
function useRound() {
  const [round, setRound] = useState(0);
  useEffect(() => {
    const next = () => {
      if (document.visibilityState === "visible") setRound((before) => before + 1);
    };
    const timer = setInterval(next, ROUND);
    document.addEventListener("visibilitychange", next);
    return () => {
      clearInterval(timer);
      document.removeEventListener("visibilitychange", next);
    };
  }, []);
  return round;
}

/** Greets the teacher of a new class once, also when the page is drawn again. */
function useWelcome(name: string, parameters: PageProps["parameters"]) {
  const { isNew, ...others } = parameters;
  useEffect(() => {
    if (isNew === undefined) return;
    turnTo(others);
    void tellWhenFree({
      icon: "chalkboard-teacher",
      title: `Welcome to your new "${name}" class!`,
      ok: "Accept",
      message: (
        <>
          Here you can:
          <br />- Invite students to your class.
          <br />- Create lessons for your students.
          <br />- Check the progress of your students.
        </>
      ),
    });
    // oxlint-disable-next-line react/exhaustive-deps -- once, when the class is new
  }, [isNew]);
}
