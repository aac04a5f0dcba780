import "./fields.css";
import "./select.css";
import { type Day, dayText } from "../../rules/calendar.ts";
import { Icon } from "../icons/Icon.tsx";

interface DayPickProps {
  /** Read aloud. */
  label: string;
  value: Day;
  onChange: (day: Day) => void;
  /** The first and the last day to choose. A value outside stays until another one is chosen. */
  from: Day;
  to: Day;
}

/** One day, from the phone's own calendar. */
export const DayPick = ({ label, value, onChange, from, to }: DayPickProps) => (
  <label className="pick day">
    <span className="chosen">{dayText(value, "MMMM d, y")}</span>
    <Icon name="caret-down" bold />
    <input
      type="date"
      aria-label={label}
      value={value}
      min={value < from ? value : from}
      max={value > to ? value : to}
      // Some browsers open the calendar by its own small sign only.
      onClick={(event) => event.currentTarget.showPicker?.()}
      onKeyDown={(event) => event.key === "Enter" && event.currentTarget.showPicker?.()}
      // A date half typed is empty, and no choice yet.
      onChange={(event) => event.target.value && onChange(event.target.value)}
    />
  </label>
);
