import { pathPattern, type ChangedDocument, type Documents } from "../documents/index.ts";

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

/** How often it is noted which commits were handled. After a crash the rest runs again. */
const NOTE_EVERY = 1000;

/** Runs reactions after the commits, one after the other, and remembers how far it came. */
export class Reactions {
  readonly #documents: Documents;
  readonly #reactions: readonly { reaction: Reaction; patterns: readonly RegExp[] }[];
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
    documents.whenSaved(({ changes }) => {
      this.#noteSoon();
      for (const change of changes) {
        for (const { reaction, patterns } of this.#reactions) {
          if (reaction.concerns?.(change) !== false) this.#add(reaction, patterns, change.path);
        }
      }
    });
  }

  /** Resolves when nothing waits any more. */
  async settled() {
    for (;;) {
      this.#documents.saveNow();
      if (!this.#running) return;
      await this.#running;
    }
  }

  async close() {
    await this.settled();
    if (this.#timer) this.#note();
  }

  /** A reaction that is new in this version looks at all documents. */
  #catchUp() {
    const changed = new Map<number, readonly string[]>();
    for (const { reaction, patterns } of this.#reactions) {
      const handled = Number(this.#documents.remembered(noteName(reaction)) ?? 0);
      const paths = changed.get(handled) ?? this.#documents.pathsSince(handled);
      changed.set(handled, paths);
      for (const path of paths) this.#add(reaction, patterns, path);
    }
    this.#noteSoon();
  }

  #add(reaction: Reaction, patterns: readonly RegExp[], path: string) {
    const found = patterns.map((pattern) => pattern.exec(path)).find((match) => match !== null);
    if (!found) return;
    this.#waiting.set(`${reaction.name} ${path}`, () =>
      reaction.react(this.#documents, { ...found.groups }, path),
    );
    this.#running ??= this.#run();
  }

  async #run() {
    // Never inside the commit that it follows from.
    await new Promise(setImmediate);
    for (const [key, react] of this.#waiting) {
      this.#waiting.delete(key);
      try {
        await react();
      } catch (error) {
        this.#reportError(`reaction ${key.split(" ")[0]}`, error);
      }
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
    for (const { reaction } of this.#reactions) void this.#documents.remember(noteName(reaction), v);
  }
}

const noteName = ({ name }: Reaction) => `reaction ${name}`;
