import Fastify from "fastify";
import { once } from "node:events";
import { connect, type AddressInfo } from "node:net";
import { expect, test } from "vitest";
import { Memory } from "./memory.ts";
import { shareRequests } from "./requests.ts";

test("a connection asks one thing after the other: who sends a thousand at once is cut off", async () => {
  const app = Fastify();
  shareRequests(app, new Memory(), () => null);
  let answers = 0;
  let requests = 0;
  app.server.on("request", () => requests++);
  app.get("/", () => `answer ${++answers}`);
  await app.listen({ port: 0, host: "127.0.0.1" });
  const socket = connect((app.server.address() as AddressInfo).port, "127.0.0.1").on("error", () => {});
  const request = "GET / HTTP/1.1\r\nHost: x\r\n\r\n";

  for (let n = 1; n < 4; n++) {
    socket.write(request);
    expect(String(await once(socket, "data"))).toContain(`answer ${n}`);
  }
  socket.write(request.repeat(1000));
  await once(socket, "close");
  expect(requests).toBeLessThan(10);
  await app.close();
});
