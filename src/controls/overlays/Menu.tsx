import "../fields/select.css";
import { Menu as Base } from "@base-ui/react/menu";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { levelAttribute, useLevel } from "../look/LevelTheme.tsx";
import { useOpenList } from "./useOpenList.ts";

interface MenuAction {
  readonly label: string;
  readonly icon?: IconName;
  readonly onClick: () => void;
  /** Deletes something. */
  readonly risky?: boolean;
  readonly disabled?: boolean;
}

/** A round button that opens a short list of actions. */
export function MenuButton({ label, actions, flat }: MenuButtonProps) {
  const level = useLevel();
  const list = useOpenList();
  return (
    <Base.Root {...list}>
      <Base.Trigger className={flat ? "round flat" : "round"} aria-label={label}>
        <Icon name="dots-three-vertical" />
      </Base.Trigger>
      <Base.Portal>
        <Base.Positioner className="list-place" sideOffset={6} align="end">
          <Base.Popup className="list" data-level={levelAttribute(level)}>
            {actions.map((action) => (
              <Base.Item
                key={action.label}
                className={action.risky ? "list-item risky" : "list-item"}
                disabled={action.disabled}
                onClick={action.onClick}
              >
                {action.icon && <Icon name={action.icon} />}
                <span className="grow">{action.label}</span>
              </Base.Item>
            ))}
          </Base.Popup>
        </Base.Positioner>
      </Base.Portal>
    </Base.Root>
  );
}

interface MenuButtonProps {
  /** Read aloud. */
  label: string;
  actions: readonly MenuAction[];
  /** Inside cards. */
  flat?: boolean;
}
