import type { NewWrite } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { articleTokens, tokensLeft } from "../../rules/texts/articleQuota.ts";
import type { ReadOnlyDocuments } from "../documents/index.ts";
import type { Person } from "../person.ts";

interface Counting {
  readonly person: Person;
  readonly documents: ReadOnlyDocuments;
  readonly now: () => number;
}

/**
 * Takes a token of this month, in the same commit as the article that it pays for. Refuses when none is left.
 * Administrators correct texts for everybody and pay nothing.
 */
export function takeToken({ person, documents, now }: Counting): {
  left: number;
  write: readonly NewWrite[];
} {
  const path = articleTokens.at(person.uid);
  const left = tokensLeft(articleTokens.fromCloud(documents.read(path)), now());
  if (person.role === "admin") return { left, write: [] };
  if (left < 1) throw new CloudError("resource-exhausted", "No article tokens are left this month.");
  const data = { create_remaining: left - 1, create_remaining_validity: now() };
  return { left: left - 1, write: [{ do: "merge", path, data }] };
}

export const leftFor = ({ person, documents, now }: Counting) =>
  tokensLeft(articleTokens.in(documents, person.uid), now());
