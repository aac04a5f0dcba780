import type { OutboxShelf } from "../../storage/phone.ts";
import { Connection } from "./connection.ts";
import type { Outbox } from "./outbox.ts";

interface CourierSurroundings {
  readonly uid: string;
  readonly outboxes: OutboxShelf;
  connect(): WebSocket;
}

/**
 * Delivers what a closed tab left behind, under the name and the numbers of that tab's outbox: only so the
 * server can tell what it has executed already. Returns the way to stop.
 */
export function deliverOutbox({ uid, outboxes, connect }: CourierSurroundings, outbox: Outbox): () => void {
  const finished = () => {
    if (outbox.queue.size > 0) return;
    connection.close();
    const drop = () => outboxes.drop(outbox.name);
    void outbox.tidy().then(drop, drop);
  };
  const connection: Connection = new Connection(connect, {
    hello: () => ["hello", ...outbox.hello, uid],
    opened: ([, , , last]) => {
      void outbox
        .opened(last, (frame) => connection.send(frame))
        .then((fits) => (fits ? finished() : connection.restart()));
    },
    received: (frame) => {
      outbox.received(frame);
      finished();
    },
    lost: () => outbox.lost(),
    refused: () => connection.close(),
  });
  if (outbox.queue.size > 0) connection.open();
  finished();
  return () => connection.close();
}
