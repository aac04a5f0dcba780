import type { ReactNode } from "react";
import styles from "./ListHead.module.css";

/** How many there are, and beside it what chooses among them. */
export const ListHead = ({ children }: { children: ReactNode }) => (
  <div className={styles.head}>{children}</div>
);
