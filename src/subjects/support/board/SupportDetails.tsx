import { observer } from "mobx-react-lite";
import { Fragment, useState } from "react";
import { capitalised } from "../../../content/wording.ts";
import { RoundButton } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { ThreadProps } from "./SupportStatus.tsx";
import styles from "./ThreadCard.module.css";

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
