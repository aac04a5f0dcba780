/** How often each lesson was read, completed or marked in a week, by everybody together: "hsk2", "read", "8031". */

import { like, mapFrom, oneOf, whole } from "../records/kinds.ts";
import { kindAt } from "../records/record.ts";
import { byLevel } from "../words/hskLevels.ts";

export const lessonFigures = kindAt(
  "cn_articles_stats/{week}",
  byLevel(mapFrom(oneOf(["read", "completed", "favorites"]), mapFrom(like("123456"), whole, 200), 3)),
);
