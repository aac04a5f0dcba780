import { hasHan } from "../../rules/chinese/chineseText.ts";
import type { DictionaryAnswers } from "../../rules/dictionary/index.ts";
import { soughtName, userProfile } from "../../rules/people/profiles.ts";
import type { Reaction } from "./reactions.ts";

/** People are found however somebody writes their names: 陈 finds 陳美玲. */
export const soughtNames = (answers: () => Pick<DictionaryAnswers, "inSimplified">): Reaction => ({
  name: "names-in-one-script",
  follows: [userProfile],
  concerns: ({ before, after }) => before?.name !== after?.name,
  async react(documents, _, path) {
    const data = documents.readFields(path, ["name", userProfile.nameOf("soughtName")]);
    if (!data) return;
    const { name } = userProfile.fromCloud(data);
    const sought = soughtName(hasHan(name) ? await answers().inSimplified(name) : name);
    if (sought === data[userProfile.nameOf("soughtName")]) return;
    await documents.put({ do: "update", path, changes: [userProfile.change("soughtName", "set", sought)] });
  },
});
