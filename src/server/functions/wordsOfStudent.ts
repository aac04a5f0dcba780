import { CloudError } from "../../cloud/errors.ts";
import { textProgress } from "../../content/textProgress.ts";
import { idIn, ownStudent } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

/** The words of one lesson that a student has taken up. */
export const wordsOfStudent: CloudFunction<"wordsOfStudent"> = (argument, context) => {
  const { student, texts } = ownStudent(argument, context);
  const textId = idIn(argument, "textId");
  if (!texts.includes(textId)) throw new CloudError("permission-denied");
  const stored = context.documents.read(`cn_articles_user_progress/${student}_${textId}`);
  return { words: textProgress.fromCloud(stored, () => {})?.words ?? [] };
};
