import { textProgress } from "../../content/textProgress.ts";
import { ownStudent } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

/** What else a student reads is no business of the teacher. */
export const completionsOfStudent: CloudFunction<"completionsOfStudent"> = (argument, context) => {
  const { student, texts } = ownStudent(argument, context);
  return texts.flatMap((textId) => {
    const stored = context.documents.read(`cn_articles_user_progress/${student}_${textId}`);
    const progress = stored && textProgress.fromCloud(stored, () => {});
    return progress ? { textId, completedDate: progress.completedDate ?? null } : [];
  });
};
