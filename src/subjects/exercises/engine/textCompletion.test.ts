/*
 * Checks how words are picked for trainings and how a text moves towards completion, with word
 * records laid around one fixed time. Lookups into maps of such records stand behind each choice.
 * For completion, planText yields the countable words, afterTraining takes them with the trained
 * ones, and its result can be passed in again as the next starting progress.
 */
import { expect, test } from "vitest";
import { newTextProgress } from "../../../rules/texts/textProgress.ts";
import { DAY, HOUR } from "../../../rules/time.ts";
import { newWordProgress, type WordProgress } from "../../../rules/words/wordProgress.ts";
import { countDue, dueAndNewWords, wordsOfList } from "./chooseWords.ts";
import { afterTraining, completionRatio, countingWords, planText } from "./textCompletion.ts";

const NOW = 1000 * HOUR;

const words = (count: number) => Array.from({ length: count }, (_, index) => `w${index}`);
/**
 * The entry in exercisesCorrect makes the word count as practised; without it isAsked would take
 * only saved words.
 */
const record = (word: string, more: Partial<WordProgress> = {}): WordProgress => ({
  ...newWordProgress(word, 1, NOW - HOUR, 0),
  exercisesCorrect: { flashCard: 1 },
  ...more,
});
const records = (...all: WordProgress[]) => new Map(all.map((word) => [word.simplified, word]));

test("new words come as long as few are due", () => {
  // "words" has no record, so only isShort keeps it out; w0 is passed over as new because it was
  // studied.
  const level = ["words", "n1", "w0", "n2", "n3"];
  const due = words(5).map((word) => record(word));
  // Five due words leave 6 - 5 = 1 place for a new one, and a sixth leaves none.
  const chosen = (...more: WordProgress[]) => dueAndNewWords(records(...due, ...more), level, 1, NOW);
  expect(chosen().slice(0, 2)).toEqual(["n1", "w0"]);
  expect(chosen(record("w5")).slice(0, 2)).toEqual(["w0", "w1"]);
});

test("due words above the learner's level, which nobody asks for, keep no new ones out", () => {
  // At level 2 none of these is asked, so the due count is 0 and all six places stay open for new
  // words.
  const hard = records(...words(9).map((word) => record(word, { hskLevel: 3 })));
  expect(dueAndNewWords(hard, ["n1"], 2, NOW)).toContain("n1");
  const progressOf = (word: string) => hard.get(word);
  expect([2, 3].map((level) => countDue(hard.keys(), progressOf, level))).toEqual([0, 9]);
});

test("words without a level are left to their text, which may have lost them, unless they are saved", () => {
  // Level 0 is never within the learner's range, so only `saved` lets a word through here. As some
  // word is asked, the fallback to all records, which would bring 小钱 back, isn't used.
  const all = ["小钱", "店员"].map((word) => record(word, { hskLevel: 0, saved: word === "店员" }));
  expect(dueAndNewWords(records(record("钱"), ...all), [], 1, NOW).toSorted()).toEqual(["店员", "钱"]);
});

test("a word only met while reading is new and keeps no other out", () => {
  const met = words(9).map((word) => newWordProgress(word, 1, NOW - HOUR, -1));
  expect(dueAndNewWords(records(...met), ["w3", "n1"], 1, NOW).slice(0, 2)).toEqual(["w3", "n1"]);
  // It comes before those that the learner never saw.
  expect(dueAndNewWords(records(...met), ["n1", "w3"], 1, NOW).slice(0, 2)).toEqual(["w3", "n1"]);
});

test("of a list new words come first, of the learner's own list those that have waited longest", () => {
  const known = records(
    record("w0", { userWordLevel: 3, nextTraining: NOW - 3 * HOUR }),
    record("w1", { userWordLevel: 2, nextTraining: NOW - 2 * HOUR }),
  );
  // Both words are due, so the lower level puts w1 first although w0 has waited an hour longer.
  // The own list goes by time alone and drops "new", which has no record.
  const order = (own: boolean) =>
    wordsOfList(["w1", "w0", "new"], (word) => known.get(word), { now: NOW, own });
  expect(order(false)).toEqual(["new", "w1", "w0"]);
  expect(order(true)).toEqual(["w0", "w1"]);
});

test("practising a list again and again asks each of its due words, and then nobody is told of more", () => {
  const due = [2, 5, 1, 3, 4].map((days, index) =>
    record(`w${index}`, { userWordLevel: index > 2 ? 3 : 2, nextTraining: NOW - days * DAY }),
  );
  const known = records(...due);
  const next = () => wordsOfList([...known.keys()], (word) => known.get(word), { now: NOW })[0]!;
  const asked = due.map(() => {
    const word = next();
    // Moving the word into the future puts it behind all that are still due, so the next call
    // finds another one.
    known.set(word, { ...known.get(word)!, nextTraining: NOW + 6 * HOUR });
    return word;
  });
  // Level 2 comes before level 3, and within a level the longest wait wins: 5, 2 and 1 days, then
  // 4 and 3.
  expect(asked).toEqual(["w1", "w0", "w2", "w4", "w3"]);
});

test("known words leave a long text only while enough others stay", () => {
  const counting = (known: number, all: number, studied: string[] = []) => {
    const progress = records(...words(known).map((word) => record(word, { userWordLevel: 2 })));
    return countingWords(new Set(words(all)), new Set(studied), (word) => progress.get(word), NOW).size;
  };
  // Without the 8 known words 12 stay, which is just enough. With 9 known only 11 would stay, so
  // all 20 count again.
  expect(counting(8, 20)).toBe(12);
  expect(counting(9, 20)).toBe(20);
  // w0 is known too, but was practised with this text and so stays: 12 + 1.
  expect(counting(8, 20, ["w0"])).toBe(13);
  // A text of 12 words or fewer is returned whole before anything is filtered.
  expect(counting(12, 12)).toBe(12);
});

test("a text is complete when all that counts was studied, and keeps its first date", () => {
  const text = { words: words(3), levels: new Map(words(3).map((word) => [word, 1])) };
  const start = newTextProgress({ textId: "8031", hskLevel: 1, learningTextType: "lesson" }, NOW);
  const done = records(...words(3).map((word) => record(word, { studyFulfilled: true })));
  const progressOf = (word: string) => done.get(word);
  const { countable } = planText(text, start, 1, () => undefined, NOW);
  const partly = afterTraining(start, countable, new Set(["w0", "w1"]), progressOf, NOW);
  // One of three words remains: 1 - 1/3, rounded to two decimals.
  expect(partly).toMatchObject({ words: ["w0", "w1"], completion: 0.67 });
  expect(partly.completedDate).toBeUndefined();
  const full = afterTraining(partly, countable, new Set(["w2"]), progressOf, NOW + 1);
  expect(full).toMatchObject({ completion: 1, completedDate: NOW + 1 });
  expect(afterTraining(full, countable, new Set(), progressOf, NOW + 9).completedDate).toBe(NOW + 1);
  // Nothing remaining gives 1 before the division by zero is reached. One left of 300 would round
  // to 1, so it is capped at 0.99.
  expect([completionRatio(0, 0), completionRatio(1, 300)]).toEqual([1, 0.99]);
});

test("an easy text is complete only when all of its words were studied, not the first few", () => {
  const text = { words: words(8), levels: new Map(words(8).map((word) => [word, 1])) };
  const start = newTextProgress({ textId: "8031", hskLevel: 1, learningTextType: "lesson" }, NOW);
  const known = records(...words(6).map((word) => record(word, { studyFulfilled: true })));
  // The six known words suit a learner of level 2, but no word of the text has that level itself,
  // so all eight count. The two without a record lead.
  const { countable, toPractise } = planText(text, start, 2, (word) => known.get(word), NOW);
  expect([countable.size, toPractise.slice(0, 2)]).toEqual([8, ["w6", "w7"]]);
});

test("a complete text stays so: when its words are due again, get a star, or the learner moves up", () => {
  const learned = words(20).map((word) =>
    record(word, { studyFulfilled: true, userWordLevel: 1, nextTraining: NOW + 2 * DAY }),
  );
  const text = { words: [...words(20), "hard"], levels: new Map([["hard", 4]]) };
  const progress = {
    ...newTextProgress({ textId: "8031", hskLevel: 1, learningTextType: "lesson" }, NOW),
    words: words(6),
    completion: 1,
    completedDate: NOW,
  };
  // A day after the learned words have become due again.
  const later = NOW + 3 * DAY;
  const known = records(...learned, record("hard", { hskLevel: 4, saved: true, userWordLevel: -2 }));
  for (const level of [1, 2, 3]) {
    const progressOf = (word: string) => known.get(word);
    const { countable, toPractise, toLearn, toReview } = planText(text, progress, level, progressOf, later);
    expect(new Set(toPractise)).toEqual(new Set(text.words));
    // What was learned stays learned, but comes back.
    expect([toLearn, toReview]).toEqual([[], toPractise]);
    // Counted afresh, 15 of the 21 words would remain, a ratio of 0.29; the higher earlier
    // completion wins.
    const after = afterTraining(progress, countable, new Set(["w0"]), progressOf, later);
    expect([after.completion, after.completedDate]).toEqual([1, NOW]);
  }
});

test("words that an author adds to a complete text come first; those of another level don't", () => {
  const text = {
    words: ["w0", "w1", "w2", "w3", "hard"],
    levels: new Map([...words(4).map((word) => [word, 1] as const), ["hard", 2]]),
  };
  const progress = {
    ...newTextProgress({ textId: "a", hskLevel: 1, learningTextType: "shared" }, NOW),
    words: words(3),
    completion: 1,
  };
  // Due half a day ago, in half a day and in a day and a half, so just w0 is up for review.
  const known = records(
    ...words(3).map((word, index) => record(word, { nextTraining: NOW + (index - 0.5) * DAY })),
  );
  const { toPractise, toLearn, toReview } = planText(text, progress, 2, (word) => known.get(word), NOW);
  // For level 1 three words were practised, more than the one unknown word, so w3 counts as added.
  // For level 2 none was, so "hard" is taken for a word of another level.
  expect([toReview, toLearn]).toEqual([["w0"], ["w3"]]);
  expect(toPractise).toEqual(["w3", "w0", "w1", "w2"]);
});

test("what was learned with another text and is due again is told apart from what is still to learn", () => {
  const text = { words: words(14), levels: new Map(words(14).map((word) => [word, 1])) };
  const known = records(record("w0", { studyFulfilled: true, userWordLevel: 1 }), record("w1"));
  const start = newTextProgress({ textId: "8031", hskLevel: 1, learningTextType: "lesson" }, NOW);
  const { toLearn, toReview } = planText(text, start, 1, (word) => known.get(word), NOW);
  // w1 was practised but its study isn't fulfilled, so it is among the 13 still to learn.
  expect([toLearn.length, toReview]).toEqual([13, ["w0"]]);
});
