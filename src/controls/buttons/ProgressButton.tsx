import { Icon } from "../icons/Icon.tsx";
import { Button, type ButtonProps } from "./Button.tsx";

/** What a button shows of the work it started. */
export type SaveProgress = "waiting" | "thinking" | "completed";

interface ProgressButtonProps extends Omit<ButtonProps, "busy" | "kind" | "href"> {
  progress: SaveProgress;
  /** Read aloud when the work is done. */
  doneLabel?: string;
}

/** Starts something that takes a while: its label, then a spinner, then a check mark. Takes taps only while waiting. */
export function ProgressButton({
  progress,
  doneLabel = "Done",
  children,
  onClick,
  ...rest
}: ProgressButtonProps) {
  const isDone = progress === "completed";
  return (
    <>
      <Button
        {...rest}
        kind={isDone ? "right" : "main"}
        busy={progress === "thinking"}
        onClick={isDone ? undefined : onClick}
      >
        {isDone ? <Icon name="check" bold label={doneLabel} /> : children}
      </Button>
      <span className="unseen" role="status">
        {isDone && doneLabel}
      </span>
    </>
  );
}
