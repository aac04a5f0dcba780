import { CloudError } from "../../cloud/errors.ts";
import { family, MOST_FAMILY_MEMBERS } from "../../rules/people/families.ts";
import { familyOf, isAlone, leaveFamily, readFamily } from "../people/familyMembers.ts";
import type { CloudFunction } from "../functionContext.ts";

/** By the link that somebody sent. It also leads out of another family, so that nobody is held in a stranger's. */
export const joinFamily: CloudFunction<"joinFamily"> = async (id, { person, documents }) => {
  const { uid, guest } = person;
  if (guest) throw new CloudError("permission-denied");
  const path = family.at(id);
  const data = documents.read(path);
  const joined = data && readFamily({ path, data });
  if (joined?.members.includes(uid)) return "joined";
  if (!joined?.inviteLinkOn) return "closed";
  if (joined.members.length >= MOST_FAMILY_MEMBERS) return "full";
  const old = familyOf(documents, uid);
  // The others would have nobody who can change anything.
  if (old && old.administrator === uid && !isAlone(old)) return "administrator";
  await documents.put(
    { do: "update", path, changes: [family.change("members", "union", [uid])] },
    ...(old ? [leaveFamily(old, uid)] : []),
  );
  return "joined";
};
