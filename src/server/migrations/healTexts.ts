import { sameValue } from "../../cloud/apply.ts";
import type { Change } from "../../cloud/documents.ts";
import { privateText } from "../../rules/texts/texts.ts";
import type { Workshop } from "../articles/workshop.ts";
import type { Reaction } from "../reactions/reactions.ts";

/** Texts that servers before 2 January 2027 spoilt become whole, and nobody has to write them again. */
export function healTexts({ heal }: Pick<Workshop, "heal">): Reaction {
  /** One after the other: what people write now comes between them. */
  let last: Promise<unknown> = Promise.resolve();
  return {
    name: "heal-texts",
    follows: [privateText],
    // A new reaction looks at all texts. Later ones are whole, but for one that was just being done again.
    concerns: ({ after }) => after?.own_forms !== undefined,
    async react(documents, { text: id = "" }, path) {
      const before = last;
      const react = async (): Promise<void> => {
        const document = documents.read(path);
        if (document?.stable !== true || document.active === false) return;
        const fields = await heal({ id, document });
        if (!fields) return;
        // Changed meanwhile.
        if (!sameValue(documents.read(path) ?? undefined, document)) return react();
        const changes = Object.entries(fields).map(([field, value]): Change => [[field], "set", value]);
        changes.push([["own_forms"], "delete"], [["updated"], "now"]);
        await documents.put({ do: "update", path, changes });
      };
      await (last = before.then(react, react));
    },
  };
}
