import { autorun, computed, makeObservable, untracked } from "mobx";
import type { Change } from "../../cloud/documents.ts";
import type { ArticleListEntry } from "../../content/articles.ts";
import { dayOf, weekKey } from "../../content/calendar.ts";
import { learningPath, type LearningPathRecord } from "../../content/learningPath.ts";
import { finalSection } from "../../content/levels.ts";
import { FollowedRecord } from "../../data/followedRecord.ts";
import type { Knowledge } from "../../data/knowledge.ts";
import type { Learner } from "../../data/learner.ts";
import { statisticsState } from "../../data/progress/statisticsState.ts";
import { textWordLists } from "../../data/texts/textWordLists.ts";
import type { WordRepository } from "../../data/words/wordRepository.ts";
import { buildPath, reconcilePath, type LevelLessons } from "./chooseLessons.ts";
import { reviewsOf } from "./rows.ts";
import { fitSections, plannedSections } from "./sections.ts";

/** A part of the path as a screen shows it. */
interface Lessons {
  readonly entries: readonly ArticleListEntry[];
  readonly total: number;
  readonly completed: number;
}

export interface PathSection extends Lessons {
  /** From 1. The last section of a level is its final one, however few lessons there are. */
  readonly number: number;
  readonly isOpen: boolean;
}

/** A double tap on the refresh button is one tap. */
const DOUBLE_TAP = 500;

/**
 * A learner's path through one level. It follows what is read, here and on other phones: what was begun joins it,
 * the next section opens with the last lesson of the one before, and statistics hear of it.
 */
export class LearningPathState extends FollowedRecord<LearningPathRecord> {
  readonly level: number;
  readonly #learner: Learner;
  readonly #dictionary: Pick<WordRepository, "levels">;
  readonly #stops: readonly (() => void)[];
  #refreshedAt = -Infinity;

  constructor(learner: Learner, level: number, dictionary: Pick<WordRepository, "levels">) {
    super(learner.surroundings, `users/${learner.uid}/private/learning_path_${level}`, learningPath);
    this.level = level;
    this.#learner = learner;
    this.#dictionary = dictionary;
    makeObservable(this, {
      state: computed,
      entries: computed,
      begun: computed,
      sections: computed,
      extras: computed,
    });
    learner.articles.followLevel(level);
    learner.use(textWordLists).follow(level);
    this.#stops = [autorun(() => this.#keepUp()), autorun(() => this.#tellFigures())];
  }

  /** "missing": this person has no path here yet. */
  get state(): Knowledge | "missing" {
    const { texts, words, articles } = this.#learner;
    const all = [this.knowledge, texts.knowledge, words.knowledge];
    if (all.includes("unreachable")) return "unreachable";
    const hasLessons = articles.planned.has(this.level) && this.#learner.use(textWordLists).knows(this.level);
    if (all.includes("loading") || !hasLessons) return "loading";
    const { pathIds, newSectionsAdded = this.level < 7 } = this.value;
    return pathIds.length > 0 && newSectionsAdded ? "known" : "missing";
  }

  /** The lessons of the level that are out. */
  get entries(): ReadonlyMap<string, ArticleListEntry> {
    const lessons = this.#learner.articles.lessonsByLevel.get(this.level) ?? [];
    return new Map(lessons.map((entry) => [entry.id, entry]));
  }

  /** Lessons that were begun, the earliest first. One that was withdrawn counts if it was completed before. */
  get begun(): ReadonlySet<string> {
    const begun = this.#learner.texts
      .startedOfLevel(this.level)
      .filter(({ learningTextType }) => learningTextType === "lesson")
      .filter(({ textId, completion }) => completion === 1 || this.entries.has(textId))
      .toSorted((one, other) => one.learningStart - other.learningStart);
    return new Set(begun.map(({ textId }) => textId));
  }

  /** The open sections, and those that are still shut. */
  get sections(): readonly PathSection[] {
    const { pathIds, sectionSizes } = this.value;
    const final = finalSection(this.level);
    const open = fitSections(pathIds.map(this.#isComplete), sectionSizes, final);
    const all = plannedSections(pathIds.length, open, final);
    let end = 0;
    return all.map((size, place) => ({
      ...this.#lessonsOf(pathIds.slice(end, (end += size))),
      number: place === all.length - 1 ? final : place + 1,
      isOpen: place < open.length,
    }));
  }

  /** Lessons that were read although the path didn't need them. */
  get extras(): Lessons {
    return this.#lessonsOf(this.value.extraIds ?? []);
  }

  /** The first path of the level, with what was read before. */
  build = () => {
    if (this.state !== "missing") return;
    const lessons = this.#lessons();
    const { path, extras } = reconcilePath([], [], lessons);
    this.#save(buildPath(path, lessons, this.surroundings.random), extras, []);
  };

  /** Puts other lessons in place of those that were not begun. */
  refresh = () => {
    const now = this.surroundings.now();
    if (this.state !== "known" || now - this.#refreshedAt < DOUBLE_TAP) return;
    this.#refreshedAt = now;
    const { pathIds, extraIds = [] } = this.value;
    this.#save(buildPath(pathIds, this.#lessons(), this.surroundings.random), extraIds);
  };

  override close() {
    for (const stop of this.#stops) stop();
    super.close();
  }

  /** Runs when a text, the lessons of the level or the path itself have changed. */
  #keepUp() {
    if (this.state !== "known") return;
    const { pathIds, studiedIds, extraIds = [] } = this.value;
    const { begun, entries } = this;
    const known = new Set([...studiedIds, ...extraIds]);
    const isBehind =
      [...begun].some((id) => !known.has(id)) || pathIds.some((id) => !begun.has(id) && !entries.has(id));
    if (!isBehind) return this.#save(pathIds, extraIds);
    untracked(() => {
      const lessons = this.#lessons();
      const { path, extras } = reconcilePath(pathIds, extraIds, lessons);
      this.#save(buildPath(path, lessons, this.surroundings.random, { keepNext: true }), extras);
    });
  }

  /** Writes only what differs from the path that is known. */
  #save(pathIds: readonly string[], extraIds: readonly string[], sizes = this.value.sectionSizes) {
    const { level, begun, value } = this;
    const sectionSizes = fitSections(pathIds.map(this.#isComplete), sizes, finalSection(level));
    const after: LearningPathRecord = {
      pathIds,
      studiedIds: pathIds.filter((id) => begun.has(id)),
      sectionSizes,
      extraIds,
      reviews: reviewsOf(level, sectionSizes),
      version: 1,
      ...(level === 7 && { newSectionsAdded: true }),
    };
    if (Object.keys(learningPath.changes(value, after)).length === 0) return;
    const { cloud, uid } = this.surroundings;
    const counts = [
      [`learning_path_${level}`, after.studiedIds.length],
      [`extra_articles_${level}`, extraIds.length],
    ] as const;
    cloud.write(
      // Whole: of two phones that chose anew, one wins.
      {
        do: "set",
        path: this.path,
        data: { ...learningPath.toCloud(after), user_id: uid },
        changes: [[["updated"], "now"]],
      },
      {
        do: "merge",
        path: `athena/${uid}`,
        changes: [
          ...counts.flatMap(([field, count]): Change[] => (count > 0 ? [[[field], "set", count]] : [])),
          [["last_online"], "now"],
          [["updated"], "now"],
        ],
      },
    );
  }

  /** For each section what is done and what is left, as soon as more lessons are complete than statistics know. */
  #tellFigures() {
    const statistics = this.#learner.use(statisticsState);
    if (this.state !== "known" || statistics.knowledge !== "known") return;
    const level = `hsk${this.level}`;
    const completed = this.sections.reduce((sum, section) => sum + section.completed, 0);
    if (completed <= (statistics.value.articlesCompleted?.[level] ?? 0)) return;
    const week = weekKey(dayOf(this.surroundings.now())).replace("-", "_");
    const open = this.sections.filter(({ isOpen }) => isOpen);
    this.surroundings.cloud.write({
      do: "merge",
      path: `users/${this.surroundings.uid}/private/data_summary`,
      changes: [
        ...open.map(({ number, completed: done, total }): Change => [
          ["learning_path_progress", week, level, String(number)],
          "set",
          [done, total - done],
        ]),
        [["articles_completed", level], "set", completed],
        [["updated"], "now"],
      ],
    });
  }

  #isComplete = (id: string) => this.#learner.texts.records.get(id)?.completion === 1;

  #lessonsOf(ids: readonly string[]): Lessons {
    return {
      entries: ids.flatMap((id) => this.entries.get(id) ?? []),
      total: ids.length,
      completed: ids.filter(this.#isComplete).length,
    };
  }

  /** What the choice of lessons goes by. */
  #lessons(): LevelLessons {
    const { level, entries, begun } = this;
    const { records, studied } = this.#learner.words;
    const { levels } = this.#dictionary;
    const taught = this.#learner.use(textWordLists);
    // Before the dictionary has opened, every word of a lesson counts: nobody waits for their first lesson.
    const isOfLevel = (word: string) => levels.size === 0 || levels.get(word) === level;
    const ofLevel = [...levels.values()].filter((other) => other === level).length;
    const met = [...records.values()].filter((word) => word.hskLevel === level).length;
    return {
      level,
      words: new Map([...entries.keys()].map((id) => [id, (taught.of(id) ?? []).filter(isOfLevel)])),
      begun,
      learned: new Set([...studied].filter((word) => records.get(word)!.userWordLevel > 0)),
      metPercent: Math.round((100 * met) / Math.max(1, ofLevel)),
    };
  }
}
