import { CloudError } from "../../cloud/errors.ts";
import { LARGEST_CLASS } from "../../rules/people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";
import { enter, findClass, isTeacher } from "../people/classMembers.ts";

/** By the link that the teacher sent: who is to be in the class is the person who asks. */
export const joinClass: CloudFunction<"joinClass"> = async (
  { teacherId, classId, key },
  { person, accounts, documents },
) => {
  const { uid, guest } = person;
  if (guest) throw new CloudError("permission-denied");
  const teaches = accounts.isHere(teacherId) && isTeacher(accounts.get(teacherId));
  const classroom = teaches && findClass(documents, teacherId, classId);
  if (!classroom || classroom.teacher === uid) return { success: false };
  if (classroom.students.includes(uid)) return { success: true, name: classroom.name };
  // Only by the newest link: whoever was removed still has an older one, and could use it with another account.
  if (!key || key !== classroom.link) return { success: false, needsNewLink: true };
  if (classroom.students.length >= LARGEST_CLASS) return { success: false };
  await documents.put(...enter(classroom, uid));
  return { success: true, name: classroom.name };
};
