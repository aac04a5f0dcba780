import { useRef, useState } from "react";
import { Button, Sheet, Spinner } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import styles from "./SettingsSection.module.css";

/** As the server knows them, also those that are misspelt. */
const KINDS = [
  "welcome",
  "referral_discount",
  "streak_reminder",
  "badge_celebration",
  "abscence_week",
  "abscence_month",
  "second_day_reminder",
  "study_goal_reminder",
  "progress_report_week",
  "progress_report_month",
  "progress_report_year",
];

type Answer = "waiting" | "Answered" | "Failed";

/** For those who build and run Vexilo: the server sends them a notice of each kind. */
export const TestingSheet = (props: { open: boolean; onClose: () => void }) => (
  <Sheet {...props} title="Testing">
    <Kinds />
  </Sheet>
);

function Kinds() {
  const { cloud } = useLearner();
  const [answer, setAnswer] = useState<Answer>();
  const latest = useRef("");
  const send = async (kind: string) => {
    latest.current = kind;
    setAnswer("waiting");
    const result = await cloud.call("announceMoment", `test_${kind}`).then(
      () => "Answered" as const,
      () => "Failed" as const,
    );
    if (latest.current === kind) setAnswer(result);
  };
  return (
    <>
      <p className={styles.testing} role="status">
        {answer && <span>Sent</span>}
        {answer === "waiting" ? <Spinner size={20} /> : <span>{answer}</span>}
      </p>
      <div className="stack">
        {KINDS.map((kind) => (
          <Button key={kind} kind="quiet" onClick={() => void send(kind)}>
            test_{kind}
          </Button>
        ))}
      </div>
    </>
  );
}
