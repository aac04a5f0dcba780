import type { ReactNode } from "react";
import styles from "./Hint.module.css";

export const Hint = ({ children }: { children: ReactNode }) => <p className={styles.hint}>{children}</p>;
