import "./page.css";
import type { ReactNode } from "react";

interface DockProps {
  /** The tabs or a wide button. Round buttons beside them have the class `left` or `end`. */
  children: ReactNode;
}

/** Fixed at the foot of the screen. Beside the page it is a landmark of its own, to which people jump who hear the app. */
export const Dock = ({ children }: DockProps) => <footer className="dock">{children}</footer>;

/** The one action of a page that lies above the tabs: in reach of the thumb, however long the page is. */
export const AboveTabs = ({ children }: { children: ReactNode }) => (
  <div className="above-tabs">{children}</div>
);
