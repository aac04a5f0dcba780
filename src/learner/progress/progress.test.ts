import { autorun } from "mobx";
import { expect, test, vi } from "vitest";
import type { Data } from "../../cloud/documents.ts";
import { HOUR } from "../../rules/time.ts";
import { newWordProgress } from "../../rules/words/wordProgress.ts";
import { aLearner } from "../testing/index.ts";
import { characterProgressStore } from "./characterProgressStore.ts";

const now = Date.parse("2027-01-31T12:00:00");

const wordDocument = (simplified: string, data: Data = {}): [string, Data] => [
  `learning_words/ada | ${simplified}`,
  { user_id: "ada", simplified, level: 2, userWordLevel: 1, nextTraining: now + HOUR, ...data },
];

test("words are sorted into studied and due, and a spoiled one costs only itself", async () => {
  const documents = Object.fromEntries([
    wordDocument("好", { nextTraining: now - HOUR }),
    wordDocument("人"),
    wordDocument("龘", { level: 0, nextTraining: now - HOUR }),
    ["learning_words/ada | ?", { user_id: "ada" }],
    ["learning_words/bo | 他", { user_id: "bo", simplified: "他" }],
  ]);
  const { learner, reported } = aLearner({ documents, now: () => now });
  const { wordProgress: words } = learner;
  await words.ready;
  expect([...words.all!.keys()]).toEqual(["人", "好", "龘"]);
  expect([...words.studied!]).toEqual(["人", "好"]);
  expect([...words.due!]).toEqual(["好"]);
  // Practised is practised: what counts for today also counts in total.
  expect([0, 2].map((level) => words.counts!.byHskLevel[level])).toEqual([
    [0, 1, 0, 0, 0],
    [0, 2, 0, 0, 0],
  ]);
  expect(reported).toHaveLength(1);
  await learner.close();
});

test("saving a word makes it due, and keeps what another phone knows of it", async () => {
  const { learner, cloud } = aLearner({ now: () => now });
  await learner.wordProgress.ready;
  learner.wordProgress.setSaved("龘", true);
  expect(learner.wordProgress.records.get("龘")).toMatchObject({ saved: true, userWordLevel: -2 });
  expect(learner.wordProgress.counts!.saved).toEqual({ total: 1, byWordLevel: [0, 0, 0, 0, 0] });
  const [path] = wordDocument("龘");
  cloud.write({ do: "merge", path, data: { correctAtLevel: [3] } });

  const saved = learner.wordProgress.records.get("龘")!;
  learner.wordProgress.save({ ...saved, saved: false });
  expect(cloud.documents.get(path)).toMatchObject({ saved: false, review: false, correctAtLevel: [3] });
  expect(learner.wordProgress.due!.has("龘")).toBe(false);

  learner.wordProgress.save({ ...newWordProgress("人", 1, now), exercisesIncorrect: { flashCard: 1 } });
  expect(cloud.documents.get("learning_words/ada | 人")).toMatchObject({
    exercisesIncorrect: { flashCard: 1 },
    review: true,
    user_id: "ada",
  });
  await learner.close();
});

test("a star set before the phone knows its records leaves the answers given elsewhere", async () => {
  const [path, data] = wordDocument("好", {
    userWordLevel: 3,
    correctAtLevel: [3, 3, 3, 1],
    learningStart: 5,
  });
  const { learner, cloud } = aLearner({ documents: { [path]: data }, now: () => now });
  cloud.reachable = false;
  learner.wordProgress.setSaved("好", true);
  cloud.reachable = true;
  await learner.wordProgress.ready;
  expect(learner.wordProgress.records.get("好")).toMatchObject({
    saved: true,
    nextTraining: now,
    userWordLevel: 3,
    correctAtLevel: [3, 3, 3, 1],
    learningStart: 5,
  });
  await learner.close();
});

test("words met before the dictionary opens get their HSK level, also those that were stored without it", async () => {
  const [path, data] = wordDocument("旧", { level: 0, nextTraining: now - HOUR });
  const { learner, cloud } = aLearner({ documents: { [path]: data }, now: () => now });
  const { wordProgress: words } = learner;
  await words.ready;
  words.setSaved("好", true);
  words.meet("人");
  expect([...words.due!]).toEqual([]);
  expect(cloud.documents.get("learning_words/ada | 人")).not.toHaveProperty("level");

  words.takeLevels(
    new Map([
      ["旧", 3],
      ["好", 1],
      ["人", 1],
    ]),
  );
  expect(["旧", "好", "人"].map((word) => words.records.get(word)?.hskLevel)).toEqual([3, 1, 1]);
  expect([[...words.due!], words.counts!.byHskLevel[3]]).toEqual([["旧"], [0, 1, 0, 0, 0]]);
  words.meet("人");
  words.setSaved("旧", true);
  expect(["旧", "人"].map((word) => cloud.documents.get(`learning_words/ada | ${word}`)?.level)).toEqual([
    3, 1,
  ]);
  await learner.close();
});

test("5,000 words load at once, and one answer redraws one word", async () => {
  const counts = { flashCard: 3, selectCharWithAudio: 2 };
  const all = Array.from({ length: 5000 }, (_, i) =>
    wordDocument(`字${i}`, {
      exercisesCorrect: counts,
      correctAtLevel: [3, 2],
      levelReachedDate: [now, null],
    }),
  );
  const { learner } = aLearner({ documents: Object.fromEntries(all), now: () => now });
  const { wordProgress: words } = learner;
  const start = performance.now();
  await words.ready;
  // Half a second on a phone; a busy machine may take longer, records read again for each other one would not end.
  expect(performance.now() - start).toBeLessThan(20_000);
  expect(words.all!.size).toBe(5000);

  let drawn = 0;
  const stop = autorun(() => {
    words.records.get("字7");
    drawn++;
  });
  words.save({ ...words.records.get("字8")!, userWordLevel: 2 });
  expect(drawn).toBe(1);
  words.save({ ...words.records.get("字7")!, userWordLevel: 2 });
  expect(drawn).toBe(2);
  stop();
  await learner.close();
});

test("a written character is counted, and comes back sooner after a mistake", async () => {
  const documents = {
    "learning_chars/ada | 好": { user_id: "ada", simplified: "好", strength: "0.5", timesCorrect: 1 },
  };
  const { learner } = aLearner({ documents, now: () => now });
  const characters = learner.use(characterProgressStore);
  await characters.ready;
  expect(characters.records.get("好")).toMatchObject({ strength: 0.5, nextTraining: now });
  characters.written("好", "你好", true);
  expect(characters.records.get("好")).toMatchObject({ timesCorrect: 2, inWords: ["你好"] });
  characters.written("你", "你好", false);
  expect(characters.records.get("你")).toMatchObject({ timesIncorrect: 1, nextTraining: now + HOUR / 6 });
  await learner.close();
});

test("two phones add to one text, and favourites keep their list", async () => {
  const { learner, cloud } = aLearner({ now: () => now });
  const path = "cn_articles_user_progress/ada_12";
  const { textProgress } = learner;
  await textProgress.ready;
  const text = { textId: "12", hskLevel: 2, learningTextType: "lesson" } as const;
  textProgress.change(text, { words: ["好"], completion: 0.5 });
  cloud.write({ do: "merge", path, data: { dialogue_progress: 4 }, changes: [[["words"], "union", ["人"]]] });
  textProgress.change(text, { words: ["好", "大"], completion: 1 });
  expect(textProgress.records.get("12")).toMatchObject({ dialogueProgress: 4, completion: 1, read: true });
  expect(textProgress.records.get("12")!.words.toSorted()).toEqual(["人", "大", "好"].toSorted());
  expect([...textProgress.completedLessons!]).toEqual([[2, 1]]);

  textProgress.setFavorite({ textId: "x1", hskLevel: 2, learningTextType: "private" }, true);
  textProgress.setFavorite(text, true);
  expect([...textProgress.favorites!].toSorted()).toEqual(["12", "x1"]);
  expect(cloud.documents.get("users/ada/favorites/favorite_articles")).toEqual({ 0: ["12"] });
  textProgress.setFavorite(text, false);
  expect([...textProgress.favorites!]).toEqual(["x1"]);
  await learner.close();
});

test("lessons that were marked before there was a list stay marked when one heart is taken away", async () => {
  const marked = (text_id: string) => ({ text_id, user_id: "ada", level: 2, favorite: true });
  const documents = Object.fromEntries(
    ["12", "13", "14"].map((id) => [`cn_articles_user_progress/ada_${id}`, marked(id)]),
  );
  const { learner } = aLearner({ documents });
  await learner.textProgress.ready;
  await vi.waitFor(() => expect(learner.textProgress.favorites?.size).toBe(3));
  learner.textProgress.setFavorite({ textId: "13", hskLevel: 2, learningTextType: "lesson" }, false);
  expect([...learner.textProgress.favorites!].toSorted()).toEqual(["12", "14"]);
  await learner.close();
});

test("a text opened before the phone knows its records stays as far as it was", async () => {
  const path = "cn_articles_user_progress/ada_12";
  const stored = {
    text_id: "12",
    user_id: "ada",
    level: 2,
    next_training: 7,
    learning_start: 5,
    favorite_date: 6,
  };
  const { learner, cloud } = aLearner({ documents: { [path]: stored }, now: () => now });
  const text = { textId: "12", hskLevel: 2, learningTextType: "lesson" } as const;
  learner.textProgress.change(text, { read: true });
  learner.textProgress.setFavorite(text, true);
  expect(cloud.documents.get(path)).toMatchObject({ ...stored, read: true, favorite: true });
  await learner.close();
});

test("an answer counts for its day, on two phones and over midnight", async () => {
  let time = Date.parse("2027-01-31T23:59:00");
  const path = "users/ada/private/progress";
  const documents = {
    [path]: {
      day_progress: { "2027-01-30": [12, 1], "2027-01-29": { 0: { a: 6, b: 5 } } },
      today_studied: { "2027-01-30": ["一"] },
    },
  };
  const { learner, cloud } = aLearner({ documents, now: () => time });
  const { days } = learner;
  await learner.ready;
  expect(days.streak).toBe(2);
  const answer = (word: string, level = 2) => {
    const after = newWordProgress(word, level, time, 0);
    days.noteAnswer(undefined, after, true);
    days.noteAnswer(after, after, true);
    days.noteAnswer(after, after, false);
  };
  answer("好");
  cloud.write({ do: "merge", path, changes: [[["today_studied", "2027-01-31"], "union", ["人"]]] });
  expect(days.words!.studied).toEqual(["好", "人"]);
  expect(days.counts!["2027-01-31"]).toEqual({ studied: 2, leveled: 1 });
  answer("龘", 0);
  expect(cloud.documents.get(path)).toMatchObject({
    today_studied: { "2027-01-31": ["好", "人", "龘"] },
    today_new: { "2027-01-31": ["好", "龘"] },
  });
  expect(cloud.documents.get("users/ada/cn_user_progress_words/2027_01")).toEqual({
    hsk2: { studied: { 31: ["好"] }, leveled: { 31: ["好"] }, new: { 31: ["好"] } },
    hsk0: { studied: { 31: ["龘"] }, leveled: { 31: ["龘"] }, new: { 31: ["龘"] } },
  });

  time += 120_000;
  answer("大");
  expect(learner.clock.today).toBe("2027-02-01");
  expect(days.words).toMatchObject({ studied: ["大"], fresh: ["大"] });
  expect(days.week!.map(({ counts }) => counts.studied)).toEqual([0, 0, 0, 11, 12, 3, 1]);
  await learner.close();
});

test("a goal that was met is told once, and a session when it has ended", async () => {
  const today = "2027-01-31";
  const told: string[] = [];
  const { learner, cloud } = aLearner({
    today,
    documents: {
      "users/ada/private/progress": {
        day_progress: { [today]: [9, 4] },
        today_studied: { [today]: "一二三四五六七八九".split("") },
      },
    },
    answers: { announceMoment: (kind) => (told.push(kind), null) },
  });
  await learner.ready;
  for (const word of ["十", "百"]) learner.days.noteAnswer(undefined, newWordProgress(word, 1, 0, 0), true);
  expect(told).toEqual(["streak_reminder"]);
  expect(cloud.documents.has("users/ada/private/data_summary")).toBe(false);
  learner.days.noteSession();
  // Totals are the server's: this phone may not know what was done on another one.
  expect(cloud.documents.get("users/ada/private/data_summary")).toEqual({
    exercise_sessions_completed: { "2027-4": 1 },
  });
  await learner.close();
});
