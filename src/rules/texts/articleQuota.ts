import { moment, type Of, whole } from "../records/kinds.ts";
import { field, optional, recordAt } from "../records/record.ts";

/** Articles that somebody may have prepared in a month. */
const PER_MONTH = 30;
/** From here on people are told how many are left. */
export const FEW_TOKENS = 10;

/** As the server counts them. */
export const articleTokens = recordAt("users/{uid}/private/meta", "ArticleTokens", {
  perMonth: field("tokens_per_month", whole, PER_MONTH),
  /** What was left in the month of `countedAt`. */
  left: optional("create_remaining", whole),
  countedAt: optional("create_remaining_validity", moment),
});
interface ArticleTokens extends Of<typeof articleTokens> {}

/** Months begin everywhere at once, so that app and server agree. */
const monthOf = (time: number) => new Date(time).toISOString().slice(0, 7);

/** A new month starts full. */
export function tokensLeft({ perMonth, left, countedAt }: ArticleTokens, now: number): number {
  const isOld = countedAt !== undefined && monthOf(countedAt) !== monthOf(now);
  return isOld ? perMonth : (left ?? perMonth);
}

/** What somebody reads after saving, while few are left. */
export const quotaNotice = (remaining: number, perMonth: number) =>
  `${
    remaining <= 0
      ? "After the creation of this article, you don't have any more"
      : `Now you have ${remaining} out of ${perMonth}`
  } article tokens left for this month. It will be replenished back to ${perMonth} at the beginning of next month`;
