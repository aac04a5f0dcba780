import { randomBytes } from "node:crypto";
import type { NewWrite } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { family, MOST_FAMILY_MEMBERS } from "../../rules/people/families.ts";
import { nameOf, userProfile } from "../../rules/people/profiles.ts";
import type { CloudFunction } from "../functionContext.ts";
import { whoPays } from "../limits/index.ts";
import { familyOf, isAlone, leaveFamily } from "../people/familyMembers.ts";

/**
 * The administrator changes the family; the first change begins it, and leads out of any other. Nobody asks people before
 * they are added, so only those who follow the administrator are: strangers could take children from their parents. Answers
 * with those who could not be added.
 */
export const updateFamily: CloudFunction<"updateFamily"> = async (
  { inviteLink, add = [], remove = [] },
  context,
) => {
  const { person, accounts, documents, ledger, notices } = context;
  const { uid, guest } = person;
  if (guest) throw new CloudError("permission-denied");
  const current = familyOf(documents, uid);
  const old = current?.administrator === uid ? current : undefined;

  const members = (old?.members ?? [uid]).filter((member) => member === uid || !remove.includes(member));
  const profile = userProfile.in(documents, uid);
  const followers = new Set(profile.followers);
  const refused: string[] = [];
  const ended: NewWrite[] = [];
  for (const added of add) {
    if (members.includes(added)) continue;
    if (!followers.has(added) || !accounts.isHere(added) || members.length >= MOST_FAMILY_MEMBERS) {
      refused.push(added);
      continue;
    }
    if (!ledger.pay("changes", whoPays(), 1, added)) throw new CloudError("resource-exhausted");
    const other = familyOf(documents, added);
    if (other && !isAlone(other)) {
      refused.push(added);
      continue;
    }
    // Nobody is in a family without having heard of it.
    if (!ledger.pay("additions", whoPays(), 1, added)) throw new CloudError("resource-exhausted");
    members.push(added);
    if (other) ended.push(leaveFamily(context, other, added));
  }
  if (current && !old) ended.push(leaveFamily(context, current, uid));
  const isSomebodyOut = old?.members.some((member) => !members.includes(member)) === true;
  const isReopened = inviteLink === true && !old?.inviteLinkOn;
  // Nobody can guess the id: it is the secret in the link that invites others. With a new one older links are dead.
  const isSame = old && !isSomebodyOut && !isReopened;
  const path = isSame ? old.path : family.at(randomBytes(16).toString("hex"));
  if (old && !isSame) ended.push({ do: "delete", path: old.path });
  const data = family.toCloud({
    administrator: uid,
    members,
    inviteLinkOn: inviteLink ?? old?.inviteLinkOn ?? false,
  });
  const name = nameOf(profile);
  const before = old?.members ?? [uid];
  const tell = (people: readonly string[], body: string) => {
    const notice = { title: "Family group", body, address: "/family" };
    for (const one of people) notices.notifySoon(one, notice, [true, false]);
  };
  tell(
    members.filter((member) => !before.includes(member)),
    `${name} has added you to their family`,
  );
  tell(
    before.filter((member) => !members.includes(member)),
    `You are no longer in the family of ${name}`,
  );
  await documents.put({ do: "set", path, data }, ...ended);
  return refused;
};
