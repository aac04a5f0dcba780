import { autorun, computed, makeObservable, untracked } from "mobx";
import { FollowedRecord, stamped } from "../../../learner/followedRecord.ts";
import type { Known } from "../../../learner/knowledge.ts";
import type { Learner } from "../../../learner/learner.ts";
import { afterQuiet } from "../../../learner/quiet.ts";
import { textRepository } from "../../../learner/texts/textRepository.ts";
import { textWordLists } from "../../../learner/texts/textWordLists.ts";
import type { WordRepository } from "../../../learner/words/wordRepository.ts";
import { latestActivity, pathCounts } from "../../../rules/study/statistics.ts";
import { learningPath, type LearningPathRecord } from "../../../rules/texts/learningPath.ts";
import { fitSections, type Section, pathSectionsOf } from "../../../rules/texts/pathSections.ts";
import type { TextListEntry } from "../../../rules/texts/textListEntry.ts";
import { typeOfTextId } from "../../../rules/texts/textProgress.ts";
import { finalSection } from "../../../rules/words/hskLevels.ts";
import { buildPath, isFixed, reconcilePath, type LevelLessons } from "./chooseLessons.ts";
import { COURSE_ENTRIES, withCourses, withoutCourses } from "./courses.ts";
import { reviewsOf } from "./pathRows.ts";

/** A part of the path as a screen shows it. */
interface Lessons {
  readonly entries: readonly TextListEntry[];
  readonly total: number;
  readonly completed: number;
}

export interface PathSection extends Lessons, Omit<Section, "ids"> {}

/** Lessons that should open in a tunnel too are fetched when the screen has settled. */
const AHEAD = 4;

const NO_PATH = learningPath.fromCloud({});

/**
 * A learner's path through one level. It follows what is read, here and on other phones: what was begun joins it,
 * and the next section opens with the last lesson of the one before.
 */
export class LearningPathState extends FollowedRecord<LearningPathRecord> {
  readonly hskLevel: number;
  readonly #learner: Learner;
  readonly #dictionary: Pick<WordRepository, "levels">;
  readonly #texts: Pick<ReturnType<typeof textRepository>, "fetchAhead">;
  readonly #courses: readonly TextListEntry[];
  readonly #stops: readonly (() => void)[];

  constructor(learner: Learner, hskLevel: number, dictionary: Pick<WordRepository, "levels">) {
    super(learner.surroundings, learningPath.at(learner.uid, hskLevel), learningPath);
    this.hskLevel = hskLevel;
    this.#learner = learner;
    this.#dictionary = dictionary;
    // Not later: the person may be leaving when the first screen has settled.
    this.#texts = learner.use(textRepository);
    this.#courses = hskLevel === 1 ? COURSE_ENTRIES : [];
    makeObservable(this, {
      state: computed,
      entries: computed,
      begun: computed,
      sections: computed,
      current: computed,
      extras: computed,
    });
    learner.textLists.followLevel(hskLevel);
    learner.use(textWordLists).follow(hskLevel);
    this.#stops = [autorun(() => this.#keepUp()), autorun(() => this.#fetchAhead(), afterQuiet)];
  }

  /** "missing": this person has no path here yet. Only then the others tell what there is. */
  get state(): "loading" | "known" | "missing" {
    const { textProgress, wordProgress, textLists } = this.#learner;
    const hasLessons =
      textLists.planned.has(this.hskLevel) && this.#learner.use(textWordLists).knows(this.hskLevel);
    if (!this.value || !textProgress.all || !hasLessons) return "loading";
    const { pathIds, newSectionsAdded = this.hskLevel < 7 } = this.value;
    if (pathIds.length > 0 && newSectionsAdded) return "known";
    return wordProgress.all ? "missing" : "loading";
  }

  get #path(): LearningPathRecord {
    return this.value ?? NO_PATH;
  }

  /** In a large account the words come last, and lessons are chosen by them. */
  get canChoose() {
    return this.state === "known" && this.#learner.wordProgress.all !== undefined;
  }

  /** The lessons of the level that are out, and the courses. */
  get entries(): ReadonlyMap<string, TextListEntry> {
    const lessons = this.#learner.textLists.lessonsByLevel.get(this.hskLevel) ?? [];
    return new Map([...this.#courses, ...lessons].map((entry) => [entry.id, entry]));
  }

  /** Lessons that were begun, the earliest first. One that was withdrawn counts if it was completed before. */
  get begun(): ReadonlySet<string> {
    const begun = this.#learner.textProgress
      .startedOfLevel(this.hskLevel)
      ?.filter(({ textId }) => typeOfTextId(textId) === "lesson")
      .filter(({ textId, completion }) => completion === 1 || this.entries.has(textId))
      .toSorted((one, other) => one.learningStart - other.learningStart);
    return new Set(begun?.map(({ textId }) => textId));
  }

  /** The open sections, and those that are still shut. */
  get sections(): readonly PathSection[] {
    const sections = pathSectionsOf(this.#path, this.hskLevel, this.#isComplete);
    return sections.map(({ ids, ...section }) => ({ ...section, ...this.#lessonsOf(ids) }));
  }

  /** Lessons that were read although the path didn't need them. */
  get extras(): Lessons {
    return this.#lessonsOf(this.#path.extraIds ?? []);
  }

  /** The place of the section in which the learner goes on. */
  get current(): number {
    const unfinished = this.sections.findIndex(({ completed, total }) => completed < total);
    return unfinished < 0 ? this.sections.length - 1 : unfinished;
  }

  get reportDetails() {
    const { sections, extras, current, state, hskLevel } = this;
    const words = this.#learner.wordProgress.all;
    return {
      level: hskLevel,
      currentSection: current,
      lessonsCompleted: sections.map(({ completed }) => completed),
      lessonsInSections: sections.map(({ total }) => total),
      sections: sections.length,
      extraLessons: extras.total,
      extraLessonsCompleted: extras.completed,
      wordsOfLevel: words && [...words.values()].filter((word) => word.hskLevel === hskLevel).length,
      loaded: state === "known",
    };
  }

  /** The first path of the level, with what was read before. */
  build = () => {
    if (this.state === "missing") this.#choose([], [], { sizes: [] });
  };

  /** `refresh` can bring other lessons into the section that the learner has reached. */
  get canChange() {
    return this.sections[this.current]?.entries.some(({ id }) => !isFixed(id, this)) ?? false;
  }

  /** Puts other lessons in place of those that were not begun. False when the section in view stays as it is. */
  refresh = (): boolean => {
    if (!this.canChoose) return true;
    const idsInView = () => this.sections[this.current]!.entries.map(({ id }) => id).join();
    const before = idsInView();
    const later = this.sections[this.current]!.entries.map(({ id }) => id);
    this.#choose(this.#path.pathIds, this.#path.extraIds, { later });
    return idsInView() !== before;
  };

  override close() {
    for (const stop of this.#stops) stop();
    super.close();
  }

  /**
   * Runs when a text, the lessons of the level or the path itself have changed. Of these the path may come last, after
   * days in which the learner chose other lessons on another device: it isn't written before.
   */
  #keepUp() {
    const { state, begun, entries } = this;
    const { pathIds, studiedIds, extraIds = [] } = this.#path;
    if (state !== "known" || !this.surroundings.cloud.isCurrent(this.path)) return;
    const listed = new Set([...studiedIds, ...extraIds]);
    const isBehind =
      [...begun].some((id) => !listed.has(id)) ||
      pathIds.some((id) => !begun.has(id) && !entries.has(id)) ||
      (begun.size === 0 && this.#courses.some(({ id }) => !pathIds.includes(id)));
    if (!isBehind) this.#save(pathIds, extraIds);
    else if (this.canChoose) untracked(() => this.#choose(pathIds, extraIds, { keepNext: true }));
  }

  /** Takes up what was begun, and draws the rest of the path again. */
  #choose(
    pathIds: readonly string[],
    extraIds: readonly string[] = [],
    {
      keepNext = false,
      later = [],
      sizes = this.#path.sectionSizes,
    }: { keepNext?: boolean; later?: readonly string[]; sizes?: readonly number[] } = {},
  ) {
    const lessons = this.#lessons();
    if (!lessons) return;
    const { path, extras } = reconcilePath(withoutCourses(pathIds), extraIds, lessons);
    const chosen = buildPath(path, lessons, this.surroundings.random, { keepNext, later });
    // Anyone who went on without the courses is not called back to them.
    const isNew = pathIds.length === 0 || this.begun.size === 0;
    const hasCourses = this.#courses.some(({ id }) => isNew || pathIds.includes(id));
    this.#save(hasCourses ? withCourses(chosen) : chosen, extras, sizes);
  }

  /** Writes only what differs from the path that is known. */
  #save(pathIds: readonly string[], extraIds: readonly string[], sizes = this.#path.sectionSizes) {
    const { hskLevel, begun } = this;
    const sectionSizes = fitSections(pathIds.map(this.#isComplete), sizes, finalSection(hskLevel));
    const after: LearningPathRecord = {
      pathIds,
      studiedIds: pathIds.filter((id) => begun.has(id)),
      sectionSizes,
      extraIds,
      reviews: reviewsOf(hskLevel, sectionSizes),
      version: 1,
      ...(hskLevel === 7 && { newSectionsAdded: true }),
    };
    if (Object.keys(learningPath.changes(this.#path, after)).length === 0) return;
    const { cloud, uid } = this.surroundings;
    const counts = {
      [`learning_path_${hskLevel}`]: after.studiedIds.length || undefined,
      [`extra_articles_${hskLevel}`]: extraIds.length || undefined,
    };
    cloud.write(
      // Whole: of two phones that chose again, one wins.
      {
        do: "set",
        path: this.path,
        data: learningPath.toCloud(after),
        changes: stamped(uid, {}),
      },
      {
        do: "merge",
        path: latestActivity.at(uid),
        data: pathCounts.part(counts),
        changes: [latestActivity.change("lastOnline", "now"), latestActivity.change("updated", "now")],
      },
    );
  }

  #fetchAhead() {
    if (this.state !== "known" || !this.#learner.cloud.online) return;
    const { entries } = this.sections[this.current]!;
    const next = withoutCourses(entries.map(({ id }) => id)).filter((id) => !this.#isComplete(id));
    this.#texts.fetchAhead(next.slice(0, AHEAD));
  }

  #isComplete = (id: string) => this.#learner.textProgress.completionOf(id) === 1;

  #lessonsOf(ids: readonly string[]): Lessons {
    // One that was withdrawn has no ring, so it isn't counted either.
    const entries = ids.flatMap((id) => this.entries.get(id) ?? []);
    return {
      entries,
      total: entries.length,
      completed: entries.filter(({ id }) => this.#isComplete(id)).length,
    };
  }

  /** What the choice of lessons goes by. */
  #lessons(): Known<LevelLessons> {
    const { hskLevel, entries, begun } = this;
    const { all: records, studied } = this.#learner.wordProgress;
    if (!records || !studied) return undefined;
    const { levels } = this.#dictionary;
    const taught = this.#learner.use(textWordLists);
    // Before the dictionary has opened, every word of a lesson counts: nobody waits for their first lesson.
    const isOfLevel = (word: string) => !levels || levels.get(word) === hskLevel;
    const ofLevel = [...(levels?.values() ?? [])].filter((other) => other === hskLevel).length;
    const metCount = [...records.values()].filter((word) => word.hskLevel === hskLevel).length;
    return {
      hskLevel,
      words: new Map(
        withoutCourses([...entries.keys()]).map((id) => [id, (taught.of(id) ?? []).filter(isOfLevel)]),
      ),
      begun,
      learned: new Set([...studied].filter((word) => records.get(word)!.userWordLevel > 0)),
      metPercent: ofLevel > 0 ? Math.round((100 * metCount) / ofLevel) : 0,
    };
  }
}
