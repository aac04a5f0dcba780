import { endClass, findClass, noticeOfEnd } from "../people/classMembers.ts";
import type { CloudFunction } from "../functionContext.ts";

/** One that is gone already was deleted by the same tap. */
export const deleteClass: CloudFunction<"deleteClass"> = async ({ classId }, context) => {
  const { person, documents, notices } = context;
  const classroom = findClass(documents, person.uid, classId);
  if (!classroom) return null;
  await documents.put(...endClass(documents, classroom));
  for (const student of classroom.students) notices.notifyOf(person.uid, student, noticeOfEnd(classroom));
  return null;
};
