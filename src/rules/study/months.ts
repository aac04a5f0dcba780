/** What a learner did in a month, by HSK level, list and day: "hsk2", "studied", "31". The month is "2027_01". */

import { like, list, mapFrom, mapOf, text, upTo } from "../records/kinds.ts";
import { kindAt } from "../records/record.ts";
import { byLevel } from "../words/hskLevels.ts";

const lists = upTo(150_000, mapOf(mapFrom(like("31"), list(text, 2000)), 3));

export const wordsOfMonth = kindAt(
  "users/{uid}/cn_user_progress_words/{month}",
  upTo(300_000, byLevel(lists)),
);
export const textsOfMonth = kindAt(
  "users/{uid}/cn_user_progress_articles/{month}",
  upTo(300_000, byLevel(lists)),
);
