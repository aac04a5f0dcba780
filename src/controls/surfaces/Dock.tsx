import "./page.css";
import type { ReactNode } from "react";
import { RoundButton } from "../buttons/RoundButton.tsx";
import type { IconName } from "../icons/Icon.tsx";

interface DockProps {
  left?: DockButton;
  right?: DockButton;
  /** Over a landscape at the foot: the page fades out behind the controls, and the landscape stays. */
  fade?: "low" | "high";
  children?: ReactNode;
}

/** Fixed at the foot of the screen. `left` and `right` are round buttons; the tabs or a wide button lie between. */
export function Dock({ left, right, fade, children }: DockProps) {
  return (
    <div className={fade ? `dock fade ${fade}` : "dock"}>
      {left && <RoundButton {...left} className="left" />}
      {right && <RoundButton {...right} className="end" />}
      {children}
    </div>
  );
}

interface DockButton {
  icon: IconName;
  label: string;
  onClick: () => void;
  count?: number;
  pressed?: boolean;
}
