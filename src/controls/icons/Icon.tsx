import "./icon.css";
import { drawings } from "./iconDrawings.ts";

export type IconName = keyof typeof drawings;

interface IconProps {
  name: IconName;
  /** Chosen, switched on. */
  filled?: boolean;
  /** 18, 24 or 32 px. */
  size?: "small" | "normal" | "large";
  /** Heavier lines, for small signs such as a check mark. */
  bold?: boolean;
  className?: string;
  /** Only when the icon says something that no text beside it says. */
  label?: string;
}

export function Icon({
  name,
  filled = false,
  size = "normal",
  bold = false,
  className = "",
  label,
}: IconProps) {
  const classes = `icon ${size} ${bold ? "bold" : ""} ${className}`;
  return (
    <svg
      viewBox="0 0 256 256"
      className={classes}
      role={label ? "img" : undefined}
      aria-label={label}
      aria-hidden={!label}
    >
      <path d={drawings[name][filled ? 1 : 0]} />
    </svg>
  );
}
