/*
 * Reads a feedback thread after a change, adds names and times that it lacks, and writes them into
 * the same document. That document is also the one followed, so a second run has to find nothing
 * left to do; the conditions on names and times see to that.
 */
import type { Change } from "../../cloud/documents.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { feedbackThread, threadFrom } from "../../rules/support/feedback.ts";
import type { Reaction } from "./reactions.ts";

/** A thread of feedback tells who writes in it by name, and when each side last did. What its author adds is seen. */
export const discussions: Reaction = {
  name: "discussions",
  follows: [feedbackThread],
  async react(documents, { id = "" }, path) {
    const data = documents.read(path);
    if (!data) return;
    const thread = threadFrom(id, data, 0);
    const { messages, userId, userNamesMap } = thread;
    const changes: Change[] = [];
    for (const uid of new Set([userId, ...messages.map((message) => message.userId)])) {
      const name = documents.read(userProfile.at(uid))?.name;
      // A name that the thread already holds stays, even if the profile has another one by now.
      if (!Object.hasOwn(userNamesMap, uid) && typeof name === "string" && name !== "") {
        changes.push(feedbackThread.change(["userNamesMap", uid], "set", name));
      }
    }
    const lastOf = (isSupport: boolean) =>
      messages.findLast(({ role }) => (role === "admin") === isSupport)?.timestamp ?? 0;
    for (const field of ["userLastUpdated", "adminLastUpdated"] as const) {
      const isSupport = field === "adminLastUpdated";
      const last = lastOf(isSupport);
      // Times only move forward. A side without messages gives 0, so nothing is written for it.
      if (last <= (thread[field] ?? 0)) continue;
      changes.push(feedbackThread.change(field, "set", last));
      // Nobody looks for questions in the archive.
      if (!isSupport) changes.push(feedbackThread.change("tabState", "set", "active"));
    }
    if (changes.length > 0) await documents.put({ do: "update", path, changes });
  },
};
