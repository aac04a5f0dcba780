import "./page.css";
import { RoundButton } from "../buttons/RoundButton.tsx";
import { Bar } from "../progress/Bar.tsx";

/** The head of what goes on page by page: the way out, and how far one is (0 to 1). */
export const ProgressHead = ({
  done,
  label,
  onClose,
}: {
  done: number;
  label: string;
  onClose: () => void;
}) => (
  <header className="progress-head">
    <RoundButton icon="x" label="Close" onClick={onClose} />
    <Bar done={done} label={label} />
  </header>
);
