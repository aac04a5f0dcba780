import { sameValue } from "../../cloud/apply.ts";
import type { Change, Data } from "../../cloud/documents.ts";
import { isCloudError } from "../../cloud/errors.ts";
import { dayOf } from "../../rules/calendar.ts";
import { userSettings } from "../../rules/people/settings.ts";
import { collectionOf } from "../../rules/records/address.ts";
import { dialogueLine, EMPTY_LINE, lessonText, privateText } from "../../rules/texts/texts.ts";
import type { Reaction } from "../reactions/reactions.ts";
import { textOrEmpty } from "./finishArticle.ts";
import { typedLines } from "./paragraphs.ts";
import type { Translate } from "./translator.ts";
import type { Workshop } from "./workshop.ts";

interface FinishingTools {
  readonly finish: Workshop["finish"];
  readonly translate: Translate;
  readonly reportError: (tag: string, error: unknown) => void;
}

const isUnfinished = (document: Data | null): document is Data =>
  document?.stable === false && document.active !== false;

/** Texts that somebody wrote or changed can be read a moment later. */
export function finishing({ finish, translate, reportError }: FinishingTools): Reaction {
  return {
    name: "finish-articles",
    follows: [privateText, lessonText],
    concerns: ({ after }) => isUnfinished(after),
    async react(documents, { text: id = "" }, path) {
      const document = documents.read(path);
      if (!isUnfinished(document)) return;
      let fields: Data;
      try {
        const author = textOrEmpty(document.creator);
        const readsTraditional =
          author !== "" && userSettings.in(documents, author).charSelection === "traditional";
        const firstVersion = await finish({ id, document, readsTraditional });
        const { faults, ...done } = firstVersion.untranslated
          ? await finish({
              id,
              document,
              readsTraditional,
              translations: await translate(firstVersion.untranslated),
            })
          : firstVersion;
        for (const fault of faults) reportError("finish article", fault);
        fields = done.fields!;
      } catch (error) {
        // The server stops, or has too much to do: this comes again.
        if (isCloudError(error, "unavailable")) throw error;
        reportError("finish article", error);
        fields = articleAsTyped(id, document);
      }
      // Changed again meanwhile: that change brings its own turn.
      if (!sameValue(documents.read(path) ?? undefined, document)) return;
      const changes = Object.entries({ ...fields, stable: true }).map(([field, value]): Change => [
        [field],
        "set",
        value,
      ]);
      const isOut = collectionOf(path) === privateText.collection() || isPast(document.date, documents.now);
      if (isOut) changes.push([["updated"], "now"]);
      for (const field of ["section_states", "level_follows"]) changes.push([[field], "delete"]);
      await documents.put({ do: "update", path, changes });
    },
  };
}

/** The day of a lesson has come. */
export const isPast = (date: unknown, now: number) =>
  String(date).replaceAll("-", "") <= dayOf(now, "UTC").replaceAll("-", "");

/** What can't be finished opens all the same, as it was typed, and its author can correct it. */
function articleAsTyped(id: string, { title, text, sentences }: Data): Data {
  if (Array.isArray(sentences)) return {};
  const lines = [textOrEmpty(title), ...typedLines(textOrEmpty(text), false).map((line) => line.text)];
  return {
    sentences: lines.map((line, index) =>
      dialogueLine.toCloud({
        ...EMPTY_LINE,
        id: `${id}_${index}`,
        groupId: `${id}_${index}`,
        tSimplified: [line],
        tPinyin: [""],
      }),
    ),
  };
}
