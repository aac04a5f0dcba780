import { observer } from "mobx-react-lite";
import { useLearner } from "../../learner/learner.ts";
import { translations } from "../../learner/texts/translations.ts";
import styles from "./TranslatorProgress.module.css";

/** While the browser loads what it translates with. Nobody has to wait for it. */
export const TranslatorProgress = observer(function TranslatorProgress() {
  const { loaded } = useLearner().use(translations);
  if (loaded === undefined) return null;
  return (
    <p className={`small dim ${styles.note}`} role="status">
      Your browser gets ready to translate: {Math.round(loaded * 100)} %
    </p>
  );
});
