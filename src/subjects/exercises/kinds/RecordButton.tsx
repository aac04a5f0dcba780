import { Icon } from "../../../controls/index.ts";
import type { SpeakingPhase } from "../speaking/useSpeaking.ts";
import styles from "./RecordButton.module.css";

const LABELS: Record<SpeakingPhase, string> = {
  idle: "Tap to talk",
  starting: "One moment",
  speaking: "Tap to stop",
  judging: "",
};

interface RecordButtonProps {
  phase: SpeakingPhase;
  message: string;
  onTap: () => void;
}

/** Begins and ends what the learner says; below it what went wrong the last time. */
export const RecordButton = ({ phase, message, onTap }: RecordButtonProps) => (
  <div className={`${styles.talk} ${styles[phase]}`}>
    {/* Who taps the words means the button, too. */}
    <label className={styles.tap}>
      <button
        type="button"
        className={styles.button}
        aria-label={LABELS[phase] || "Being judged"}
        disabled={phase === "judging"}
        onClick={onTap}
      >
        <Icon name={phase === "speaking" ? "stop" : "microphone"} filled />
      </button>
      <span aria-hidden="true">{LABELS[phase]}</span>
    </label>
    <p role="status">{message}</p>
  </div>
);
