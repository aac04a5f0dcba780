import { Icon } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";

/** Opens a list of words: at one word level, or at all that the card counts. */
export const openWords =
  (parameters: Record<string, string>, all = "111111") =>
  (wordLevel?: number) =>
    journeys().openPage("words", {
      ...parameters,
      stages: wordLevel === undefined ? all : "1".padStart(wordLevel + 2, "0"),
    });

export const NO_WORDS = (
  <>
    No words have been studied yet.
    <br />
    Press the <Icon name="barbell" size="small" label="Practice" /> buttons found throughout the app to study
    words
  </>
);
