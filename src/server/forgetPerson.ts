import type { Documents, Outboxes } from "./documents/index.ts";

/** Where documents name their person in a field. What lies below "users/<uid>" is found by its path. */
const OWN = [
  ["learning_words", "user_id"],
  ["learning_chars", "user_id"],
  ["cn_articles_user_progress", "user_id"],
  ["cn_articles_user_answers", "userId"],
  ["cn_articles_private", "creator"],
  ["shared_profiles", "user_id"],
  ["invitation_links", "teacher_id"],
  ["feedback", "userId"],
  ["reminders", "user_id"],
] as const;

/** Lists in documents of others that name the person. */
const NAMED_IN = [
  ["users", "followers"],
  ["users", "following"],
  ["cn_articles_private", "users"],
] as const;

/** Removes everything the server keeps of a person whose account is gone. */
export async function forgetPerson(uid: string, documents: Documents, outboxes: Outboxes) {
  const own = OWN.flatMap(([collection, field]) =>
    documents.find({ collection, where: [[field, "==", uid]] }).map(({ path }) => path),
  );
  await documents.erase([
    `users/${uid}`,
    `athena/${uid}`,
    `device_keys/${uid}`,
    ...documents.pathsBelow(`users/${uid}`),
    ...own,
  ]);
  outboxes.forget(uid);
  for (const [collection, field] of NAMED_IN) {
    const naming = documents.find({ collection, where: [[field, "has", uid]] });
    await documents.put(
      ...naming.map(({ path }) => ({ do: "merge", path, changes: [[[field], "remove", [uid]]] }) as const),
    );
  }
}
