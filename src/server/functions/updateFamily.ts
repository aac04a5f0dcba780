import { randomBytes } from "node:crypto";
import type { NewWrite } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { family, MOST_FAMILY_MEMBERS } from "../../rules/people/families.ts";
import { shownName, userProfile } from "../../rules/people/profiles.ts";
import type { CloudFunction } from "../functionContext.ts";
import { whoPays } from "../limits/index.ts";
import type { Notices } from "../notices/index.ts";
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
  const ownFamily = current?.administrator === uid ? current : undefined;

  const members = (ownFamily?.members ?? [uid]).filter(
    (member) => member === uid || !remove.includes(member),
  );
  const profile = userProfile.in(documents, uid);
  const followers = new Set(profile.followers);
  const refused: string[] = [];
  const endingWrites: NewWrite[] = [];
  for (const newcomer of add) {
    if (members.includes(newcomer)) continue;
    if (!followers.has(newcomer) || !accounts.isHere(newcomer) || members.length >= MOST_FAMILY_MEMBERS) {
      refused.push(newcomer);
      continue;
    }
    if (!ledger.pay("changes", whoPays(), 1, newcomer)) throw new CloudError("resource-exhausted");
    const other = familyOf(documents, newcomer);
    if (other && !isAlone(other)) {
      refused.push(newcomer);
      continue;
    }
    // Nobody is in a family without having heard of it.
    if (!ledger.pay("additions", whoPays(), 1, newcomer)) throw new CloudError("resource-exhausted");
    members.push(newcomer);
    if (other) endingWrites.push(leaveFamily(context, other, newcomer));
  }
  if (current && !ownFamily) endingWrites.push(leaveFamily(context, current, uid));
  const isSomebodyOut = ownFamily?.members.some((member) => !members.includes(member)) === true;
  const isReopened = inviteLink === true && !ownFamily?.inviteLinkOn;
  // Nobody can guess the id: it is the secret in the link that invites others. With a new one older links are dead.
  const isSame = ownFamily && !isSomebodyOut && !isReopened;
  const path = isSame ? ownFamily.path : family.at(randomBytes(16).toString("hex"));
  if (ownFamily && !isSame) endingWrites.push({ do: "delete", path: ownFamily.path });
  const data = family.toCloud({
    administrator: uid,
    members,
    inviteLinkOn: inviteLink ?? ownFamily?.inviteLinkOn ?? false,
  });
  tellChanges(notices, shownName(profile), ownFamily?.members ?? [uid], members);
  await documents.put({ do: "set", path, data }, ...endingWrites);
  return refused;
};

/** Whoever was added hears of it, and whoever was taken out. */
function tellChanges(notices: Notices, name: string, before: readonly string[], members: readonly string[]) {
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
}
