import "./page.css";
import type { ReactNode } from "react";
import { Icon, type IconName } from "../icons/Icon.tsx";

/** A figure beside the sections of a tab. `tone` colours the icon. */
export function FigurePill({
  icon,
  tone,
  value,
  label,
  onClick,
}: {
  icon: IconName;
  tone: "flame" | "rescue" | "cold" | "words";
  value: ReactNode;
  label: string;
  onClick?: () => void;
}) {
  const content = (
    <>
      <Icon name={icon} filled className={tone} />
      {value}
    </>
  );
  return onClick ? (
    <button type="button" className="pill" aria-label={label} onClick={onClick}>
      {content}
    </button>
  ) : (
    <span className="pill" role="img" aria-label={label}>
      {content}
    </span>
  );
}
