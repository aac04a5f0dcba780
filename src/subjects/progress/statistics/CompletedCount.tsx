import type { ReactNode } from "react";
import { Card, StatTile, type IconName } from "../../../controls/index.ts";
import type { Known } from "../../../learner/knowledge.ts";
import styles from "./statistics.module.css";

interface CompletedCountProps {
  icon: IconName;
  value: Known<number>;
  label: string;
  /** Where the learner stands with it. */
  children: ReactNode;
}

/** One thing that was completed, once there is any. */
export const CompletedCount = ({ icon, value, label, children }: CompletedCountProps) =>
  value !== 0 && (
    <Card className={styles.completed}>
      <StatTile icon={icon} value={value} label={label} />
      {children}
    </Card>
  );
