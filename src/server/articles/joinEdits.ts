import { sameValue } from "../../cloud/apply.ts";
import type { Data } from "../../cloud/documents.ts";
import type { CloudErrorCode } from "../../cloud/errors.ts";
import type { Argument } from "../../cloud/functions.ts";
import { type ArticleLengths, lengthsOf, wrongLength } from "../../rules/texts/articleLengths.ts";
import { hasHan } from "../../rules/chinese/chineseText.ts";
import type { WordBook } from "../../rules/dictionary/index.ts";
import { joinedQuestions, sideBySide, whoseLine } from "../../rules/texts/joining.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import { list, tellLog } from "../../rules/records/kinds.ts";
import { type LineChange, lineChange, strongestChange } from "../../rules/texts/lineChanges.ts";
import {
  chineseIn,
  choiceQuestion,
  type DialogueLine,
  dialogueLine,
  EMPTY_LINE,
  storedLines,
} from "../../rules/texts/texts.ts";
import { meaningsOf } from "./describeLine.ts";
import { summaryOf } from "./finishArticle.ts";
import { levelOfText } from "./level.ts";
import { wordsAround } from "./wordsAround.ts";

export interface Edits {
  /** As it is stored. */
  readonly document: Data;
  readonly edited: Argument<"updateArticle">;
  readonly limits: ArticleLengths;
}

/** The fields of the document that follow from its lines, or why the edits can't be saved. */
export type JoinedEdits =
  | { readonly refused: CloudErrorCode }
  | {
      readonly refused?: never;
      readonly fields: Data;
      readonly changes: readonly number[];
      readonly levelFollows: boolean;
    };

/**
 * A line with what people can change of it. Its words and what they mean were worked out here, and stay; in a line that
 * says something else those that changed are looked up anew.
 */
function withEdits(stored: DialogueLine | undefined, mine: DialogueLine, book: WordBook): DialogueLine {
  const { id, groupId, pinyin, ownPinyin, training, failed, byMachine } = mine;
  const known = stored && chineseIn(stored) === chineseIn(mine) ? stored : undefined;
  const words = known ?? { ...EMPTY_LINE, ...wordsAround(stored, chineseIn(mine)) };
  const isReadAnew = known?.tPinyin.length === mine.tPinyin.length && !sameValue(known.tPinyin, mine.tPinyin);
  return {
    ...words,
    id,
    groupId,
    pinyin,
    ownPinyin,
    training,
    failed,
    byMachine,
    matches: mine.matches,
    matchStatus: mine.matchStatus,
    // Meanings of words that stand in for a translation are the server's too.
    translation: failed ? (known?.failed ? known.translation : "") : mine.translation,
    // 还 huán is "to give back", 还 hái "still".
    ...(isReadAnew && {
      tPinyin: mine.tPinyin,
      ...meaningsOf(known.tSimplified, mine.tPinyin, failed ? "" : mine.translation, book),
    }),
  };
}

/** Undefined: both changed the same line or question. */
function joined({ document, edited: { id, sentences, ...edited } }: Edits, book: WordBook) {
  const theirs = list(dialogueLine).read(storedLines(id, document), "cloud", tellLog) ?? [];
  const unfinished = list(lineChange).read(document.section_states, "cloud", tellLog) ?? [];
  const changes = new Map<DialogueLine | undefined, LineChange | undefined>([
    ...theirs.map((line, index) => [line, unfinished[index]] as const),
    ...sentences.map((line, index) => [line, edited.sections?.[index]] as const),
  ]);
  const meetings = sideBySide(edited.begun ?? theirs, sentences, theirs).map((meeting) => ({
    ...meeting,
    whose: whoseLine(meeting),
  }));
  if (meetings.some(({ whose }) => whose === "clash")) return undefined;
  const lines = meetings.flatMap(({ whose, ...meeting }) => {
    const { mine, theirs: stored } = meeting;
    const line =
      whose === "mine" && mine
        ? withEdits(stored, mine, book)
        : meeting[whose === "mine" ? "mine" : "theirs"];
    // Who speaks is found out by the server, and never edited; a new line says who goes on.
    const speaker = stored ? stored.speaker : theirs.find((one) => one.speaker === mine?.speaker)?.speaker;
    const change = strongestChange([changes.get(mine), changes.get(stored)]);
    return line ? [{ line: { ...line, speaker }, change }] : [];
  });
  const stored = list(choiceQuestion).read(document.choice_questions, "cloud", tellLog) ?? [];
  const { choiceQuestions, begunQuestions = stored } = edited;
  const questions = choiceQuestions && joinedQuestions(begunQuestions, choiceQuestions, stored);
  if (questions?.some(({ clashes }) => clashes)) return undefined;
  return {
    lines: lines.map(({ line }) => line),
    changes: lines.map(({ change }) => change),
    questions: questions?.map(({ theirs: other, mine = other }) => mine),
  };
}

/** The level was worked out from the words, and nobody has chosen another one: it changes with them. */
function levelFollows({ document, edited }: Edits, book: WordBook) {
  if (typeOfTextId(edited.id) === "lesson") return false;
  const lines = list(dialogueLine).read(storedLines(edited.id, document), "cloud", tellLog) ?? [];
  return document.hsk === levelOfText(summaryOf(lines, book).levels);
}

/** What was edited, joined with what somebody else changed since the person began. */
export function joinEdits(edits: Edits, book: WordBook): JoinedEdits {
  const { edited, limits } = edits;
  if (wrongLength(lengthsOf(edited.sentences), limits)) return { refused: "invalid-argument" };
  const found = joined(edits, book);
  if (!found) return { refused: "failed-precondition" };
  const { lines, changes, questions } = found;
  const isChinese = lines.slice(1).some((line) => line.tSimplified.some(hasHan));
  if (!isChinese || wrongLength(lengthsOf(lines), limits)) return { refused: "invalid-argument" };
  const { levels: _, ...summary } = summaryOf(lines, book);
  return {
    fields: {
      ...summary,
      sentences: lines.map(dialogueLine.toCloud),
      ...(questions && { choice_questions: questions.map(choiceQuestion.toCloud) }),
    },
    changes: changes.map((change) => Number(lineChange.write(change, "cloud"))),
    levelFollows: levelFollows(edits, book),
  };
}
