/** Awards: what each level asks for, how far a person is, and what comes next. */

import { sum } from "../lists.ts";
import { type AwardLevelProgress, awardProgress, type AwardProgress } from "../people/profiles.ts";
import { ACHIEVED_STATUSES, type AchievedStatus } from "../records/codes.ts";
import { finalSection } from "../words/hskLevels.ts";
import { AWARDS, type Award, type LevelCondition } from "./awardCatalogue.ts";

/** An award as one person has it; without progress, nothing counts for it yet. */
export type PersonalAward = Award & Partial<AwardProgress>;

interface AwardLists {
  readonly withProgress: readonly PersonalAward[];
  readonly notStarted: readonly PersonalAward[];
}

type ProgressById = Readonly<Record<string, AwardProgress>>;

/** The highest level that the person has, from 0; -1 for none. */
export const reachedLevel = ({ completed }: Partial<AwardProgress>) => completed?.lastIndexOf(true) ?? -1;

/** What a level asks for; 0 where it is no number, and where there is no such level. */
export function levelValue({ levelsConditions }: Award, level: number): number {
  const condition = levelsConditions[level];
  return condition && "value" in condition ? condition.value : 0;
}

/** What counts for awards, as it stands now. */
export interface AwardFigures {
  readonly articlesCountByCategory: Readonly<Record<string, number>>;
  /** They are lessons, and about no topic. */
  readonly courses: number;
  readonly hours: number;
  readonly streak: number;
  /** Also one that has ended: no phone may have told of it in time. */
  readonly longestStreak: number;
  /** Sections of the learning path: "3_2" is the second of HSK 3. */
  readonly sections: ReadonlyMap<string, AwardLevelProgress>;
}

/** Each is reached with the last section of an HSK level. */
const LEVEL_AWARDS = AWARDS.filter(({ levelsConditions: [first] }) => {
  return first?.condition === "steps" && first.section === finalSection(first.hsk);
});

/**
 * The progress on every award that the figures change. Levels are never lost again. The awards for HSK levels come
 * before the one that counts them, so both are reached together.
 */
export function evaluateAwards(before: ProgressById, figures: AwardFigures, now: number): ProgressById {
  const after: Record<string, AwardProgress> = { ...before };
  const changed: Record<string, AwardProgress> = {};
  for (const award of AWARDS) {
    const levelsUp = LEVEL_AWARDS.filter(({ id }) => reachedLevel(after[id] ?? {}) >= 0).length;
    const progress = evaluate(award, before[award.id], { ...figures, levelsUp }, now);
    if (progress) after[award.id] = changed[award.id] = progress;
  }
  return changed;
}

type Figures = AwardFigures & { readonly levelsUp: number };

function evaluate(
  { levelsConditions }: Award,
  before: AwardProgress | undefined,
  figures: Figures,
  now: number,
): AwardProgress | undefined {
  const had = (level: number) => before?.completed[level] === true;
  const progress = levelsConditions.map(
    (condition, level) => (had(level) && before?.progress[level]) || progressTowards(condition, figures),
  );
  const status = progress.map((figure, level) => (had(level) ? "achieved" : statusOf(figure)));
  const completed = status.map((one) => one === "achieved");
  if (!before && progress.every(({ studied }) => studied === 0)) return undefined;
  const next = { progress, completed, status: status.map((one) => ACHIEVED_STATUSES.indexOf(one)) };
  const isSame = before && Object.keys(awardProgress.changes(before, { ...before, ...next })).length === 0;
  if (isSame) return undefined;
  const completedAt = completed.flatMap((isCompleted, level) => {
    if (!isCompleted) return [];
    return [had(level) ? (before?.completedAt?.[level] ?? null) : now];
  });
  return { ...next, lastUpdated: now, ...(completedAt.length > 0 && { completedAt }) };
}

function progressTowards(condition: LevelCondition, figures: Figures): AwardLevelProgress {
  if (condition.condition === "steps") {
    return figures.sections.get(`${condition.hsk}_${condition.section}`) ?? { missing: 0, studied: 0 };
  }
  const { value } = condition;
  const count = countFor(condition, figures);
  const isCapped = condition.condition === "time" || condition.condition === "streak";
  return { missing: Math.max(0, value - count), studied: isCapped ? Math.min(value, count) : count };
}

function countFor(condition: Exclude<LevelCondition, { condition: "steps" }>, figures: Figures): number {
  const { articlesCountByCategory: counts, courses, hours, streak, longestStreak, levelsUp } = figures;
  switch (condition.condition) {
    case "articles": {
      if (condition.category === "topic") return Object.keys(counts).length;
      if (condition.category !== "all") return counts[condition.category] ?? 0;
      return courses + sum(Object.values(counts));
    }
    case "time":
      return hours;
    case "streak":
      return longestStreak >= condition.value ? longestStreak : streak;
    case "levels_up":
      return levelsUp;
  }
}

function statusOf({ missing, studied }: AwardLevelProgress): AchievedStatus {
  if (missing === 0) return studied > 0 ? "achieved" : "notAchieved";
  return missing > Math.floor((studied + missing) / 2) ? "notAchieved" : "almostAchieved";
}

/**
 * A person's awards, and the others. Along the learning path only the present neighbourhood counts: a section that
 * was begun and left behind is none of the person's awards, and those before the first finished one aren't offered.
 */
export function mergeProgress(progress: ProgressById): AwardLists {
  const merged = AWARDS.flatMap((award): PersonalAward[] => {
    const own = progress[award.id];
    return own ? [{ ...award, ...own }] : [];
  });
  const landmarks = merged.filter(({ collection }) => collection === "landmark");
  const lastDate = ({ completedAt }: PersonalAward) => completedAt?.at(-1) ?? 0;
  const latest = landmarks
    .filter(({ completedAt }) => completedAt)
    .reduce<PersonalAward | undefined>(
      (last, award) => (last && lastDate(last) > lastDate(award) ? last : award),
      undefined,
    );
  const isPassedOver = (award: PersonalAward) =>
    award.collection === "landmark" &&
    !isComplete(award) &&
    latest !== undefined &&
    Number(award.id) < Number(latest.id);
  const withProgress = merged.filter((award) => !isPassedOver(award));
  const started = new Set(withProgress.map(({ id }) => id));
  const first = Math.min(
    ...landmarks.filter((award) => reachedLevel(award) >= 0).map(({ id }) => Number(id)),
  );
  const isBehind = ({ collection, id }: Award) =>
    collection === "landmark" && first < Infinity && Number(id) < first;
  return {
    withProgress,
    notStarted: AWARDS.filter((award) => !started.has(award.id) && !isBehind(award)),
  };
}

const isComplete = ({ completed = [] }: PersonalAward) =>
  completed.length > 0 && completed.every((done) => done === true);

/** What the person has for the level after the one they reached. */
export function nextLevelProgress(award: PersonalAward): AwardLevelProgress {
  const next = reachedLevel(award) + 1;
  return award.progress?.[next] ?? { missing: levelValue(award, next), studied: 0 };
}

/** How far it is from the level that the person reached to the next one, 0 to 1. */
export function nextLevelFraction(award: PersonalAward): number {
  const reached = reachedLevel(award);
  const [from, to] = [levelValue(award, reached), levelValue(award, reached + 1)];
  if (to - from < 1) return 0;
  return Math.min(1, Math.max(0, (nextLevelProgress(award).studied - from) / (to - from)));
}

/** Puts what a level asks for into a text about it, and the topics that the person has read about. */
export const fillAwardTemplate = (template: string, value: number, topics: readonly string[]) =>
  template
    .replaceAll("{req_value}", String(value))
    .replace(/\b1 (hour|day|article|topic|distinct realm|language peak|HSK level)s\b/g, "1 $1")
    .replaceAll(
      "{topics_read}",
      new Intl.ListFormat("en", { type: "conjunction" }).format(topics.map((topic) => `'${topic}'`)),
    );
