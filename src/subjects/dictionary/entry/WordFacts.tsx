import { observer } from "mobx-react-lite";
import { LevelFlag, useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { hereOf } from "../../../rules/words/wordHere.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { WordProgressRow } from "../levels/WordLevels.tsx";
import { useWordText } from "../words/useWordText.ts";
import { WordSound } from "../words/WordSound.tsx";
import css from "./entry.module.css";

/** How it sounds, its level, and what the learner knows of it. */
export const WordFacts = observer(function WordFacts({
  details,
  large,
}: {
  details: WordDetails;
  large?: boolean;
}) {
  const progress = useLearner().wordProgress.records.get(details.word);
  const { word, primary, hskLevel } = details;
  const pinyin = primary.pinyin ?? "";
  const wordText = useWordText();
  // All that readers of traditional characters meet: 面 is 麵 and 面.
  const forms = details.readings[pinyin]?.traditional?.join(" / ");
  const written = wordText(word, forms ?? details.traditional);
  const { lang } = useChineseWriting();
  return (
    <>
      {/ [|/] /.test(written) && (
        <p className="zh card-size" lang={lang}>
          {written}
        </p>
      )}
      {large && (
        <p className={css.reading}>
          <span>{pinyin}</span>
          <WordSound here={hereOf(details)} />
        </p>
      )}
      <div className={css.facts}>
        {!large && <WordSound here={hereOf(details)} />}
        {hskLevel > 0 && <LevelFlag level={hskLevel} />}
        {progress && progress.userWordLevel >= 0 && (
          <WordProgressRow
            progress={progress}
            hskLevel={hskLevel}
            traditional={details.traditional}
            showAll={!large}
          />
        )}
      </div>
    </>
  );
});
