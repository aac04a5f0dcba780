import { type ChangedDocument, type Documents } from "../documents/index.ts";
import { pathPattern } from "../collections/patterns.ts";
import { takingPauses } from "../pause.ts";

/** What follows from a change of documents. One file each. */
export interface Reaction {
  readonly name: string;
  /** "users/{uid}/private/data": the parts in braces are handed over. */
  readonly follows: readonly string[];
  /** Leaves out changes that don't matter. Not asked for what happened before a restart. */
  concerns?(change: ChangedDocument): boolean;
  /** Works from what the documents say now: it may run twice, or once for several changes. */
  react(documents: Documents, names: Readonly<Record<string, string>>, path: string): void | Promise<void>;
}

interface Known {
  readonly reaction: Reaction;
  readonly patterns: readonly RegExp[];
}

const MET_AT_ONCE = 1000;
/** How often it is noted which commits were handled. After a crash the rest runs again. */
const NOTE_EVERY = 1000;

/** Runs reactions after the commits, one after the other, and remembers how far it came. */
export class Reactions {
  readonly #documents: Documents;
  readonly #reactions: readonly Known[];
  /** Those who haven't seen all documents yet. */
  readonly #newcomers = new Set<Known>();
  readonly #meeting: Promise<void>;
  #isClosing = false;
  readonly #reportError: (tag: string, error: unknown) => void;
  readonly #waiting = new Map<string, () => void | Promise<void>>();
  #running: Promise<void> | null = null;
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
    }));
    this.#reportError = reportError;
    this.#catchUp();
    this.#meeting = this.#meetAll();
    documents.whenSaved(({ changes }) => {
      this.#noteSoon();
      for (const change of changes) {
        for (const entry of this.#reactions) {
          if (entry.reaction.concerns?.(change) !== false) this.#add(entry, change.path);
        }
      }
    });
  }

  /** Resolves when nothing waits any more. */
  async settled() {
    for (;;) {
      this.#documents.saveNow();
      if (!this.#running && (this.#isClosing || this.#newcomers.size === 0)) return;
      await (this.#running ?? this.#meeting);
    }
  }

  async close() {
    // Those who haven't seen all documents begin again at the next start.
    this.#isClosing = true;
    await this.#meeting;
    await this.settled();
    if (this.#timer) this.#note();
  }

  #catchUp() {
    const changed = new Map<number, readonly string[]>();
    for (const entry of this.#reactions) {
      const handled = this.#documents.remembered(noteName(entry.reaction));
      if (handled === undefined) {
        this.#newcomers.add(entry);
        continue;
      }
      const paths = changed.get(Number(handled)) ?? this.#documents.pathsSince(Number(handled));
      changed.set(Number(handled), paths);
      for (const path of paths) this.#add(entry, path);
    }
    this.#noteSoon();
  }

  /** Reactions that are new in this version look at all documents, a few at a time. */
  async #meetAll() {
    for (let last = ""; this.#newcomers.size > 0 && !this.#isClosing;) {
      const paths = this.#documents.pathsAfter(last, MET_AT_ONCE);
      for (const path of paths) for (const newcomer of this.#newcomers) this.#add(newcomer, path);
      if (paths.length < MET_AT_ONCE) this.#newcomers.clear();
      last = paths.at(-1) ?? last;
      await (this.#running ?? new Promise(setImmediate));
    }
    this.#noteSoon();
  }

  #add({ reaction, patterns }: Known, path: string) {
    const match = patterns.map((pattern) => pattern.exec(path)).find((one) => one !== null);
    if (!match) return;
    this.#waiting.set(`${reaction.name} ${path}`, () =>
      reaction.react(this.#documents, { ...match.groups }, path),
    );
    this.#running ??= this.#run();
  }

  async #run() {
    // Never inside the commit that it follows from.
    await new Promise(setImmediate);
    const pause = takingPauses();
    for (const [key, react] of this.#waiting) {
      this.#waiting.delete(key);
      try {
        await react();
      } catch (error) {
        this.#reportError(`reaction ${key.split(" ")[0]}`, error);
      }
      // Some reactions never wait.
      await pause();
    }
    this.#running = null;
    this.#noteSoon();
  }

  #noteSoon() {
    this.#timer ??= setTimeout(() => this.#note(), NOTE_EVERY).unref();
  }

  #note() {
    if (this.#timer) clearTimeout(this.#timer);
    this.#timer = null;
    // It is noted when the last of them is done.
    if (this.#running) return;
    this.#documents.saveNow();
    const { v } = this.#documents;
    for (const entry of this.#reactions) {
      if (!this.#newcomers.has(entry)) void this.#documents.remember(noteName(entry.reaction), v);
    }
  }
}

const noteName = ({ name }: Reaction) => `reaction ${name}`;
