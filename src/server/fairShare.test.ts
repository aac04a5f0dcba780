import { EventEmitter } from "node:events";
import type { Server, Socket } from "node:net";
import { expect, test, vi } from "vitest";
import { shareConnections } from "./fairShare.ts";

test("one place can't take all connections", () => {
  const server = new EventEmitter() as Server;
  shareConnections(server);
  const connect = (remoteAddress: string) => {
    const socket = Object.assign(new EventEmitter(), { remoteAddress, destroy: vi.fn<() => void>() });
    server.emit("connection", socket as unknown as Socket);
    return socket;
  };
  const network = Array.from({ length: 5000 }, (_, n) => connect(`2001:db8:0:1::${n.toString(16)}`));
  expect(connect("2001:db8:0:2::1").destroy).toHaveBeenCalled();
  expect(connect("2001:db8:1:1::1").destroy).not.toHaveBeenCalled();
  network[7]!.emit("close");
  expect(connect("2001:db8:0:2::1").destroy).not.toHaveBeenCalled();
});
