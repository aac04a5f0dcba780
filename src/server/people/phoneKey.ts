import { randomBytes } from "node:crypto";
import { deviceKey } from "../collections/serverDocuments.ts";
import type { Documents } from "../documents/index.ts";

/**
 * The key with which phones seal a person's things. It stays the same for life, so that what a phone could not send
 * before signing out can be opened again.
 */
export async function phoneKeyOf(documents: Documents, uid: string): Promise<readonly number[]> {
  // No right names this collection: only the server reads it.
  const path = deviceKey.at(uid);
  const storedKey = documents.read(path)?.key;
  if (Array.isArray(storedKey)) return storedKey.map(Number);
  const key = [...randomBytes(32)];
  await documents.put({ do: "set", path, data: { key, user_id: uid } });
  return key;
}
