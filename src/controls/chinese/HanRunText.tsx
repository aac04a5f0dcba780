import "./chinese.css";
import { splitHanRuns, splitLatinRuns } from "./runs.ts";
import { useChineseWriting } from "./writing.tsx";

interface HanRunTextProps {
  text: string;
  /** Sets Chinese punctuation in the Chinese font too. */
  withPunctuation?: boolean;
}

/**
 * A text that mixes Chinese with other writing, such as a title: Chinese runs in the learner's font, a little
 * larger.
 */
export function HanRunText({ text, withPunctuation }: HanRunTextProps) {
  const { lang } = useChineseWriting();
  const runs = withPunctuation ? splitLatinRuns(text) : splitHanRuns(text);
  return runs.map((run, place) =>
    run.chinese ? (
      <span key={place} className="han" lang={lang}>
        {run.text}
      </span>
    ) : (
      run.text
    ),
  );
}
