import { useState } from "react";
import { isCloudError } from "../../../cloud/errors.ts";
import { Button, Field, Select, Sheet } from "../../../controls/index.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import { useLearner } from "../../../learner/learner.ts";
import { USER_ROLES, type UserRole } from "../../../rules/records/codes.ts";
import type { AccountSheetProps } from "./AccountSheet.tsx";
import styles from "./AccountSheet.module.css";

const CHOICES = USER_ROLES.map((role) => ({ value: role, label: role }));

/** Where administrators name teachers, editors and further administrators. */
export const RolesSheet = (props: AccountSheetProps) => (
  <Sheet {...props} title="Roles">
    <Roles />
  </Sheet>
);

function Roles() {
  const { cloud } = useLearner();
  const [email, setEmail] = useState("");
  const [role, setRole] = useState<UserRole>("teacher");
  const [busy, setBusy] = useState(false);
  const [answer, setAnswer] = useState<{ text: string; isFault: boolean }>();

  async function save() {
    setBusy(true);
    try {
      const isDone = await untilAnswered(cloud.act("setRole", { email, role }));
      setAnswer(
        isDone
          ? { text: `${email.trim()} now has the role ${role}`, isFault: false }
          : { text: "Nobody has confirmed this address yet", isFault: true },
      );
    } catch (error) {
      const isOwn = isCloudError(error, "failed-precondition");
      setAnswer({
        text: isOwn ? "You can't change your own role" : "The role could not be changed. Please try again",
        isFault: true,
      });
    }
    setBusy(false);
  }

  return (
    <div className={styles.sheet}>
      <p>Teachers have classes, editors write lessons and words, administrators may do everything.</p>
      <div className={styles.fields}>
        <Field label="Email" type="email" icon="envelope" value={email} onChange={setEmail} />
        <Select label="Role" kind="wide" choices={CHOICES} value={role} onChange={setRole} />
      </div>
      <Button short className={styles.send} busy={busy} onClick={() => void save()}>
        Save
      </Button>
      {answer && (
        <p className={answer.isFault ? styles.fault : undefined} role="status">
          {answer.text}
        </p>
      )}
    </div>
  );
}
