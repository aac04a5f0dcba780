import { soughtName, userProfile } from "../../rules/people/profiles.ts";
import type { Reaction } from "./reactions.ts";

/** People are found however somebody writes their names. */
export const soughtNames: Reaction = {
  name: "sought-names",
  follows: [userProfile],
  concerns: ({ before, after }) => before?.name !== after?.name,
  async react(documents, _, path) {
    const data = documents.readFields(path, ["name", userProfile.nameOf("soughtName")]);
    if (!data) return;
    const sought = soughtName(userProfile.fromCloud(data).name);
    if (sought === data[userProfile.nameOf("soughtName")]) return;
    await documents.put({ do: "update", path, changes: [userProfile.change("soughtName", "set", sought)] });
  },
};
