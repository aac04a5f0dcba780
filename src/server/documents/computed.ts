import type { Data, Query } from "../../cloud/documents.ts";

/** Documents that are worked out instead of stored, such as the 120,000 words of the dictionary. */
export interface ComputedCollection {
  read(id: string): Data | null;
  /** Ids of documents that may match; what does not match is left out afterwards. */
  candidates(query: Query): readonly string[];
}
