import { observer } from "mobx-react-lite";
import { Select } from "../../../controls/index.ts";
import { appUpdate } from "../../../learner/appUpdate.ts";
import { useLearner } from "../../../learner/learner.ts";
import { type FeedbackThread, STATUSES_OF } from "../../../rules/support/feedback.ts";
import { APP_VERSION } from "../../../rules/version.ts";
import { FEEDBACK_KINDS, KINDS_TO_CHOOSE, STATUSES } from "../feedbackKinds.ts";
import { asksAgain, board } from "./board.ts";
import { compareVersions, versionAfter } from "./versions.ts";

export interface ThreadProps {
  thread: FeedbackThread;
}

export const SupportKind = observer(function SupportKind({ thread }: ThreadProps) {
  const threads = useLearner().use(board);
  const { type } = thread;
  return (
    <Select
      label="Kind"
      choices={[...new Set([...KINDS_TO_CHOOSE, type])].map((value) => ({
        value,
        label: FEEDBACK_KINDS[value].label,
      }))}
      value={type}
      onChange={(value) => threads.setKind(thread, value)}
    />
  );
});

/** What became of it, and the version that brings it. */
export const SupportStatus = observer(function SupportStatus({ thread }: ThreadProps) {
  const learner = useLearner();
  const threads = learner.use(board);
  const latest = learner.use(appUpdate).newest?.version ?? APP_VERSION;
  const { status, type, versionFixed } = thread;
  const isDone = status === "fixed" || status === "completed";
  const versions = [versionAfter(latest), latest];
  if (versionFixed && !versions.some((version) => compareVersions(version, versionFixed) === 0)) {
    versions.push(versionFixed);
  }
  return (
    <>
      {STATUSES_OF[type].length > 0 && (
        <Select
          label="Status"
          choices={STATUSES_OF[type].map((value) => ({ value, label: STATUSES[value].label }))}
          value={status}
          // Whoever only looked taps what stands there. After a wish to open it again that is an answer.
          onChange={(value) =>
            (value !== status || asksAgain(thread)) && threads.setStatus(thread, value, versionAfter(latest))
          }
        />
      )}
      {isDone && (
        <Select
          label="Fixed in"
          choices={versions.map((value) => ({ value, label: `v${value}` }))}
          value={versionFixed ?? null}
          hint="Version"
          onChange={(value) => value !== versionFixed && threads.setStatus(thread, status, value)}
        />
      )}
    </>
  );
});
