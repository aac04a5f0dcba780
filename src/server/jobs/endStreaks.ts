import { lastSegment } from "../../cloud/documents.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import type { Documents } from "../documents/index.ts";
import { eachAlone } from "../limits/index.ts";
import { streakOf } from "../people/daysOfPerson.ts";
import { publicProfile } from "../reactions/publicProfile.ts";
import { reachedAwards } from "../reactions/reachedAwards.ts";

/** Friends and awards hear of streaks that have ended since anything was written. */
export const endStreaks = (documents: Documents) =>
  eachAlone(
    documents.findPaths({ collection: userProfile.collection(), where: [["streak", ">", 0]] }),
    async (path) => {
      const uid = lastSegment(path);
      if (documents.readFields(path, ["streak"])?.streak === streakOf(documents, uid)) return;
      await publicProfile.react(documents, { uid }, path);
      await reachedAwards.react(documents, { uid }, path);
    },
  );
