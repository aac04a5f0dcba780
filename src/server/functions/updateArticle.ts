import type { Data } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import type { Argument } from "../../cloud/functions.ts";
import { lengthsOf, limitsFor, wrongLength } from "../../rules/texts/articleLengths.ts";
import { categoryPicture } from "../../rules/texts/categories.ts";
import { mayEditText } from "../../rules/records/codes.ts";
import { hasHan } from "../../rules/chinese/chineseText.ts";
import { joinedQuestions, sideBySide, whoseLine } from "../../rules/texts/joining.ts";
import { day, list, tellLog } from "../../rules/records/kinds.ts";
import { type LineChange, lineChange, strongestChange } from "../../rules/texts/lineChanges.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import {
  chineseIn,
  choiceQuestion,
  type DialogueLine,
  dialogueLine,
  EMPTY_LINE,
  storedLines,
  lessonText,
  privateText,
} from "../../rules/texts/texts.ts";
import { summaryOf } from "../articles/finishArticle.ts";
import { leftFor, takeToken } from "../articles/articleTokens.ts";
import { wordsAround } from "../articles/wordsAround.ts";
import type { CloudFunction, FunctionContext } from "../functionContext.ts";

/** Where the text lies that this person may edit; refuses all others, and texts that were deleted meanwhile. */
export function editedText({ person, documents }: FunctionContext, id: string) {
  const isLesson = typeOfTextId(id) === "lesson";
  const path = (isLesson ? lessonText : privateText).at(id);
  const document = documents.read(path);
  if (!document || document.active === false) throw new CloudError("not-found");
  const isOwn = document.creator === person.uid;
  if (!mayEditText(person.role, { isLesson, isOwn })) throw new CloudError("permission-denied");
  return { isLesson, path, document };
}

/**
 * A line with what people can change of it. Its words and what they mean were worked out here, and stay; in a line that
 * says something else those that changed are looked up anew.
 */
function withEdits(stored: DialogueLine | undefined, mine: DialogueLine): DialogueLine {
  const { id, groupId, pinyin, ownPinyin, training, failed, byMachine } = mine;
  const known = stored && chineseIn(stored) === chineseIn(mine) ? stored : undefined;
  const words = known ?? { ...EMPTY_LINE, ...wordsAround(stored, chineseIn(mine)) };
  const isReadAnew = known?.tPinyin.length === mine.tPinyin.length;
  return {
    ...words,
    id,
    groupId,
    pinyin,
    ownPinyin,
    training,
    failed,
    byMachine,
    ...(isReadAnew && { tPinyin: mine.tPinyin }),
    ...(known && { matches: mine.matches, matchStatus: mine.matchStatus }),
    // Meanings of words that stand in for a translation are the server's too.
    translation: failed ? (known?.failed ? known.translation : "") : mine.translation,
  };
}

/** What was edited, joined with what somebody else changed since the person began. */
function joined(document: Data, { id, sentences, ...edited }: Argument<"updateArticle">) {
  const theirs = list(dialogueLine).read(storedLines(id, document), "cloud", tellLog) ?? [];
  const unfinished = list(lineChange).read(document.section_states, "cloud", tellLog) ?? [];
  const changes = new Map<DialogueLine | undefined, LineChange | undefined>([
    ...theirs.map((line, place) => [line, unfinished[place]] as const),
    ...sentences.map((line, place) => [line, edited.sections?.[place]] as const),
  ]);
  const lines = sideBySide(edited.begun ?? theirs, sentences, theirs).flatMap((meeting) => {
    const whose = whoseLine(meeting);
    if (whose === "clash") throw new CloudError("failed-precondition");
    const { mine, theirs: stored } = meeting;
    const line = whose === "mine" && mine ? withEdits(stored, mine) : meeting[whose];
    // Who speaks is found out by the server, and never edited; a new line says who goes on.
    const speaker = stored ? stored.speaker : theirs.find((one) => one.speaker === mine?.speaker)?.speaker;
    const change = strongestChange([changes.get(mine), changes.get(stored)]);
    return line ? [{ line: { ...line, speaker }, change }] : [];
  });
  const stored = list(choiceQuestion).read(document.choice_questions, "cloud", tellLog) ?? [];
  const { choiceQuestions, begunQuestions = stored } = edited;
  const questions =
    choiceQuestions &&
    joinedQuestions(begunQuestions, choiceQuestions, stored).map(
      ({ theirs: other, mine = other, clashes }) => {
        if (clashes) throw new CloudError("failed-precondition");
        return mine;
      },
    );
  return { lines: lines.map(({ line }) => line), changes: lines.map(({ change }) => change), questions };
}

export const updateArticle: CloudFunction<"updateArticle"> = async (edited, context) => {
  const { person, documents, wordBook, now } = context;
  const { isLesson, path, document } = editedText(context, edited.id);
  const { date, category, hskLevel, isDialogue } = edited;
  const limits = limitsFor(isLesson ? "admin" : person.role);
  if (wrongLength(lengthsOf(edited.sentences), limits)) throw new CloudError("invalid-argument");
  const { lines, changes, questions } = joined(document, edited);
  const isChinese = lines.slice(1).some((line) => line.tSimplified.some(hasHan));
  if (!isChinese || wrongLength(lengthsOf(lines), limits)) throw new CloudError("invalid-argument");

  const token = edited.sections ? takeToken(context) : { left: leftFor(context), write: [] };
  // Somebody else's changes may still wait for their words.
  const isAgain = edited.sections !== undefined || document.stable === false;
  const { levels: _, ...summary } = summaryOf(lines, wordBook());
  const isOut =
    !isLesson ||
    (date ?? day.read(document.date, "cloud", tellLog) ?? "") <= new Date(now()).toISOString().slice(0, 10);
  const data: Data = {
    ...summary,
    ...(date && { date: isLesson ? date : date.replaceAll("-", "") }),
    ...(category && { category, image_id: categoryPicture(category) }),
    ...(hskLevel && { hsk: hskLevel }),
    ...(isDialogue !== undefined && { is_dialogue: isDialogue }),
    updater: person.uid,
    active: true,
    stable: !isAgain,
    to_language: typeof document.to_language === "string" ? document.to_language : "en",
    sentences: lines.map(dialogueLine.toCloud),
    ...(questions && { choice_questions: questions.map(choiceQuestion.toCloud) }),
    ...(isAgain && {
      section_states: changes.map((change) => Number(lineChange.write(change, "cloud"))),
    }),
    ...(isOut && { updated: now() }),
    ...(isLesson && { updated_admin: now() }),
  };
  await documents.put({ do: "update", path, data }, ...token.write);
  return token.left;
};
