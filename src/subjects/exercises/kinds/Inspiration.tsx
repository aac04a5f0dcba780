import { useState } from "react";
import { AnnotatedSentence, Button } from "../../../controls/index.ts";
import type { OpenQuestion } from "../../../rules/texts/texts.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import { markWords } from "../sentences/markWords.ts";
import styles from "./OpenQuestion.module.css";

interface InspirationProps {
  question: OpenQuestion;
  words: readonly string[];
  onWord: (here: WordHere) => void;
}

/** A question that the sentence may answer, and what an answer could say, for anyone who lacks an idea. */
export function Inspiration({ question: { question, answer }, words, onWord }: InspirationProps) {
  const [isShown, setIsShown] = useState(false);
  const [isTranslated, setIsTranslated] = useState(false);
  const forms = words.flatMap((word) => (answer.words[word] ?? []).map(({ here }) => here));
  return (
    <>
      <Button kind="plain" onClick={() => setIsShown(!isShown)}>
        {isShown ? "Hide inspiration" : "Show inspiration"}
      </Button>
      {isShown && (
        <div className={styles.inspiration}>
          <p className="small dim">
            You can use the question and answer below as inspiration for your sentence
          </p>
          <h2 className="strong">Question inspiration</h2>
          <AnnotatedSentence line={question} onWordTap={onWord} />
          <Button kind="plain" onClick={() => setIsTranslated(!isTranslated)}>
            {isTranslated ? question.translation : "Show translation"}
          </Button>
          <h2 className="strong">Example answer</h2>
          <p>
            {markWords(answer.translation, forms).map(({ text, isMarked }, index) =>
              isMarked ? <b key={index}>{text}</b> : text,
            )}
          </p>
        </div>
      )}
    </>
  );
}
