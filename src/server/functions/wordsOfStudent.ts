import { CloudError } from "../../cloud/errors.ts";
import { list, tellLog, text } from "../../rules/records/kinds.ts";
import { textProgress } from "../../rules/texts/textProgress.ts";
import { privateText } from "../../rules/texts/texts.ts";
import type { CloudFunction } from "../functionContext.ts";
import { textsGivenTo } from "../people/classMembers.ts";

/** The words of one lesson that a student has learned, without those that its author has corrected since. */
export const wordsOfStudent: CloudFunction<"wordsOfStudent"> = ({ studentId, textId }, context) => {
  if (!textsGivenTo(studentId, context).includes(textId)) throw new CloudError("permission-denied");
  const { documents } = context;
  const learned = textProgress.in(documents, studentId, textId);
  const article = documents.read(privateText.at(textId));
  const taught = list(text).read(article?.words, "cloud", tellLog);
  return { words: learned?.words.filter((word) => taught?.includes(word) ?? true) ?? [] };
};
