import { isEmptied, leftOfDeleted, lessonText, privateText } from "../../rules/texts/texts.ts";
import { pathsOfParts } from "../forgetPerson.ts";
import type { Reaction } from "./reactions.ts";

/**
 * What somebody deletes is gone: the document only says that it was there. It is emptied first, since others may have left
 * thousands of notes to the text.
 */
export const deletedTexts: Reaction = {
  name: "deleted-texts",
  follows: [privateText, lessonText],
  concerns: ({ after }) => after?.active === false,
  async react(documents, _, path) {
    const data = documents.read(path);
    if (data?.active !== false) return;
    if (!isEmptied(data)) await documents.put({ do: "set", path, data: leftOfDeleted(data) });
    await documents.erase(await pathsOfParts(documents, privateText, path));
  },
};
