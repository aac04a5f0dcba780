import type { DialogueLine } from "../../../rules/texts/texts.ts";

type Match = NonNullable<DialogueLine["matches"]>[number];

/** What administrators say of a line: sentences of the same structure, and which of its parts fill it. */
export interface SentenceMatchRequest {
  readonly sentenceIds: readonly string[];
  readonly groupId: string;
  readonly words: readonly string[];
  readonly translation: string;
  readonly possibleMatchIds: readonly string[];
  readonly matches: readonly Match[];
  readonly status: NonNullable<DialogueLine["matchStatus"]>;
}

export const requestFrom = (line: DialogueLine): SentenceMatchRequest => ({
  sentenceIds: [line.id],
  groupId: line.groupId,
  words: line.tSimplified,
  translation: line.translation,
  possibleMatchIds: line.possibleMatchesIds ?? [],
  matches: line.matches ?? [],
  status: line.matchStatus ?? "toDo",
});

/** "subject: 我, verb: 喝" as people type it. */
export const componentsText = ({ components }: Match) =>
  Object.entries(components)
    .map(([name, part]) => `${name}: ${part}`)
    .join(", ");

export const componentsFrom = (typed: string): Match["components"] =>
  Object.fromEntries(
    typed.split(/[,，]/).flatMap((part) => {
      const [name = "", ...rest] = part.split(/[:：]/);
      return name.trim() && rest.length > 0 ? [[name.trim(), rest.join(":").trim()] as const] : [];
    }),
  );
