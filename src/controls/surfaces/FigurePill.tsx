import "./page.css";
import type { Known } from "../../learner/knowledge.ts";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { Amount } from "../pictures/Loading.tsx";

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
  value: Known<number>;
  /** What it counts, with the figure where it is known. */
  label: string;
  onClick?: () => void;
}) {
  const content = (
    <>
      <Icon name={icon} filled className={tone} />
      <Amount value={value} />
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
