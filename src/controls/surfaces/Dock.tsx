import "./page.css";
import type { ReactNode } from "react";

interface DockProps {
  /** Over a landscape at the foot: the page fades out behind the controls, and the landscape stays. */
  fade?: "low" | "high";
  /** The tabs or a wide button. Round buttons beside them have the class `left` or `end`. */
  children: ReactNode;
}

/** Fixed at the foot of the screen. */
export const Dock = ({ fade, children }: DockProps) => (
  <div className={fade ? `dock fade ${fade}` : "dock"}>{children}</div>
);
