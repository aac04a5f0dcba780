import { Fragment, useState, type ReactNode } from "react";
import { MoreBelow } from "../../controls/index.ts";
import styles from "./people.module.css";

interface PeopleListProps {
  uids: readonly string[];
  /** The row of one of them. */
  children: (uid: string) => ReactNode;
}

/** So many come at a time: each loads a profile and a picture. */
const PEOPLE_AT_ONCE = 10;

/** Any number of people; only those near the part in view are loaded. */
export function PeopleList({ uids, children }: PeopleListProps) {
  const [drawn, setDrawn] = useState(PEOPLE_AT_ONCE);
  return (
    <div className={`cards ${styles.list}`}>
      {uids.slice(0, drawn).map((uid) => (
        <Fragment key={uid}>{children(uid)}</Fragment>
      ))}
      {drawn < uids.length && <MoreBelow key={drawn} onSeen={() => setDrawn(drawn + PEOPLE_AT_ONCE)} />}
    </div>
  );
}
