import type { CloudFunction } from "../functionContext.ts";
import { endClass, findClass, noticeOfEnd } from "../people/classMembers.ts";

/** One that is gone already was deleted by the same tap. */
export const deleteClass: CloudFunction<"deleteClass"> = async ({ classId }, context) => {
  const { person, documents, notices } = context;
  const classroom = findClass(documents, person.uid, classId);
  if (!classroom) return null;
  // In one go: whose lessons are gone has heard of it.
  for (const student of classroom.students)
    notices.notifySoon(student, noticeOfEnd(classroom), [true, false]);
  await documents.put(...endClass(documents, classroom));
  return null;
};
