import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import {
  Bone,
  Icon,
  LevelFlag,
  RoundButton,
  useChineseWriting,
  useSwipeAway,
  WordLevelBadge,
} from "../../../controls/index.ts";
import type { WordProgress } from "../../../rules/words/wordProgress.ts";
import type { WordInRow } from "./shownWord.ts";
import { useWordText } from "./useWordText.ts";
import css from "./words.module.css";

interface WordRowProps {
  word: WordInRow;
  /** Shows how well the word is known. */
  progress?: WordProgress;
  onClick?: () => void;
  /** Takes the word off the list: by its button, or swiped away. */
  onRemove?: () => void;
  /** Controls at the end of the row. */
  children?: ReactNode;
}

/** The one row in which lists show a word. */
export const WordRow = observer(function WordRow({
  word,
  progress,
  onClick,
  onRemove,
  children,
}: WordRowProps) {
  const wordText = useWordText();
  const { toPreferredScript, lang } = useChineseWriting();
  const { simplified, traditional, pinyin, hskLevel, meanings } = word;
  const written = wordText(simplified, traditional);
  const content = (
    <>
      <span className={css.head}>
        <b lang={lang}>{written}</b>
        <span className="small" style={{ "--letters": pinyin?.length }}>
          {pinyin ?? <Bone width={48} height={14} />}
        </span>
        <span className="line">
          {hskLevel > 0 && <LevelFlag level={hskLevel} />}
          {progress && progress.userWordLevel >= 0 && (
            <WordLevelBadge wordLevel={progress.userWordLevel} size="small" />
          )}
        </span>
      </span>
      <span className={css.meanings}>
        {meanings ? (
          meanings.join(", ").replace(/\p{Script=Han}+/gu, toPreferredScript)
        ) : (
          <Bone width="70%" height={14} />
        )}
      </span>
    </>
  );
  const row = (
    <div className={css.row} {...useSwipeAway(onRemove)}>
      {onClick ? (
        <button type="button" className={css.word} onClick={onClick}>
          {content}
        </button>
      ) : (
        <div className={css.word}>{content}</div>
      )}
      {children}
      {onRemove && (
        <RoundButton kind="flat" icon="x" label={`Remove ${written} from this list`} onClick={onRemove} />
      )}
    </div>
  );
  if (!onRemove) return row;
  return (
    <div className={css.removable}>
      <Icon name="trash" size="large" />
      {row}
    </div>
  );
});
