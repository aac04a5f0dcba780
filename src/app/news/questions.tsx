/*
 * Tells the news after an update and offers a newer version, both through the one `openingSheet`
 * store of the learner. Each function resolves when its sheet is closed, or at once when there is
 * nothing to show. `offerUpdate` does not check that there is an offer; `updateArrives` resolves
 * as soon as there is one.
 */
import { when } from "mobx";
import { APP_BUILD } from "../../content/version.ts";
import { appUpdate } from "../../data/appUpdate.ts";
import type { Learner } from "../../data/learner.ts";
import { LOCAL_KEYS } from "../../data/local.ts";
import { openingSheet } from "./openingSheet.ts";

/** Once after an update. Anyone who is new here has missed nothing. */
export async function tellNews(learner: Learner) {
  const { area, random } = learner.surroundings;
  const local = area("local");
  const seen = await local.get(LOCAL_KEYS.seenBuild);
  if (seen === APP_BUILD) return;
  // Kept before the sheet opens, so news that was cut short is not told again. Newcomers get their
  // build noted here too, and hear of later updates.
  await local.put([[LOCAL_KEYS.seenBuild, APP_BUILD]]);
  if (typeof seen !== "number") return;
  const [{ newsSince }, { NewsSheet }] = await Promise.all([import("./news.ts"), import("./NewsSheet.tsx")]);
  const news = newsSince(seen);
  if (!news) return;
  await learner.use(openingSheet).show((close) => <NewsSheet news={news} random={random} onClose={close} />);
}

/** A newer version may come at any time of the visit. */
export const updateArrives = (learner: Learner) => when(() => learner.use(appUpdate).offer !== undefined);

export async function offerUpdate(learner: Learner) {
  const update = learner.use(appUpdate);
  const needed = update.offer === "needed";
  // An update that is needed is offered even if it was already offered today.
  if ((await update.wasOfferedToday()) && !needed) return;
  const { UpdateSheet } = await import("./UpdateSheet.tsx");
  await learner
    .use(openingSheet)
    .show((close) => <UpdateSheet needed={needed} onUpdate={update.install} onClose={close} />);
}
