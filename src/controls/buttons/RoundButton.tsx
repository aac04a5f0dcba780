import "./buttons.css";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { CountBadge } from "../marks/CountBadge.tsx";

export interface RoundButtonProps {
  icon?: IconName;
  /** Something as short as an icon in its place: ".8x". */
  text?: string;
  /** What it does; read aloud, since the button shows only an icon. */
  label: string;
  onClick?: () => void;
  /** For buttons that switch something on and off. */
  pressed?: boolean;
  /** flat: inside cards and sheets · plain: the icon alone · filled: in the level colour */
  kind?: "floating" | "flat" | "plain" | "filled";
  big?: boolean;
  /** What is new or waits, as a number on its corner; 0 shows none. */
  count?: number;
  /** The number only says how many there are. */
  quietCount?: boolean;
  /** Takes no taps meanwhile, but what is `pressed` can be ended. */
  busy?: boolean;
  disabled?: boolean;
  /** People tap it fast, again and again, and a tap too many does no harm. */
  quick?: boolean;
  filled?: boolean;
  className?: string;
}

export function RoundButton({
  icon,
  text,
  label,
  onClick,
  pressed,
  kind = "floating",
  big,
  count = 0,
  quietCount,
  busy,
  disabled,
  quick,
  filled,
  className = "",
}: RoundButtonProps) {
  const classes = ["round", kind, big && "big", busy && "busy", className].filter(Boolean).join(" ");
  return (
    <button
      type="button"
      className={classes}
      aria-label={count > 0 ? `${label}, ${count}` : label}
      aria-pressed={pressed}
      aria-busy={busy || undefined}
      disabled={disabled}
      data-quick={quick || undefined}
      onClick={busy && !pressed ? undefined : onClick}
    >
      {icon && <Icon name={icon} filled={filled ?? pressed} />}
      {text}
      <CountBadge count={count} quiet={quietCount} />
    </button>
  );
}
