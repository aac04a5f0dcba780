import { expect, test } from "vitest";
import type { TrainingRequest } from "../../../journeys/trainingRequest.ts";
import { aLearner, type LearnerWishes } from "../../../learner/testing/index.ts";
import { aLine, aWord } from "../../../rules/testing/index.ts";
import { involves } from "../../../rules/words/exercises.ts";
import { loadTraining } from "./material.ts";
import { Training } from "./training.ts";

const WORDS = [
  aWord("你好", "nǐ hǎo", "hello"),
  aWord("谢谢", "xiè xie", "thanks"),
  aWord("再见", "zài jiàn", "goodbye"),
  aWord("吃饭", "chī fàn", "to eat"),
  aWord("喝水", "hē shuǐ", "to drink"),
  aWord("学习", "xué xí", "to study"),
  aWord("看见", "kàn jiàn", "to see", { hskLevel: 2 }),
  aWord("奇怪", "", "has no pinyin"),
];
const aRepository = (all = WORDS) => ({
  loadLevels: async () => new Map(all.map(({ word, hskLevel }) => [word, hskLevel])),
  wordsOfLevel: async () => all.map(({ word }) => word),
  briefDetails: async (words: readonly string[]) => all.filter(({ word }) => words.includes(word)),
  illustrated: async (word: string) => all.find((one) => one.word === word),
});
const repository = aRepository();

const lesson = {
  text_id: "12",
  title: "A lesson",
  date: "2027-01-30",
  hsk: 1,
  words: ["你好", "谢谢", "Mila"],
  sentences: [aLine("12_a", "你好")].map(({ id }) => ({
    id,
    group_id: id,
    t_simplified: ["你好"],
    t_pinyin: [""],
  })),
};

async function aTraining(request: TrainingRequest = {}, wishes: LearnerWishes = {}) {
  const surroundings = aLearner({ documents: { "cn_articles_lessons/12": lesson }, ...wishes });
  const loaded = await loadTraining(surroundings.learner, request, repository);
  const cues: string[] = [];
  const training = new Training(surroundings.learner, loaded, (cue) => cues.push(cue));
  return { ...surroundings, training, cues };
}

function answerAll(training: Training) {
  for (let asked = 0; training.exercise && asked < 40; asked++) {
    if (!training.exercise.isIntroduction) training.answer(training.exercise.word, true);
    training.next();
  }
}

test("a session asks six words that can be asked, and saves each answer as it is given", async () => {
  const { learner, cloud, training, cues } = await aTraining();
  expect(training.words).toHaveLength(6);
  const { word } = training.exercise!;
  training.answer(word, true);
  expect(cues).toEqual(["right"]);
  expect(cloud.documents.get(`learning_words/ada | ${word.word}`)).toMatchObject({ userWordLevel: 0 });
  expect(learner.days.words!.studied).toEqual([word.word]);
  expect(cloud.documents.has("users/ada/private/data_summary")).toBe(false);

  // Pairs to match ask for other words, too. The last page lists all that the day counts.
  const asked = new Set(training.words.map((one) => one.word));
  training.answer(
    training.session.material.pool.find((one) => !asked.has(one.word))!,
    true,
  );
  answerAll(training);
  expect(training.exercise).toBeUndefined();
  const listed = training.practised.map((one) => one.word);
  expect([listed.length, listed.toSorted()]).toEqual([7, learner.days.words!.studied.toSorted()]);
  expect(cues.at(-1)).toBe("done");
  expect(cloud.documents.get("users/ada/private/data_summary")).toMatchObject({
    exercise_sessions_completed: { "2027-4": 1 },
  });
  await learner.close();
});

test("the words of a text complete it, and a name that no dictionary knows doesn't count", async () => {
  const { learner, cloud, training } = await aTraining({ textId: "12" });
  expect(training.words.map(({ word }) => word).toSorted()).toEqual(["你好", "谢谢"]);
  answerAll(training);
  expect(training.completesText).toBe(true);
  expect(learner.textProgress.records.get("12")).toMatchObject({ completion: 1, learningTextType: "lesson" });
  expect(cloud.documents.get("cn_articles_stats/2027-4")).toEqual({ hsk1: { completed: { 12: 1 } } });
  expect(cloud.documents.get("users/ada/cn_user_progress_articles/2027_01")).toEqual({
    hsk1: { studied: { 31: ["12"] }, completed: { 31: ["12"] } },
  });

  // Lessons are counted once, and only for learners.
  answerAll(new Training(learner, await loadTraining(learner, { textId: "12" }, repository)));
  expect(cloud.documents.get("cn_articles_stats/2027-4")).toEqual({ hsk1: { completed: { 12: 1 } } });
  const editor = await aTraining({ textId: "12" }, { account: { role: "editor" } });
  answerAll(editor.training);
  expect(editor.training.completesText).toBe(true);
  expect(editor.cloud.documents.has("cn_articles_stats/2027-4")).toBe(false);
  await learner.close();
});

test("who closes the app amid a training finds its text as far as it was", async () => {
  const { learner, training } = await aTraining({ textId: "12" });
  const right = () => {
    if (!training.exercise!.isIntroduction) training.answer(training.exercise!.word, true);
    training.next();
  };
  while (learner.textProgress.records.get("12")?.words.length !== 1) right();
  expect(training.exercise).toBeDefined();
  expect(learner.textProgress.records.get("12")).toMatchObject({ completion: 0.5 });
  await learner.close();
});

test("easier words of a text that were chosen and practised count for it", async () => {
  const mine = { ...lesson, hsk: 2, words: ["你好", "谢谢", "看见"] };
  const documents = {
    "cn_articles_lessons/12": mine,
    "users/ada/private/data": { hsk: 2 },
  };
  const { learner, training } = await aTraining({ textId: "12", words: ["你好", "谢谢"] }, { documents });
  answerAll(training);
  expect(learner.textProgress.records.get("12")?.words.toSorted()).toEqual(["你好", "谢谢"]);
  await learner.close();
});

test("a review keeps how far it is, and goes on with the words that are left", async () => {
  const words = ["你好", "谢谢", "再见", "吃饭", "喝水", "学习", "看见", "奇怪"];
  const { learner, cloud, training } = await aTraining({ textId: "3-0-1", words });
  answerAll(training);
  expect(learner.textProgress.records.get("3-0-1")).toMatchObject({
    completion: 0.86,
    hskLevel: 3,
    learningTextType: "review",
  });
  expect(cloud.documents.has("users/ada/cn_user_progress_articles/2027_01")).toBe(false);
  const { material } = await loadTraining(learner, { textId: "3-0-1", words }, repository);
  const [next] = material.words;
  expect(learner.textProgress.records.get("3-0-1")?.words).not.toContain(next?.word);
  await learner.close();
});

test("what is switched off in the settings stays away, also when the skills are chosen", async () => {
  const settings = { "users/ada/private/data": { exercise_settings: Array(8).fill(false) } };
  const { learner, training } = await aTraining({ skills: ["listening"] }, { documents: settings });
  expect([training.exercise, training.isSwitchedOff]).toEqual([undefined, true]);
  training.turnCards();
  expect(training.exercise?.type).toBe("flashCard");
  await learner.close();
});

test("skills and words of the request hold; what was passed over is no answer", async () => {
  const { learner, training } = await aTraining({
    words: ["吃饭", "奇怪"],
    skills: ["reading"],
    includePinyin: false,
  });
  expect(training.words.map(({ word }) => word)).toEqual(["吃饭"]);
  expect((await aTraining({ words: ["奇怪"] })).training.words).toEqual([]);
  training.next();
  expect(learner.wordProgress.all!.size).toBe(0);
  const speaking = await aTraining({ skills: ["speaking"] });
  speaking.training.next();
  expect(speaking.training.exercise?.type).toBe("speakingWithWordCharPinyin");
  speaking.training.pauseSpeaking();
  expect(speaking.training.exercise).toBeUndefined();
  speaking.training.turnCards();
  expect(speaking.training.exercise?.type).toBe("flashCard");
  await Promise.all([learner.close(), speaking.learner.close()]);
});

test("a word that the dictionary explains only by another one is asked without English", async () => {
  const { learner } = aLearner();
  const known = aRepository([...WORDS, aWord("身分", "shēn fen", "variant of 身份[shen1 fen4]")]);
  const training = new Training(learner, await loadTraining(learner, { words: ["身分"] }, known));
  expect(training.words).toHaveLength(1);
  for (; training.exercise; training.next()) {
    expect(involves(training.exercise.type, "english")).toBe(false);
    if (!training.exercise.isIntroduction) training.answer(training.exercise.word, true);
  }
  expect(training.practised.map(({ word }) => word)).toEqual(["身分"]);
  await learner.close();
});

test("a training that breaks off tells why, and is no completed one", async () => {
  const { learner, cloud, cues, training } = await aTraining({ skills: ["speaking"] });
  const said = training.exercise!.word;
  training.answer(said, true);
  training.next();
  expect(training.brokenOff).toBeUndefined();
  training.pauseSpeaking();
  // Node can't hear anybody.
  expect([training.exercise, training.brokenOff, training.practised.map(({ word }) => word)]).toEqual([
    undefined,
    "missing",
    [said.word],
  ]);
  expect(cues).not.toContain("done");
  expect(cloud.documents.has("users/ada/private/data_summary")).toBe(false);
  await learner.close();
});
