import { CloudError } from "../../cloud/errors.ts";
import { LARGEST_CLASS } from "../../content/classes.ts";
import { enter, findClass } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

/** By the link that the teacher sent: who is to be in the class is the person who asks. */
export const joinClass: CloudFunction<"joinClass"> = async (
  { teacherId, classId },
  { person, documents },
) => {
  const { uid, guest } = person;
  if (guest) throw new CloudError("permission-denied");
  const found = findClass(documents, teacherId, classId);
  if (!found || found.teacher === uid) return { success: false };
  if (found.students.includes(uid)) return { success: true, name: found.name };
  if (found.students.length >= LARGEST_CLASS) return { success: false };
  await documents.put(...enter(found, uid));
  return { success: true, name: found.name };
};
