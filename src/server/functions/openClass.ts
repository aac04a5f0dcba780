import { CloudError } from "../../cloud/errors.ts";
import { teacherClass } from "../../rules/people/classes.ts";
import { teaching } from "../collections/serverDocuments.ts";
import type { CloudFunction } from "../functionContext.ts";
import { findClass, invite, isTeacher } from "../people/classMembers.ts";

export const openClass: CloudFunction<"openClass"> = async (
  { classId: id, name },
  { person, documents, now },
) => {
  if (!isTeacher(person)) throw new CloudError("permission-denied");
  if (findClass(documents, person.uid, id)) return null;
  const invited = invite(person.uid, id, name);
  await documents.put(
    { do: "merge", path: teaching.at(person.uid), data: { active: true } },
    {
      do: "set",
      path: teacherClass.at(person.uid, id),
      data: teacherClass.toCloud({ name, students: [], removed: [], link: invited.link, created: now() }),
    },
    invited.write,
  );
  return null;
};
