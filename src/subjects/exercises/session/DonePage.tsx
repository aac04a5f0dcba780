import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { Bear, Bone, Button, Chip, Confetti, Dock, Loading, Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps, Parameters } from "../../../journeys/pages.ts";
import { useLearner, type Learner } from "../../../learner/learner.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { sum } from "../../../rules/lists.ts";
import { type TextProgress, typeOfTextId } from "../../../rules/texts/textProgress.ts";
import { counted } from "../../../rules/wording.ts";
import { detailsHere } from "../../../rules/words/detailsHere.ts";
import { hereOf, wordOfKey } from "../../../rules/words/wordHere.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { LevelChangeBadges, wordFromDetails, WordRow } from "../../dictionary/index.ts";
import { countDue, hasDueOrNew } from "../engine/chooseWords.ts";
import { useWordsOfLevel, wordsToReview } from "../engine/textWords.ts";
import { type Obstacle, OBSTACLES } from "../speaking/obstacle.ts";
import { planOfText, loadText } from "./material.ts";
import { OtherSkills } from "./OtherSkills.tsx";
import styles from "./DonePage.module.css";

/** The end of a training: praise, what it did for today and its text, its words, and the way on. */
export const Page = observer(function DonePage({ parameters }: PageProps) {
  const learner = useLearner();
  const { words, risen, completes, brokenOff, training = "" } = parameters;
  const obstacle = OBSTACLES[brokenOff as Obstacle] as string | undefined;
  const practised = words?.split(",").filter(Boolean) ?? [];
  const details = useAnswer(useCallback(() => loadDetails(learner, words), [learner, words])).value;
  const request = Object.fromEntries(new URLSearchParams(training));
  const added = useAddedWords(learner, request);
  return (
    <Frame
      landscape="top"
      dock={
        <Dock>
          <Button wide onClick={() => journeys().goBack()}>
            Return
          </Button>
        </Dock>
      }
    >
      {completes && <Confetti />}
      <div className={styles.praise}>
        <Bear pose={obstacle ? "sitting" : "trophy"} height={170} />
        <h1>{obstacle ? "Speaking has ended" : "Congratulations!"}</h1>
        <p>
          {obstacle
            ? `${obstacle}. Below are the words that you have practiced`
            : "You have successfully completed this exercise session! Below, you'll find a recap of the key vocabulary and concepts you mastered"}
        </p>
        <div className={styles.results}>
          <TodayChip />
          {request.text !== undefined && <TextChip textId={request.text} added={added} />}
        </div>
        {obstacle ? (
          <OtherSkills training={request} />
        ) : (
          hasMore(learner, request, added) && (
            <Button
              kind="quiet"
              short
              icon="barbell"
              onClick={() => journeys().replacePage("training", request)}
            >
              Practice more
            </Button>
          )
        )}
      </div>
      <div className="cards">
        {details ? (
          details.map((word) => (
            <RecapRow key={word.word} word={word} hasRisen={risen?.split(",").includes(word.word) ?? false} />
          ))
        ) : (
          <Loading>
            <div className="stack">
              {practised.map((word) => (
                <Bone key={word} height={84} />
              ))}
            </div>
          </Loading>
        )}
      </div>
    </Frame>
  );
});

/** The words as they were practised: "长/zhǎng/長,学习/xué xí/學習". */
async function loadDetails(learner: Learner, words = "") {
  const practised = words.split(",").map(wordOfKey);
  const found = await learner.use(wordRepository).briefDetails(practised.map(({ word }) => word));
  const isTraditional = learner.settings.value.charSelection === "traditional";
  return found.map((details) => {
    const here = practised.find(({ word }) => word === details.word);
    return here ? detailsHere(details, here, isTraditional) : details;
  });
}

const TodayChip = observer(function TodayChip() {
  const { goal, rescueGoal } = useLearner().days;
  if (!goal) return null;
  const { words, studied, isMet } = goal;
  return (
    <Chip icon="fire" kind={isMet ? "gold" : "rest"}>
      {isMet
        ? `Goal met: ${studied} words today`
        : `${studied} of ${words} words ${rescueGoal ? "to save your streak" : "today"}`}
    </Chip>
  );
});

/** How many words came into a text after the learner had completed it: it still says so, but they are new. */
function useAddedWords(learner: Learner, { text: textId, words }: Parameters): number {
  const { hskLevel, completion } = (textId && learner.textProgress.records.get(textId)) || NOT_BEGUN;
  useWordsOfLevel(hskLevel ?? learner.settings.hskLevel);
  const ask = useCallback(async () => {
    const isComplete = textId !== undefined && words === undefined && completion === 1;
    const text = isComplete && (await loadText(learner, textId));
    return text ? (await planOfText(learner, text)).toLearn.length : 0;
  }, [learner, textId, words, completion]);
  return useAnswer(ask).value ?? 0;
}
const NOT_BEGUN: Partial<TextProgress> = {};

const TextChip = observer(function TextChip({ textId, added }: { textId: string; added: number }) {
  const completion = useLearner().textProgress.completionOf(textId);
  if (completion === undefined) return null;
  if (added > 0) return <Chip icon="book-open">{counted(added, "new word")} still to practice</Chip>;
  const isReview = typeOfTextId(textId) === "review";
  const all = isReview ? "Review complete" : "All words for your level practiced";
  return (
    <Chip icon={isReview ? "repeat" : "book-open"} kind={completion === 1 ? "gold" : "rest"}>
      {completion === 1
        ? all
        : `${Math.round(completion * 100)}% of the ${isReview ? "review" : "text's words practiced"}`}
    </Chip>
  );
});

/** "Level up" stands at each word that the statistics count. It may rise by one right answer, and still be to learn. */
const RecapRow = observer(function RecapRow({ word, hasRisen }: { word: WordDetails; hasRisen: boolean }) {
  const progress = useLearner().wordProgress.records.get(word.word);
  return (
    <WordRow
      word={wordFromDetails(word)}
      {...(progress && !hasRisen && { progress })}
      onClick={() => journeys().openWordEntry(hereOf(word))}
    >
      {progress && (hasRisen || !progress.studyFulfilled) && (
        <span className={styles.risen}>
          {hasRisen && (
            <LevelChangeBadges
              progress={progress}
              hskLevel={word.hskLevel}
              traditional={word.traditional}
              showPrevious
            />
          )}
          {hasRisen && (
            <Chip kind="gold" icon="arrow-up">
              Level up
            </Chip>
          )}
          {!progress.studyFulfilled && <Chip icon="repeat">Still to learn</Chip>}
        </span>
      )}
    </WordRow>
  );
});

/** Is there more to learn where these words came from? */
function hasMore(learner: Learner, { text, words: list }: Parameters, added: number) {
  const { textProgress, wordProgress, days, settings, surroundings } = learner;
  const isReview = text !== undefined && typeOfTextId(text) === "review";
  if (list !== undefined && !isReview)
    return hasDueOrNew(list.split(","), wordProgress.records, surroundings.now());
  if (text !== undefined) {
    if (textProgress.completionOf(text) !== 1) return true;
    const { hskLevel } = textProgress.records.get(text)!;
    return !isReview && (added > 0 || wordsToReview(learner, { id: text, hskLevel }).length > 0);
  }
  const { hskLevel } = settings;
  if (!days.goal?.isMet || !wordProgress.due || !wordProgress.counts) return true;
  const ofLevel = learner.use(wordRepository).levelWordCounts.get(hskLevel) ?? 0;
  const hasNew = sum(wordProgress.counts.byHskLevel[hskLevel] ?? []) < ofLevel;
  return hasNew || countDue(wordProgress.due, (word) => wordProgress.records.get(word), hskLevel) > 0;
}
