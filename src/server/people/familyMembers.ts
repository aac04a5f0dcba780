import type { FoundDocument, NewWrite } from "../../cloud/documents.ts";
import { family } from "../../rules/people/families.ts";
import { nameOf, userProfile } from "../../rules/people/profiles.ts";
import type { Documents } from "../documents/index.ts";
import type { Notices } from "../notices/index.ts";
import { placeOfProfile } from "./profileOfAccount.ts";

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

interface Telling {
  readonly documents: Documents;
  readonly notices: Pick<Notices, "notifySoon">;
}

/** Each time: whoever looks after a family knows who is in it. */
export function tellAdministrator(
  { documents, notices }: Telling,
  { administrator }: StoredFamily,
  uid: string,
  did: "has joined" | "has left",
) {
  const name = nameOf(userProfile.fromCloud(documents.read(placeOfProfile(documents, uid))));
  const body = `${name} ${did} your family`;
  notices.notifySoon(administrator, { title: "Family group", body, address: "/family" }, [true, false]);
}

/** A family ends with the account of whoever began it: the others would find an empty page. */
export function tellEndOfFamily({ documents, notices }: Telling, leaving: string) {
  const ended = familyOf(documents, leaving);
  if (!ended) return;
  if (ended.administrator !== leaving)
    return tellAdministrator({ documents, notices }, ended, leaving, "has left");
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
export function leaveFamily(telling: Telling, left: StoredFamily, uid: string): NewWrite {
  if (isAlone(left)) return { do: "delete", path: left.path };
  tellAdministrator(telling, left, uid, "has left");
  return { do: "update", path: left.path, changes: [family.change("members", "remove", [uid])] };
}
