import { useCallback, useState } from "react";
import { AnnotatedSentence, Button, SoundButton, useChineseWriting } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { isVocabulary } from "../../../rules/dictionary/index.ts";
import { type DialogueLine, meaningAt } from "../../../rules/texts/texts.ts";
import { detailsHere } from "../../../rules/words/detailsHere.ts";
import { involves } from "../../../rules/words/exercises.ts";
import { LineWordSheet } from "../../dictionary/index.ts";
import { ArrangeCard, type Hints } from "../arrange/ArrangeCard.tsx";
import {
  allPlaced,
  type Arranging,
  beginArranging,
  knownVerdict,
  type Verdict,
} from "../arrange/arranging.ts";
import { judgeOrder, recordOrder } from "../arrange/judgeOrder.ts";
import { askedEntry, meaningOf, shortMeaning } from "../engine/answerMeanings.ts";
import { languageModel } from "../languageModel.ts";
import { ExerciseFrame } from "./ExerciseFrame.tsx";
import type { ExerciseProps } from "./exerciseProps.ts";
import { useModelSound } from "./useModelSound.ts";
import styles from "./SentenceOrder.module.css";

const HEADINGS: Partial<Record<Verdict, string>> = {
  wrong: "Correct answer",
  otherRight: "Alternative correct answer",
};

/** The words of a sentence to put in order, after its translation or its sound. */
export function SentenceOrder({ exercise, training }: ExerciseProps) {
  const { type, word, passage } = exercise;
  const sentence = exercise.sentence!;
  const byEar = involves(type, "sound");
  const learner = useLearner();
  const [arranging, setArranging] = useState(() => beginArranging(sentence, learner.surroundings.random));
  const [isChecking, setIsChecking] = useState(false);
  const [tapped, setTapped] = useState<{ readonly line: DialogueLine; readonly index: number }>();
  const hints = useHints(exercise);
  const { verdict } = arranging;
  const words = learner.use(wordRepository);
  const model = learner.use(languageModel);

  const check = async () => {
    setIsChecking(true);
    // By ear there is one right answer; a translation can be said in several ways.
    const judged: Arranging = byEar
      ? { ...arranging, verdict: knownVerdict(arranging, sentence) ?? "wrong" }
      : await judgeOrder(arranging, sentence, { model, words });
    if (judged.verdict !== "notJudged") training.answer(word, judged.verdict !== "wrong");
    recordOrder(judged, sentence, learner.surroundings);
    setArranging(judged);
    setIsChecking(false);
  };

  const tapping = (line: DialogueLine) => ({
    onWordTap: (_: unknown, index: number) => setTapped({ line, index }),
    selectedIndex: tapped?.line === line ? tapped.index : undefined,
  });

  return (
    <>
      <ExerciseFrame
        exercise={exercise}
        canCheck={allPlaced(arranging)}
        busy={isChecking}
        onCheck={() => void check()}
        verdict={verdict}
        title={verdict === "notJudged" ? "Another order" : undefined}
        onNext={training.next}
        feedback={
          <div className="stack">
            {verdict === "notJudged" && <p className="dim">This is the sentence as it stands in the text:</p>}
            {verdict && HEADINGS[verdict] && <h3 className="strong">{HEADINGS[verdict]}</h3>}
            <AnnotatedSentence line={sentence} translation={sentence.translation} {...tapping(sentence)} />
            {passage && (
              <>
                <h3 className="strong">In the text</h3>
                <AnnotatedSentence
                  line={passage}
                  translation={passage.translation}
                  size="in-card"
                  {...tapping(passage)}
                />
              </>
            )}
          </div>
        }
      >
        {byEar && <Listening exercise={exercise} canSkip={!verdict} onSkip={training.next} />}
        <div className={styles.wide}>
          <ArrangeCard
            {...(!byEar && { translation: sentence.translation })}
            arranging={arranging}
            // What is being judged stays as it is.
            onChange={(changed) => isChecking || setArranging(changed)}
            hints={hints}
          />
        </div>
      </ExerciseFrame>
      <LineWordSheet
        line={tapped?.line ?? sentence}
        index={tapped?.index}
        onClose={() => setTapped(undefined)}
      />
    </>
  );
}

interface ListeningProps extends Pick<ExerciseProps, "exercise"> {
  canSkip: boolean;
  onSkip: () => void;
}

function Listening({ exercise, canSkip, onSkip }: ListeningProps) {
  const { play, isMissing, speed, nextSpeed } = useModelSound(exercise, { atOnce: true });
  return (
    <div className={styles.sound}>
      <SoundButton kind="floating" play={play} label="Listen to the sentence" />
      <Button kind="plain" onClick={nextSpeed}>
        {speed}
      </Button>
      {isMissing && canSkip && (
        <Button kind="plain" onClick={onSkip}>
          Skip
        </Button>
      )}
    </div>
  );
}

/** What the words mean in this sentence, otherwise in the dictionary. */
function useHints({ sentence }: ExerciseProps["exercise"]): Hints {
  const learner = useLearner();
  const { traditionalOf, wordAt } = useChineseWriting();
  const repository = learner.use(wordRepository);
  const found = useAnswer(
    useCallback(() => repository.briefDetails(sentence?.tSimplified ?? []), [repository, sentence]),
  ).value;
  return {
    meaningOf(index) {
      if (!sentence) return undefined;
      const here = wordAt(sentence, index);
      const { word, pinyin: reading } = here;
      const details = found?.find((one) => one.word === word);
      // A name means nothing: 小雨 is Xiaoyu, no light rain.
      const entry = {
        isListed: repository.levels?.has(word) ?? false,
        readings: [details?.primary.pinyin ?? reading],
      };
      if (!isVocabulary(word, reading, entry)) return reading;
      const meaning = meaningAt(sentence, index);
      const usual =
        details &&
        shortMeaning(meaningOf(askedEntry(detailsHere(details, here, traditionalOf !== undefined))));
      return meaning?.here || meaning?.english || usual;
    },
    isFamiliar(word) {
      const level = repository.levels?.get(word) ?? 0;
      const isOfLevel = level > 0 && level <= learner.settings.hskLevel;
      return isOfLevel || learner.wordProgress.records.get(word)?.saved === true;
    },
  };
}
