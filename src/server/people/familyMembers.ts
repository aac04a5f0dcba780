import type { FoundDocument, NewWrite } from "../../cloud/documents.ts";
import { family } from "../../rules/people/families.ts";
import type { Documents } from "../documents/index.ts";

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

/** Anyone who is alone in a family can join another. */
export const isAlone = ({ members }: StoredFamily) => members.length === 1;

/** The last one who leaves ends the family. */
export const leaveFamily = (left: StoredFamily, uid: string): NewWrite =>
  isAlone(left)
    ? { do: "delete", path: left.path }
    : { do: "update", path: left.path, changes: [family.change("members", "remove", [uid])] };
