import { type ChangedDocument, type Documents } from "../documents/index.ts";
import { pathPattern } from "../collections/patterns.ts";
import { inTurn, type Payer } from "../turns/index.ts";

/** What follows from a change of documents. One file each. */
export interface Reaction {
  readonly name: string;
  /** "users/{uid}/private/data": the parts in braces are handed over. */
  readonly follows: readonly string[];
  /** Leaves out changes that don't matter. Not asked for what happened before a restart. */
  concerns?(change: ChangedDocument): boolean;
  /** Where many documents of a person lead to one result: the uid. It is worked out once for all that wait. */
  person?(documents: Documents, names: Names, path: string): string | undefined;
  /** Works from what the documents say now: it may run twice, or once for several changes. */
  react(documents: Documents, names: Names, path: string): void | Promise<void>;
}
type Names = Readonly<Record<string, string>>;

interface ReactionEntry {
  readonly reaction: Reaction;
  readonly patterns: readonly RegExp[];
  /** What is still to be done or being done, oldest first. */
  readonly open: Map<string, Open>;
}

interface Open {
  /** The first commit that it follows from. */
  readonly v: number;
  /** Something changed since it began. */
  isOld: boolean;
}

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
    }));
    this.#reportError = reportError;
    this.#catchUp();
    this.#meeting = this.#meetAll();
    documents.whenSaved(({ v, changes }) => {
      this.#noteSoon();
      for (const change of changes) {
        for (const entry of this.#reactions) {
          if (entry.reaction.concerns?.(change) !== false) this.#add(entry, change.path, v, change.by);
        }
      }
    });
  }

  /** Resolves when nothing waits any more. */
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

  #add({ reaction, patterns, open }: ReactionEntry, path: string, v: number, by?: Payer) {
    const match = patterns.map((pattern) => pattern.exec(path)).find((one) => one !== null);
    if (!match) return;
    const uid = reaction.person?.(this.#documents, { ...match.groups }, path);
    const names = { ...match.groups, ...(uid !== undefined && { uid }) };
    const key = uid ?? path;
    const same = open.get(key);
    if (same) {
      same.isOld = true;
      return;
    }
    const one: Open = { v, isOld: false };
    open.set(key, one);
    const react = async () => {
      if (this.#isClosing) return;
      one.isOld = false;
      this.#running++;
      try {
        await reaction.react(this.#documents, names, path);
      } catch (error) {
        this.#reportError(`reaction ${reaction.name}`, error);
      }
      this.#running--;
      if (one.isOld) inTurn(() => void react(), by);
      else open.delete(key);
    };
    inTurn(() => void react(), by);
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
      const handled = oldest ? oldest.v - 1 : this.#documents.v;
      void this.#documents.remember(noteName(entry.reaction), handled);
    }
    if (this.#isAnyOpen) this.#noteSoon();
  }
}

const noteName = ({ name }: Reaction) => `reaction ${name}`;
