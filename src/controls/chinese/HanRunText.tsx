import "./chinese.css";
import { isBlank } from "../../rules/chinese/chineseText.ts";
import { useChineseWriting } from "./chineseWriting.ts";
import { Gap } from "./Gap.tsx";
import { splitHanRuns } from "./runs.ts";

/**
 * A text that mixes Chinese with other writing, such as a title: Chinese runs in the learner's font, a little
 * larger.
 */
export function HanRunText({ text }: { text: string }) {
  const { lang } = useChineseWriting();
  return splitHanRuns(text).map((run, index) =>
    run.chinese ? (
      <span key={index} className="han" lang={lang}>
        {run.text}
      </span>
    ) : isBlank(run.text) ? (
      <Gap key={index} blanks={run.text} isPause />
    ) : (
      run.text
    ),
  );
}
