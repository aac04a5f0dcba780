import { observer } from "mobx-react-lite";
import { Fragment, useState, type ReactNode } from "react";
import { RoundButton } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { capitalised } from "../../../rules/wording.ts";
import type { ThreadProps } from "./SupportStatus.tsx";
import styles from "./ThreadCard.module.css";

/** Who wrote from where, the last word, and what the report speaks of. */
export const SupportDetails = observer(function SupportDetails({ thread }: ThreadProps) {
  const [open, setOpen] = useState(false);
  const { id, userId, userNamesMap, screen, messages, data } = thread;
  const last = messages.at(-1)?.text;
  const { practisedWord, word = practisedWord, exerciseType = "", appVersion, articleId, ...others } = data;
  const more = Object.entries(others).map(([name, value]) => [labelOf(name), [value].flat().join(", ")]);
  const details = {
    "Article Id": articleId && <ArticleLink id={articleId} />,
    ...(Object.fromEntries(more) as Readonly<Record<string, string>>),
  };
  const hasDetails = Object.values(details).some(Boolean);
  return (
    <>
      {last && <p className={`small dim ${styles.last}`}>{last}</p>}
      <Facts
        facts={{
          Screen: screen,
          Word: word,
          Exercise: labelOf(exerciseType),
          Version: appVersion,
          From: userNamesMap[userId] ?? "Unknown",
          User: userId,
          ID: id,
        }}
      />
      {hasDetails && (
        <div className="line">
          <RoundButton
            kind="flat"
            icon={open ? "caret-up" : "caret-down"}
            label={open ? "Hide what it is about" : "Show what it is about"}
            onClick={() => setOpen(!open)}
          />
        </div>
      )}
      {open && <Facts facts={details} />}
    </>
  );
});

/** Those that are known. */
const Facts = ({ facts }: { facts: Readonly<Record<string, ReactNode>> }) => (
  <dl className={styles.details}>
    {Object.entries(facts).map(
      ([name, fact]) =>
        fact && (
          <Fragment key={name}>
            <dt>{name}</dt>
            <dd>{fact}</dd>
          </Fragment>
        ),
    )}
  </dl>
);

const ArticleLink = ({ id }: { id: string }) => (
  <button type="button" className={styles.link} onClick={() => journeys().openPage("text", { text: id })}>
    {id}
  </button>
);

/** "openQuestionId" is shown as "Open question Id". */
function labelOf(name: string): string {
  return capitalised(name.replace(/[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`).replace(/ id$/, " Id"));
}
