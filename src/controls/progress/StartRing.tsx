import "./progress.css";
import type { IconName } from "../icons/Icon.tsx";
import { Ring } from "./progress.tsx";

interface StartRingProps {
  icon: IconName;
  /** What begins: "Start training". */
  label: string;
  /** Share of today's goal, 0 to 1. */
  done: number;
  busy?: boolean;
  onClick: () => void;
}

/** The large round button that begins a training or opens a lesson of the path. */
export const StartRing = ({ icon, label, done, busy, onClick }: StartRingProps) => (
  <button
    type="button"
    className="start-ring"
    aria-label={label}
    aria-busy={busy || undefined}
    onClick={busy ? undefined : onClick}
  >
    <Ring icon={icon} done={done} busy={busy} />
  </button>
);
