import type { ReactNode } from "react";
import { Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import styles from "./Panel.module.css";

interface PanelProps {
  title: ReactNode;
  note?: ReactNode;
  /** Beside the list; on a phone it is a page of its own. */
  isWide: boolean;
  face?: ReactNode;
  children: ReactNode;
}

/** All about one student or one lesson. */
export function Panel({ title, note, isWide, face, children }: PanelProps) {
  const head = (
    <>
      {title}
      {note && <span className={styles.note}>{note}</span>}
    </>
  );
  if (isWide) {
    return (
      <div className={`${styles.panel} ${styles.beside}`}>
        <div className={styles.head}>
          {face}
          <h2>{head}</h2>
        </div>
        {children}
      </div>
    );
  }
  return (
    <Frame title={head} landscape="foot" onBack={() => journeys().goBack()} actions={face}>
      <div className={styles.panel}>{children}</div>
    </Frame>
  );
}
