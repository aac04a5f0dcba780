import { endClass, findClass } from "../people/classMembers.ts";
import type { CloudFunction } from "../functionContext.ts";

/** One that is gone already was deleted by the same tap. */
export const deleteClass: CloudFunction<"deleteClass"> = async ({ classId }, { person, documents }) => {
  const classroom = findClass(documents, person.uid, classId);
  if (classroom) await documents.put(...endClass(documents, classroom));
  return null;
};
