import { expect, test } from "vitest";
import { QUERIES } from "../src/cloud/queries.ts";
import { pushAccess } from "../src/rules/people/notice.ts";
import { aPhone } from "./support/phone.ts";
import {
  aGuest,
  callServer,
  databaseOfServer,
  documentsOfServer,
  eventually,
  readDatabaseFiles,
  restartServer,
} from "./support/server.ts";

async function aPerson(name: string) {
  const account = { email: `${name}@example.org`, password: "correct horse" };
  const { answer, cookie } = await callServer("signUp", account, "");
  const { uid } = answer as { uid: string };
  const tab = await aPhone({ uid, cookie }).aTab();
  await tab.write({ do: "merge", path: `users/${uid}`, data: { name } }).delivered;
  return { uid, tab, account };
}

test("whoever deletes the account is found, followed and added by nobody until they sign in again", async () => {
  const [ann, eva] = [await aPerson("ann"), await aPerson("eva")];
  const found = async () => (await ann.tab.find(QUERIES.peopleBySoughtName("eva"))).map(({ path }) => path);
  const change = { followUserIds: [eva.uid], unFollowUserIds: [] };
  await eventually(async () => expect(await found()).toEqual([`users/${eva.uid}`]));

  const phones = pushAccess.at(eva.uid);
  await documentsOfServer().put({ do: "set", path: phones, data: { tokens: ["sold phone"] } });

  await eva.tab.call("followUser", { profileUserId: ann.uid });
  await eva.tab.call("deleteAccount", null);
  expect([await found(), await ann.tab.read(`users/${eva.uid}`)]).toEqual([[], null]);
  expect(await ann.tab.call("followAndUnfollow", change)).toMatchObject({ success: false });
  expect(await ann.tab.call("updateFamily", { add: [eva.uid] })).toEqual([eva.uid]);

  await callServer("signIn", eva.account, "");
  expect(documentsOfServer().read(phones)).toEqual({ tokens: [] });
  expect(await found()).toEqual([`users/${eva.uid}`]);
  expect(await ann.tab.call("followAndUnfollow", change)).toEqual({ success: true });
  await ann.tab.close();
  await eva.tab.close();
});

test("nothing comes back of somebody who is gone, whoever was still at work for them", async () => {
  const { uid, cookie } = await aGuest();
  const [learnt, asked] = [`users/${uid}/private/data_summary`, `messages/${uid}/1`];
  const work = () =>
    documentsOfServer().put(
      { do: "merge", path: learnt, data: { words_studied: {} } },
      { do: "set", path: asked, data: { message: "Can I help you?" } },
    );
  await work();
  const tab = await aPhone({ uid, cookie }).aTab();
  await tab.call("deleteAccount", null);
  expect((await callServer("current", null, cookie)).answer).toBeNull();
  const isNothingLeft = () =>
    expect([learnt, asked].map((path) => documentsOfServer().read(path))).toEqual([null, null]);
  // One after the other: on a busy machine the second is still there for a moment.
  await eventually(isNothingLeft);
  await work();
  isNothingLeft();
  await tab.close();
});

test("whoever is gone can't be read in the files of the database any more", async () => {
  const account = { email: "evangelina@example.org", password: "correct horse" };
  const { answer, cookie } = await callServer("signUp", account, "");
  const { uid } = answer as { uid: string };
  const tab = await aPhone({ uid, cookie }).aTab();
  for (let n = 0; n < 20; n++)
    await tab.write({ do: "merge", path: `users/${uid}`, data: { name: `Evangelina ${n}` } }).delivered;
  await tab.close();
  // As README.md says for somebody who asks by letter.
  const database = databaseOfServer();
  database.exec("UPDATE accounts SET deleted_at = 1 WHERE email = 'evangelina@example.org'");
  database.close();
  const canBeRead = () => /evangelina/i.test(readDatabaseFiles());
  expect(canBeRead()).toBe(true);
  await restartServer();
  await eventually(() => {
    documentsOfServer().emptyLog();
    expect(canBeRead()).toBe(false);
  });
});
