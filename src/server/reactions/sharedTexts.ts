import { sameValue } from "../../cloud/apply.ts";
import { articleFromText, articleRow } from "../../content/articles.ts";
import { learningTextFromDocument } from "../../content/texts.ts";
import type { Reaction } from "./reactions.ts";

const textsOf = (value: unknown) =>
  Array.isArray(value) ? value.filter((item) => typeof item === "string") : [];

/**
 * Whoever a text is shared with finds it in the own list, and loses it there when the sharing ends. The
 * document in "shared_rows" says who has the row, which the text itself no longer tells then.
 */
export const sharedTexts: Reaction = {
  name: "shared-texts",
  follows: ["cn_articles_private/{id}"],
  concerns: ({ before, after }) => !sameValue(before ?? undefined, after ?? undefined),
  react(documents, { id = "" }, path) {
    const data = documents.read(path);
    const isReady = data?.stable === true && data.active !== false;
    const text = isReady ? learningTextFromDocument(id, "private", data, () => {}) : undefined;
    const readers = text ? textsOf(data?.users).filter((uid) => uid !== text.creator) : [];
    const note = `shared_rows/${id}`;
    const told = textsOf(documents.read(note)?.readers);
    if (readers.length === 0 && told.length === 0) return;
    for (const uid of new Set([...told, ...readers])) {
      const isReader = text && readers.includes(uid);
      const row = isReader ? articleRow(articleFromText(text), uid) : undefined;
      void documents.put({
        do: "merge",
        path: `users/${uid}/articles/shared_1`,
        changes: [row ? [["0", id], "set", row] : [["0", id], "delete"], [["updated"], "now"]],
      });
    }
    void documents.put({ do: "set", path: note, data: { readers } });
  },
};
