import {
  APP_BUILD,
  APP_VERSION,
  newestOf,
  servedVersion,
  servedVersions,
  versionList,
} from "../rules/version.ts";
import type { Documents } from "./documents/index.ts";

/**
 * Notes on which day this build was first served: running apps learn from it that there is another one. `files`: the hash
 * of what was built, since nobody has to raise the version for a mend.
 */
export async function noteVersion(documents: Documents, now: number, files: string) {
  const newest = newestOf(servedVersions(documents.read(versionList.at())));
  if (newest?.files === files) return;
  const build = Math.max(APP_BUILD, (newest?.build ?? 0) + 1);
  const entry = { version: APP_VERSION, build, files, date: now, isOffered: true };
  await documents.put({
    do: "merge",
    path: versionList.at(),
    data: { [build]: servedVersion.toCloud(entry) },
  });
}
