/**
 * Somebody studies with the app's own stores, rules and lessons: a new lesson a day, an old one, and what is due. The
 * server hears of it each evening. Two months take seconds, half a year takes minutes:
 * `DAYS=200 npx vitest run --testTimeout 300000 tools/year/learner.test.ts`
 */

import { readFileSync } from "node:fs";
import { brotliDecompressSync } from "node:zlib";
import { expect, test, vi } from "vitest";
import type { TrainingRequest } from "../../src/journeys/trainingRequest.ts";
import type { Learner } from "../../src/learner/learner.ts";
import { ownFigures } from "../../src/learner/progress/ownFigures.ts";
import { aLearner } from "../../src/learner/testing/index.ts";
import { wordRepository } from "../../src/learner/words/wordRepository.ts";
import { dayOf } from "../../src/rules/calendar.ts";
import { type Chance, pick } from "../../src/rules/chance.ts";
import { Dictionary, DictionaryAnswers } from "../../src/rules/dictionary/index.ts";
import { sum } from "../../src/rules/lists.ts";
import { userProfile } from "../../src/rules/people/profiles.ts";
import { seededChance } from "../../src/rules/testing/index.ts";
import { typeOfTextId } from "../../src/rules/texts/textProgress.ts";
import { DAY, SECOND } from "../../src/rules/time.ts";
import { HSK_LEVELS } from "../../src/rules/words/hskLevels.ts";
import type { WordDetails } from "../../src/rules/words/words.ts";
import { lessonSeed } from "../../src/server/content/index.ts";
import { Documents, openDatabase, plant } from "../../src/server/documents/index.ts";
import { progressReport } from "../../src/server/notices/progressReport.ts";
import { startReactions } from "../../src/server/reactions/index.ts";
import { countDue } from "../../src/subjects/exercises/engine/chooseWords.ts";
import { loadTraining } from "../../src/subjects/exercises/session/material.ts";
import { Training } from "../../src/subjects/exercises/session/training.ts";
import { learningPathOf } from "../../src/subjects/texts/path/learningPathOf.ts";
import type { LearningPathState } from "../../src/subjects/texts/path/learningPathState.ts";
import { isRowOpen, reviewId, rowsOf } from "../../src/subjects/texts/path/pathRows.ts";

const DAYS = Number(process.env.DAYS ?? 60);
/** In an evening, with one lesson or with all that is due. */
const MOST_SESSIONS = 40;
const EVENING = Date.parse("2027-01-04T18:00:00Z");

let now = EVENING;

/** A server in memory with all lessons, and a phone that knows the real dictionary. */
async function aLearnerWithServer() {
  vi.stubGlobal(
    "Worker",
    class extends EventTarget {
      postMessage() {}
      terminate() {}
    },
  );
  const database = openDatabase(":memory:");
  const server = new Documents(database, () => now);
  const reactions = startReactions(server, (tag, error) => expect.fail(`${tag}: ${String(error)}`));
  await plant(database, server, await lessonSeed("data/lessons/lessons.jsonl"));
  await reactions.settled();
  const paths = [
    ...HSK_LEVELS.flatMap((level) => [`app_info/lessons_${level}`, `app_info/words_${level}`]),
    ...server.pathsFrom("cn_articles_lessons/"),
  ];
  const documents = Object.fromEntries(paths.map((path) => [path, server.read(path)!]));
  const { learner, cloud } = aLearner({ documents, now: () => now });
  const dictionary = new Dictionary(brotliDecompressSync(readFileSync("data/dictionary/dictionary.txt.br")));
  const answers = new DictionaryAnswers(dictionary);
  const levels = new Map(answers.levels());
  const byLevel = new Map<number, string[]>(
    HSK_LEVELS.map((level) => [level, [...levels.keys()].filter((word) => levels.get(word) === level)]),
  );
  const known = new Map<string, readonly WordDetails[]>();
  const detailsOf = (word: string) => {
    const details = known.get(word) ?? answers.briefDetails([word]);
    known.set(word, details);
    return details;
  };
  Object.assign(learner.use(wordRepository), {
    levels,
    wordsOfLevel: async (level: number) => byLevel.get(level),
    briefDetails: async (words: readonly string[]) => words.flatMap(detailsOf),
    details: async (word: string) => detailsOf(word)[0],
  });
  /** At the end of a day the server hears of all that has changed. */
  const sync = async () => {
    const changed = new Set(cloud.written.splice(0).map(({ path }) => path));
    // Into the summary the server writes, too.
    const kind = (path: string) => (path.endsWith("/data_summary") ? "merge" : "set");
    const writes = [...changed].map(
      (path) => ({ do: kind(path), path, data: cloud.documents.get(path)! }) as const,
    );
    await server.put(...writes);
    await reactions.settled();
  };
  return { learner, server, sync };
}

/** Of a hundred answers three are wrong. */
const isRight = (chance: Chance) => chance() < 0.97;

async function practise(learner: Learner, request: TrainingRequest, chance: Chance) {
  const training = new Training(learner, await loadTraining(learner, request));
  // What is due is turned on cards: the quickest exercise, for the same rules.
  if (Object.keys(request).length === 0) training.turnCards();
  while (training.exercise) {
    const { pairs, word, isIntroduction } = training.exercise;
    now += 6 * SECOND;
    if (pairs) for (const pair of pairs) training.answer(pair.word, isRight(chance));
    else if (!isIntroduction) training.answer(word, isRight(chance));
    training.next();
  }
  return training.practised;
}

/** As the last page of a course does it. */
function completeCourse({ textProgress, days }: Learner, textId: string) {
  const text = { textId, hskLevel: 1, learningTextType: "intro" } as const;
  const done = { completion: 1, completedDate: now };
  textProgress.change(text, done);
  days.noteText({ ...text, ...done });
}

/** What the path lets the learner open. */
function openLessons({ sections, hskLevel }: LearningPathState, { textProgress }: Learner): string[] {
  return sections.flatMap(({ isOpen, entries }, section) => {
    if (!isOpen) return [];
    const completions = entries.map(({ id }) => textProgress.completionOf(id) ?? 0);
    const completionOf = (review: number) =>
      textProgress.records.get(reviewId(hskLevel, String(section), review))?.completion;
    const rows = rowsOf(hskLevel, String(section), entries.length).filter(({ review }) => !review);
    const reached = rows.flatMap((row) => (isRowOpen(row, completions, completionOf) ? row.texts : []));
    return entries.flatMap(({ id }, index) => (completions[index]! > 0 || reached.includes(index) ? id : []));
  });
}

test("no ring opens again, no lesson locks, every due word is asked, and all figures agree", async () => {
  const { learner, server, sync } = await aLearnerWithServer();
  const { textProgress, wordProgress, settings, days } = learner;
  await Promise.all([learner.ready, textProgress.ready, wordProgress.ready, days.ready]);
  const chance = seededChance(3);
  const complete = new Set<string>();
  let open = new Set<string>();
  let completedBefore = 0;
  for (let day = 0; day < DAYS; day++) {
    now = EVENING + day * DAY;
    learner.clock.look();
    // On Mondays the next report begins.
    if (day % 7 === 0) completedBefore = complete.size;
    const path = learningPathOf(learner);
    await vi.waitFor(() => expect(path.state).not.toBe("loading"));
    path.build();

    const next = openLessons(path, learner).find((id) => textProgress.completionOf(id) !== 1)!;
    if (typeOfTextId(next) === "intro") completeCourse(learner, next);
    for (let sessions = 0; textProgress.completionOf(next) !== 1; sessions++) {
      expect(sessions, `sessions for ${next}`).toBeLessThan(MOST_SESSIONS);
      await practise(learner, { textId: next }, chance);
    }
    const old = pick(
      [...complete].filter((id) => typeOfTextId(id) === "lesson"),
      chance,
    );
    if (old !== undefined) await practise(learner, { textId: old }, chance);
    // A mistake brings a word back in ten minutes: what counts is that each had its turn.
    const waiting = () =>
      [...wordProgress.due!].filter(
        (word) => wordProgress.records.get(word)!.nextTraining < EVENING + day * DAY,
      );
    for (
      let sessions = 0;
      countDue(waiting(), (word) => wordProgress.records.get(word), settings.hskLevel) > 0;
      sessions++
    ) {
      expect(sessions, `sessions on day ${day}`).toBeLessThan(MOST_SESSIONS);
      await practise(learner, {}, chance);
    }

    const openNow = new Set(openLessons(path, learner));
    expect([...open].filter((id) => !openNow.has(id))).toEqual([]);
    expect([...complete].filter((id) => textProgress.completionOf(id) !== 1)).toEqual([]);
    open = openNow;
    complete.add(next);

    const figures = ownFigures(learner);
    const onPath = sum([...path.sections, path.extras].map(({ completed }) => completed));
    expect(onPath).toBe(textProgress.completedLessons!.get(settings.hskLevel));
    expect(figures.totalArticlesCompleted).toBe(complete.size);
    await sync();
    const shown = userProfile.fromCloud(server.read("users/ada"));
    expect({ streak: 0, totalWordsStudied: 0, ...shown }).toMatchObject(figures);
    const report = progressReport(server, "ada", "week", dayOf(now + DAY));
    const told = /articles completed: (\d+)/.exec(report?.body ?? "")?.[1];
    expect(Number(told)).toBe(complete.size - completedBefore);

    if (openNow.size === [...openNow].filter((id) => textProgress.completionOf(id) === 1).length) {
      settings.change({ hsk: settings.hskLevel + 1 });
      open = new Set();
    }
  }
  await learner.close();
});
