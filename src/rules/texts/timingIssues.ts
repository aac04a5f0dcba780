/** Lines of texts whose recording doesn't fit their words: editors make their timing again. */
import { address } from "../records/address.ts";

export const timingIssue = address("cn_articles_issues/{text}_{sentence}");
