import { CloudError } from "../../cloud/errors.ts";
import { list, tellLog, text } from "../../rules/records/kinds.ts";
import { textProgress } from "../../rules/texts/textProgress.ts";
import { textsGivenTo } from "../people/classMembers.ts";
import type { CloudFunction } from "../functionContext.ts";

/** The words of one lesson that a student has learned, without those that its author has corrected since. */
export const wordsOfStudent: CloudFunction<"wordsOfStudent"> = ({ studentId, textId }, context) => {
  if (!textsGivenTo(studentId, context).includes(textId)) throw new CloudError("permission-denied");
  const { documents } = context;
  const learned = textProgress.fromCloud(documents.read(`cn_articles_user_progress/${studentId}_${textId}`));
  const article = documents.read(`cn_articles_private/${textId}`);
  const taught = list(text).read(article?.words, "cloud", tellLog);
  return { words: learned?.words.filter((word) => taught?.includes(word) ?? true) ?? [] };
};
