import { leave, ownClass } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

export const removeStudent: CloudFunction<"removeStudent"> = async ({ classId, studentId }, context) => {
  const found = ownClass(classId, context);
  if (found.students.includes(studentId)) await context.documents.put(...leave(found, studentId));
  return { success: true };
};
