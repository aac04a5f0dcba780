import { autorun, makeAutoObservable, observableRef, observableShallow, runInAction } from "mobx";
import { addDays } from "../../rules/calendar.ts";
import type { Data, Of } from "../../rules/records/kinds.ts";
import {
  entryFromRow,
  entryOfText,
  rowOfEntry,
  type TextListEntry,
  entriesFromRows,
  linkedTexts,
  textRows,
  lessonRows,
  sharedRows,
  writtenRows,
  NEW_DAYS,
} from "../../rules/texts/textListEntry.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import { type LearningText, learningTextFromDocument, privateText } from "../../rules/texts/texts.ts";
import { HSK_LEVELS } from "../../rules/words/hskLevels.ts";
import type { Clock } from "../clock.ts";
import { type Known, KnowledgeOfStore } from "../knowledge.ts";
import type { TextProgressStore } from "../progress/textProgressStore.ts";
import { afterQuiet } from "../quiet.ts";
import type { PreferencesStore } from "../settings/preferencesStore.ts";
import type { SettingsStore } from "../settings/settingsStore.ts";
import type { LearnerStore, Surroundings } from "../surroundings.ts";

/** So many of the latest articles come to the phone before anybody opens them. */
const AHEAD = 6;

type Entries = readonly TextListEntry[];

const byDate = (one: TextListEntry, other: TextListEntry) =>
  other.date.localeCompare(one.date) || one.hskLevel - other.hskLevel;

/** A document keeps its rows as they came: of one day, the text that was written or shared last stands first. */
const lastFirst = (rows: Data): Data => Object.fromEntries(Object.entries(rows).toReversed());

/** What has come of a list; as long as nothing has, only a whole list is an answer. */
const soFar = (entries: Entries, isWhole: boolean) => (entries.length > 0 || isWhole ? entries : undefined);

/** The lists of texts that a learner can open. */
export class TextLists implements LearnerStore {
  /** Lessons of each level that was asked for, and always of the learner's own; also those of days to come. */
  readonly planned = new Map<number, Entries>();
  /** Rows of the texts that the learner wrote. */
  written: Known<Entries> = undefined;
  /** Just written: the server has no row for them yet. */
  preparing: Entries = [];
  /** Shared by friends and teachers, who named the learner. */
  named: Known<Entries> = undefined;
  /** Opened through a link that somebody sent. */
  linked: Known<Entries> = undefined;
  readonly ready: Promise<void>;

  readonly #surroundings: Surroundings;
  readonly #settings: Pick<SettingsStore, "hskLevel">;
  readonly #preferences: Pick<PreferencesStore, "value">;
  readonly #textProgress: TextProgressStore;
  readonly #clock: Clock;
  readonly #knowledge = new KnowledgeOfStore();
  readonly #stops: (() => void)[] = [];
  readonly #followedLevels = new Set<number>();
  #linkedIds: readonly string[] = [];
  /** Rows whose texts were brought to the phone. */
  readonly #fetched = new Set<string>();

  constructor(
    surroundings: Surroundings,
    settings: Pick<SettingsStore, "hskLevel">,
    preferences: Pick<PreferencesStore, "value">,
    textProgress: TextProgressStore,
    clock: Clock,
  ) {
    this.#surroundings = surroundings;
    this.#settings = settings;
    this.#preferences = preferences;
    this.#textProgress = textProgress;
    this.#clock = clock;
    this.ready = this.#knowledge.ready;
    makeAutoObservable(
      this,
      {
        ready: false,
        planned: observableShallow,
        written: observableRef,
        preparing: observableRef,
        named: observableRef,
        linked: observableRef,
      },
      { autoBind: true },
    );
    const { uid } = surroundings;
    this.#followRows(writtenRows.at(uid), (rows) => {
      this.written = this.#read(lastFirst(rows), { creatorId: uid });
      // Once a row has come the entry is done: deleting the text takes the row away again.
      this.preparing = this.preparing.filter(({ id }) => !Object.hasOwn(rows, id));
    });
    this.#followRows(sharedRows.at(uid), (rows) => (this.named = this.#read(lastFirst(rows))));
    this.#follow(linkedTexts.at(uid), (data) => {
      this.#openLinks(linkedTexts.fromCloud(data));
    });
    // Changing the level brings its lessons at once.
    this.#stops.push(
      autorun(() => this.followLevel(this.#settings.hskLevel)),
      autorun(() => this.#fetchAhead(), afterQuiet),
    );
  }

  /** Written by the learner. */
  get own(): Known<Entries> {
    if (!this.written) return undefined;
    const ids = new Set(this.written.map(({ id }) => id));
    return [...this.preparing.filter(({ id }) => !ids.has(id)), ...this.written];
  }

  /** Shows a text that was just written until its row has come. */
  prepare(entry: TextListEntry) {
    this.preparing = [...this.preparing, { ...entry, state: "inProgress" }];
  }

  /** The lessons of all known levels that have come out by today. */
  get lessonsByLevel(): ReadonlyMap<number, Entries> {
    const { today } = this.#clock;
    const isOut = ({ date }: TextListEntry) => date <= today;
    return new Map([...this.planned].map(([level, entries]) => [level, entries.filter(isOut)]));
  }

  /** Lessons of the learner's level, newest first. */
  get lessons(): Known<Entries> {
    return this.lessonsByLevel.get(this.#settings.hskLevel);
  }

  /** Those of the topics that the learner chose: the list that people see. */
  get chosenLessons(): Known<Entries> {
    const { selectedTopics } = this.#preferences.value;
    return this.lessons?.filter(({ category }) => selectedTopics.includes(category));
  }

  get shared(): Known<Entries> {
    const { named, linked } = this;
    if (!named) return undefined;
    const ids = new Set(named.map(({ id }) => id));
    const all = [...named, ...(linked ?? []).filter(({ id }) => !ids.has(id))];
    return soFar(all.toSorted(byDate), linked !== undefined);
  }

  /** Marked texts of all kinds and levels, newest first; of one day, the latest mark first. */
  get favourites(): Known<Entries> {
    const { favorites, records } = this.#textProgress;
    if (!favorites || !this.own || !this.shared) return undefined;
    const all = [...this.lessonsByLevel.values(), this.own, this.shared].flat();
    const markedAt = (id: string) => records.get(id)?.favoriteDate ?? 0;
    const marked = all
      .filter(({ id }) => favorites.has(id))
      .toSorted((one, other) => other.date.localeCompare(one.date) || markedAt(other.id) - markedAt(one.id));
    return soFar(marked, this.hasAllFavourites);
  }

  /** False while the lessons of some levels are still to come. */
  get hasAllFavourites() {
    return [...this.#levelsOfFavourites()].every(this.#isPlanned);
  }

  /** Recent texts that the learner has not opened: marks in the lists, numbers on the tabs. */
  get unread() {
    return {
      lessons: this.#newAmong(this.chosenLessons),
      own: this.#newAmong(this.own),
      shared: this.#newAmong(this.shared),
    };
  }

  isNew({ id, date, creatorId }: TextListEntry): boolean {
    if (creatorId === this.#surroundings.uid || !this.#textProgress.all) return false;
    const { today } = this.#clock;
    const recent = date <= today && date >= addDays(today, 1 - NEW_DAYS);
    // Opening it made its record, on whatever phone.
    return recent && !this.#textProgress.records.get(id);
  }

  /** Whether an entry reached the learner only through a link. */
  isLinked(id: string) {
    return (this.linked ?? []).some((entry) => entry.id === id);
  }

  /** Keeps a text that somebody sent a link to. */
  keepLinked(id: string) {
    if (!this.isLinked(id)) this.#changeLinked("union", id);
  }

  /** A text from somebody's profile stands in no list here: with a heart it does, or nobody would find it again. */
  keepMarked({
    textId,
    learningTextType,
    creator,
  }: Pick<LearningText, "textId" | "learningTextType" | "creator">) {
    const isListed = learningTextType === "lesson" || creator === this.#surroundings.uid;
    if (!isListed && !this.named?.some(({ id }) => id === textId)) this.keepLinked(textId);
  }

  /** A linked text was opened: it may be called something else by now. */
  renewLinked(text: LearningText) {
    const entry = entryOfText(text);
    const before = this.linked?.find(({ id }) => id === entry.id);
    if (!before) return;
    this.linked = this.linked!.map((one) => (one === before ? entry : one));
    this.#noteRow(entry.id, entry, { [entry.id]: rowOfEntry(before, "") });
  }

  /** Takes a text off the list whose author deleted it or stopped sharing it. */
  forgetLinked(id: string) {
    this.linked = this.linked?.filter((entry) => entry.id !== id);
    this.#changeLinked("remove", id);
  }

  /** Published lessons of all levels, for administrators. */
  get published(): Known<Entries> {
    return soFar(
      [...this.lessonsByLevel.values()].flat().toSorted(byDate),
      HSK_LEVELS.every(this.#isPlanned),
    );
  }

  followAllLevels() {
    for (const level of HSK_LEVELS) this.followLevel(level);
  }

  /** Favourite lessons may belong to levels that the learner has left. */
  followFavourites() {
    return autorun(() => {
      for (const level of this.#levelsOfFavourites()) this.followLevel(level);
    });
  }

  followLevel(level: number) {
    if (this.#followedLevels.has(level)) return;
    this.#followedLevels.add(level);
    this.#followRows(lessonRows.at(level), (rows) => {
      this.planned.set(level, this.#read(rows, { hskLevel: level }));
      if (level === this.#settings.hskLevel) this.#knowledge.known();
    });
  }

  close() {
    for (const stop of this.#stops) stop();
    this.#knowledge.end();
  }

  #changeLinked(change: "union" | "remove", id: string) {
    const path = linkedTexts.at(this.#surroundings.uid);
    const changes = [linkedTexts.change("ids", change, [id]), linkedTexts.change("updated", "now")];
    if (change === "remove") changes.push(linkedTexts.change(["rows", id], "delete"));
    this.#surroundings.cloud.write({ do: "merge", path, changes });
  }

  /** Keeps what the list shows of a linked text. */
  #noteRow(id: string, entry: TextListEntry, rows: Data) {
    const row = rowOfEntry(entry, "");
    if (JSON.stringify(row) === JSON.stringify(rows[id])) return;
    const path = linkedTexts.at(this.#surroundings.uid);
    const changes = [linkedTexts.change(["rows", id], "set", row)];
    this.#surroundings.cloud.write({ do: "merge", path, changes });
  }

  #newAmong(entries: Known<Entries>): Known<number> {
    return this.#textProgress.all && entries?.filter((entry) => this.isNew(entry)).length;
  }

  #isPlanned = (level: number) => this.planned.has(level);

  /** All levels, if it isn't known of which one a favourite lesson is. */
  #levelsOfFavourites(): ReadonlySet<number> {
    const { favorites, records } = this.#textProgress;
    const lessons = [...(favorites ?? [])].filter((id) => typeOfTextId(id) === "lesson");
    return new Set(lessons.flatMap((id) => records.get(id)?.hskLevel ?? HSK_LEVELS));
  }

  #read(rows: Data, common: Parameters<typeof entriesFromRows>[3] = {}): Entries {
    const report = (fault: string) => this.#surroundings.reportError("read rows of texts", fault);
    return entriesFromRows(Object.keys(rows), rows, report, common).toSorted(byDate);
  }

  #followRows(path: string, changed: (rows: Data) => void) {
    this.#follow(path, (data) => changed(textRows.fromCloud(data).rows));
  }

  #follow(path: string, changed: (data: Data | null) => void) {
    const { cloud, reportError } = this.#surroundings;
    this.#stops.push(
      cloud.follow(path, {
        changed: ({ data }) => runInAction(() => changed(data)),
        failed: (error) => reportError("follow list of texts", error),
      }),
    );
  }

  #openLinks({ ids, rows }: Pick<Of<typeof linkedTexts>, "ids" | "rows">) {
    const { cloud, reportError, ask } = this.#surroundings;
    if (ids.length > 0 && ids.join() === this.#linkedIds.join()) return;
    this.#linkedIds = ids;
    /** null: it is no longer there. */
    const opened = new Map<string, Known<TextListEntry | null>>();
    const open = (id: string, entry: Known<TextListEntry | null>) => {
      opened.set(id, entry);
      // A longer list has come meanwhile, or a shorter one.
      if (this.#linkedIds !== ids || opened.size < ids.length) return;
      const entries = ids.flatMap((one) => opened.get(one) ?? []);
      const isWhole = ids.every((one) => opened.get(one) !== undefined);
      runInAction(() => (this.linked = soFar(entries, isWhole)));
    };
    if (ids.length === 0) this.linked = [];
    for (const id of ids) {
      // A text that is no longer shared says so when it is tapped; until then it keeps its place.
      const report = (fault: string) => reportError("linked article", fault);
      const storedEntry = () => (Object.hasOwn(rows, id) ? entryFromRow(id, rows[id], report) : undefined);
      ask(() => cloud.read(privateText.at(id)), { unreachable: () => open(id, storedEntry()) }).then(
        (data) => {
          const text = learningTextFromDocument(id, "shared", data, report);
          const entry = text && entryOfText(text);
          // Without a connection it is the phone's copy, which may be older than the row.
          if (entry && cloud.online) this.#noteRow(id, entry, rows);
          open(id, entry ?? storedEntry() ?? null);
        },
        () => open(id, storedEntry() ?? null),
      );
    }
  }

  /** A text that was just written or shared opens in the next tunnel, too. */
  #fetchAhead() {
    const { cloud, ask } = this.#surroundings;
    const latest = [...(this.own ?? []), ...(this.shared ?? [])].toSorted(byDate).slice(0, AHEAD);
    for (const entry of latest) {
      const row = JSON.stringify(entry);
      if (this.#fetched.has(row)) continue;
      this.#fetched.add(row);
      ask(() => cloud.read(privateText.at(entry.id))).catch(() => {});
    }
  }
}
