import "./buttons.css";
import type { KeyboardEvent, ReactNode } from "react";
import { Icon, type IconName } from "../icons/Icon.tsx";

export interface ButtonProps {
  children: ReactNode;
  /** Whom or what it concerns, where several stand beside each other. Read aloud behind its text: "Following Ben". */
  about?: string | undefined;
  onClick?: () => void;
  /**
   * main: the one filled button of a screen · quiet: beside it · plain: text only · on: chosen · right, wrong: after
   * an answer
   */
  kind?: "main" | "quiet" | "plain" | "on" | "right" | "wrong";
  /** 44 instead of 55 high, for dialogs and cards. */
  short?: boolean;
  /** As wide as its place. */
  wide?: boolean;
  disabled?: boolean;
  /** Takes no taps for a moment, and keeps the keyboard's focus meanwhile. */
  resting?: boolean;
  /** A tap while it rests: says what is still missing. */
  onEarly?: () => void;
  /** Shows a spinner in place of the label and takes no taps. */
  busy?: boolean;
  icon?: IconName;
  /** For buttons that switch something on and off. */
  pressed?: boolean;
  type?: "button" | "submit";
  /** Makes it a link that looks like a button. */
  href?: string;
  className?: string;
}

/** Enter that is held down would go on and press whatever has taken the button's place. */
const pressOnce = (event: KeyboardEvent) => {
  if (event.repeat && event.key === "Enter") event.preventDefault();
};

export function Button({
  children,
  about,
  onClick,
  kind = "main",
  short,
  wide,
  disabled,
  resting = false,
  onEarly,
  busy = false,
  icon,
  pressed,
  type = "button",
  href,
  className = "",
}: ButtonProps) {
  const classes = ["btn", kind, short && "short", wide && "wide", busy && "busy", className]
    .filter(Boolean)
    .join(" ");
  const content = (
    <>
      {icon && <Icon name={icon} />}
      <span>
        {children}
        {about && <span className="unseen"> {about}</span>}
      </span>
    </>
  );
  if (href !== undefined) {
    return (
      <a className={classes} href={href} onClick={onClick}>
        {content}
      </a>
    );
  }
  return (
    <button
      type={type}
      className={classes}
      disabled={disabled}
      aria-pressed={pressed}
      aria-disabled={resting || undefined}
      aria-busy={busy || undefined}
      onKeyDown={pressOnce}
      onClick={busy ? undefined : resting ? onEarly : onClick}
    >
      {content}
    </button>
  );
}
