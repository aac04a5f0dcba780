import { Icon, type IconName } from "../icons/Icon.tsx";
import { Row } from "../surfaces/Row.tsx";
import { Select, type Choice } from "./Select.tsx";
import { Switch } from "./Switch.tsx";

type Pair = readonly [boolean, boolean];

/** What stands at the end of the row. */
export type SettingsControl =
  | {
      kind: "dropdown";
      value: string | number | null;
      choices: readonly Choice<string | number>[];
      onChange: (value: string | number) => void;
    }
  | { kind: "onOffSwitch"; value: boolean; onChange: (value: boolean) => void }
  | {
      kind: "dualOnOffSwitch";
      value: Pair;
      toggles: readonly [Toggle, Toggle];
      onChange: (value: Pair) => void;
    }
  /** "09:00" */
  | { kind: "timePicker"; value: string; onChange: (time: string) => void }
  | { kind: "none" };

interface Toggle {
  icon: IconName;
  /** Read aloud: "On this phone". */
  label: string;
  disabled?: boolean;
}

interface SettingsRowProps {
  titleText: string;
  subtitleText?: string;
  /** Without one the row belongs to the row above it. */
  leadingIcon?: IconName;
  /** false: shown in grey, and what it sets is out of reach. */
  active?: boolean;
  control: SettingsControl;
}

/** One setting: its name and the control that changes it. A table of these makes a settings screen. */
export const SettingsRow = ({
  titleText,
  subtitleText,
  leadingIcon,
  active = true,
  control,
}: SettingsRowProps) => (
  <Row icon={leadingIcon} title={titleText} note={subtitleText} off={!active} joined={!leadingIcon}>
    <Control control={control} name={titleText} active={active} />
  </Row>
);

function Control({ control, name, active }: { control: SettingsControl; name: string; active: boolean }) {
  switch (control.kind) {
    case "dropdown":
      return (
        <Select
          label={name}
          choices={control.choices}
          value={active ? control.value : null}
          onChange={control.onChange}
          disabled={!active}
        />
      );
    case "onOffSwitch":
      return <Switch label={name} on={control.value} onChange={control.onChange} disabled={!active} />;
    case "dualOnOffSwitch":
      return <DualSwitch {...control} name={name} active={active} />;
    case "timePicker":
      return (
        <input
          className="pick time"
          type="time"
          aria-label={name}
          value={control.value}
          disabled={!active}
          // A time half typed is empty, and no choice yet.
          onChange={(event) => event.target.value && control.onChange(event.target.value)}
        />
      );
    case "none":
      return null;
  }
}

interface DualSwitchProps {
  name: string;
  active: boolean;
  value: Pair;
  toggles: readonly [Toggle, Toggle];
  onChange: (value: Pair) => void;
}

function DualSwitch({ name, active, value, toggles, onChange }: DualSwitchProps) {
  const [first, second] = value;
  const flipped: readonly Pair[] = [
    [!first, second],
    [first, !second],
  ];
  return (
    <span className="line">
      {toggles.map(({ icon, label, disabled }, index) => (
        <button
          key={label}
          type="button"
          className="round flat"
          aria-label={`${name}: ${label}`}
          aria-pressed={value[index]}
          disabled={!active || disabled}
          onClick={() => onChange(flipped[index]!)}
        >
          <Icon name={icon} filled={value[index]} />
        </button>
      ))}
    </span>
  );
}
