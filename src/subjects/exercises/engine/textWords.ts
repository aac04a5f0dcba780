/** What a finished text still asks of its words: the same wherever the text stands. */

import { useEffect } from "react";
import { type Learner, useLearner } from "../../../learner/learner.ts";
import { textWordLists } from "../../../learner/texts/textWordLists.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import type { TextListEntry } from "../../../rules/texts/textListEntry.ts";
import { wordsOfList } from "./chooseWords.ts";

/** The words of lessons come by level, and at first only those of the learner's own. */
export function useWordsOfLevel(hskLevel: number) {
  const lists = useLearner().use(textWordLists);
  useEffect(() => lists.follow(hskLevel), [lists, hskLevel]);
}

type Text = Pick<TextListEntry, "id" | "hskLevel">;

/** Of a lesson's words those of its level: the others come back with lessons of their own. Articles stand in no list. */
function wordsOfText(learner: Learner, { id, hskLevel }: Text) {
  const { wordProgress, textProgress } = learner;
  const { levels } = learner.use(wordRepository);
  const listed = learner.use(textWordLists).of(id);
  return (
    listed?.filter((word) => (wordProgress.records.get(word)?.hskLevel ?? levels?.get(word)) === hskLevel) ??
    textProgress.records.get(id)?.words ??
    []
  );
}

const inTrainingOrder = ({ wordProgress, surroundings }: Learner, chosen: readonly string[]) =>
  wordsOfList(chosen, (word) => wordProgress.records.get(word), { now: surroundings.now() });

/** Those that are due, in the order in which a training takes them. */
export const wordsToReview = (learner: Learner, text: Text) =>
  inTrainingOrder(
    learner,
    wordsOfText(learner, text).filter((word) => learner.wordProgress.due?.has(word)),
  );

/** Those that the learner has never practised. */
export function newWordsOf(learner: Learner, text: Text) {
  const { studied, due } = learner.wordProgress;
  // Otherwise each word would seem new.
  if (!studied || !due) return [];
  return inTrainingOrder(
    learner,
    wordsOfText(learner, text).filter((word) => !studied.has(word) && !due.has(word)),
  );
}
