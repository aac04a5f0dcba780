import { articleTokens, FEW_TOKENS, quotaNotice, tokensLeft } from "../../content/articleQuota.ts";
import { showInfoDialog } from "../../controls/index.ts";
import { FollowedRecord } from "../../data/followedRecord.ts";
import type { Learner } from "../../data/learner.ts";

/** How many articles the learner may still have prepared this month. Only the server counts them. */
const tokenRecord = ({ surroundings }: Learner) =>
  new FollowedRecord(surroundings, `users/${surroundings.uid}/private/meta`, articleTokens);

export const tokensOf = (learner: Learner) => tokensLeft(learner.use(tokenRecord).value, learner.cloud.now());

/** Tells how many are left once they run low; done when it was read. */
export async function tellTokens(learner: Learner, left: number) {
  if (left >= FEW_TOKENS || learner.account.role === "admin") return;
  const { perMonth } = learner.use(tokenRecord).value;
  await showInfoDialog({ title: "Remaining quota", message: quotaNotice(left, perMonth) });
}

export const tellNoTokens = () =>
  showInfoDialog({
    title: "No credits remaining",
    message:
      "To update this article additional credits required. Please wait until your monthly credits have been reset",
  });
