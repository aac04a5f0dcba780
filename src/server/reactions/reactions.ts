import { CloudError } from "../../cloud/errors.ts";
import type { Addressed } from "../../rules/records/address.ts";
import { HOUR } from "../../rules/time.ts";
import { pathPattern } from "../collections/patterns.ts";
import { type ChangedDocument, type Documents } from "../documents/index.ts";
import { inTurn, type Payer, whoPays, worked } from "../limits/index.ts";

/** What follows from a change of documents, like the triggers of a database. One file each. */
export interface Reaction {
  readonly name: string;
  /** What stands in braces in their addresses is handed over. */
  readonly follows: readonly Addressed[];
  /** Leaves out changes of what it follows that don't matter. Not asked for what happened before a restart. */
  concerns?(change: ChangedDocument): boolean;
  /** Where many documents of a person lead to one result: the uid. It is worked out once for all that wait. */
  person?(documents: Documents, names: Names, path: string): string | undefined;
  /**
   * Works from what the documents say now: it may run twice, or once for several changes. If it throws, or what it
   * writes can't be saved, it is tried again.
   *
   * Where it waits for anything but documents, such as a file, `await turn()` comes before long work: two hundred at once
   * would keep everybody out. Functions of a crowd begin one by one for that reason. Reactions don't: their order would
   * change, and fewer of them would share a commit.
   */
  react(documents: Documents, names: Names, path: string): void | Promise<void>;
}
type Names = Readonly<Record<string, string | undefined>>;

interface ReactionEntry {
  readonly reaction: Reaction;
  readonly patterns: readonly RegExp[];
  /** What is still to be done or being done, oldest first. */
  readonly open: Map<string, Open>;
  /** What went wrong and is tried again. */
  readonly failed: Map<string, Failed>;
}

interface Open {
  /** The first commit that it follows from. */
  readonly v: number;
  /** Something changed since it began. */
  isOld: boolean;
}

interface Failed {
  readonly path: string;
  /** The first commit that it follows from. */
  readonly v: number;
  readonly tries: number;
  readonly timer: NodeJS.Timeout;
}

/** The disk may have room again soon. What never works, such as a spoiled document, is tried by the hour. */
const FIRST_WAIT = 1000;
const LONGEST_WAIT = HOUR;
/** So much of what failed is noted by its path, and the rest goes on. Where there is more, all wait for it. */
const MOST_FAILED = 1000;

const MET_AT_ONCE = 1000;
/** How often it is noted which commits were handled. After a crash the rest runs again. */
const NOTE_EVERY = 1000;

/** Runs reactions after the commits, each when it is the turn of who caused it, and remembers how far they came. */
export class Reactions {
  readonly #documents: Documents;
  readonly #reactions: readonly ReactionEntry[];
  /** Those who haven't seen all documents yet. */
  readonly #newcomers = new Set<ReactionEntry>();
  readonly #meeting: Promise<void>;
  readonly #reportError: (tag: string, error: unknown) => void;
  #isClosing = false;
  #running = 0;
  #timer: NodeJS.Timeout | null = null;

  constructor(
    documents: Documents,
    reactions: readonly Reaction[],
    reportError: (tag: string, error: unknown) => void,
  ) {
    this.#documents = documents;
    this.#reactions = reactions.map((reaction) => ({
      reaction,
      patterns: reaction.follows.map(pathPattern),
      open: new Map(),
      failed: new Map(),
    }));
    this.#reportError = reportError;
    this.#catchUp();
    this.#meeting = this.#meetAll();
    documents.whenSaved(({ v, changes }) => {
      this.#noteSoon();
      for (const change of changes) {
        for (const entry of this.#reactions) {
          const isFollowed = entry.patterns.some((pattern) => pattern.test(change.path));
          if (isFollowed && entry.reaction.concerns?.(change) !== false)
            this.#add(entry, change.path, v, change.by);
        }
      }
    });
  }

  /** Resolves when nothing waits any more but for another try. */
  async settled() {
    await this.#meeting;
    for (;;) {
      this.#documents.saveNow();
      if (!this.#isAnyOpen) return;
      await new Promise(setImmediate);
    }
  }

  /** What still waits then runs after the next start. */
  async close() {
    this.#isClosing = true;
    await this.#meeting;
    while (this.#running > 0) await new Promise(setImmediate);
    if (this.#timer) this.#note();
  }

  get #isAnyOpen() {
    return this.#reactions.some(({ open }) => open.size > 0);
  }

  #catchUp() {
    const changed = new Map<number, readonly string[]>();
    for (const entry of this.#reactions) {
      const remembered = this.#documents.remembered(noteName(entry.reaction));
      if (remembered === undefined) {
        this.#newcomers.add(entry);
        continue;
      }
      const handled = Number(remembered);
      const paths = changed.get(handled) ?? this.#documents.pathsSince(handled);
      changed.set(handled, paths);
      const failed = this.#documents.remembered(failedName(entry.reaction)) ?? "[]";
      for (const path of JSON.parse(String(failed)) as string[]) this.#tryLater(entry, path, handled);
      for (const path of paths) this.#add(entry, path, handled + 1);
    }
    this.#noteSoon();
  }

  /** Reactions that are new in this version look at all documents, a few at a time. */
  async #meetAll() {
    for (let last: string | undefined = ""; last !== undefined && this.#newcomers.size > 0;) {
      const paths = this.#documents.pathsAfter(last, MET_AT_ONCE);
      for (const path of paths) for (const newcomer of this.#newcomers) this.#add(newcomer, path, 0);
      last = paths.at(-1);
      while (this.#isAnyOpen) {
        await new Promise(setImmediate);
        if (this.#isClosing) return;
      }
    }
    this.#newcomers.clear();
    this.#noteSoon();
  }

  #namesIn({ reaction, patterns }: ReactionEntry, path: string) {
    const match = patterns.map((pattern) => pattern.exec(path)).find((one) => one !== null);
    if (!match) return undefined;
    const { person } = reaction;
    if (!person) return { key: path, names: { ...match.groups } };
    const uid = person(this.#documents, { ...match.groups }, path);
    return { key: uid ?? path, names: { ...match.groups, uid } };
  }

  #add(entry: ReactionEntry, path: string, v: number, by?: Payer) {
    const found = this.#namesIn(entry, path);
    if (!found) return;
    const { key, names } = found;
    const { reaction, open, failed } = entry;
    const same = open.get(key);
    if (same) {
      same.isOld = true;
      return;
    }
    const one: Open = { v, isOld: false };
    open.set(key, one);
    const payer = { ...(by ?? whoPays()), task: reaction.name };
    const react = async () => {
      if (this.#isClosing) return;
      one.isOld = false;
      this.#running++;
      const isDone = await this.#isDone(reaction, names, path);
      this.#running--;
      worked();
      if (one.isOld) return inTurn(() => void react(), payer);
      open.delete(key);
      if (!isDone) return this.#tryLater(entry, path, v, by);
      clearTimeout(failed.get(key)?.timer);
      failed.delete(key);
    };
    inTurn(() => void react(), payer);
  }

  async #isDone(reaction: Reaction, names: Names, path: string) {
    const documents = this.#documents;
    const { failures } = documents;
    try {
      await reaction.react(documents, names, path);
      // It may not have waited for what it wrote.
      await documents.saved;
      if (documents.failures === failures) return true;
      throw new CloudError("unavailable", "Could not save");
    } catch (error) {
      this.#reportError(`reaction ${reaction.name}`, error);
      return false;
    }
  }

  #tryLater(entry: ReactionEntry, path: string, v: number, by?: Payer) {
    const key = this.#namesIn(entry, path)?.key;
    if (key === undefined) return;
    const before = entry.failed.get(key);
    clearTimeout(before?.timer);
    const tries = (before?.tries ?? 0) + 1;
    const timer = setTimeout(
      () => {
        // Until it succeeds it stays among those that failed, whatever is handled meanwhile.
        if (!this.#isClosing) this.#add(entry, path, this.#documents.v + 1, by);
      },
      Math.min(FIRST_WAIT * 2 ** (tries - 1), LONGEST_WAIT),
    ).unref();
    entry.failed.set(key, { path, v: before?.v ?? v, tries, timer });
    this.#noteSoon();
  }

  #noteSoon() {
    this.#timer ??= setTimeout(() => this.#note(), NOTE_EVERY).unref();
  }

  #note() {
    if (this.#timer) clearTimeout(this.#timer);
    this.#timer = null;
    this.#documents.saveNow();
    for (const entry of this.#reactions) {
      if (this.#newcomers.has(entry)) continue;
      const [oldest] = entry.open.values();
      const failed = [...entry.failed.values()];
      const handled = failed
        .slice(MOST_FAILED)
        .reduce((least, { v }) => Math.min(least, v - 1), oldest ? oldest.v - 1 : this.#documents.v);
      const paths = failed.slice(0, MOST_FAILED).map(({ path }) => path);
      void this.#documents.remember(noteName(entry.reaction), handled);
      void this.#documents.remember(failedName(entry.reaction), JSON.stringify(paths));
    }
    if (this.#isAnyOpen) this.#noteSoon();
  }
}

const noteName = ({ name }: Reaction) => `reaction ${name}`;
const failedName = ({ name }: Reaction) => `failed ${name}`;
