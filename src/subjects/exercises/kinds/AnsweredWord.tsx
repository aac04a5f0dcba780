import { AnnotatedWord } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { SaveStar, WordCard, WordSound } from "../../dictionary/index.ts";
import { askedEntry, hereAsked, meaningOf } from "../engine/answerMeanings.ts";
import styles from "./AnsweredWord.module.css";

interface AnsweredWordProps {
  word: WordDetails;
  /** What it meant in the exercise; otherwise what the dictionary says. */
  english?: string;
}

/** A word that an exercise was about, in short. A tap opens it, as all words below it do. */
export function AnsweredWord({ word, english = meaningOf(askedEntry(word)) }: AnsweredWordProps) {
  const here = hereAsked(word);
  return (
    <div className={styles.card}>
      <div className="grow">
        <AnnotatedWord
          here={here}
          size="in-card"
          translation={english}
          onWordTap={() => journeys().openWordEntry(here)}
        />
      </div>
      <SaveStar here={here} />
      <WordSound here={here} />
    </div>
  );
}

interface AnsweredProps extends AnsweredWordProps {
  /** Another word that was right as well. */
  alternative?: WordDetails;
}

/** The asked word, and below it, for anyone who draws the sheet up, all that the dictionary says. */
export const Answered = ({ word, english, alternative }: AnsweredProps) => (
  <div className="stack">
    {alternative && <AnsweredWord word={alternative} />}
    <AnsweredWord word={word} english={english} />
    <div className={styles.below}>
      <WordCard details={word} headless />
    </div>
  </div>
);
