import { articleFromText, articleRow } from "../../content/articles.ts";
import { learningTextFromDocument } from "../../content/texts.ts";
import type { Reaction } from "./reactions.ts";

const textsOf = (value: unknown) =>
  Array.isArray(value) ? value.filter((item) => typeof item === "string") : [];

/** The lists in which a text stands: that of its author, and those of the people it is shared with. */
const listsOf = (creator: unknown, readers: readonly string[]) => [
  ...(typeof creator === "string" && creator ? [`users/${creator}/articles/private_1`] : []),
  ...readers.map((uid) => `users/${uid}/articles/shared_1`),
];

/**
 * Authors find their texts in their own list, and whoever a text is shared with finds it there, until it is
 * deleted or the sharing ends. The document in "shared_rows" says who has the row, which the text itself no
 * longer tells then.
 */
export const textLists: Reaction = {
  name: "text-lists",
  follows: ["cn_articles_private/{id}"],
  react(documents, { id = "" }, path) {
    const data = documents.read(path);
    const isReady = data?.stable === true && data.active !== false;
    const text = isReady ? learningTextFromDocument(id, "private", data, () => {}) : undefined;
    const readers = text ? textsOf(data?.users).filter((uid) => uid !== text.creator) : [];
    const note = `shared_rows/${id}`;
    const noted = documents.read(note);
    const lists = listsOf(text?.creator, readers);
    const before = listsOf(noted?.creator, textsOf(noted?.readers));
    if (lists.length === 0 && before.length === 0) return;
    for (const list of new Set([...before, ...lists])) {
      // Only the author's own list needs no author.
      const reader = list.endsWith("private_1") ? text?.creator : undefined;
      const row = text && lists.includes(list) ? articleRow(articleFromText(text), reader ?? "") : undefined;
      // The lists of somebody whose account is gone must not come back.
      if (!row && documents.read(list) === null) continue;
      void documents.put({
        do: "merge",
        path: list,
        changes: [row ? [["0", id], "set", row] : [["0", id], "delete"], [["updated"], "now"]],
      });
    }
    void documents.put(
      text
        ? { do: "set", path: note, data: { readers, creator: text.creator } }
        : { do: "delete", path: note },
    );
  },
};
