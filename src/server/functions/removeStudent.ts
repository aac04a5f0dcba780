import { noticeOfRemoval, ownClass, turnAway } from "../people/classMembers.ts";
import type { CloudFunction } from "../functionContext.ts";

export const removeStudent: CloudFunction<"removeStudent"> = async ({ classId, studentId }, context) => {
  const classroom = ownClass(classId, context);
  if (classroom.students.includes(studentId)) {
    await context.documents.put(...turnAway(classroom, studentId));
    context.notices.notifyOf(context.person.uid, studentId, noticeOfRemoval(classroom));
  }
  return { success: true };
};
