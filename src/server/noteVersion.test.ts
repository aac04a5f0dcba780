import { expect, test } from "vitest";
import { APP_BUILD, newestOf, servedVersions, versionList } from "../rules/version.ts";
import { Documents, openDatabase } from "./documents/index.ts";
import { noteVersion } from "./noteVersion.ts";

test("open apps hear of whatever was built anew, also of an older build that is served again", async () => {
  const documents = new Documents(openDatabase(":memory:"), () => 1000);
  // As servers before 2 January 2027 noted it.
  const before = { version: "0.2.0", build: APP_BUILD, date: Date.UTC(2027, 0, 1), android: true };
  await documents.put({ do: "set", path: versionList.at(), data: { [APP_BUILD]: before } });
  const newest: (number | undefined)[] = [];
  for (const files of ["one", "one", "two", "one"]) {
    await noteVersion(documents, Date.UTC(2027, 0, 2), files);
    newest.push(newestOf(servedVersions(documents.read(versionList.at())))?.build);
  }
  expect(newest).toEqual([1, 1, 2, 3].map((more) => APP_BUILD + more));
});
