import { isEmptied, leftOfDeleted, lessonText, privateText } from "../../rules/texts/texts.ts";
import type { Documents } from "../documents/index.ts";
import { pathsOfParts } from "../forgetPerson.ts";
import type { Reaction } from "./reactions.ts";

/** What somebody deletes is gone: the document only says that it was there. */
export const deletedTexts: Reaction = {
  name: "deleted-texts",
  follows: [privateText, lessonText],
  concerns: ({ after }) => after?.active === false,
  async react(documents, _, path) {
    if (!stillSaid(documents, path)) return;
    const parts = await pathsOfParts(documents, privateText, path);
    if (parts.length > 0) await documents.erase(parts);
    // With the account of its author even the note may be gone by now.
    const data = stillSaid(documents, path);
    if (data) await documents.put({ do: "set", path, data: leftOfDeleted(data) });
  },
};

/** A deleted text that still says something. */
function stillSaid(documents: Documents, path: string) {
  const data = documents.read(path);
  return data?.active === false && !isEmptied(data) ? data : undefined;
}
