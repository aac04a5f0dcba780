import { observer } from "mobx-react-lite";
import { Button, Card, Row } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useAction } from "../../../journeys/useAction.ts";
import { dayText } from "../../../rules/calendar.ts";
import type { TeacherClass } from "../../../rules/people/classes.ts";
import { counted } from "../../../rules/wording.ts";
import { turnTo } from "../classPages.ts";
import type { Classroom } from "../classroom.ts";
import { confirmRemoval } from "../parts/confirmRemoval.ts";
import styles from "./ClassSettings.module.css";

interface ClassSettingsProps {
  classroom: Classroom;
  teacherClass: TeacherClass;
}

export const ClassSettings = observer(function ClassSettings({
  classroom,
  teacherClass,
}: ClassSettingsProps) {
  const { busy, run } = useAction("The class could not be deleted.");
  const remove = async () => {
    const isSure = await confirmRemoval(
      "Are you sure you want to remove this class?",
      "All data will be removed and you will not be able to access to it anymore",
    );
    if (!isSure) return;
    run(async () => {
      const { href } = location;
      await classroom.delete();
      // Its page says by now that there is no such class.
      if (location.href === href) turnTo({});
    });
  };
  return (
    <div className={styles.settings}>
      <h2>Settings</h2>
      <Card rows>
        <Row
          icon="chalkboard-teacher"
          title={teacherClass.name}
          note={`${counted(teacherClass.students.length, "student")}, since ${dayText(teacherClass.created)}`}
        />
        <Row icon="sign-out" title="Your account" note="You can sign in again at any time">
          <Button short kind="quiet" onClick={() => void journeys().endSession()}>
            Sign out
          </Button>
        </Row>
      </Card>
      <Card rows>
        <Row
          icon="trash"
          title="This class"
          note="Its lessons, dates and figures go for good. Your students keep their accounts and all they have learned"
        >
          <Button short kind="quiet" className={styles.delete} busy={busy} onClick={() => void remove()}>
            Delete class
          </Button>
        </Row>
      </Card>
    </div>
  );
});
