import { idIn, leave, ownClass } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

export const removeStudent: CloudFunction<"removeStudent"> = async (argument, context) => {
  const student = idIn(argument, "studentId");
  const found = ownClass(argument, context);
  if (found.students.includes(student)) await context.documents.put(...leave(found, student));
  return { success: true };
};
