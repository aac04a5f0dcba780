import type { FoundDocument, NewWrite } from "../../cloud/documents.ts";
import { family } from "../../rules/people/families.ts";
import type { Documents } from "../documents/index.ts";
import type { Notices } from "../notices/index.ts";

export const readFamily = ({ path, data }: FoundDocument) => ({ path, ...family.fromCloud(data) });

/** The family that somebody belongs to. */
export function familyOf(documents: Documents, uid: string) {
  const [document] = documents.find({
    collection: family.collection(),
    where: [[family.nameOf("members"), "has", uid]],
  });
  return document && readFamily(document);
}

type StoredFamily = ReturnType<typeof readFamily>;

/** A family ends with the account of whoever began it: the others would find an empty page. */
export function tellEndOfFamily(documents: Documents, notices: Pick<Notices, "notifySoon">, leaving: string) {
  const ended = familyOf(documents, leaving);
  if (ended?.administrator !== leaving) return;
  const notice = {
    title: "Your family group has ended",
    body: "Whoever began it has deleted their account. Anyone of you can begin a new one.",
    address: "/family",
  };
  for (const uid of ended.members) if (uid !== leaving) notices.notifySoon(uid, notice, [true, false]);
}

/** Anyone who is alone in a family can join another. */
export const isAlone = ({ members }: StoredFamily) => members.length === 1;

/** The last one who leaves ends the family. */
export const leaveFamily = (left: StoredFamily, uid: string): NewWrite =>
  isAlone(left)
    ? { do: "delete", path: left.path }
    : { do: "update", path: left.path, changes: [family.change("members", "remove", [uid])] };
