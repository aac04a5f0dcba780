import { observer } from "mobx-react-lite";
import {
  Bone,
  Button,
  Card,
  EmailAddress,
  StudiedLeveledChart,
  SpacedText,
  useChineseWriting,
  WordLevelBadge,
} from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { momentText } from "../../../rules/calendar.ts";
import { byDeadline, figuresOf, outcomeOf, type TeacherStudent } from "../../../rules/people/classes.ts";
import { shownName } from "../../../rules/people/profiles.ts";
import { levelName } from "../../../rules/words/hskLevels.ts";
import { SHOWN_LEVELS } from "../../../rules/words/wordSchedule.ts";
import { openTeacherPage } from "../classPages.ts";
import type { Classroom } from "../classroom.ts";
import { Fates, OutcomeChip } from "../parts/Outcomes.tsx";
import { Panel } from "../parts/Panel.tsx";
import { SmallPrint } from "../parts/SmallPrint.tsx";
import { StudentFace } from "../parts/StudentFace.tsx";
import { useFigures } from "../useFigures.ts";
import { type SpanProps, SpanSelect } from "./SpanSelect.tsx";
import styles from "./StudentPanel.module.css";

interface StudentPanelProps extends SpanProps {
  classroom: Classroom;
  student: TeacherStudent;
  isWide: boolean;
}

export const StudentPanel = observer(function StudentPanel(props: StudentPanelProps) {
  const { classroom, student, span, onSpan, isWide } = props;
  const now = useLearner().clock.now;
  const { lang, writtenTitle } = useChineseWriting();
  const { lessons } = classroom;
  const figures = figuresOf(student, span, now);
  const cards = {
    "Last active lessons": "active",
    "Upcoming lessons": "inactive",
    "Recent closed lessons": "closed",
  } as const;
  return (
    <Panel
      title={shownName(student)}
      note={student.email && <EmailAddress email={student.email} />}
      isWide={isWide}
      face={<StudentFace student={student} size={48} />}
    >
      {!figures && (
        <SmallPrint>What this student did is not here: it comes as soon as you are online.</SmallPrint>
      )}
      <Card>
        <h2>Lessons History</h2>
        <Fates of={lessons?.map((lesson) => ({ lesson, student }))} late="Late delivered" withTotal />
      </Card>
      <Card>
        {figures ? (
          <StudiedLeveledChart studiedByDay={figures.studied} leveledByDay={figures.leveled}>
            <SpanSelect span={span} onSpan={onSpan} />
          </StudiedLeveledChart>
        ) : (
          <Bone height={200} />
        )}
      </Card>
      <WordLevels key={student.userId} classroom={classroom} student={student} />
      {Object.entries(cards).map(([title, state]) => {
        const all = classroom.lessonsIn(state);
        if (!all) return <Bone key={title} height={120} />;
        const byDate = byDeadline(all);
        // Those that end next; of the closed ones those that ended last.
        const latest = (state === "closed" ? byDate.toReversed() : byDate).slice(0, 3);
        if (latest.length === 0 && state === "inactive") return null;
        return (
          <Card key={title}>
            <div className={styles.lessonsHead}>
              <h2>{title}</h2>
              <Button
                kind="plain"
                short
                onClick={() => openTeacherPage({ class: classroom.id, page: "lessons" })}
              >
                See all
              </Button>
            </div>
            {latest.length === 0 && (
              <SmallPrint>{state === "active" ? "No active classes" : "No lessons yet"}</SmallPrint>
            )}
            <ul>
              {latest.map((lesson) => (
                <li key={lesson.textId} className={styles.lesson}>
                  <div>
                    <h3 lang={lang} className="zh card-size">
                      <SpacedText text={writtenTitle(lesson)} />
                    </h3>
                    <p className="small dim">Deadline: {momentText(lesson.deadline, "E, d MMM")}</p>
                  </div>
                  {(state === "closed" || outcomeOf(student, lesson) !== "missing") && (
                    <OutcomeChip lesson={lesson} student={student} />
                  )}
                </li>
              ))}
            </ul>
          </Card>
        );
      })}
    </Panel>
  );
});

const NO_WORDS = SHOWN_LEVELS.map(() => 0);

/** How well the student knows their words: all of them, and those of their HSK level. */
const WordLevels = observer(function WordLevels({
  classroom,
  student,
}: Pick<StudentPanelProps, "classroom" | "student">) {
  const { userId, hsk } = student;
  const { online } = useLearner().cloud;
  const summary = useFigures(classroom, (cloud) => cloud.call("summaryOfStudent", { studentId: userId }));
  if (!summary && !online) return <SmallPrint>The word levels come as soon as you are online.</SmallPrint>;
  const rows = {
    "Total words studied": summary?.totalWordsStudied,
    [`${levelName(hsk)} words studied`]: summary && (summary.hskWordsStudiedMap[hsk] ?? NO_WORDS),
  };
  return (
    <Card className={styles.wordLevels}>
      {NO_WORDS.map((_, level) => (
        <WordLevelBadge key={level} wordLevel={level} />
      ))}
      {Object.entries(rows).map(([title, counts]) => (
        <dl key={title}>
          <dt>{title}</dt>
          {NO_WORDS.map((_, level) => (
            <dd key={level}>
              <span className="unseen">Word level {level + 1}: </span>
              {counts ? counts[level] : "…"}
            </dd>
          ))}
        </dl>
      ))}
    </Card>
  );
});
