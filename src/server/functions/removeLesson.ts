import { classLessonArticle } from "../../rules/people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";
import { ownClass } from "../people/classMembers.ts";

export const removeLesson: CloudFunction<"removeLesson"> = async ({ classId, textId }, context) => {
  const { teacher } = ownClass(classId, context);
  await context.documents.put({ do: "delete", path: classLessonArticle.at(teacher, classId, textId) });
  return null;
};
