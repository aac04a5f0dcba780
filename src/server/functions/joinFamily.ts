import { CloudError } from "../../cloud/errors.ts";
import { family, MOST_FAMILY_MEMBERS } from "../../rules/people/families.ts";
import type { CloudFunction } from "../functionContext.ts";
import { whoPays } from "../limits/index.ts";
import { familyOf, isAlone, joinByLink, leaveFamily, readFamily } from "../people/familyMembers.ts";

/** By the link that somebody sent. It also leads out of another family, so that nobody is held in a stranger's. */
export const joinFamily: CloudFunction<"joinFamily"> = async (id, context) => {
  const { person, accounts, documents, ledger } = context;
  const { uid, guest } = person;
  if (guest) throw new CloudError("permission-denied");
  const path = family.at(id);
  const data = documents.read(path);
  const joined = data && readFamily({ path, data });
  if (joined?.members.includes(uid)) return "joined";
  if (!joined?.inviteLinkOn || !accounts.isHere(joined.administrator)) return "closed";
  if (joined.members.length >= MOST_FAMILY_MEMBERS) return "full";
  const old = familyOf(documents, uid);
  // The others would have nobody who can change anything.
  if (old && old.administrator === uid && !isAlone(old)) return "administrator";
  if (!ledger.pay("families", whoPays())) throw new CloudError("resource-exhausted");
  await documents.put(joinByLink(context, joined, uid), ...(old ? [leaveFamily(context, old, uid)] : []));
  return "joined";
};
