import { once } from "node:events";
import { connect, type AddressInfo } from "node:net";
import Fastify, { type FastifyInstance } from "fastify";
import { afterEach, beforeEach, expect, test } from "vitest";
import { readCalmly } from "./reading.ts";

let app: FastifyInstance;
let begun: number;

beforeEach(async () => {
  app = Fastify();
  readCalmly(app);
  begun = 0;
  app.server.on("request", () => begun++);
  app.all("/", () => "here it is");
  await app.listen({ port: 0, host: "127.0.0.1" });
});
afterEach(() => app.close());

const open = () => connect((app.server.address() as AddressInfo).port, "127.0.0.1").on("error", () => {});
const GET = "GET / HTTP/1.1\r\nHost: x\r\n\r\n";
const POST = "POST / HTTP/1.1\r\nHost: x\r\nContent-Type: application/json\r\n";

test("a connection asks one thing after the other", async () => {
  const browser = open();
  for (const request of [GET, `${POST}Content-Length: 4\r\n\r\nnull`, GET]) {
    browser.write(request);
    expect(String(await once(browser, "data"))).toContain("here it is");
  }
  browser.destroy();
});

test.each([
  ["a thousand requests in one go", GET.repeat(1000), 10],
  [
    "a form in pieces of one byte",
    `${POST}Transfer-Encoding: chunked\r\n\r\n${"1\r\na\r\n".repeat(1000)}`,
    0,
  ],
])("%s end the connection", async (_, text, most) => {
  const flood = open().resume();
  flood.write(text);
  await once(flood, "close");
  expect(begun).toBe(most);
});
