import { Button } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { useAction } from "../../journeys/useAction.ts";
import { confirmRemoval } from "./confirmRemoval.ts";
import { turnTo } from "./house.ts";
import type { Classroom } from "./classroom.ts";
import styles from "./teacher.module.css";

export function ClassSettings({ classroom }: { classroom: Classroom }) {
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
      <Button kind="quiet" icon="trash" className={styles.delete} busy={busy} onClick={() => void remove()}>
        Delete class
      </Button>
      <Button kind="quiet" icon="sign-out" onClick={() => void journeys().endSession()}>
        Sign out
      </Button>
    </div>
  );
}
