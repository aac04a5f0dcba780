import { CloudError } from "../../cloud/errors.ts";
import { enter, findClass } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

/** So many fit into a class. */
const MOST_STUDENTS = 60;

/** By the link that the teacher sent: who is to be in the class is the person who asks. */
export const joinClass: CloudFunction<"joinClass"> = async (
  { teacherId, classId },
  { person, documents },
) => {
  const { uid, guest } = person;
  if (guest) throw new CloudError("permission-denied");
  const found = findClass(documents, teacherId, classId);
  if (!found || found.teacher === uid) return { success: false };
  if (found.students.includes(uid)) return { success: true };
  if (found.students.length >= MOST_STUDENTS) return { success: false };
  await documents.put(...enter(found, uid));
  return { success: true };
};
