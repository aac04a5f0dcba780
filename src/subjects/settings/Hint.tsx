import type { ReactNode } from "react";
import { Icon } from "../../controls/index.ts";
import styles from "./Hint.module.css";

/** Something that needs the person's hand, with the way to do it behind a tap. */
export const Hint = ({ onClick, children }: { onClick: () => void; children: ReactNode }) => (
  <button type="button" className={styles.hint} onClick={onClick}>
    <Icon name="warning" />
    <span>{children}</span>
    <Icon name="caret-right" size="small" />
  </button>
);
