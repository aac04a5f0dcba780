import type { IconName } from "../icons/Icon.tsx";
import { Button } from "./Button.tsx";

interface ChoiceButtonProps {
  chosen: boolean;
  onChange: (chosen: boolean) => void;
  /** What a tap does, and what it has done: ["Share", "Shared"]. */
  labels: readonly [choose: string, chosen: string];
  /** It doesn't count yet: the mark comes when it is saved. */
  unsaved?: boolean;
  /** Whom it concerns: "Following Ben". */
  about?: string | undefined;
  /** The main action of its page. */
  main?: boolean;
  icon?: IconName;
  busy?: boolean;
}

/** A choice that stays, such as following somebody; another tap takes it back. */
export function ChoiceButton({
  chosen,
  unsaved,
  onChange,
  labels,
  about,
  main,
  icon,
  busy,
}: ChoiceButtonProps) {
  return (
    <Button
      kind={chosen ? "on" : main ? "main" : "quiet"}
      short={!main}
      icon={chosen && !unsaved ? "check" : icon}
      pressed={chosen}
      about={about}
      busy={busy}
      onClick={() => onChange(!chosen)}
    >
      {labels[chosen ? 1 : 0]}
    </Button>
  );
}
