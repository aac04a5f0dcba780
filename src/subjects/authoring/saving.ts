import { isCloudError } from "../../cloud/errors.ts";
import { MOST_LINES } from "../../rules/texts/articleLengths.ts";

/** So long a button at least shows that it works, and then that it is done. */
export const SHOWN_FOR = 1000;

export const NOT_CHINESE = "Article has no Chinese characters";
export const TOO_MANY_LINES = `Article cannot have more than ${MOST_LINES} lines. Each sentence is one`;

/** Why a text was not saved, in a sentence. What was written stays where it is. */
export function whyNotSaved(error: unknown): string {
  if (isCloudError(error, "resource-exhausted")) return "You have no article tokens left this month.";
  if (isCloudError(error, "not-found")) return "This article has been deleted.";
  if (isCloudError(error, "invalid-argument") || isCloudError(error, "permission-denied"))
    return "The server did not take your article. Your text is still here.";
  return "Your article could not be saved. Your text is still here: please try again.";
}
