import { once } from "node:events";
import { connect, type AddressInfo } from "node:net";
import Fastify from "fastify";
import { expect, test } from "vitest";
import { shareConnections } from "./shareConnections.ts";

test("one machine can't take all connections: those at rest make room, and no answer is cut off", async () => {
  const app = Fastify();
  shareConnections(app, () => null, 3);
  let answer: (() => void) | undefined;
  app.get("/slow", () => new Promise((resolve) => (answer = () => resolve("here it is"))));
  app.get("/quick", () => "at once");
  await app.listen({ port: 0, host: "127.0.0.1" });
  const { port } = app.server.address() as AddressInfo;

  async function ask(path: string) {
    const socket = connect({ port, host: "127.0.0.1", localAddress: "127.0.0.2" });
    const heard = once(socket, "data").then(String);
    const closed = once(socket, "close").then(() => "closed");
    await once(socket, "connect");
    if (path) socket.write(`GET ${path} HTTP/1.1\r\nHost: x\r\n\r\n`);
    return { answer: Promise.race([heard, closed]), closed };
  }
  const slow = await ask("/slow");
  await expect.poll(() => answer).toBeDefined();
  const quiet = await ask("");
  for (let n = 0; n < 10; n++) void ask("");
  expect(await quiet.closed).toBe("closed");
  expect(await (await ask("/quick")).answer).toContain("at once");
  answer!();
  expect(await slow.answer).toContain("here it is");
  app.server.closeAllConnections();
  await app.close();
});
