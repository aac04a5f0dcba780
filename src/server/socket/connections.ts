import type { Data } from "../../cloud/documents.ts";
import { closingReason, type FrameFromServer, type Ticket } from "../../cloud/protocol.ts";
import { Listeners, type Commit, type Listener } from "../documents/index.ts";
import { Memory } from "../limits/index.ts";

/** In bytes. Two thousand phones of guests need less. */
const MOST_OF_A_PLACE = 40_000_000;

/** More phones and tabs than a person has. Otherwise one could take all connections of a school. */
const MOST_APPS = 50;

/** So many phones a restarted server can greet and tell what is new. */
const RETURNING_IN_A_SECOND = 2000;

/** A listener of an open app. */
export interface AppListener extends Listener {
  /** What it takes of the room of its network. */
  readonly size: number;
  readonly connection: OpenApp;
  readonly ticket: Ticket;
}

/** What others have to do with an open app. */
export interface OpenApp {
  readonly uid: string | null;
  readonly outboxId: string | null;
  readonly isInView: boolean;
  send(frame: FrameFromServer): void;
  /** A document has changed that it follows; `length` is that of what is stored. */
  tell(v: number, path: string, length: number, follower: AppListener): void;
  end(reason: string): void;
}

/** All open sockets: who hears of a commit, whom a notice reaches. */
export class Connections {
  /** By person; those who haven't signed in stand together. */
  readonly #open = new Map<string | null, Set<OpenApp>>();
  readonly listeners = new Listeners<AppListener>();
  /** For what they follow: as much as thousands of phones need. */
  readonly memory = new Memory(MOST_OF_A_PLACE, Infinity);

  add(connection: OpenApp) {
    const { uid } = connection;
    const theirs = this.#open.get(uid) ?? new Set();
    this.#open.set(uid, theirs.add(connection));
    const [oldest] = theirs;
    if (uid !== null && theirs.size > MOST_APPS) oldest!.end("unavailable");
  }

  remove(connection: OpenApp) {
    const all = this.#open.get(connection.uid);
    all?.delete(connection);
    if (all?.size === 0) this.#open.delete(connection.uid);
  }

  /** Whoever changes something only says that it has changed. */
  passOn = ({ v, changes }: Commit) => {
    for (const change of changes) {
      for (const listener of this.listeners.concernedBy(change))
        listener.connection.tell(v, change.path, change.length, listener);
    }
  };

  /** Shows something to a person now, in the apps at which somebody looks or in the others; false if there is none. */
  notify = (uid: string, notice: Data, inView: boolean): boolean => {
    const theirs = this.#of(uid).filter((connection) => connection.isInView === inView);
    for (const connection of theirs) connection.send(["notice", notice]);
    return theirs.length > 0;
  };

  /** After signing out, or when role or rights of a person changed: the app connects again. */
  end = (uid: string) => {
    for (const connection of this.#of(uid)) connection.end("session");
  };

  /** An outbox speaks through one socket only. The older one is mostly dead already. */
  endOutbox(uid: string, id: string) {
    for (const connection of this.#of(uid)) if (connection.outboxId === id) connection.end("replaced");
  }

  endAll() {
    const open = [...this.#open.values()].flatMap((all) => [...all]);
    const reason = closingReason(Math.floor(open.length / RETURNING_IN_A_SECOND));
    for (const connection of open) connection.end(reason);
  }

  #of = (uid: string) => [...(this.#open.get(uid) ?? [])];
}
