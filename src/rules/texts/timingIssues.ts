/** Lines of texts whose recording doesn't fit their words: editors make their timing again. */

import { moment, text, textUpTo, whole } from "../records/kinds.ts";
import { optional, recordAt } from "../records/record.ts";

export const timingIssue = recordAt("cn_articles_issues/{text}_{sentence}", "TimingIssue", {
  textId: optional("article_id", text),
  sentenceId: optional("sentence_id", text),
  simplified: optional("simplified", textUpTo(2000)),
  words: optional("simp_length", whole),
  timings: optional("pos_length", whole),
  created: optional("created", moment),
});
