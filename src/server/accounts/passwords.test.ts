import { expect, test } from "vitest";
import { Passwords } from "./passwords.ts";

test("who signs in elsewhere doesn't wait for a hundred new accounts of one place", async () => {
  const passwords = new Passwords({ N: 1024, r: 8, p: 1 });
  const done: string[] = [];
  const flood = Array.from({ length: 100 }, async () => {
    await passwords.hash("correct horse", "school");
    done.push("school");
  });
  await passwords.isRight("correct horse", null, "home");
  expect(done.length).toBeLessThan(10);
  await Promise.all(flood);
});
