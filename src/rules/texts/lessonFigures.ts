/** How often each lesson was read, completed or marked in a week, by everybody together: "hsk2", "read", "8031". */
import { address } from "../records/address.ts";

export const lessonFigures = address("cn_articles_stats/{week}");
