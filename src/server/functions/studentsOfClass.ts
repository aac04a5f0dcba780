import { userProfile } from "../../rules/people/profiles.ts";
import { userSettings } from "../../rules/people/settings.ts";
import { ownClass } from "../people/classMembers.ts";
import { takingPauses } from "../limits/index.ts";
import type { CloudFunction } from "../functionContext.ts";

export const studentsOfClass: CloudFunction<"studentsOfClass"> = async ({ classId }, context) => {
  const { accounts, documents } = context;
  const pause = takingPauses();
  const students = [];
  for (const userId of ownClass(classId, context).students) {
    await pause();
    const { name } = userProfile.fromCloud(documents.readFields(userProfile.at(userId), ["name"]));
    const { hsk } = userSettings.fromCloud(documents.readFields(userSettings.at(userId), ["hsk"]));
    students.push({ userId, name, email: accounts.get(userId)?.email ?? "", hsk });
  }
  return students;
};
