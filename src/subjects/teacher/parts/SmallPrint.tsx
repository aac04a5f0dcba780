import type { ReactNode } from "react";
import styles from "./SmallPrint.module.css";

export const SmallPrint = ({ children }: { children: ReactNode }) => (
  <p className={styles.hint}>{children}</p>
);
