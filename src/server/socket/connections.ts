import type { Data, FoundDocument } from "../../cloud/documents.ts";
import { closingReason, type FrameFromServer, type Ticket } from "../../cloud/protocol.ts";
import { Listeners, type Commit, type ListenerChanges, type Listener } from "../documents/index.ts";
import { inTurn, Memory } from "../limits/index.ts";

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
  withoutHidden(document: FoundDocument): FoundDocument;
  send(frame: FrameFromServer): void;
  later(frame: () => string | false): void;
  sendLate(): void;
  mayStillHear(listener: AppListener, changes: ListenerChanges): boolean;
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

  /**
   * One frame for each connection, in which a document stands once, whatever number of its listeners is concerned. Who
   * changed it waits until all have heard; others go first.
   */
  passOn = ({ v, changes }: Commit) => {
    const concerned = new Map<OpenApp, (readonly [AppListener, ListenerChanges])[]>();
    for (const entry of this.listeners.changesFor(changes)) {
      const { connection } = entry[0];
      const others = concerned.get(connection);
      if (others) others.push(entry);
      else concerned.set(connection, [entry]);
    }
    // A list that all phones follow is put into words once.
    const texts = new Map<Data, string>();
    const textOf = ({ path, data }: FoundDocument) => {
      const text = texts.get(data) ?? JSON.stringify(data);
      texts.set(data, text);
      return `{"path":${JSON.stringify(path)},"data":${text}}`;
    };
    for (const [connection, entries] of concerned) {
      connection.later(() => {
        const sentPaths = new Set<string>();
        const parts = entries
          .filter((entry) => connection.mayStillHear(...entry))
          .map(([{ ticket }, { changed, removed }]) => {
            const texts = changed
              .filter(({ path }) => !sentPaths.has(path) && sentPaths.add(path))
              .map((one) => textOf(connection.withoutHidden(one)));
            return `[${ticket},[${texts.join()}],${JSON.stringify(removed)}]`;
          });
        return parts.length > 0 && `["changes",${v},[${parts.join()}]]`;
      });
      inTurn(() => connection.sendLate(), entries[0]![1].by);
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
