import { randomBytes } from "node:crypto";
import { CloudError } from "../../cloud/errors.ts";
import { invitation, teacherClass } from "../../rules/people/classes.ts";
import { findClass, isTeacher } from "../people/classMembers.ts";
import type { CloudFunction } from "../functionContext.ts";
import { teaching } from "../collections/notes.ts";

const longLink = (teacher: string, id: string, name: string) =>
  `/teaching/?id=${encodeURIComponent(teacher)}&classId=${encodeURIComponent(id)}&className=${encodeURIComponent(name)}`;

export const openClass: CloudFunction<"openClass"> = async (
  { classId: id, name },
  { person, documents, now },
) => {
  if (!isTeacher(person)) throw new CloudError("permission-denied");
  if (findClass(documents, person.uid, id)) return null;
  // Nobody can guess the key: it is the secret in the link that invites students.
  const link = randomBytes(12).toString("hex");
  await documents.put(
    { do: "merge", path: teaching.at(person.uid), data: { active: true } },
    {
      do: "set",
      path: teacherClass.at(person.uid, id),
      data: teacherClass.toCloud({ name, students: [], link, created: now() }),
    },
    {
      do: "set",
      path: invitation.at(link),
      data: invitation.toCloud({
        teacherId: person.uid,
        classId: id,
        longLink: longLink(person.uid, id, name),
      }),
    },
  );
  return null;
};
