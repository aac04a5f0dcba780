import type { Data } from "../../cloud/documents.ts";
import type { ListenerChange } from "../../cloud/protocol.ts";
import { Listeners, type Commit } from "../documents/index.ts";
import type { Connection, Following } from "./connection.ts";

/** All open sockets: who hears of a commit, whom a notice reaches. */
export class Connections {
  readonly #open = new Set<Connection>();
  readonly listeners = new Listeners<Following>();

  add(connection: Connection) {
    this.#open.add(connection);
  }

  remove(connection: Connection) {
    this.#open.delete(connection);
  }

  /** One frame for each connection, whatever number of its listeners is concerned. */
  tell = ({ v, changes }: Commit) => {
    const frames = new Map<Connection, ListenerChange[]>();
    for (const [following, heard] of this.listeners.heard(changes)) {
      const { connection, ticket } = following;
      if (!connection.mayStillHear(following, heard)) continue;
      const frame = frames.get(connection) ?? [];
      frame.push([ticket, heard.changed.map(connection.shown), heard.removed]);
      frames.set(connection, frame);
    }
    for (const [connection, frame] of frames) connection.send(["changes", v, frame]);
  };

  /** Shows something to a person now; false if no app of theirs is open. */
  notify(uid: string, notice: Data): boolean {
    const theirs = this.#of(uid);
    for (const connection of theirs) connection.send(["notice", notice]);
    return theirs.length > 0;
  }

  /** After signing out, or when role or rights of a person changed: the app connects again. */
  end(uid: string) {
    for (const connection of this.#of(uid)) connection.end("session");
  }

  /** An outbox speaks through one socket only. The older one is mostly dead already. */
  endOutbox(id: string) {
    for (const connection of this.#open) if (connection.outboxId === id) connection.end("replaced");
  }

  endAll() {
    for (const connection of this.#open) connection.end("closing");
  }

  #of = (uid: string) => [...this.#open].filter((connection) => connection.uid === uid);
}
