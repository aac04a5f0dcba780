import { CloudError } from "../../cloud/errors.ts";
import { textProgress } from "../../content/textProgress.ts";
import { textsGivenTo } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

/** The words of one lesson that a student has taken up. */
export const wordsOfStudent: CloudFunction<"wordsOfStudent"> = ({ studentId, textId }, context) => {
  if (!textsGivenTo(studentId, context).includes(textId)) throw new CloudError("permission-denied");
  const stored = context.documents.read(`cn_articles_user_progress/${studentId}_${textId}`);
  return { words: textProgress.fromCloud(stored)?.words ?? [] };
};
