import "./fields.css";
import { useRef } from "react";
import { focusMainButton } from "../surfaces/focus.ts";

export interface DatePartsValue {
  readonly day: string;
  readonly month: string;
  readonly year: string;
}

const PARTS = [
  { key: "day", label: "Day", length: 2, empty: "DD", autoComplete: "bday-day" },
  { key: "month", label: "Month", length: 2, empty: "MM", autoComplete: "bday-month" },
  { key: "year", label: "Year", length: 4, empty: "YYYY", autoComplete: "bday-year" },
] as const;

/** A date typed in three parts, for birthdays: a calendar would have to be turned back for years. */
export function DateParts({
  value,
  onChange,
}: {
  value: DatePartsValue;
  onChange: (value: DatePartsValue) => void;
}) {
  const fields = useRef<(HTMLInputElement | null)[]>([]);
  const change = (index: number, text: string) => {
    const { key, length } = PARTS[index]!;
    const digits = text.replace(/\D/g, "").slice(0, length);
    onChange({ ...value, [key]: digits });
    if (digits.length === length) {
      const next = fields.current[index + 1];
      if (next) next.focus();
      else {
        // Closes the phone's keyboard, also where nothing else takes the focus.
        fields.current[index]?.blur();
        focusMainButton();
      }
    }
  };
  return (
    <div className="date-parts">
      {PARTS.map(({ key, label, length, empty, autoComplete }, index) => (
        <label key={key}>
          <span className="field">
            <input
              ref={(field) => {
                fields.current[index] = field;
              }}
              inputMode="numeric"
              enterKeyHint="done"
              aria-label={label}
              placeholder={empty}
              autoComplete={autoComplete}
              maxLength={length}
              value={value[key]}
              onChange={(event) => change(index, event.target.value)}
              // Back from a field that is empty already: whoever corrects a year types it anew.
              onKeyDown={(event) => {
                if (event.key !== "Backspace" || value[key] !== "") return;
                event.preventDefault();
                fields.current[index - 1]?.focus();
              }}
            />
          </span>
          <span className="tiny dim" aria-hidden="true">
            {label}
          </span>
        </label>
      ))}
    </div>
  );
}
