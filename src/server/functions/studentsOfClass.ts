import { userProfile } from "../../rules/people/profiles.ts";
import { userSettings } from "../../rules/people/settings.ts";
import type { CloudFunction } from "../functionContext.ts";
import { takingPauses } from "../limits/index.ts";
import { ownClass } from "../people/classMembers.ts";
import { shownAddress } from "../people/profileOfAccount.ts";

export const studentsOfClass: CloudFunction<"studentsOfClass"> = async ({ classId }, context) => {
  const { accounts, documents } = context;
  const pause = takingPauses();
  const students = [];
  for (const userId of ownClass(classId, context).students) {
    await pause();
    const profile = documents.readFields(userProfile.at(userId), [userProfile.nameOf("name")]);
    const account = accounts.get(userId);
    // Whoever is leaving Vexilo has no profile.
    if (!profile || !account) continue;
    const { name } = userProfile.fromCloud(profile);
    const { hsk } = userSettings.fromCloud(documents.readFields(userSettings.at(userId), ["hsk"]));
    students.push({ userId, name, email: shownAddress(account) ?? "", hsk });
  }
  return students;
};
