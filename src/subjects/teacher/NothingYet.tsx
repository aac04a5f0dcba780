import { observer } from "mobx-react-lite";
import { Button, Empty, useWide } from "../../controls/index.ts";
import { openNewLesson } from "./house.ts";
import type { Classroom } from "./classroom.ts";

const LISTS = {
  students: { title: "No students yet", text: "Students enrolled will be shown here..." },
  lessons: { title: "No lessons yet", text: "Lessons created will be shown here..." },
} as const;

interface NothingYetProps {
  classroom: Classroom;
  of: keyof typeof LISTS;
  onInvite: () => void;
}

/** A new class, and what to do with it first. On a wide screen both buttons stand at its head already. */
export const NothingYet = observer(function NothingYet({ classroom, of, onInvite }: NothingYetProps) {
  const isWide = useWide();
  return (
    <Empty bear="waving" {...LISTS[of]}>
      {!isWide && of === "lessons" && (
        <Button icon="plus" onClick={() => openNewLesson(classroom.id)}>
          Create a lesson
        </Button>
      )}
      {!isWide && classroom.students?.length === 0 && (
        <Button kind={of === "students" ? "main" : "quiet"} icon="user-plus" onClick={onInvite}>
          Invite students
        </Button>
      )}
    </Empty>
  );
});
