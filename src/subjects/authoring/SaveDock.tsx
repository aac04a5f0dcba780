import { observer } from "mobx-react-lite";
import { Dock, ProgressButton, type SaveProgress } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { translations } from "../../learner/texts/translations.ts";
import { isOutOfTokens } from "./tellTokens.ts";
import styles from "./SaveDock.module.css";

interface SaveDockProps {
  progress: SaveProgress;
  onSave: () => void;
  /** Why it can't be saved now. */
  note?: string | undefined;
  /** What the button says. */
  children: string;
}

/** The button that saves a text, and above it why it can't, or what the browser still loads to translate with. */
export const SaveDock = observer(function SaveDock({ progress, onSave, note, children }: SaveDockProps) {
  const learner = useLearner();
  const { loaded } = learner.use(translations);
  const isOut = isOutOfTokens(learner);
  return (
    <Dock>
      {loaded !== undefined && (
        <p className={`small dim ${styles.note}`} role="status">
          Your browser gets ready to translate: {Math.round(loaded * 100)} %
        </p>
      )}
      {note && (
        <p className={`small ${styles.note}`} role="status">
          {note}
        </p>
      )}
      {isOut && <p className={`small ${styles.note}`}>You have no article tokens left this month.</p>}
      <ProgressButton wide progress={progress} disabled={isOut} onClick={onSave}>
        {children}
      </ProgressButton>
    </Dock>
  );
});
