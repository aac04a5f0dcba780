/** What a learner did in a month, by HSK level, list and day: "hsk2", "studied", "31". The month is "2027_01". */
import { address } from "../records/address.ts";

export const wordsOfMonth = address("users/{uid}/cn_user_progress_words/{month}");
export const textsOfMonth = address("users/{uid}/cn_user_progress_articles/{month}");
