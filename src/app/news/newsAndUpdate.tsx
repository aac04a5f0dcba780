import { appUpdate } from "../../learner/appUpdate.ts";
import type { Learner } from "../../learner/learner.ts";
import { LOCAL_KEYS } from "../../learner/local.ts";
import { APP_BUILD } from "../../rules/version.ts";
import { openingSheet } from "./openingSheet.ts";
// Here already: where no worker keeps the files, an older version can't fetch them any more when there is a newer one.
import { UpdateSheet } from "./UpdateSheet.tsx";

/**
 * Once after an update. `lastBuild`: with which this person was here last, on whatever phone. Anyone who is new here has
 * missed nothing. Undefined when there is nothing to tell.
 */
export async function newsToTell(learner: Learner, lastBuild: number | undefined) {
  const { area, random } = learner.surroundings;
  const local = area("local");
  const seen = (await local.get(LOCAL_KEYS.seenBuild)) ?? lastBuild;
  if (seen === APP_BUILD) return undefined;
  const keepSeen = () => local.put([[LOCAL_KEYS.seenBuild, APP_BUILD]]);
  const { newsSince } = await import("./news.ts");
  const news = typeof seen === "number" ? newsSince(seen) : undefined;
  if (!news) {
    await keepSeen();
    return undefined;
  }
  const { NewsSheet } = await import("./NewsSheet.tsx");
  return async () => {
    await Promise.all([
      keepSeen(),
      learner.use(openingSheet).show((close) => <NewsSheet news={news} random={random} onClose={close} />),
    ]);
  };
}

/** Once a day, and at each start where the running version is no longer supported. */
export async function updateToOffer(learner: Learner) {
  const update = learner.use(appUpdate);
  const needed = update.offer === "needed";
  if (!update.offer || (!needed && (await update.wasOfferedToday()))) return undefined;
  return () =>
    learner
      .use(openingSheet)
      .show((close) => <UpdateSheet needed={needed} onUpdate={update.install} onClose={close} />);
}
