import type { Account } from "../../cloud/account.ts";
import { LONG_AGO } from "../../cloud/documents.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import type { Accounts } from "../accounts/index.ts";
import { asideProfile } from "../collections/serverDocuments.ts";
import type { Documents, ReadOnlyDocuments } from "../documents/index.ts";
import type { Reaction } from "../reactions/reactions.ts";

/** For support and teachers. Anybody can sign up with the address of somebody else, so it says whether it is theirs. */
export const shownAddress = ({ email, emailVerified }: Account) =>
  email === null || emailVerified ? email : `${email}, not confirmed`;

/**
 * By the profile others find somebody, follow them and share things with them. So whoever has asked for the deletion of
 * the account has none until the next sign-in, and an address stands in it only once it is confirmed.
 */
export async function keepProfile(documents: Documents, accounts: Pick<Accounts, "get">, uid: string) {
  const account = accounts.get(uid);
  if (!account) return;
  const [shown, aside] = [userProfile.at(uid), asideProfile.at(uid)];
  const isLeaving = account.deletedAt !== null;
  const [from, to] = isLeaving ? [shown, aside] : [aside, shown];
  const data = documents.read(from);
  if (data) {
    // What a phone without a connection still has to say is newer.
    void documents.put({ do: "merge", path: to, data, at: LONG_AGO });
    await documents.erase([from]);
  }
  const profileFields = documents.readFields(shown, [userProfile.nameOf("email")]);
  const address = account.emailVerified ? account.email : null;
  if (!profileFields || (profileFields[userProfile.nameOf("email")] ?? null) === address) return;
  const change =
    address === null ? userProfile.change("email", "delete") : userProfile.change("email", "set", address);
  await documents.put({ do: "update", path: shown, changes: [change] });
}

/** For profiles that come, and for those that are written while their person is leaving. */
export const profilesOfAccounts = (accounts: Pick<Accounts, "get">): Reaction => ({
  name: "profiles-of-accounts",
  follows: [userProfile],
  concerns: ({ before, after }) => before === null || before.email !== after?.email,
  react: (documents, { uid = "" }) => keepProfile(documents, accounts, uid),
});

/** Where the profile lies, for what changes it without its person. */
export const placeOfProfile = (documents: ReadOnlyDocuments, uid: string) =>
  documents.readFields(asideProfile.at(uid), ["user_id"]) ? asideProfile.at(uid) : userProfile.at(uid);
