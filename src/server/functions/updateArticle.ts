import type { Data, Value } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { lengthsOf, limitsFor, wrongLength } from "../../content/articleLengths.ts";
import { CATEGORIES, categoryPicture, type Category } from "../../content/categories.ts";
import { day, isData, type Kind, list } from "../../content/kinds.ts";
import { HSK_LEVELS } from "../../content/levels.ts";
import { sectionChange } from "../../content/sections.ts";
import { typeOfTextId } from "../../content/textProgress.ts";
import { choiceQuestion, dialogueLine } from "../../content/texts.ts";
import { summaryOf } from "../articles/finishArticle.ts";
import { leftFor, takeToken } from "../articles/tokens.ts";
import type { CloudFunction, FunctionContext } from "../functionContext.ts";

/** Where the text lies that this person may edit; refuses all others, and texts that were deleted meanwhile. */
export function editedText({ person, documents }: FunctionContext, id: unknown) {
  if (typeof id !== "string" || !/^\w+$/.test(id)) throw new CloudError("invalid-argument");
  const isLesson = typeOfTextId(id) === "lesson";
  const path = `${isLesson ? "cn_articles_lessons" : "cn_articles_private"}/${id}`;
  const document = documents.read(path);
  if (!document || document.active === false) throw new CloudError("not-found");
  const isEditor = person.role === "admin" || (isLesson && person.role === "editor");
  if (!isEditor && (isLesson || document.creator !== person.uid)) throw new CloudError("permission-denied");
  return { isLesson, path, document };
}

/** All entries or none: a spoiled one would be lost without a word. */
function whole<T>(kind: Kind<T>, value: Value | undefined): readonly T[] {
  const read = list(kind).read(value, "cloud", () => {
    throw new CloudError("invalid-argument");
  });
  if (!read) throw new CloudError("invalid-argument");
  return read;
}

export const updateArticle: CloudFunction<"updateArticle"> = async (argument, context) => {
  const { person, documents, wordBook, now } = context;
  const edited: Data = isData(argument) ? argument : {};
  const { isLesson, path, document } = editedText(context, edited.id);
  const { category, hskLevel, isDialogue } = edited;
  const date = day.read(edited.date, "cloud", () => {});
  const lines = whole(dialogueLine, edited.sentences);
  const isValid =
    date !== undefined &&
    CATEGORIES.includes(category as Category) &&
    HSK_LEVELS.some((level) => level === hskLevel) &&
    wrongLength(lengthsOf(lines), limitsFor(isLesson ? "admin" : person.role)) === undefined;
  if (!isValid) throw new CloudError("invalid-argument");

  const isAgain = edited.sections !== undefined;
  const sections = isAgain ? whole(sectionChange, edited.sections) : [];
  const token = isAgain ? takeToken(context) : { left: leftFor(context), write: [] };
  const { levels: _, ...summary } = summaryOf(lines, wordBook());
  const isOut = !isLesson || date <= new Date(now()).toISOString().slice(0, 10);
  const data: Data = {
    ...summary,
    date: isLesson ? date : date.replaceAll("-", ""),
    category: category as Category,
    image_id: categoryPicture(category as Category),
    hsk: hskLevel as number,
    updater: person.uid,
    active: true,
    stable: !isAgain,
    is_dialogue: isDialogue === true,
    to_language: typeof document.to_language === "string" ? document.to_language : "en",
    sentences: lines.map(dialogueLine.toCloud),
    ...(edited.choiceQuestions !== undefined && {
      choice_questions: whole(choiceQuestion, edited.choiceQuestions).map(choiceQuestion.toCloud),
    }),
    ...(isAgain && {
      section_states: sections.map((change) => Number(sectionChange.write(change, "cloud"))),
    }),
    ...(isOut && { updated: now() }),
    ...(isLesson && { updated_admin: now() }),
  };
  await documents.put({ do: "update", path, data }, ...token.write);
  return token.left;
};
