import type { FoundDocument, NewWrite } from "../../cloud/documents.ts";
import { family } from "../../rules/people/families.ts";
import { shownName, userProfile } from "../../rules/people/profiles.ts";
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

export interface Telling {
  readonly documents: Documents;
  readonly notices: Pick<Notices, "notifySoon">;
}

/** Each time: whoever looks after a family knows who is in it. */
const tellAdministrator = ({ notices }: Telling, { administrator }: StoredFamily, body: string) =>
  notices.notifySoon(administrator, { title: "Family group", body, address: "/family" }, [true, false]);

const nameIn = (documents: Documents, uid: string) => shownName(userProfile.in(documents, uid));

/** A family ends with the account of whoever began it: the others would find an empty page. */
export function tellEndOfFamily(telling: Telling, leaving: string) {
  const ended = familyOf(telling.documents, leaving);
  if (!ended) return;
  if (ended.administrator !== leaving)
    return tellAdministrator(telling, ended, "A member of your family has deleted their account");
  const notice = {
    title: "Your family group has ended",
    body: "Whoever began it has deleted their account. Anyone of you can begin a new one.",
    address: "/family",
  };
  for (const uid of ended.members)
    if (uid !== leaving) telling.notices.notifySoon(uid, notice, [true, false]);
}

/** Anyone who is alone in a family can join another. */
export const isAlone = ({ members }: StoredFamily) => members.length === 1;

/** The last one who leaves ends the family. */
export function leaveFamily(telling: Telling, group: StoredFamily, uid: string): NewWrite {
  if (isAlone(group)) return { do: "delete", path: group.path };
  tellAdministrator(telling, group, `${nameIn(telling.documents, uid)} has left your family`);
  return { do: "update", path: group.path, changes: [family.change("members", "remove", [uid])] };
}

/** Joins by the link, and tells the administrator. */
export function joinByLink(telling: Telling, group: StoredFamily, uid: string): NewWrite {
  tellAdministrator(telling, group, `${nameIn(telling.documents, uid)} has joined your family`);
  return { do: "update", path: group.path, changes: [family.change("members", "union", [uid])] };
}
