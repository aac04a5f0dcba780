import { sameValue } from "../../cloud/apply.ts";
import type { Data } from "../../cloud/documents.ts";
import type { CloudErrorCode } from "../../cloud/errors.ts";
import type { Argument } from "../../cloud/functions.ts";
import { hasHan, inCharactersOf, withoutMarks } from "../../rules/chinese/chineseText.ts";
import type { WordBook } from "../../rules/dictionary/index.ts";
import { list, tellLog } from "../../rules/records/kinds.ts";
import { type ArticleLengths, lengthsOf, wrongLength } from "../../rules/texts/articleLengths.ts";
import { joinedQuestions, sideBySide, whoseLine } from "../../rules/texts/joining.ts";
import { type LineChange, lineChange, strongestChange } from "../../rules/texts/lineChanges.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import {
  chineseIn,
  choiceQuestion,
  type DialogueLine,
  dialogueLine,
  EMPTY_LINE,
  storedLines,
  typedIn,
} from "../../rules/texts/texts.ts";
import { haveSetWords, wordsSet } from "./blanks.ts";
import { type Language, meaningsInLine, ownCharacters, type TypedText } from "./describeLine.ts";
import { summaryOf } from "./finishArticle.ts";
import { levelOfText } from "./level.ts";
import { traditionalWith } from "./traditionalWith.ts";
import { sameEnds, wordsAround } from "./wordsAround.ts";

const TYPED: readonly (LineChange | undefined)[] = ["newSection", "simplifiedChanged"];

export interface Edits {
  /** As it is stored. */
  readonly document: Data;
  readonly edited: Argument<"updateArticle">;
  readonly limits: ArticleLengths;
  readonly readsTraditional: boolean;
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

interface Typing {
  readonly language: Language;
  /** The Chinese of the line is what somebody typed. */
  readonly isTyped: boolean;
  readonly readsTraditional: boolean;
}

/** Who reads simplified characters and corrects a line in traditional ones leaves all others as their author typed them. */
function typedNow(
  storedLine: DialogueLine | undefined,
  text: string,
  { language, readsTraditional }: Typing,
): TypedText {
  const isTraditional = language.isTraditional(text) ?? readsTraditional;
  const before = Array.from(storedLine?.tSimplified.join("") ?? "");
  if (isTraditional || !storedLine?.tTraditional) return { text, isTraditional };
  // Blanks change no character.
  if (withoutMarks(text) === withoutMarks(before.join("")))
    return { text: inCharactersOf(typedIn(storedLine), text), isTraditional: true };
  const [own, now] = [Array.from(typedIn(storedLine)), Array.from(text)];
  const [same, sameBehind] = sameEnds(before, now);
  const changedText = now.slice(same, now.length - sameBehind).join("");
  const traditionalText = traditionalWith(language.dictionary)(changedText);
  const behind = own.slice(own.length - sameBehind);
  return { text: [...own.slice(0, same), traditionalText, ...behind].join(""), isTraditional: true };
}

/**
 * A line with what people can change of it. Its words and what they mean were worked out here, and stay; in a line that
 * says something else those that changed are looked up anew.
 */
function withEdits(storedLine: DialogueLine | undefined, mine: DialogueLine, typing: Typing): DialogueLine {
  const { id, groupId, pinyin, ownPinyin, training, failed, byMachine } = mine;
  const { language, isTyped } = typing;
  const chinese = isTyped ? language.simplify(chineseIn(mine)) : chineseIn(mine);
  const sameLine = storedLine && chineseIn(storedLine) === chinese ? storedLine : undefined;
  const before = storedLine?.tSimplified.join("") ?? "";
  const isSet = isTyped && !sameLine && haveSetWords(chinese, before, language.dictionary);
  const around = isSet
    ? { tSimplified: wordsSet(chinese, before, language.dictionary), tPinyin: [], typed: chinese }
    : wordsAround(storedLine, chinese);
  const baseLine = sameLine ?? { ...EMPTY_LINE, ...around };
  const own = isTyped
    ? ownCharacters(typedNow(storedLine, chineseIn(mine), typing), baseLine.tSimplified)
    : {};
  const isReadAnew =
    sameLine?.tPinyin.length === mine.tPinyin.length && !sameValue(sameLine.tPinyin, mine.tPinyin);
  return {
    ...baseLine,
    ...own,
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
    translation: failed ? (sameLine?.failed ? sameLine.translation : "") : mine.translation,
    // 还 huán is "to give back", 还 hái "still".
    ...(isReadAnew && {
      tPinyin: mine.tPinyin,
      ...meaningsInLine(sameLine.tSimplified, mine.tPinyin, failed ? "" : mine.translation, language.book),
    }),
  };
}

/** Undefined: both changed the same line or question. */
function joined(
  { document, edited: { id, sentences, ...edited }, readsTraditional }: Edits,
  language: Language,
) {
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
    const isTyped = TYPED.includes(changes.get(mine));
    const line =
      whose === "mine" && mine
        ? withEdits(stored, mine, { language, isTyped, readsTraditional })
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
export function joinEdits(edits: Edits, language: Language): JoinedEdits {
  const { book } = language;
  const { edited, limits } = edits;
  if (wrongLength(lengthsOf(edited.sentences), limits)) return { refused: "invalid-argument" };
  const found = joined(edits, language);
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
