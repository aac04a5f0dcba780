import { hasHan } from "../../rules/chinese/chineseText.ts";
import { soughtName, userProfile } from "../../rules/people/profiles.ts";
import type { Reaction } from "./reactions.ts";

/** People are found however somebody writes their names: 陈 finds 陳美玲. */
export const soughtNames = (simplify: (text: string) => string): Reaction => ({
  name: "names-in-one-script",
  follows: [userProfile],
  concerns: ({ before, after }) => before?.name !== after?.name,
  async react(documents, _, path) {
    const data = documents.readFields(path, ["name", userProfile.nameOf("soughtName")]);
    if (!data) return;
    const { name } = userProfile.fromCloud(data);
    const sought = soughtName(hasHan(name) ? simplify(name) : name);
    if (sought === data[userProfile.nameOf("soughtName")]) return;
    await documents.put({ do: "update", path, changes: [userProfile.change("soughtName", "set", sought)] });
  },
});
