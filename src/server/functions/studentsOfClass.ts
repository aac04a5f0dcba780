import { userProfile } from "../../rules/people/profiles.ts";
import { userSettings } from "../../rules/people/settings.ts";
import { ownClass } from "../people/classMembers.ts";
import { takingPauses } from "../limits/index.ts";
import type { CloudFunction } from "../functionContext.ts";

const SHOWN = [userProfile.nameOf("name"), userProfile.nameOf("email")];

export const studentsOfClass: CloudFunction<"studentsOfClass"> = async ({ classId }, context) => {
  const { documents } = context;
  const pause = takingPauses();
  const students = [];
  for (const userId of ownClass(classId, context).students) {
    await pause();
    const profile = documents.readFields(userProfile.at(userId), SHOWN);
    // Whoever is leaving Vexilo has none.
    if (!profile) continue;
    const { name, email = "" } = userProfile.fromCloud(profile);
    const { hsk } = userSettings.fromCloud(documents.readFields(userSettings.at(userId), ["hsk"]));
    students.push({ userId, name, email, hsk });
  }
  return students;
};
