/** What a learner answered to one question or sentence, and how often: nothing reads it yet. */
import { address } from "../records/address.ts";

export const answersTo = address("cn_articles_user_answers/{uid} | {question}");
