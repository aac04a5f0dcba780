import { userProfile } from "../../content/profiles.ts";
import { userSettings } from "../../content/settings.ts";
import { ownClass } from "../people/classes.ts";
import type { CloudFunction } from "../functionContext.ts";

export const studentsOfClass: CloudFunction<"studentsOfClass"> = ({ classId }, context) => {
  const { accounts, documents } = context;
  return ownClass(classId, context).students.map((userId) => {
    const { name } = userProfile.fromCloud(documents.read(`users/${userId}`));
    const { hsk } = userSettings.fromCloud(documents.read(`users/${userId}/private/data`));
    return { userId, name, email: accounts.get(userId)?.email ?? "", hsk };
  });
};
