import { observer } from "mobx-react-lite";
import { Amount, TourStep, useGuidedTour } from "../../../controls/index.ts";
import { NothingYet } from "../class/NothingYet.tsx";
import type { Classroom } from "../classroom.ts";
import { ColumnNames } from "../parts/ColumnNames.tsx";
import { ListHead } from "../parts/ListHead.tsx";
import { WaitingForClasses } from "../parts/WaitingForClasses.tsx";
import { type SpanProps, SpanSelect } from "./SpanSelect.tsx";
import { StudentRow } from "./StudentRow.tsx";
import styles from "./StudentsList.module.css";

interface StudentsListProps extends SpanProps {
  classroom: Classroom;
  chosen: string | undefined;
  onInvite: () => void;
}

export const StudentsList = observer(function StudentsList({
  classroom,
  chosen,
  onInvite,
  span,
  onSpan,
}: StudentsListProps) {
  const { students } = classroom;
  // With a student, whose button belongs to it.
  useGuidedTour(students?.length ? "classStudents" : undefined, "students span remove-student");
  return (
    <>
      <ListHead>
        <TourStep
          tourKey="students"
          title="Students"
          description="When you add a student you can follow their progress here. Click a student to get more information"
        >
          <h2>
            <Amount value={students?.length} of="student" />
          </h2>
        </TourStep>
        <TourStep tourKey="span" title="Filter" description="You can filter the information by time period">
          <SpanSelect span={span} onSpan={onSpan} />
        </TourStep>
      </ListHead>
      {!students ? (
        <WaitingForClasses text="Your students come as soon as you are online." />
      ) : students.length === 0 ? (
        <NothingYet classroom={classroom} of="students" onInvite={onInvite} />
      ) : (
        <div className={`card ${styles.students}`}>
          <ColumnNames names={["", "Name", "Words studied", "Words leveled", "Active lessons done"]} />
          <ul>
            {students.map((student) => (
              <StudentRow
                key={student.userId}
                classroom={classroom}
                student={student}
                span={span}
                isChosen={student.userId === chosen}
              />
            ))}
          </ul>
        </div>
      )}
    </>
  );
});
