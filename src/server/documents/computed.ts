import type { Data } from "../../cloud/documents.ts";

/** Virtual documents: worked out instead of stored, such as the 120,000 words of the dictionary. Nobody lists them. */
export interface ComputedCollection {
  read(id: string): Data | null;
}
