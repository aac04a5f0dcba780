import { existsSync, readFileSync } from "node:fs";
import { setFlagsFromString } from "node:v8";
import { runInNewContext } from "node:vm";
import { expect, test } from "vitest";
import type { NewWrite, Query } from "../src/cloud/documents.ts";
import { CLOUD_FUNCTIONS } from "../src/cloud/functions.ts";
import { LARGEST_WRITE, MOST_WRITES_IN_A_FRAME } from "../src/cloud/protocol.ts";
import { QUERIES } from "../src/cloud/queries.ts";
import type { Data } from "../src/rules/records/kinds.ts";
import { largest } from "../src/rules/testing/largest.ts";
import { COLLECTION_ROWS } from "../src/server/collections/patterns.ts";
import { letRest } from "../src/server/limits/turns.ts";
import { aGuest, databaseOfServer, documentsOfServer, openSocket } from "./support/server.ts";

/** What one frame may take of the thread that all share, in milliseconds, and of its memory, in megabytes. */
const LIMITS = { time: 20, memory: 10 };
/** The least of them counts: the first ones also load code, and sometimes the memory of others is cleared away. */
const TRIES = 8;
/** SHOW=athena tells what all with this word in their names take at least, and SHOW= that of all. */
const only = process.env.SHOW;

const TIMES_OF_THREAD = "/proc/thread-self/schedstat";
const bed = new Int32Array(new SharedArrayBuffer(4));
/** Milliseconds that this thread has worked, on Linux whatever else the machine does. */
const worked = existsSync(TIMES_OF_THREAD)
  ? () => {
      // The system adds them up when a thread goes to rest, and otherwise is some milliseconds behind.
      Atomics.wait(bed, 0, 0, 0.01);
      return Number(readFileSync(TIMES_OF_THREAD, "utf8").split(" ")[0]) / 1e6;
    }
  : () => performance.now();

setFlagsFromString("--expose-gc");
/** Clears away what nobody needs any more: how long that lies about depends on the machine, not on the frame. */
const clearMemory = runInNewContext("gc") as () => void;

const SOME_JSON = JSON.stringify(
  Array.from({ length: 10_000 }, (_, n) => ({ n, word: "茶水", day: "2027-01-31", list: [1, 2, 3] })),
);
/** A quiet machine reads that in three milliseconds. Beside other work, or on a small one, everything takes longer. */
function slowness() {
  const times = Array.from({ length: 21 }, () => {
    const start = worked();
    JSON.parse(SOME_JSON);
    return worked() - start;
  });
  return Math.max(1, times.toSorted((one, other) => one - other)[10]! / 3);
}

/** The longest turn until all that follows is done, and the most memory that was taken meanwhile. */
async function cost(work: () => Promise<unknown>) {
  clearMemory();
  const before = process.memoryUsage().heapUsed;
  const taken = () => (process.memoryUsage().heapUsed - before) / 1e6;
  const most = { time: 0, memory: 0 };
  let isDone = false;
  void work()
    .then(() => new Promise((resolve) => setTimeout(resolve, 30)))
    .then(() => (isDone = true));
  for (let last = worked(); !isDone; last = worked()) {
    await new Promise(setImmediate);
    most.time = Math.max(most.time, worked() - last);
    if (taken() > LIMITS.memory) clearMemory();
    most.memory = Math.max(most.memory, taken());
  }
  return most;
}

/** Everybody and everything is called like the example of an id: whoever asks finds what they ask for. */
const ID = largest(CLOUD_FUNCTIONS.joinFamily.argument.shape) as string;

/** An administrator, who may say most. Resolves to how the app says something, and hears the answer. */
async function anApp() {
  const { uid, cookie } = await aGuest();
  const database = databaseOfServer();
  for (const table of ["accounts", "logins"])
    database.prepare(`update ${table} set uid = ? where uid = ?`).run(ID, uid);
  database.prepare("update accounts set password_hash = 'x', role = 'admin'").run();
  database.close();
  const socket = openSocket(cookie);
  await new Promise((resolve) => socket.once("open", resolve));
  const say = (frame: string) =>
    new Promise<string>((resolve) => {
      socket.removeAllListeners("message");
      socket.on("message", (text: Buffer, isPacked: boolean) => {
        // Of a long answer an empty part comes last.
        if (isPacked && text.length > 0) return;
        const beginning = text.toString("utf8", 0, 100);
        if (!/^\["(changes|notice)"/.test(beginning)) resolve(beginning);
      });
      socket.send(frame);
    });
  await say(JSON.stringify(["hello", "outbox-largest", 1, ID]));
  return say;
}

// Fails for a new record, function or question? Give what it takes another end, or let its work take pauses.
test("whatever anybody says, all others wait a moment at most", { timeout: 600_000 }, async () => {
  const say = await anApp();
  // Whoever says the longest things without end would wait for minutes.
  letRest(false);
  const tooMuch: string[] = [];

  async function check(name: string, frame: () => unknown) {
    if (!name.includes(only ?? "")) return;
    const most = { time: Infinity, memory: Infinity };
    const isTooMuch = () => most.time > LIMITS.time || most.memory > LIMITS.memory;
    for (let left = TRIES; left > 0 && (only !== undefined || isTooMuch()); left--) {
      const text = JSON.stringify(frame());
      const { time, memory } = await cost(() => say(text));
      most.time = Math.min(most.time, time / slowness());
      most.memory = Math.min(most.memory, memory);
    }
    const found = `${most.time.toFixed(1)} ms ${most.memory.toFixed(1)} MB ${name}`;
    if (only !== undefined) console.log(found);
    if (isTooMuch()) tooMuch.push(found);
  }

  let last = 0;
  const writes = (...all: NewWrite[]) => ["write", ++last, all.map((one) => ({ at: Date.now(), ...one }))];
  for (const { address, shape } of COLLECTION_ROWS) {
    if (shape.is === "nothing") continue;
    const path = address.replaceAll(/\{\w+\}/g, ID);
    await documentsOfServer().put({ do: "set", path, data: largest(shape) as Data });
    for (const entries of ["many", "long"] as const) {
      const data = largest(shape, entries, LARGEST_WRITE - 200) as Data;
      await check(`${entries} entries for ${address}`, () => writes({ do: "merge", path, data }));
    }
    const small: NewWrite = { do: "merge", path, data: { user_id: ID } };
    const many = Array<NewWrite>(MOST_WRITES_IN_A_FRAME).fill(small);
    await check(`many writes to ${address}`, () => writes(...many));
  }
  for (const [name, { code, argument }] of Object.entries(CLOUD_FUNCTIONS)) {
    // Nobody would be left who can go on.
    if (name === "deleteAccount") continue;
    for (const entries of ["many", "long"] as const) {
      const sent = largest(argument.shape, entries);
      await check(`${name} with ${entries} entries`, () => ["call", 1, code, sent]);
    }
  }
  for (const [name, question] of Object.entries(QUERIES)) {
    const query = (question as (...given: string[]) => Query)(ID, ID, ID);
    await check(`the question ${name}`, () => ["query", 1, query]);
  }
  expect(tooMuch).toEqual([]);
});
