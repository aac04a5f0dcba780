import { observer } from "mobx-react-lite";
import { memo } from "react";
import { AnnotatedSentence, Chip, RoundButton, useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { Clash } from "./Clash.tsx";
import {
  changeOf,
  editedFields,
  shownFields,
  isEdited,
  pinyinFault,
  readingsInRow,
  translationOf,
} from "./editorRows.ts";
import { LineFields, type LineCardProps } from "./LineFields.tsx";
import { useLineWriting } from "./lineWriting.ts";
import { Breakdown, MarkedTranslation } from "./TechnicalDetails.tsx";
import styles from "./LineCard.module.css";

/** A line as it reads, or open to be corrected. Of many lines only the changed one is drawn again. */
export const LineCard = memo(
  observer(function LineCard({ editor, view, row }: LineCardProps) {
    const { key, isOpen } = row;
    const edited = isEdited(row);
    const fault = pinyinFault(row);
    return (
      <div className={[styles.line, isOpen && styles.open, view.toneOf(row)].filter(Boolean).join(" ")}>
        <div className="grow">
          {isOpen ? <LineFields editor={editor} view={view} row={row} /> : <Sentence view={view} row={row} />}
          {row.clashes && (
            <Clash onChosen={(isMine) => editor.settle(key, isMine)}>
              {row.isNew ? (
                <p className="dim">Deleted</p>
              ) : (
                <Sentence view={view} row={{ ...row, edits: {} }} />
              )}
            </Clash>
          )}
          {view.isBrokenDown(key) && <Breakdown row={row} />}
          {!isOpen && fault && (
            <p className="say" role="alert">
              {fault}
            </p>
          )}
        </div>
        <div className={styles.tools}>
          {edited && <Chip kind="new">updated</Chip>}
          {view.isAdmin && <AdminTools editor={editor} view={view} row={row} />}
          <RoundButton
            kind="flat"
            icon={isOpen ? "check" : "pencil-simple"}
            label={isOpen ? "Done" : "Edit line"}
            onClick={() => editor.toggle(key)}
          />
        </div>
      </div>
    );
  }),
);

const Sentence = observer(function Sentence({ view, row }: Pick<LineCardProps, "view" | "row">) {
  const { levels } = useLearner().use(wordRepository);
  const { lang } = useChineseWriting();
  const { style } = view;
  const { line } = row;
  const { shownAs } = useLineWriting(line);
  const { chinese, training } = shownFields(row);
  const translation = translationOf(row);
  const isLoaded = !row.isNew && !editedFields(row).chinese;
  const shownTranslation = translation || (line.failed && isLoaded ? line.translation : "");
  const note = line.failed && !translation && "Word by word: ";
  const { colouredFrom } = style;
  const readings = readingsInRow(row);
  return (
    <>
      {isLoaded ? (
        <AnnotatedSentence
          line={{ ...line, tPinyin: readings }}
          showPinyin={style.showsPinyin}
          levels={levels}
          onWordTap={(here, index) => view.tap({ line, index, here })}
          selectedIndex={view.tapped?.line === line ? view.tapped.index : -1}
          {...(colouredFrom !== undefined && { levelThreshold: colouredFrom })}
          {...(view.showsTechnical && { selectedWords: new Set(Object.keys(line.words)) })}
        />
      ) : (
        <p className="zh" lang={lang}>
          {shownAs(row.edits)}
        </p>
      )}
      {style.showsTranslation &&
        shownTranslation &&
        // "OK" says itself.
        shownTranslation !== chinese &&
        (view.showsTechnical ? (
          <MarkedTranslation words={line.words} translation={shownTranslation} note={note} />
        ) : (
          <p className="translation">
            {note}
            {shownTranslation}
          </p>
        ))}
      {view.showsExerciseOptions && training && (
        <p className={styles.training}>
          <span className="tiny">Exercise translation</span> {training}
        </p>
      )}
    </>
  );
});

const AdminTools = observer(function AdminTools({ editor, view, row }: LineCardProps) {
  const { key, refresh } = row;
  return (
    <>
      {view.showsTechnical && (
        <RoundButton
          kind="plain"
          icon="list-bullets"
          label="Details"
          pressed={view.isBrokenDown(key)}
          onClick={() => view.toggleDetails(key)}
        />
      )}
      {/* Its words are known once they are saved. */}
      {!row.isNew && !editedFields(row).chinese && (
        <RoundButton kind="plain" icon="link-simple" label="Matches" onClick={() => view.openMatches(key)} />
      )}
      <RoundButton
        kind="plain"
        icon="arrow-counter-clockwise"
        label="Prepare again"
        pressed={refresh || changeOf(row) === "refreshSimplified"}
        onClick={() => editor.setRefresh(key, !refresh)}
      />
    </>
  );
});
