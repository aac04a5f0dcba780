import { Icon } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { wordLevels } from "../../../journeys/wordLists.ts";

/** Opens a list of words: at one word level, or at all that the card counts. */
export const openWords =
  (parameters: Record<string, string>, from = -1) =>
  (wordLevel?: number) =>
    journeys().openPage("words", {
      ...parameters,
      stages: wordLevel === undefined ? wordLevels(from) : wordLevels(wordLevel, wordLevel),
    });

export const NO_WORDS = (
  <>
    No words have been studied yet.
    <br />
    Press the <Icon name="barbell" size="small" label="Practice" /> buttons found throughout the app to study
    words
  </>
);
