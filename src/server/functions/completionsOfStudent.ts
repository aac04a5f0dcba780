import { textProgress } from "../../rules/texts/textProgress.ts";
import type { CloudFunction } from "../functionContext.ts";
import { textsGivenTo } from "../people/classMembers.ts";

const { nameOf } = textProgress;
const COMPLETION = [nameOf("textId"), nameOf("completedDate")];

/** What else a student reads is no business of the teacher. */
export const completionsOfStudent: CloudFunction<"completionsOfStudent"> = ({ studentId }, context) => {
  return textsGivenTo(studentId, context).flatMap((textId) => {
    const path = textProgress.at(studentId, textId);
    const progress = textProgress.fromCloud(context.documents.readFields(path, COMPLETION), () => {});
    return progress ? { textId, completedDate: progress.completedDate ?? null } : [];
  });
};
