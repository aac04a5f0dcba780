import "./fields.css";
import { useLayoutEffect, useRef, useState, type ReactNode } from "react";
import { RoundButton } from "../buttons/RoundButton.tsx";
import { Icon } from "../icons/Icon.tsx";
import { FullCount } from "./Field.tsx";
import { growWithText } from "./growing.ts";
import { isEnter } from "./isEnter.ts";
import { typedText } from "./typedText.ts";

interface InputBarProps {
  value: string;
  onChange: (text: string) => void;
  /** search: an icon in front, a button that clears. message: several lines, and a button that sends. */
  kind: "search" | "message";
  /** Short, while nobody types: "Search". */
  idleHint: string;
  /** What can be typed: "汉字, pinyin, English". */
  activeHint: string;
  onSubmit?: () => void;
  maxLength?: number;
  /** Sending: takes no further tap. */
  busy?: boolean;
  /** Before a message: a round button for a picture. */
  lead?: ReactNode;
  /** Something else than text waits to be sent. */
  canSend?: boolean;
  /** Stands where it is put, such as in a `Dock`, instead of floating over the tabs. */
  inFlow?: boolean;
}

/** Keyboards on a screen have no way to another line but Return. */
const isTyped = () => !matchMedia("(pointer: coarse)").matches;

/** The rounded field that floats at the foot of a screen, over the tabs. It grows while somebody types. */
export function InputBar({
  value,
  onChange,
  kind,
  idleHint,
  activeHint,
  onSubmit,
  maxLength,
  busy,
  lead,
  canSend = value.trim() !== "",
  inFlow = false,
}: InputBarProps) {
  const field = useRef<HTMLInputElement & HTMLTextAreaElement>(null);
  useLayoutEffect(() => growWithText(field.current), [value]);
  const [focused, setFocused] = useState(false);
  const shared = {
    ref: field,
    placeholder: focused || value !== "" ? activeHint : idleHint,
    value,
    maxLength,
    "aria-label": activeHint,
    autoCapitalize: kind === "search" ? "none" : undefined,
  };
  return (
    <div
      className={["input-bar", kind, value !== "" && "active", !inFlow && "floats"].filter(Boolean).join(" ")}
      onFocus={() => setFocused(true)}
      onBlur={() => setFocused(false)}
    >
      {lead}
      <label>
        {kind === "search" && <Icon name="magnifying-glass" size="small" />}
        {kind === "search" ? (
          <input
            {...shared}
            type="search"
            enterKeyHint="search"
            autoComplete="off"
            autoCorrect="off"
            spellCheck={false}
            onChange={(event) => onChange(typedText(event))}
            onKeyDown={(event) => {
              if (!isEnter(event)) return;
              onSubmit?.();
              // The keyboard goes, and what was found can be seen.
              field.current?.blur();
            }}
          />
        ) : (
          <textarea
            {...shared}
            rows={1}
            onChange={(event) => onChange(typedText(event))}
            onKeyDown={(event) => {
              if (!isEnter(event) || event.shiftKey || !isTyped()) return;
              event.preventDefault();
              if (canSend && !busy) onSubmit?.();
            }}
          />
        )}
        <FullCount length={value.length} limit={maxLength} />
        {kind === "search" && value !== "" && (
          <button
            type="button"
            aria-label="Clear"
            onClick={() => {
              onChange("");
              onSubmit?.();
              field.current?.focus();
            }}
          >
            <Icon name="x" size="small" />
          </button>
        )}
      </label>
      {kind === "message" && canSend && (
        <RoundButton
          icon="paper-plane-right"
          label="Send"
          kind="filled"
          busy={busy}
          onClick={() => {
            onSubmit?.();
            // The button goes with the text, and people go on writing.
            field.current?.focus();
          }}
        />
      )}
    </div>
  );
}
