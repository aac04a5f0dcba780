/** What an author changes about the lines of a text: plain functions, from what was typed to what is saved. */

import { inCharactersOf, isPunctuation, withoutMarks } from "../../../rules/chinese/chineseText.ts";
import { pinyinMarksToNumbers, realignWordPinyin, shownPinyin } from "../../../rules/chinese/pinyin.ts";
import { type LineChange, strongestChange } from "../../../rules/texts/lineChanges.ts";
import { chineseIn, EMPTY_LINE, type DialogueLine } from "../../../rules/texts/texts.ts";

/** As typed. What is left out is as it was. */
export interface LineEdits {
  readonly chinese?: string;
  /**
   * The same as it stands in the field, in the author's own characters: 妳 where `chinese` has 你. "": as it was before.
   */
  readonly written?: string;
  /** With digits: "ni3 hao3". */
  readonly pinyin?: string;
  readonly translation?: string;
  /** The translation that exercises show. */
  readonly training?: string;
}

/** A line in the editor. The first one is the title. */
export interface EditorRow {
  readonly key: number;
  readonly line: DialogueLine;
  readonly isNew: boolean;
  readonly edits: LineEdits;
  /** The words are to be looked up again. */
  readonly refresh: boolean;
  readonly isOpen: boolean;
  /** Somebody else has changed or deleted the same line; `line` is theirs. The author chooses. */
  readonly clashes?: boolean;
  /** Sentences that an administrator matched with this one. */
  readonly matches?: DialogueLine["matches"];
}

export const loadedRow = (line: DialogueLine, key: number): EditorRow => ({
  key,
  line,
  isNew: false,
  edits: {},
  refresh: false,
  isOpen: false,
});

/** An empty line after another one. In a dialogue the same person goes on. */
export const newRow = (key: number, { speaker }: Pick<DialogueLine, "speaker">): EditorRow => ({
  ...loadedRow({ ...EMPTY_LINE, ...(speaker !== undefined && { speaker }) }, key),
  isNew: true,
  isOpen: true,
});

/** What says the same as `one`, but with other blanks and marks, becomes `other` with these blanks and marks. */
export const between = (one: string, other: string) => (text: string) =>
  withoutMarks(text) === withoutMarks(one) ? inCharactersOf(other, text) : text;

type EditedRow = Pick<EditorRow, "line" | "edits">;
export const chineseOf = ({ line, edits }: EditedRow) => edits.chinese ?? chineseIn(line);

const withoutBlanks = (text: string) => text.replace(/\s/g, "");
const saysElse = (row: EditedRow) => withoutBlanks(chineseOf(row)) !== withoutBlanks(chineseIn(row.line));

/**
 * The translation that the author found. Meanings of words that stand in for one are none, and what no person wrote
 * goes when the line says something else.
 */
export const translationIn = (row: EditedRow) =>
  row.line.failed || (row.line.byMachine && saysElse(row)) ? "" : row.line.translation;

/** As it is saved. An emptied one stays, unless the line needs a new one. */
export function translationOf(row: EditedRow) {
  const { translation } = row.edits;
  const isEmptied = translation?.trim() === "";
  return isEmptied ? (saysElse(row) ? "" : translationIn(row)) : (translation ?? translationIn(row));
}

/** What the fields of an open line show. */
export const shownFields = (row: EditedRow): Required<Omit<LineEdits, "written">> => ({
  chinese: chineseOf(row),
  pinyin: row.edits.pinyin ?? pinyinMarksToNumbers(row.line.pinyin),
  translation: row.edits.translation ?? translationIn(row),
  training: row.edits.training ?? row.line.training ?? "",
});

/** The edits with what was typed now. Pinyin was typed for the words that stood there: it goes when others take their place. */
export function typedInto(row: EditedRow, newEdits: LineEdits): LineEdits {
  const { pinyin, ...others } = row.edits;
  const isReadAlike = withoutMarks(newEdits.chinese ?? chineseOf(row)) === withoutMarks(chineseOf(row));
  return { ...others, ...(isReadAlike && pinyin !== undefined && { pinyin }), ...newEdits };
}

const differs = (typed: string | undefined, before: () => string) =>
  typed !== undefined && typed.trim() !== before().trim();

/** Which fields say something else than before. What was typed back counts for nothing. */
export const editedFields = ({ line, edits }: EditedRow) => ({
  // 你 in the place of 妳 is the same word.
  chinese: Boolean(edits.written) || differs(edits.chinese, () => chineseIn(line)),
  pinyin: differs(edits.pinyin && shownPinyin(edits.pinyin), () =>
    shownPinyin(pinyinMarksToNumbers(line.pinyin)),
  ),
  translation: differs(translationOf({ line, edits }), () => translationIn({ line, edits })),
  training: differs(edits.training, () => line.training ?? ""),
});

/**
 * What somebody made of a line that somebody else has changed too: `mine` is how it would have been saved. Pinyin that
 * nobody typed isn't theirs: new words get their own, and what the other one corrected stays.
 */
export function fieldsBeside(
  row: EditedRow,
  mine: DialogueLine,
  theirs: DialogueLine | undefined,
): LineEdits {
  const { pinyin, ...fields } = shownFields(row);
  const others = { ...fields, ...(row.edits.written && { written: row.edits.written }) };
  const isLeft = theirs && chineseIn(mine) === chineseIn(theirs) && !editedFields(row).pinyin;
  return mine.pinyin === "" || isLeft ? others : { ...others, pinyin };
}

export const isEdited = (row: EditorRow) =>
  row.isNew || row.matches !== undefined || Object.values(editedFields(row)).includes(true);

/** The strongest change of a line: it includes what follows from the weaker ones. */
export function changeOf(row: EditorRow): LineChange {
  const edited = editedFields(row);
  if (row.isNew) return "newSection";
  if (edited.chinese) return "simplifiedChanged";
  if (row.refresh) return "refreshSimplified";
  if (edited.translation) return "translationChanged";
  if (edited.pinyin) return "pinyinChanged";
  return edited.training || row.matches ? "exerciseChanged" : "noChanges";
}

const syllables = (pinyin: string) => pinyin.trim().split(/\s+/).length;

/** Wrong pinyin can't be given to the characters. New characters get theirs from the dictionary. */
export function pinyinFault(row: EditedRow): string {
  const edited = editedFields(row);
  if (edited.chinese || !edited.pinyin) return "";
  const fits = syllables(shownFields(row).pinyin) === syllables(row.line.pinyin);
  return fits ? "" : "Pinyin entries do not match number of characters";
}

/** How each word is read. Corrected syllables go to their words. */
export function readingsInRow(row: EditedRow): readonly string[] {
  const { line } = row;
  const edited = editedFields(row);
  if (!edited.pinyin || edited.chinese || pinyinFault(row)) return line.tPinyin;
  const words = line.tSimplified.flatMap((word, index) => (isPunctuation(word) ? [] : [index]));
  const realigned = realignWordPinyin(
    shownPinyin(shownFields(row).pinyin),
    words.map((index) => line.tPinyin[index] ?? ""),
  );
  return line.tPinyin.map((reading, index) => realigned[words.indexOf(index)] ?? reading);
}

/** The line as it is saved. `id` is its new name if it sounds different: phones keep sounds under the old one. */
export function rebuildLine(row: EditorRow, id: string): DialogueLine {
  const { line } = row;
  const edited = editedFields(row);
  const { chinese, pinyin, training } = shownFields(row);
  const translation = translationOf(row).trim();
  const saved: DialogueLine = {
    ...line,
    translation: translation || (line.failed ? line.translation : ""),
    failed: translation === "",
    byMachine: edited.translation || translation === "" ? undefined : line.byMachine,
    ...(edited.training && { training: training.trim() }),
    ...(row.matches && { matches: row.matches, matchStatus: "done" }),
  };
  if (edited.chinese || row.isNew) {
    const isReadAlike = line.ownPinyin && withoutMarks(chinese) === withoutMarks(chineseIn(line));
    const isRead = edited.pinyin || isReadAlike;
    return {
      ...saved,
      id,
      tSimplified: [(row.edits.written || chinese).trim()],
      tTraditional: undefined,
      tTyped: undefined,
      typed: undefined,
      tPinyin: [],
      pinyin: isRead ? shownPinyin(pinyin) : "",
      ownPinyin: isRead || undefined,
      words: {},
      literal: [],
      positions: {},
      simplifiedAlt: undefined,
      tSimplifiedAlt: undefined,
      possibleMatchesIds: undefined,
      // Those of the old words go; what was entered since was meant for the new ones.
      matches: row.matches,
      matchStatus: row.matches && "done",
    };
  }
  if (!edited.pinyin) return saved;
  return {
    ...saved,
    id,
    pinyin: shownPinyin(pinyin),
    ownPinyin: true,
    tPinyin: readingsInRow(row),
    positions: {},
  };
}

/** Lines without Chinese leave the text. The title stays, so that no other line takes its place. */
export const withoutEmpty = (rows: readonly EditorRow[]) =>
  rows.filter((row, index) => index === 0 || chineseOf(row).trim() !== "");

/** What saving means as a whole, the strongest first. */
export type UpdateKind =
  | "simplified"
  | "refresh"
  | "translation"
  | "pinyin"
  | "exercise"
  | "choiceQuestion"
  | "properties"
  | "onlyDeletions"
  | "none";

const UPDATES: Readonly<Record<Exclude<LineChange, "noChanges">, UpdateKind>> = {
  newSection: "simplified",
  simplifiedChanged: "simplified",
  refreshSimplified: "refresh",
  translationChanged: "translation",
  pinyinChanged: "pinyin",
  exerciseChanged: "exercise",
};

interface Changes {
  readonly changes: readonly LineChange[];
  readonly questionsChanged: boolean;
  readonly propertiesChanged: boolean;
  /** Lines that were there and have gone. */
  readonly deleted: number;
}

export function classifyUpdate({
  changes,
  questionsChanged,
  propertiesChanged,
  deleted,
}: Changes): UpdateKind {
  const strongest = strongestChange(changes);
  if (strongest !== "noChanges") return UPDATES[strongest];
  if (questionsChanged) return "choiceQuestion";
  if (propertiesChanged) return "properties";
  return deleted > 0 ? "onlyDeletions" : "none";
}

/** The server looks words and meanings up again. That costs a token. */
export const needsServer = (kind: UpdateKind) => ["simplified", "refresh", "translation"].includes(kind);
