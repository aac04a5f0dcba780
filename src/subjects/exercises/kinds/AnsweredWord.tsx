import { AnnotatedSentence } from "../../../controls/index.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { SaveStar, WordCard, WordSound } from "../../dictionary/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { askedEntry, meaningOf } from "../engine/answerMeanings.ts";
import type { Prompt } from "../engine/trainingSession.ts";
import styles from "./AnsweredWord.module.css";

interface AnsweredWordProps {
  word: WordDetails;
  /** What the exercise told about it; otherwise what the dictionary says. */
  prompt?: Pick<Prompt, "pinyin" | "english">;
}

/** A word that an exercise was about, in short. A tap opens it, as all words below it do. */
export function AnsweredWord({ word, prompt }: AnsweredWordProps) {
  const entry = askedEntry(word);
  const { pinyin, english } = prompt ?? { pinyin: entry.pinyin ?? "", english: meaningOf(entry) };
  return (
    <div className={styles.card}>
      <div className="grow">
        <AnnotatedSentence
          words={[word.word]}
          pinyin={[pinyin]}
          size="in-card"
          translation={english}
          onWordTap={(tapped) => journeys().openWordEntry(tapped)}
        />
      </div>
      <SaveStar word={word.word} />
      <WordSound word={word.word} pinyin={pinyin} />
    </div>
  );
}

interface AnsweredProps extends AnsweredWordProps {
  /** Another word that was right as well. */
  alternative?: WordDetails;
}

/** The asked word, and below it, for anyone who draws the sheet up, all that the dictionary says. */
export const Answered = ({ word, prompt, alternative }: AnsweredProps) => (
  <div className="stack">
    {alternative && <AnsweredWord word={alternative} />}
    <AnsweredWord word={word} prompt={prompt} />
    <div className={styles.below}>
      <WordCard details={word} headless />
    </div>
  </div>
);
