import "./page.css";
import type { ReactNode } from "react";

interface DockProps {
  /** There are two rows of controls: the page fades out sooner. */
  high?: boolean;
  /** The tabs or a wide button. Round buttons beside them have the class `left` or `end`. */
  children: ReactNode;
}

/** Fixed at the foot of the screen. Beside the page it is a landmark of its own, to which people jump who hear the app. */
export const Dock = ({ high = false, children }: DockProps) => (
  <footer className={high ? "dock high" : "dock"}>{children}</footer>
);
