import { expect, test } from "vitest";
import { HOUR } from "../../rules/time.ts";
import { Attempts } from "../limits/index.ts";
import { Passwords } from "./passwords.ts";

/** How many of a flood have gone in before somebody who comes after it. */
async function before(flood: () => Promise<unknown>, somebody: () => Promise<unknown>, end = () => {}) {
  let done = 0;
  const all = Array.from({ length: 100 }, () => flood().then(() => done++));
  await somebody();
  const before = done;
  end();
  await Promise.all(all);
  return before;
}

test.each(["home", "school"])(
  "who signs in at %s doesn't wait for a hundred new accounts of one school",
  async (network) => {
    const passwords = new Passwords({ N: 1024, r: 8, p: 1 });
    const flood = () => passwords.hash("correct horse", { network: "school" });
    expect(await before(flood, () => passwords.isRight("correct horse", null, { network }))).toBeLessThan(10);
  },
);

test("who is known at a school doesn't wait for a hundred accounts that somebody made there", async () => {
  const passwords = new Passwords({ N: 1024, r: 8, p: 1 });
  const signIn = (uid: string, crowd = "newcomers") =>
    passwords.isRight("correct horse", null, { network: "school", known: { network: "school", crowd, uid } });
  let done = 0;
  const flood = (name: string) =>
    Array.from({ length: 100 }, (_, n) => signIn(`${name} ${n}`).then(() => done++));
  const before = flood("one");
  await before[0];
  const ann = signIn("ann", "people").then(() => done);
  const after = flood("other");
  expect(await ann).toBeLessThan(5);
  await Promise.all([...before, ...after]);
});

test("a guest gets in where somebody has used up all accounts of the network, and wants more", async () => {
  let later = 0;
  const attempts = new Attempts(() => Date.now() + later);
  while (attempts.may(["newAccount", "school"]));
  const wait = () => attempts.wait(["newAccount", "school"]);
  expect(await before(wait, wait, () => (later = HOUR))).toBeLessThan(10);
});
