import { showInfoDialog, tellWhenFree } from "../../controls/index.ts";
import { FollowedRecord } from "../../learner/followedRecord.ts";
import type { Learner } from "../../learner/learner.ts";
import { articleTokens, FEW_TOKENS, quotaNotice, tokensLeft } from "../../rules/texts/articleQuota.ts";

/** How many articles the learner may still have prepared this month. Only the server counts them. */
const tokenRecord = ({ surroundings }: Learner) =>
  new FollowedRecord(surroundings, articleTokens.at(surroundings.uid), articleTokens);

/** As long as nobody knows, the server has the last word. */
export function isOutOfTokens(learner: Learner): boolean {
  const { value } = learner.use(tokenRecord);
  return value !== undefined && tokensLeft(value, learner.cloud.now()) < 1;
}

/** Tells how many are left once they run low. */
export function tellTokens(learner: Learner, remaining: number) {
  if (remaining >= FEW_TOKENS || learner.account.role === "admin") return;
  const { value } = learner.use(tokenRecord);
  if (value) void tellWhenFree({ title: "Remaining quota", message: quotaNotice(remaining, value.perMonth) });
}

export const tellNoTokens = () =>
  showInfoDialog({
    title: "No credits remaining",
    message:
      "To update this article additional credits required. Please wait until your monthly credits have been reset",
  });
