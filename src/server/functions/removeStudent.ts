import type { CloudFunction } from "../functionContext.ts";
import { noticeOfRemoval, ownClass, turnAway } from "../people/classMembers.ts";

export const removeStudent: CloudFunction<"removeStudent"> = async ({ classId, studentId }, context) => {
  const classroom = ownClass(classId, context);
  if (classroom.students.includes(studentId)) {
    context.notices.notifySoon(studentId, noticeOfRemoval(classroom), [true, false]);
    await context.documents.put(...turnAway(classroom, studentId));
  }
  return { success: true };
};
