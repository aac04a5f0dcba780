import { observer } from "mobx-react-lite";
import { Fragment, useState } from "react";
import { isCancelled } from "../../../cloud/errors.ts";
import { type FeedbackThread, STATUSES_OF } from "../../../content/feedback.ts";
import { capitalised } from "../../../content/wording.ts";
import { MenuButton, RoundButton, Select, showConfirmDialog, showNotice } from "../../../controls/index.ts";
import { useLearner } from "../../../data/learner.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { KINDS, KINDS_TO_CHOOSE, STATUSES } from "../kinds.ts";
import { board } from "./board.ts";
import { compareVersions, latestVersion, versionAfter } from "./versions.ts";
import styles from "./ThreadCard.module.css";

interface ThreadProps {
  thread: FeedbackThread;
}

/** Who wrote from where, the last word, and what the report speaks of. */
export const SupportDetails = observer(function SupportDetails({ thread }: ThreadProps) {
  const [open, setOpen] = useState(false);
  const { id, userId, userNamesMap, screen, messages, data } = thread;
  const last = messages.at(-1)?.text;
  const details = Object.entries(data).filter(([, value]) => value !== "");
  return (
    <>
      {last && <p className={`small dim ${styles.last}`}>{last}</p>}
      <dl className={styles.details}>
        <dt>Screen</dt>
        <dd>{screen}</dd>
        <dt>From</dt>
        <dd>{userNamesMap[userId] ?? "Unknown"}</dd>
        <dt>User</dt>
        <dd>{userId}</dd>
        <dt>ID</dt>
        <dd>{id}</dd>
      </dl>
      {details.length > 0 && (
        <div className="line">
          <RoundButton
            kind="flat"
            icon={open ? "caret-up" : "caret-down"}
            label={open ? "Hide what it is about" : "Show what it is about"}
            onClick={() => setOpen(!open)}
          />
        </div>
      )}
      {open && (
        <dl className={styles.details}>
          {details.map(([name, value]) => (
            <Fragment key={name}>
              <dt>{labelOf(name)}</dt>
              <dd>{name === "articleId" ? <ArticleLink id={String(value)} /> : [value].flat().join(", ")}</dd>
            </Fragment>
          ))}
        </dl>
      )}
    </>
  );
});

const ArticleLink = ({ id }: { id: string }) => (
  <button type="button" className={styles.link} onClick={() => void journeys().openTextById(id)}>
    {id}
  </button>
);

/** "openQuestionId" is shown as "Open question Id". */
function labelOf(name: string): string {
  return capitalised(name.replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`).replace(/ id$/, " Id"));
}

export const SupportKind = observer(function SupportKind({ thread }: ThreadProps) {
  const threads = useLearner().use(board);
  const { type } = thread;
  return (
    <Select
      label="Kind"
      choices={[...new Set([...KINDS_TO_CHOOSE, type])].map((value) => ({
        value,
        label: KINDS[value].label,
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
  const { version: latest } = learner.use(latestVersion);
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
          onChange={(value) => threads.setStatus(thread, value, versionAfter(latest))}
        />
      )}
      {isDone && (
        <Select
          label="Fixed in"
          choices={versions.map((value) => ({ value, label: `v${value}` }))}
          value={versionFixed ?? null}
          hint="Version"
          onChange={(value) => threads.setStatus(thread, status, value)}
        />
      )}
    </>
  );
});

const LONGEST_QUOTE = 30;

export const SupportMenu = observer(function SupportMenu({ thread }: ThreadProps) {
  const threads = useLearner().use(board);
  const { tabState, feedback, userId, userNamesMap } = thread;
  const remove = async () => {
    const quote = feedback.length > LONGEST_QUOTE ? `${feedback.slice(0, LONGEST_QUOTE)}...` : feedback;
    const isSure = await showConfirmDialog({
      title: "Delete feedback",
      message: `Are you sure you want to delete this feedback by ${userNamesMap[userId] ?? "Unknown"}?\n\n${quote}`,
      proceed: "Delete",
      cancel: "Cancel",
    });
    if (!isSure) return;
    await threads.delete(thread).then(
      () => showNotice("Feedback deleted"),
      (error: unknown) =>
        isCancelled(error) || showNotice("The feedback could not be deleted. Please try again."),
    );
  };
  return (
    <MenuButton
      flat
      label="More"
      actions={[
        tabState === "active"
          ? { label: "Move to Archive", icon: "archive", onClick: () => threads.move(thread, "archive") }
          : { label: "Move to Active", icon: "arrow-up", onClick: () => threads.move(thread, "active") },
        { label: "Delete", icon: "trash", risky: true, onClick: () => void remove() },
      ]}
    />
  );
});
