import { textProgress } from "../../content/textProgress.ts";
import { textsGivenTo } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

/** What else a student reads is no business of the teacher. */
export const completionsOfStudent: CloudFunction<"completionsOfStudent"> = ({ studentId }, context) => {
  return textsGivenTo(studentId, context).flatMap((textId) => {
    const stored = context.documents.read(`cn_articles_user_progress/${studentId}_${textId}`);
    const progress = stored && textProgress.fromCloud(stored);
    return progress ? { textId, completedDate: progress.completedDate ?? null } : [];
  });
};
