import type { Data } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { lengthsOf, limitsFor, wrongLength } from "../../content/articleLengths.ts";
import { categoryPicture } from "../../content/categories.ts";
import { lineChange } from "../../content/lineChanges.ts";
import { typeOfTextId } from "../../content/textProgress.ts";
import { choiceQuestion, dialogueLine } from "../../content/texts.ts";
import { summaryOf } from "../articles/finishArticle.ts";
import { leftFor, takeToken } from "../articles/tokens.ts";
import type { CloudFunction, FunctionContext } from "../functionContext.ts";

/** Where the text lies that this person may edit; refuses all others, and texts that were deleted meanwhile. */
export function editedText({ person, documents }: FunctionContext, id: string) {
  const isLesson = typeOfTextId(id) === "lesson";
  const path = `${isLesson ? "cn_articles_lessons" : "cn_articles_private"}/${id}`;
  const document = documents.read(path);
  if (!document || document.active === false) throw new CloudError("not-found");
  const isEditor = person.role === "admin" || (isLesson && person.role === "editor");
  if (!isEditor && (isLesson || document.creator !== person.uid)) throw new CloudError("permission-denied");
  return { isLesson, path, document };
}

export const updateArticle: CloudFunction<"updateArticle"> = async (edited, context) => {
  const { person, documents, wordBook, now } = context;
  const { isLesson, path, document } = editedText(context, edited.id);
  const { date, category, sentences, choiceQuestions, sections } = edited;
  const limits = limitsFor(isLesson ? "admin" : person.role);
  if (wrongLength(lengthsOf(sentences), limits)) throw new CloudError("invalid-argument");

  const isAgain = sections !== undefined;
  const token = isAgain ? takeToken(context) : { left: leftFor(context), write: [] };
  const { levels: _, ...summary } = summaryOf(sentences, wordBook());
  const isOut = !isLesson || date <= new Date(now()).toISOString().slice(0, 10);
  const data: Data = {
    ...summary,
    date: isLesson ? date : date.replaceAll("-", ""),
    category,
    image_id: categoryPicture(category),
    hsk: edited.hskLevel,
    updater: person.uid,
    active: true,
    stable: !isAgain,
    is_dialogue: edited.isDialogue,
    to_language: typeof document.to_language === "string" ? document.to_language : "en",
    sentences: sentences.map(dialogueLine.toCloud),
    ...(choiceQuestions && { choice_questions: choiceQuestions.map(choiceQuestion.toCloud) }),
    ...(sections && {
      section_states: sections.map((change) => Number(lineChange.write(change, "cloud"))),
    }),
    ...(isOut && { updated: now() }),
    ...(isLesson && { updated_admin: now() }),
  };
  await documents.put({ do: "update", path, data }, ...token.write);
  return token.left;
};
