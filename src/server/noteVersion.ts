import { APP_BUILD, APP_VERSION, servedVersion, versionList } from "../rules/version.ts";
import type { Documents } from "./documents/index.ts";

/** Notes on which day this build was first served: running apps learn from it that there is a newer one. */
export async function noteVersion(documents: Documents, now: number) {
  if (documents.read(versionList.at())?.[APP_BUILD]) return;
  const entry = { version: APP_VERSION, build: APP_BUILD, date: now, isOffered: true };
  await documents.put({
    do: "merge",
    path: versionList.at(),
    data: { [APP_BUILD]: servedVersion.toCloud(entry) },
  });
}
