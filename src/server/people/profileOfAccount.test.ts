import { expect, test } from "vitest";
import type { Account } from "../../cloud/account.ts";
import type { Data } from "../../cloud/documents.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import { Reactions } from "../reactions/reactions.ts";
import { keepProfile, placeOfProfile, profilesOfAccounts } from "./profileOfAccount.ts";

/** Profiles as an earlier version left them, and what the accounts say. */
async function people(accounts: Readonly<Record<string, Partial<Account>>>, profiles: Data) {
  const documents = new Documents(openDatabase(":memory:"), () => 1000);
  for (const [uid, data] of Object.entries(profiles))
    await documents.put({ do: "set", path: `users/${uid}`, data: data as Data });
  const known = new Map(Object.entries(accounts));
  const get = (uid: string) => {
    const account = known.get(uid);
    return account ? ({ email: null, emailVerified: false, deletedAt: null, ...account } as Account) : null;
  };
  const reactions = new Reactions(documents, [profilesOfAccounts({ get })], (tag) => expect.fail(tag));
  const profile = async (uid: string) => {
    await reactions.settled();
    return documents.read(`users/${uid}`);
  };
  return { documents, known, profile };
}

test("an address stands in a profile only once it is confirmed, also in those of earlier versions", async () => {
  const email = "grandma@example.org";
  const { documents, known, profile } = await people(
    { liar: { email }, ann: { email: "ann@example.org", emailVerified: true } },
    { liar: { name: "Grandma", email }, ann: { name: "Ann" } },
  );
  expect([await profile("liar"), await profile("ann")]).toEqual([
    { name: "Grandma" },
    { name: "Ann", email: "ann@example.org" },
  ]);
  known.set("new", { email, emailVerified: true });
  await documents.put({ do: "merge", path: "users/new", data: { name: "Maria" } });
  expect(await profile("new")).toEqual({ name: "Maria", email });
});

test("whoever is leaving has no profile, whatever is still written there, and finds it again", async () => {
  const { documents, known, profile } = await people(
    { eva: { deletedAt: 5000 } },
    { eva: { name: "Eva", followers: ["ann"], streak: 3 } },
  );
  expect(await profile("eva")).toBeNull();
  const place = placeOfProfile(documents, "eva");
  await documents.put({ do: "merge", path: place, changes: [[["followers"], "remove", ["ann"]]] });
  // A phone that was still connected.
  await documents.put({ do: "merge", path: "users/eva", data: { avatar: "kid_1" } });
  expect(await profile("eva")).toBeNull();

  known.set("eva", {});
  // She had chosen another name in a tunnel, before she asked for the deletion.
  await documents.write([{ do: "merge", path: "users/eva", data: { name: "Evi" }, at: 500 }]);
  expect(await profile("eva")).toEqual({ name: "Evi", followers: [], streak: 3, avatar: "kid_1" });
  expect(documents.read(place)).toBeNull();

  // Another phone signs in just when she asks for the deletion once more.
  const keepAs = (deletedAt: number | null) =>
    keepProfile(documents, { get: () => ({ email: null, deletedAt }) as Account }, "eva");
  await Promise.all([keepAs(5000), keepAs(null)]);
  expect(await profile("eva")).toMatchObject({ name: "Evi", avatar: "kid_1" });
});
