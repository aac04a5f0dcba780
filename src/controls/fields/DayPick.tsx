import "./fields.css";
import "./select.css";
import { type Day, dayText } from "../../rules/calendar.ts";
import { Icon } from "../icons/Icon.tsx";

interface DayPickProps<Value extends Day | null = Day> {
  /** Read aloud. */
  label: string;
  value: Value;
  onChange: (day: Day) => void;
  /** The first and the last day to choose. A value outside stays until another one is chosen. */
  from: Day;
  to: Day;
}

/** One day, from the phone's own calendar. */
export const DayPick = (props: DayPickProps) => (
  <label className="pick opens-calendar">
    <span className="chosen">{dayText(props.value)}</span>
    <Icon name="caret-down" bold />
    <CalendarField {...props} />
  </label>
);

/** Opens the phone's own calendar beside fields that show the day themselves. */
export const DayButton = (props: DayPickProps<Day | null>) => (
  <label className="btn quiet opens-calendar">
    <Icon name="calendar-blank" />
    {props.label}
    <CalendarField {...props} />
  </label>
);

/** Lies unseen over all that opens it: iPhones show their calendar only for a tap on the field itself. */
const CalendarField = ({ label, value, onChange, from, to }: DayPickProps<Day | null>) => (
  <input
    type="date"
    aria-label={label}
    value={value ?? ""}
    min={value && value < from ? value : from}
    max={value && value > to ? value : to}
    // Some browsers open the calendar by its own small sign only.
    onClick={(event) => event.currentTarget.showPicker?.()}
    onKeyDown={(event) => event.key === "Enter" && event.currentTarget.showPicker?.()}
    onChange={({ target: { value: chosen } }) => {
      // A date half typed is empty, and no choice yet. The calendar of iPhones also offers days outside.
      if (chosen) onChange(chosen < from ? from : chosen > to ? to : chosen);
    }}
  />
);
