import { useCallback, useRef, useState } from "react";
import { LONGEST_OWN_SENTENCE } from "../../../cloud/functions.ts";
import {
  AnnotatedSentence,
  Button,
  Chip,
  Field,
  showNotice,
  useChineseWriting,
} from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { asChinese, type SentenceJudgement } from "../../../rules/chinese/ownSentences.ts";
import type { WordHere } from "../../../rules/words/wordHere.ts";
import { WordSheet } from "../../dictionary/index.ts";
import type { Verdict } from "../arrange/arranging.ts";
import { languageModel } from "../languageModel.ts";
import { recordAnswer } from "../sentenceAnswers.ts";
import { type JudgedSentence, judgeSentence } from "../sentences/askForJudgement.ts";
import { differences } from "../sentences/differences.ts";
import { wordsToInclude } from "../sentences/wordsToInclude.ts";
import { ExerciseFrame } from "./ExerciseFrame.tsx";
import type { ExerciseProps } from "./exerciseProps.ts";
import { Explanation } from "./Explanation.tsx";
import { Inspiration } from "./Inspiration.tsx";
import styles from "./OpenQuestion.module.css";

const VERDICTS: Record<SentenceJudgement["judgement"], Verdict> = {
  right: "right",
  wrong: "wrong",
  unsure: "notJudged",
};
const REMINDS_EVERY = 3000;

/** A sentence of one's own with given words. */
export function OpenQuestion({ exercise, training }: ExerciseProps) {
  const question = exercise.openQuestion!;
  const learner = useLearner();
  const model = learner.use(languageModel);
  const { wordIn, writtenHere, lang } = useChineseWriting();
  // 只 is 隻 in 两只猫.
  const hereOfWord = (word: string) => wordIn([question.answer, question.question], word);
  const toPreferredScript = (text: string) => writtenHere(hereOfWord(text));
  const [words] = useState(() =>
    wordsToInclude(
      question.words,
      learner.use(wordRepository).levels,
      learner.settings.hskLevel,
      learner.surroundings.random,
    ),
  );
  const [typed, setTyped] = useState("");
  const [isChecking, setIsChecking] = useState(false);
  const [judged, setJudged] = useState<JudgedSentence>();
  const [tapped, setTapped] = useState<WordHere>();
  const remindedAt = useRef(-REMINDS_EVERY);
  const isSkipped = useRef(false);
  // Some read characters of one script, but their keyboard writes the other.
  const simplify = useCallback(() => learner.use(wordRepository).inSimplified(typed), [learner, typed]);
  const simplified = useAnswer(simplify).value ?? typed;
  const isUsed = (word: string) => simplified.includes(word) || typed.includes(toPreferredScript(word));

  const check = async () => {
    setIsChecking(true);
    const answer = asChinese(typed);
    setTyped(answer);
    const judges = { model, words: learner.use(wordRepository) };
    const asked = { ...question, words };
    const judgement = await judgeSentence(answer, asked, { lang, toPreferredScript }, judges);
    if (isSkipped.current) return;
    if (judgement.judgement !== "unsure") {
      const isCorrect = judgement.judgement === "right";
      training.answer(exercise.word, isCorrect);
      const { correction, isRight } = judgement;
      const corrected = !isCorrect && isRight && { correction };
      recordAnswer(
        { id: question.id, type: "openQuestion", answer, isCorrect, ...corrected },
        learner.surroundings,
      );
    }
    setJudged(judgement);
    setIsChecking(false);
  };
  const skip = () => {
    isSkipped.current = true;
    training.next();
  };
  const remind = () => {
    const now = performance.now();
    if (now - remindedAt.current < REMINDS_EVERY) return;
    remindedAt.current = now;
    showNotice("Include all the words in your sentence");
  };

  return (
    <>
      <ExerciseFrame
        exercise={exercise}
        task="Write a sentence using the words below"
        canCheck={words.every(isUsed)}
        onEarly={remind}
        busy={isChecking}
        onCheck={() => void check()}
        verdict={judged && VERDICTS[judged.judgement]}
        onNext={training.next}
        sheetHeight={340}
        feedback={
          judged && <Feedback question={question} answer={typed} judged={judged} onWord={setTapped} />
        }
      >
        {judged ? (
          <p className={`zh ${styles.answer}`} lang={lang}>
            {shownChanges(typed, judged).map(({ text, kind }, index) => {
              const Piece = kind === "added" ? "ins" : kind === "removed" ? "del" : "span";
              return <Piece key={index}>{text}</Piece>;
            })}
          </p>
        ) : (
          <div className={styles.field}>
            <Field
              label="Write Chinese sentence"
              lang={lang}
              lines={3}
              maxLength={LONGEST_OWN_SENTENCE}
              raised
              disabled={isChecking}
              value={typed}
              onChange={setTyped}
            />
          </div>
        )}
        {judged?.explanation && <Explanation text={judged.explanation} />}
        <p className="dim">Words to include</p>
        <div className={styles.words}>
          {words.map((word) => (
            <Chip key={word} kind={isUsed(word) ? "on" : "rest"} onClick={() => setTapped(hereOfWord(word))}>
              <span className="zh card-size" lang={lang}>
                {toPreferredScript(word)}
              </span>
            </Chip>
          ))}
        </div>
        {!judged && <Inspiration question={question} words={words} onWord={setTapped} />}
        {/* Not every phone has a Chinese keyboard, and a language model may take its time. */}
        {!judged && (
          <Button kind="plain" onClick={skip}>
            Skip
          </Button>
        )}
      </ExerciseFrame>
      <WordSheet here={tapped} onClose={() => setTapped(undefined)} />
    </>
  );
}

/** Where a rule has found one mistake there may be others: then only that one is marked, and nothing is put right. */
const shownChanges = (typed: string, { correction, isRight }: JudgedSentence) =>
  differences(typed, correction).filter(({ kind }) => isRight || kind !== "added");

interface FeedbackProps {
  question: NonNullable<ExerciseProps["exercise"]["openQuestion"]>;
  answer: string;
  judged: JudgedSentence;
  onWord: (here: WordHere) => void;
}

function Feedback({ question, answer, judged, onWord }: FeedbackProps) {
  const { lang } = useChineseWriting();
  const { judgement, correction, isRight, isExample } = judged;
  return (
    <div className="stack">
      {judgement === "unsure" && (
        <p className="dim">Nobody can judge this sentence here, so it doesn't count. This one is right:</p>
      )}
      {isRight && (
        <h3 className="strong">{correction === answer ? "Your answer" : "Your corrected answer"}</h3>
      )}
      {isRight && !isExample && (
        <p className="zh card-size" lang={lang}>
          {correction}
        </p>
      )}
      {judgement !== "unsure" && !isExample && <h3 className="strong">Example correct answer</h3>}
      <AnnotatedSentence
        line={question.answer}
        translation={question.answer.translation}
        size="in-card"
        onWordTap={onWord}
      />
    </div>
  );
}
