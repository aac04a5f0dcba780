import { randomBytes } from "node:crypto";
import { deviceKey } from "../collections/serverDocuments.ts";
import type { CloudFunction } from "../functionContext.ts";

/**
 * Lets a session begin: hands out the key with which the phone seals this person's things. It stays the same
 * for life, so that what a phone could not send before signing out can be opened again.
 */
export const startVisit: CloudFunction<"startVisit"> = async (_, { person, documents }) => {
  // No right names this collection: only the server reads it.
  const path = deviceKey.at(person.uid);
  const storedKey = documents.read(path)?.key;
  const key = Array.isArray(storedKey) ? storedKey.map(Number) : [...randomBytes(32)];
  if (!storedKey) await documents.put({ do: "set", path, data: { key, user_id: person.uid } });
  return [true, true, false, key];
};
