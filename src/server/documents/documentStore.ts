import { sameValue } from "../../cloud/apply.ts";
import {
  lastSegment,
  type Data,
  type FoundDocument,
  type NewWrite,
  type Query,
  type Write,
} from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import { type EarlierEpochs, LARGEST_DOCUMENT } from "../../cloud/protocol.ts";
import { sum } from "../../rules/lists.ts";
import { collectionOf } from "../../rules/records/address.ts";
import { tellLog } from "../../rules/records/kinds.ts";
import { isNamed, ownerOf, rowFor } from "../collections/patterns.ts";
import { eachInTurn, takingPauses, whoPays, onBehalfOf, type Payer } from "../limits/index.ts";
import type { ComputedCollection } from "./computed.ts";
import {
  type Alike,
  DocumentTable,
  type Draft,
  fieldsOf,
  type FoundPaths,
  type FoundText,
  type Cursor,
} from "./documentTable.ts";
import { inPortions } from "./inPortions.ts";
import { merge, type Dated } from "./moments.ts";
import { Sizes } from "./sizes.ts";
import { foldIn, inTransaction, isInTransaction, type Database } from "./sqlite.ts";
import { carryOut } from "./writes.ts";

export interface ChangedDocument {
  readonly path: string;
  readonly before: Data | null;
  readonly after: Data | null;
}

export interface SavedChange extends ChangedDocument {
  /** Who pays for what follows from it. */
  readonly by: Payer;
  /** Of what is stored now, in characters. */
  readonly length: number;
}

/** As it was saved last. */
interface SavedDocument {
  readonly data: Data | null;
  /** The same as JSON. */
  readonly text: string;
}

export interface Commit {
  readonly v: number;
  readonly changes: readonly SavedChange[];
}

/**
 * Characters of documents that a message from outside may have read and written. The largest that people can make
 * fits, while hundreds of them in one message would hold up everybody.
 */
const MOST_WORK = 1.2 * LARGEST_DOCUMENT;

/** So many documents are read at a time where there may be thousands. */
const READS_AT_ONCE = 200;
/** In characters. */
const PATHS_AT_ONCE = 30_000;
const FROM_START: Cursor = { v: -1, after: "" };

/**
 * Decides about one change of a message, before anything is written; throws a CloudError to refuse it. `beside` finds
 * other documents, and is work like the rest.
 */
type Judge = (change: ChangedDocument, beside: (path: string) => Data | null) => void;

interface ChangedDraft {
  readonly before: Draft;
  readonly after: Draft;
  readonly by: Payer;
}

const asDraft = ({ value, moments }: Dated, text: string | null): Draft => ({
  value,
  moments,
  text,
  dated: typeof moments === "number" ? moments : JSON.stringify(moments),
});

/** A Chinese character takes three of them. */
const inBytes = (text: string) => Buffer.byteLength(text);
/** Until 1 July 2027: as it was counted before 2 January. */
const inCharacters = (text: string) => text.length;

/** In the database, about. What was deleted leaves a note. */
function sizeOf(path: string, { text, dated }: Draft, measure = inBytes): number {
  if (text === null) return dated === 0 ? 0 : measure(path) + 50;
  return measure(text) + (typeof dated === "number" ? 0 : measure(dated)) + 2 * measure(path) + 100;
}

const NOTHING: Dated = { value: undefined, moments: 0 };

/** The writes of one turn, waiting for their transaction. */
interface Saving {
  readonly changed: Map<string, ChangedDraft>;
  /** By how much more is kept of whom. */
  readonly grown: Map<string, number>;
  readonly alongside: Map<string, () => void>;
  readonly done: Promise<void>;
  readonly succeed: () => void;
  readonly fail: (error: CloudError) => void;
}

/** Of the writes of a turn. */
function whoHasMost({ changed }: Saving): Payer {
  const sizes = new Map<string | null, number>();
  let most = whoPays();
  for (const { by, after } of changed.values()) {
    sizes.set(by.uid, (sizes.get(by.uid) ?? 0) + 1 + (after.text?.length ?? 0));
    if (sizes.get(by.uid)! >= (sizes.get(most.uid) ?? 0)) most = by;
  }
  return most;
}

/**
 * The document store. Writes are worked out in memory; those of one turn of the event loop are then saved in a single
 * transaction (a group commit), which is what makes many small writes cheap.
 */
export class Documents {
  readonly #database: Database;
  readonly #table: DocumentTable;
  readonly #sizes: Sizes;
  readonly #now: () => number;
  readonly #computed = new Map<string, ComputedCollection>();
  /** What was worked out in this turn: one write looks at it several times. */
  readonly #worked = new Map<string, Data | null>();
  readonly #whenSaved: ((commit: Commit) => void)[] = [];
  /**
   * Until 1 July 2027: up to this commit documents were counted in characters. What is taken from a figure is what was
   * added to it.
   */
  readonly #inCharactersUpTo: number;
  #saving: Saving | null = null;
  #failures = 0;

  constructor(database: Database, now: () => number) {
    this.#database = database;
    this.#table = new DocumentTable(database);
    this.#sizes = new Sizes(database);
    if (this.#table.meta("in characters") === undefined) this.#table.keepMeta("in characters", this.#table.v);
    this.#inCharactersUpTo = Number(this.#table.meta("in characters"));
    this.#now = now;
  }

  /** The moment it is, for whatever follows from documents. */
  get now(): number {
    return this.#now();
  }

  /** The number of the last commit. */
  get v(): number {
    return this.#table.v;
  }

  /** From this start of the server to the next. */
  get epoch(): string {
    return this.#table.epoch;
  }

  get earlierEpochs(): EarlierEpochs {
    return this.#table.earlierEpochs;
  }

  /** How much the server keeps of a person, in bytes: documents, answers and pictures. */
  sizeOf = (uid: string) => this.#sizes.of(uid) + (this.#saving?.grown.get(uid) ?? 0);

  /** For what lies beside the documents. It counts with the writes of this turn. */
  countSize(uid: string, more: number) {
    const { grown } = this.#startSaving();
    grown.set(uid, (grown.get(uid) ?? 0) + more);
  }

  forgetSize(uid: string) {
    this.saveNow();
    this.#sizes.forget(uid);
  }

  /** How many commits were lost, as on a full disk. */
  get failures(): number {
    return this.#failures;
  }

  /**
   * Nothing is written for somebody whose account is gone: whoever works for them, or answers them, may not have heard of
   * it yet.
   */
  isGone = (_uid: string) => false;

  /** Documents of this collection come from `source`; only what people changed of them is stored. */
  compute(collection: string, source: ComputedCollection) {
    this.#computed.set(collection, source);
  }

  isComputed = (collection: string) => this.#computed.has(collection);

  /** `listener` gets every commit, before the promises of its writes resolve. */
  whenSaved(listener: (commit: Commit) => void) {
    this.#whenSaved.push(listener);
  }

  read(path: string): Data | null {
    const document = this.#saving?.changed.get(path)?.after ?? this.#table.find(path);
    return this.#visible(path, document ?? NOTHING);
  }

  /** The same with its text, which many answers can share. */
  readWithText(path: string): SavedDocument {
    if (!this.#saving?.changed.has(path)) return this.readSaved(path);
    const data = this.read(path);
    return { data, text: JSON.stringify(data) };
  }

  /** Without what was written in this turn, which may still fail. */
  readSaved(path: string): SavedDocument {
    const document = this.#table.find(path);
    const data = this.#visible(path, document ?? NOTHING);
    return { data, text: document && data === document.value ? document.text : JSON.stringify(data) };
  }

  /**
   * Only these fields of a document. For lists and jobs: what else stands in it may be as long as its owner likes, and
   * there may be thousands.
   */
  readFields(path: string, names: readonly string[]): Data | null {
    if (!this.#saving?.changed.has(path) && !this.isComputed(collectionOf(path))) {
      return this.#table.fields(path, names);
    }
    const data = this.read(path);
    return data && fieldsOf(data, names);
  }

  find(query: Query): FoundDocument[] {
    this.saveNow();
    return this.#table.list(query);
  }

  findPaths(query: Query): string[] {
    this.saveNow();
    return this.#table.listPaths(query);
  }

  /** For what may be thousands: all others go on meanwhile. */
  async findManyPaths(query: Query): Promise<readonly string[]> {
    const pause = takingPauses();
    // What changes meanwhile comes once more.
    const allPaths = new Set<string>();
    for (let from: Cursor | undefined = FROM_START; from;) {
      const { paths, upTo } = this.nextPaths(query, from, PATHS_AT_ONCE);
      for (const path of paths) allPaths.add(path);
      from = upTo;
      await pause();
    }
    return [...allPaths];
  }

  nextPaths(query: Query, from: Cursor, length: number): FoundPaths {
    this.saveNow();
    return this.#table.listPathsPart(query, from, length);
  }

  count(query: Query): number {
    return this.#table.count(query);
  }

  /** A person's documents by what they have in the fields that the table of collections names: quick for any number. */
  countAlike(collection: string, uid: string): Alike[] {
    this.saveNow();
    return this.#table.countAlike(collection, uid);
  }

  /** What changed after the commit `since` and is there now. */
  changedSince(query: Query, since: number): FoundDocument[] {
    this.saveNow();
    return this.#table.list(query, since);
  }

  /** For long work: some of what changed in a collection after a commit, the oldest first, with their commits. */
  changedNext(collection: string, since: number) {
    this.saveNow();
    return this.#table.changedNext(collection, since, READS_AT_ONCE);
  }

  /** A document as it is saved, and whether it changed after the commit `since`. */
  readSince(path: string, since: number): { data: Data | null; isNew: boolean } {
    if (this.#saving?.changed.has(path)) this.saveNow();
    const isNew = this.isComputed(collectionOf(path)) || (this.#table.find(path)?.v ?? 0) > since;
    return { data: this.read(path), isNew };
  }

  /** A list as JSON text, in parts of such a length. */
  nextPart(query: Query, from: Cursor, length: number): FoundText {
    this.saveNow();
    return this.#table.listPart(query, from, length);
  }

  /**
   * All writes or none. Refusals are thrown at once; the promise resolves when the writes are safe on the
   * disk, and rejects with "unavailable" when they could not be saved. `admit` is told how much more is kept,
   * and may refuse it too.
   */
  write(writes: readonly Write[], judge?: Judge, admit?: (size: number) => void): Promise<void> {
    const now = this.#now();
    const by = whoPays();
    const drafts = new Map<string, ChangedDraft>();
    let work = 0;
    const count = (more: number) => {
      work += more;
      if (judge && work > MOST_WORK) throw new CloudError("resource-exhausted", "Too much for one message.");
    };
    const beside = (path: string) => {
      const { after } = drafts.get(path) ?? this.#draft(path);
      count(after.text?.length ?? 0);
      return this.#visible(path, after);
    };
    const sizeChanges: (readonly [whose: string | null, more: number])[] = [];
    for (const write of writes) {
      const { path } = write;
      const draft = drafts.get(path) ?? this.#draft(path);
      const before = this.#visible(path, draft.after);
      const compared = write.changes?.filter(([, kind]) => kind === "union" || kind === "remove") ?? [];
      count((draft.after.text?.length ?? 0) * (1 + compared.length));
      // A computed document is there before anything of it was stored.
      const isMerge = write.do === "update" && draft.after.value === undefined && before !== null;
      const after = carryOut(isMerge ? { ...write, do: "merge" } : write, draft.after, now);
      judge?.({ path, before, after: this.#visible(path, after) }, beside);
      const owner = ownerOf(path, after.value ?? draft.after.value);
      if (owner !== null && after.value !== undefined && this.isGone(owner)) {
        tellLog(`${rowFor(path)?.address} of somebody without an account`);
        continue;
      }
      const text = after.value === undefined ? null : JSON.stringify(after.value);
      if (text && text.length > LARGEST_DOCUMENT) throw new CloudError("resource-exhausted");
      work += text?.length ?? 0;
      const newDraft = asDraft(after, text);
      const isOld = (draft.after.v ?? Infinity) <= this.#inCharactersUpTo;
      const more = sizeOf(path, newDraft) - sizeOf(path, draft.after, isOld ? inCharacters : inBytes);
      // What belongs to nobody belongs to whoever made it longer.
      sizeChanges.push([owner ?? (more > 0 ? by.uid : null), more]);
      drafts.set(path, { before: draft.before, after: newDraft, by });
    }
    admit?.(sum(sizeChanges.map(([, more]) => more)));
    const saving = this.#startSaving();
    for (const [whose, more] of sizeChanges) if (whose !== null && more !== 0) this.countSize(whose, more);
    for (const [path, draft] of drafts) saving.changed.set(path, draft);
    return saving.done;
  }

  /** For the server's own writes: now, and without a judge. */
  put(...writes: NewWrite[]): Promise<void> {
    for (const { do: kind, path } of writes) {
      // Nobody would delete it with its person.
      if (kind !== "delete" && !isNamed(path)) throw new Error(`The table of rights doesn't name ${path}`);
    }
    const at = this.#now();
    return eachInTurn(this.write(writes.map((write) => ({ at, ...write }))));
  }

  /**
   * Runs `work` inside the transaction of the writes just made, and only if they succeed. Of several with
   * the same name only the last one runs.
   */
  alongside(name: string, work: () => void): Promise<void> {
    const saving = this.#startSaving();
    saving.alongside.set(name, work);
    return saving.done;
  }

  /** A note of the server itself, saved with the writes of this turn. */
  remember(name: string, value: string | number): Promise<void> {
    return this.alongside(`meta ${name}`, () => this.#table.keepMeta(name, value));
  }

  remembered(name: string): string | number | undefined {
    this.saveNow();
    return this.#table.meta(name);
  }

  /** All paths, a few at a time: those that follow on this one. */
  pathsAfter(path: string, count: number): string[] {
    this.saveNow();
    return this.#table.pathsAfter(path, count);
  }

  /** Paths of all documents that begin like this. */
  pathsFrom(beginning: string): string[] {
    this.saveNow();
    return this.#table.pathsFrom(beginning);
  }

  /** The same where there may be thousands. */
  async findManyFrom(beginning: string): Promise<readonly string[]> {
    const pause = takingPauses();
    const paths: string[] = [];
    for (let isMore = true; isMore;) {
      this.saveNow();
      const next = this.#table.pathsFrom(beginning, paths.at(-1), READS_AT_ONCE);
      paths.push(...next);
      isMore = next.length === READS_AT_ONCE;
      await pause();
    }
    return paths;
  }

  /**
   * Deletes without a trace, as a person may ask; nothing remembers that there was something. One document goes at once,
   * many go in portions.
   */
  erase = (paths: readonly string[]): Promise<void> => inPortions(paths, (path) => this.#erase(path));

  #erase(path: string): Promise<void> {
    void this.put({ do: "delete", path });
    // In this turn neither: a profile that comes back at once is older than that.
    const { changed } = this.#startSaving();
    changed.set(path, { ...changed.get(path)!, after: asDraft(NOTHING, null) });
    return this.alongside(`erased ${path}`, () => this.#table.forgetDeletion(path));
  }

  /** Nothing remembers any more what was deleted below these beginnings of paths. */
  forgetDeletions(beginnings: readonly string[]): Promise<void> {
    return this.alongside(`forgotten ${beginnings[0]}`, () => {
      for (const beginning of beginnings) this.#table.forgetDeletions(beginning);
    });
  }

  /** What was written or deleted after a commit, oldest first. */
  pathsSince(v: number): string[] {
    this.saveNow();
    return this.#table.pathsSince(v);
  }

  /** Until then the log holds what was deleted since. */
  emptyLog() {
    this.saveNow();
    foldIn(this.#database);
  }

  /** Resolves when the writes of this turn are safe on the disk, and rejects as they do. */
  get saved(): Promise<void> {
    return this.#saving?.done ?? Promise.resolve();
  }

  /** Ends the turn's common transaction before its time. */
  saveNow() {
    const saving = this.#saving;
    if (!saving) return;
    if (isInTransaction(this.#database)) {
      // It would fail like a full disk, and cost all others what they wrote in this turn. So it waits for the turn's end.
      if (process.env.NODE_ENV !== "test") return;
      throw new Error("Documents can't be saved inside of another transaction");
    }
    this.#saving = null;
    onBehalfOf(
      () => whoHasMost(saving),
      () => this.#save(saving),
    );
  }

  #save(saving: Saving) {
    const changes = [...saving.changed];
    const before = this.#table.v;
    const v = before + (changes.length > 0 ? 1 : 0);
    try {
      inTransaction(this.#database, () => {
        for (const [path, { before, after }] of changes) this.#table.write(path, before.value, after, v);
        for (const work of saving.alongside.values()) work();
        for (const [uid, more] of saving.grown) this.#sizes.add(uid, more);
        this.#table.keepVersion(v);
      });
    } catch (error) {
      this.#table.goBackTo(before);
      this.#failures++;
      saving.fail(new CloudError("unavailable", `Could not save: ${String(error)}`));
      return;
    }
    const visibleChanges = changes
      .map(([path, { before, after, by }]) => ({
        path,
        by,
        length: after.text?.length ?? 0,
        before: this.#visible(path, before),
        after: this.#visible(path, after),
      }))
      .filter(({ before, after }) => !sameValue(before ?? undefined, after ?? undefined));
    if (visibleChanges.length > 0)
      for (const listener of this.#whenSaved) listener({ v, changes: visibleChanges });
    saving.succeed();
  }

  #startSaving(): Saving {
    if (this.#saving) return this.#saving;
    let succeed!: () => void;
    let fail!: (error: CloudError) => void;
    const done = new Promise<void>((resolve, reject) => {
      succeed = resolve;
      fail = reject;
    });
    // Anyone who does not wait for a write need not hear of a full disk either.
    done.catch(() => {});
    setImmediate(() => this.saveNow());
    return (this.#saving = {
      changed: new Map(),
      grown: new Map(),
      alongside: new Map(),
      done,
      succeed,
      fail,
    });
  }

  #draft(path: string): Omit<ChangedDraft, "by"> {
    const waiting = this.#saving?.changed.get(path);
    if (waiting) return waiting;
    const before = this.#table.read(path);
    return { before, after: before };
  }

  #workedOut(path: string): Data | null {
    const source = this.#computed.get(collectionOf(path));
    if (!source) return null;
    const remembered = this.#worked.get(path);
    if (remembered !== undefined) return remembered;
    if (this.#worked.size === 0) setImmediate(() => this.#worked.clear());
    const document = source.read(lastSegment(path));
    this.#worked.set(path, document);
    return document;
  }

  /** What people see: edits lie over the computed document. */
  #visible(path: string, { value }: Dated): Data | null {
    const base = this.#workedOut(path);
    if (!base) return (value as Data | undefined) ?? null;
    return value === undefined ? base : (merge({ value: base, moments: 0 }, value as Data, 0).value as Data);
  }
}

/** For whoever changes none of them. */
export type ReadOnlyDocuments = Pick<
  Documents,
  "read" | "readFields" | "find" | "findPaths" | "count" | "now" | "whenSaved"
>;
