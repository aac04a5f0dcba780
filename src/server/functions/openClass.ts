import { randomBytes } from "node:crypto";
import { CloudError } from "../../cloud/errors.ts";
import { invitationLink, teacherClass } from "../../content/classes.ts";
import { classesOf, findClass, idIn, isTeacher } from "../people/classes.ts";
import { idsIn } from "../people/ids.ts";
import type { CloudFunction } from "../functionContext.ts";

const LONGEST_NAME = 200;

export const openClass: CloudFunction<"openClass"> = async (argument, context) => {
  const { person, documents } = context;
  if (!isTeacher(context)) throw new CloudError("permission-denied");
  const id = idIn(argument, "classId");
  const [name = ""] = idsIn(argument, "name");
  if (name === "" || name.length > LONGEST_NAME) throw new CloudError("invalid-argument");
  if (findClass(documents, person.uid, id)) return null;
  // Nobody can guess the key: it is the secret in the link that invites students.
  const link = randomBytes(12).toString("hex");
  await documents.put(
    { do: "merge", path: `users/${person.uid}/private/teaching`, data: { active: true } },
    {
      do: "set",
      path: `${classesOf(person.uid)}/${id}`,
      data: teacherClass.toCloud({ name, students: [], link }),
    },
    {
      do: "set",
      path: `invitation_links/${link}`,
      data: { original_link: invitationLink(person.uid, id, name), teacher_id: person.uid, class_id: id },
    },
  );
  return null;
};
