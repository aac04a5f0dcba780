import "./fields.css";
import {
  useEffect,
  useId,
  useLayoutEffect,
  useRef,
  useState,
  type HTMLInputAutoCompleteAttribute,
} from "react";
import { Icon, type IconName } from "../icons/Icon.tsx";
import { growWithText } from "./growing.ts";
import { isEnter } from "./isEnter.ts";
import { typedText } from "./typedText.ts";

interface FieldProps {
  /** Stands in the empty field and is read aloud. */
  label: string;
  value: string;
  onChange: (text: string) => void;
  type?: "text" | "email" | "password" | "search" | "date" | "time" | "number";
  /** The last day of a date: without one browsers take years of six digits. */
  max?: string;
  icon?: IconName;
  /** What is wrong, in a sentence. */
  error?: string;
  /** Longer input is refused, and the field then says so. */
  maxLength?: number;
  /** Longer input is counted in red: people paste first and shorten then. */
  limit?: number;
  /** Chinese text, in the learner's font. */
  chinese?: boolean;
  autoComplete?: HTMLInputAutoCompleteAttribute;
  /** Room for several lines; grows with the text. */
  lines?: number;
  disabled?: boolean;
  /** While something is asked: the keyboard stays here, where it is needed again if that fails. */
  readOnly?: boolean;
  /** Enter, or the keyboard's own "done". Not for several lines. */
  onEnter?: () => void;
  lang?: string;
  /** Stands on the page itself, not in a card. */
  raised?: boolean;
  /** "words" for names of people: the keyboard writes capitals. */
  autoCapitalize?: "words";
  /** Has the keyboard as soon as it appears: anyone who comes here wants to type. */
  begins?: boolean;
}

export function Field({
  label,
  value,
  onChange,
  type = "text",
  icon,
  error,
  lines,
  onEnter,
  autoCapitalize,
  begins = false,
  raised = false,
  limit,
  chinese = false,
  ...rest
}: FieldProps) {
  const id = useId();
  const input = useRef<HTMLInputElement & HTMLTextAreaElement>(null);
  useLayoutEffect(() => growWithText(input.current), [value]);
  const hasBegun = useRef(!begins);
  useEffect(() => {
    // Not again when a page that lay over it is closed.
    if (hasBegun.current) return;
    hasBegun.current = true;
    const field = input.current!;
    field.focus();
    // People go on where a text ends.
    if (field.type === "textarea") field.setSelectionRange(field.value.length, field.value.length);
  }, []);
  const [seen, setSeen] = useState(false);
  const secret = type === "password";
  const shared = {
    ...rest,
    value,
    placeholder: label,
    "aria-label": label,
    "aria-invalid": Boolean(error),
    "aria-describedby": error ? id : undefined,
    ...(chinese && { lang: "zh" }),
  };
  return (
    <div>
      <label
        className={["field", error && "wrong", raised && "raised", chinese && "chinese"]
          .filter(Boolean)
          .join(" ")}
      >
        {icon && <Icon name={icon} />}
        {lines ? (
          <textarea
            {...shared}
            ref={input}
            style={{ "--lines": lines }}
            onChange={(event) => onChange(typedText(event))}
          />
        ) : (
          <input
            {...shared}
            ref={input}
            type={secret && seen ? "text" : type}
            spellCheck={secret || type === "email" ? false : undefined}
            autoCapitalize={secret || type === "email" ? "none" : autoCapitalize}
            // iPhones write other words in place of a password that can be seen.
            autoCorrect={secret ? "off" : undefined}
            // A password is what it is, also while it can be seen.
            onChange={(event) => onChange(secret ? event.target.value : typedText(event))}
            onKeyDown={(event) => {
              if (isEnter(event)) onEnter?.();
            }}
          />
        )}
        {secret && (
          <button
            type="button"
            aria-label={seen ? "Hide password" : "Show password"}
            onClick={() => setSeen(!seen)}
          >
            <Icon name={seen ? "eye-slash" : "eye"} />
          </button>
        )}
        {type === "search" && value !== "" && (
          <button type="button" aria-label="Clear" onClick={() => onChange("")}>
            <Icon name="x" />
          </button>
        )}
      </label>
      <div className="below-field">
        <p className="say" id={id} role="alert">
          {error}
        </p>
        {limit !== undefined && <LengthCount length={value.trim().length} limit={limit} />}
        <FullCount length={value.length} limit={rest.maxLength} />
      </div>
    </div>
  );
}

/** "1200 / 1000", with what is too much in red. */
export const LengthCount = ({ length, limit }: { length: number; limit: number }) => (
  <span className="length-count">
    <span className={length > limit ? "over" : undefined}>{length}</span> / {limit}
  </span>
);

/** Says why a field takes no more: the end of a pasted text may be missing. */
export const FullCount = ({ length, limit = Infinity }: { length: number; limit?: number | undefined }) =>
  length >= limit && <LengthCount length={length} limit={limit} />;
