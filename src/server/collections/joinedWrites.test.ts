import { expect, test } from "vitest";
import { type Change, type Data, LONG_AGO } from "../../cloud/documents.ts";
import { Documents, openDatabase } from "../documents/index.ts";
import { Rights } from "../rights/rights.ts";

const rights = new Rights({ uid: "ann", role: "user", verified: true, guest: false, since: 0 });

/** What becomes of a document when phones say these things, in this order. */
function heard(path: string, ...said: readonly (readonly [at: number, fields: Data])[]) {
  const documents = new Documents(openDatabase(":memory:"), () => 1000);
  for (const [at, fields] of said) {
    const changes = Object.entries(fields).map(([field, value]): Change => [[field], "set", value]);
    const write = { do: "merge", path, changes, at } as const;
    void documents.write([rights.admitted(write, 1000, () => documents.read(path))], () => {});
  }
  return documents.read(path);
}

const answer = (at: number, answeredFrom: number, userWordLevel: number) =>
  [
    at,
    { simplified: "好", answeredFrom, userWordLevel, nextTraining: at + 1, lastExercise: [`${at}`] },
  ] as const;

test.each([
  ["a phone that knew of the rise", [answer(10, 1, 2), answer(20, 2, 3)], 3, 21],
  ["a phone that didn't", [answer(10, 1, 2), answer(20, 1, 1)], 2, 11],
  [
    "a phone that was away while the word rose twice",
    [answer(10, 1, 2), answer(12, 2, 3), answer(20, 1, 2)],
    3,
    13,
  ],
  [
    "a rise that is heard of later than an answer given after it",
    [answer(20, 1, 1), answer(10, 1, 2)],
    2,
    11,
  ],
  ["a mistake, which takes a word down", [answer(10, 5, 6), answer(20, 6, 4)], 4, 21],
  ["a mistake on a phone that didn't know of the rise", [answer(10, 5, 6), answer(20, 5, 4)], 4, 21],
  ["a late answer before a mistake", [answer(20, 6, 4), answer(10, 5, 6)], 4, 21],
])("a word keeps the level that it has reached: %s", (_, said, userWordLevel, nextTraining) => {
  expect(heard("learning_words/ann | 好", ...said)).toMatchObject({ userWordLevel, nextTraining });
});

test("a word that was practised under a clock that was ahead rests as long as any other", () => {
  const ahead = { nextTraining: 9300, levelReachedDate: [null, 8950, 9000], correctAtLevel: [2, 3, 0] };
  expect(
    heard("learning_words/ann | 好", [9000, { simplified: "好", userWordLevel: 2, ...ahead }]),
  ).toMatchObject({
    nextTraining: 1300,
    levelReachedDate: [null, 950, 1000],
    correctAtLevel: [2, 3, 0],
  });
});

test("a text that was begun under a clock that was ahead began now", () => {
  const data = { text_id: "8031", learning_start: 9000, next_training: 9300, level: 2 };
  const write = { do: "merge", path: "cn_articles_user_progress/ann_8031", data, at: LONG_AGO } as const;
  expect(rights.admitted(write, 1000, () => null, 9000)).toMatchObject({
    at: LONG_AGO,
    data: { learning_start: 1000, next_training: 1300, level: 2 },
  });
});

test("what lay behind when a clock that was ahead told of it keeps its day", () => {
  const levelReachedDate = [400, 900, 9000];
  expect(
    heard("learning_words/ann | 好", [9000, { simplified: "好", userWordLevel: 2, levelReachedDate }]),
  ).toMatchObject({ levelReachedDate: [400, 900, 1000] });
});

test("how well a character is written follows from the answers of all phones", () => {
  const documents = new Documents(openDatabase(":memory:"), () => 1000);
  const path = "learning_chars/ann | 好";
  for (const counter of [
    "timesCorrect",
    "timesCorrect",
    "timesIncorrect",
    "timesCorrect",
    "timesIncorrect",
  ]) {
    const write = {
      do: "merge",
      path,
      data: { character: "好" },
      changes: [[[counter], "inc", 1]],
      at: 5,
    } as const;
    void documents.write([rights.admitted(write, 1000, () => documents.read(path))], () => {});
  }
  expect(documents.read(path)).toMatchObject({ strength: 1.5 });
});

test("what was done of a text never becomes less, in whatever order phones tell", () => {
  const path = "cn_articles_user_progress/ann_8031";
  const [more, less] = [
    [10, { completion: 0.8, dialogue_progress: 9 }],
    [20, { completion: 0.3, dialogue_progress: 4 }],
  ] as const;
  // Whoever starts over goes on from there.
  const both = { completion: 0.8, dialogue_progress: 4 };
  expect(heard(path, more, less)).toMatchObject(both);
  expect(heard(path, less, more)).toMatchObject(both);
});
