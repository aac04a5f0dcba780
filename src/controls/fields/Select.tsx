import "./select.css";
import { Select as Base } from "@base-ui/react/select";
import type { ReactNode } from "react";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { levelAttribute, useLevel } from "../look/LevelTheme.tsx";
import { useOpenList } from "../overlays/useOpenList.ts";

export interface Choice<Value> {
  readonly value: Value;
  readonly label: string;
  readonly icon?: IconName;
}

interface SelectProps<Value> {
  /** Read aloud. */
  label: string;
  choices: readonly Choice<Value>[];
  /** null: nothing chosen yet. */
  value: Value | null;
  onChange: (value: Value) => void;
  /** Stands there while nothing is chosen. */
  hint?: string;
  icon?: IconName;
  /** wide: like a `Field` · floating: over a landscape */
  kind?: "rest" | "wide" | "floating";
  disabled?: boolean;
  /** The id of the sentence that says what is wrong. */
  faultId?: string | undefined;
}

/** The list also changes its value by itself when its choices change: nobody wanted that. */
export const CHOSEN = "item-press";

/** One choice out of a short list. */
export function Select<Value extends string | number>(props: SelectProps<Value>) {
  const { label, choices, value, onChange, hint = "", icon, kind = "rest", disabled, faultId } = props;
  const chosen = choices.find((choice) => choice.value === value);
  const list = useOpenList();
  return (
    <Base.Root
      {...list}
      items={choices}
      value={value}
      disabled={disabled}
      onValueChange={(next, { reason }) => next !== null && reason === CHOSEN && onChange(next)}
    >
      <Base.Trigger
        className={`pick ${kind}`}
        aria-label={`${label}: ${chosen?.label ?? hint}`}
        aria-invalid={faultId !== undefined}
        aria-describedby={faultId}
      >
        {icon && <Icon name={icon} filled />}
        <span className="chosen">{chosen?.label ?? hint}</span>
        <Icon name="caret-down" bold />
      </Base.Trigger>
      <SelectList>
        {choices.map((choice) => (
          <Base.Item key={choice.value} value={choice.value} className="list-item">
            {choice.icon && <Icon name={choice.icon} />}
            <Base.ItemText className="grow">{choice.label}</Base.ItemText>
            <Base.ItemIndicator>
              <Icon name="check" size="small" bold />
            </Base.ItemIndicator>
          </Base.Item>
        ))}
      </SelectList>
    </Base.Root>
  );
}

export function SelectList({ children }: { children: ReactNode }) {
  const level = useLevel();
  return (
    <Base.Portal>
      <Base.Positioner className="list-place" sideOffset={6} alignItemWithTrigger={false}>
        <Base.Popup className="list" data-level={levelAttribute(level)}>
          {children}
        </Base.Popup>
      </Base.Positioner>
    </Base.Portal>
  );
}
