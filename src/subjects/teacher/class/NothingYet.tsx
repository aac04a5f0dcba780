import { observer } from "mobx-react-lite";
import { Button, Empty, useWide } from "../../../controls/index.ts";
import { openNewLesson } from "../classPages.ts";
import type { Classroom } from "../classroom.ts";
import styles from "./NothingYet.module.css";

const LISTS = {
  students: { title: "No students yet", text: "Students enrolled will be shown here..." },
  lessons: { title: "No lessons yet", text: "Lessons created will be shown here..." },
} as const;

interface NothingYetProps {
  classroom: Classroom;
  of: keyof typeof LISTS;
  onInvite: () => void;
}

/** A new class, and what to do with it first. */
export const NothingYet = observer(function NothingYet({ classroom, of, onInvite }: NothingYetProps) {
  // There a filled button stands at the head of the page already.
  const main = useWide() ? "quiet" : "main";
  return (
    <div className={styles.nothing}>
      <Empty bear="waving" {...LISTS[of]}>
        {of === "lessons" && (
          <Button kind={main} icon="plus" onClick={() => openNewLesson(classroom.id)}>
            Create a lesson
          </Button>
        )}
        {classroom.students?.length === 0 && (
          <Button kind={of === "students" ? main : "quiet"} icon="user-plus" onClick={onInvite}>
            Invite students
          </Button>
        )}
      </Empty>
    </div>
  );
});
