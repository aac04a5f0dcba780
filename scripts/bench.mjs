// Measures the server beside bare SQLite on the same machine: `npm run bench`.

import { fork, spawn, spawnSync } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { setPriority, tmpdir } from "node:os";
import { join } from "node:path";
import { performance } from "node:perf_hooks";
import { buildAll, installPackages } from "./setup.mjs";

installPackages();
buildAll();
const { DatabaseSync } = await import("@photostructure/sqlite");
const { confirmAddress, connect, cookiesOf, post, signIn, signUp } = await import("./app.mjs");

const RECORD = { level: 3, review: true, levelReachedDate: Array(14).fill(1_700_000_000_000) };
/** Open apps at the end; each thousand takes a process here some 60 MB. */
const PHONES = Number(process.env.PHONES ?? 2000);
const PHONES_IN_A_PROCESS = 2500;
const folder = mkdtempSync(join(tmpdir(), "vexilo-bench-"));

async function startServer() {
  const start = performance.now();
  const server = spawn(process.execPath, ["build/server/main.js"], {
    env: { ...process.env, DATA: folder, BEHIND_PROXY: "yes" },
    stdio: ["ignore", "pipe", "inherit"],
  });
  process.once("exit", () => server.kill());
  await new Promise((resolve, reject) => {
    server.stdout.on("data", (text) => String(text).includes("ready") && resolve());
    server.on("exit", () => reject(new Error("The server did not start.")));
  });
  return { server, took: performance.now() - start };
}

function stopServer(server) {
  server.removeAllListeners("exit");
  const ended = new Promise((resolve) => server.once("exit", resolve));
  server.kill();
  return ended;
}

const word = (uid, name) => ({
  do: "set",
  path: `learning_words/${uid} | ${name}`,
  data: RECORD,
  at: Date.now(),
});

async function perSecond(count, underWay, work) {
  const start = performance.now();
  let next = 0;
  await Promise.all(
    Array.from({ length: underWay }, async () => {
      while (next < count) await work(next++);
    }),
  );
  return (count / (performance.now() - start)) * 1000;
}

/** The same record, one transaction each, without any server. */
function bareWritesPerSecond() {
  const database = new DatabaseSync(join(folder, "bare.db"));
  database.exec(
    "PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; CREATE TABLE d(path TEXT PRIMARY KEY, data)",
  );
  const write = database.prepare("INSERT OR REPLACE INTO d VALUES (?, ?)");
  const count = 5000;
  const start = performance.now();
  for (let i = 0; i < count; i++) write.run(`word ${i}`, JSON.stringify(RECORD));
  const speed = (count / (performance.now() - start)) * 1000;
  database.close();
  return speed;
}

/** Open apps in processes of their own; all do what is asked. */
function openPhones(count) {
  const processes = [];
  for (let offset = 0; offset < count; offset += PHONES_IN_A_PROCESS) {
    const child = fork("scripts/phones.mjs", [String(offset)]);
    child.on("exit", (code) => code && process.exit(code));
    processes.push({ child, count: Math.min(PHONES_IN_A_PROCESS, count - offset) });
  }
  const ask = (name, argumentOf = () => null) =>
    Promise.all(
      processes.map(({ child, count }) => {
        const answer = new Promise((resolve) => child.once("message", ([, result]) => resolve(result)));
        child.send([name, argumentOf(count)]);
        return answer;
      }),
    );
  return { ask, close: () => processes.forEach(({ child }) => child.kill()) };
}

async function seconds(work) {
  const start = performance.now();
  await work();
  return (performance.now() - start) / 1000;
}

async function measurePhones(count) {
  const { server } = await startServer();
  const idle = megabytes(server.pid);
  const phones = openPhones(count);
  const title = `${count.toLocaleString("en")} connected phones`;
  await phones.ask("connect", (share) => share);
  const each = ((megabytes(server.pid) - idle) / count) * 1000;
  show(`${title}: memory for 1,000`, `${Math.round(each)} MB`, "");

  const person = await signIn();
  const [phone, tablet] = [await connect(person, "crowd-phone"), await connect(person, "crowd-tablet")];
  await tablet.answer("listen", 1, `learning_chars/${person.uid} | 好`, null);
  const delays = [];
  for (let n = 0; n < 1000; n++) {
    const heard = tablet.nextChange();
    const start = performance.now();
    const path = `learning_chars/${person.uid} | 好`;
    void phone.write({ do: "set", path, data: { timesCorrect: n }, at: Date.now() });
    await heard;
    delays.push(performance.now() - start);
  }
  delays.sort((a, b) => a - b);
  const seen = [500, 950].map((place) => delays[place].toFixed(1)).join(" / ");
  show(`${title}: another phone sees a write, median / 95th percentile`, `${seen} ms`, "aim: 1 / 4 ms");
  const written = (await phones.ask("write", () => 10_000)).reduce((sum, some) => sum + some, 0) / 10;
  show(`${title}: all write all the time`, perSecondText(written), "aim: 10,000/s");

  const back = phones.ask("back");
  let started;
  const stopping = await seconds(() => stopServer(server));
  const returning = await seconds(async () => {
    started = await startServer();
    await back;
  });
  show(`${title}: the server stops after`, `${stopping.toFixed(1)} s`, "");
  show(`${title}: starts, and all are back after`, `${returning.toFixed(1)} s`, "aim: 15 s");
  phones.close();
  await stopServer(started.server);
}

const median = (times) => times.toSorted((a, b) => a - b)[times.length >> 1];

/**
 * On a busy machine the clock tells more of others than of the server. With COUNT=work a wait is as long as what its thread
 * did meanwhile (Linux only).
 */
function clockOf({ pid }) {
  if (process.env.COUNT !== "work") return () => performance.now();
  // Whoever measures hears the answer before the server goes on.
  setPriority(pid, 10);
  return () => Number(readFileSync(`/proc/${pid}/task/${pid}/schedstat`, "utf8").split(" ")[0]) / 1e6;
}

/** Somebody who writes words and messages, comes out of a tunnel and signs in, again and again. */
async function aLearner(name, place, clock) {
  const email = `${name}@example.org`;
  const person = await signUp(email, place);
  await confirmAddress(email, person, folder);
  const refused = (code) => Promise.reject(new Error(`${name} was refused: ${code}`));
  const phone = await connect(person, `bench-${name}-phone`, refused);
  const tablet = await connect(person, `bench-${name}-tablet`, refused);
  await tablet.answer("listen", 1, `chats/${person.uid}`, null);
  let n = 0;
  /** Each in a frame of its own, as the app sends them. */
  const writeWords = (count) =>
    Promise.all(Array.from({ length: count }, () => phone.write(word(person.uid, n++ % 100))));
  /** The server sums up the chat after each message. */
  const writeMessage = () => {
    const summed = tablet.nextChange();
    const message = { message: "Hi", authorId: person.uid, date: 0 };
    const path = `messages/${person.uid}/${n++}`;
    return Promise.all([phone.write({ do: "set", path, data: message, at: Date.now() }), summed]);
  };
  const password = { email, password: "correct horse" };
  const signInAgain = async () => {
    const response = await post("account/signIn", password, place, { cookie: person.cookie });
    // Somebody who signs in in too many places is signed out where they have been longest: on the phone.
    void post("account/signOut", null, place, { cookie: cookiesOf(response) });
  };
  /** How long this took until `isOver`, in milliseconds: the longest of all, and the usual time to sign in. */
  return async (isOver) => {
    const again = async (work, pause) => {
      const times = [];
      do {
        const start = clock();
        await work();
        times.push(clock() - start);
        if (!phone.isOpen || !tablet.isOpen) throw new Error(`${name} was cut off`);
        await new Promise((resolve) => setTimeout(resolve, pause));
      } while (!isOver());
      return times;
    };
    const [words, many, messages, signIns] = await Promise.all([
      again(() => writeWords(1), 10),
      again(() => writeWords(60), 500),
      again(writeMessage, 1000),
      again(signInAgain, 100),
    ]);
    return { longest: Math.max(...words, ...many, ...messages), signingIn: median(signIns) };
  };
}

/** Two people go on while one client does its worst: one elsewhere, and one behind the same address. */
async function measureWorst() {
  const { server } = await startServer();
  const clock = clockOf(server);
  const people = [
    await aLearner("somebody", "10.1.1.1", clock),
    await aLearner("neighbour", "10.9.9.9", clock),
  ];
  const everybody = [];
  for (let n = 0; n < 1250; n++) everybody.push((await signIn(`10.2.${n >> 8}.${n & 255}`)).uid);
  const worst = fork("scripts/worst.mjs");
  const ask = (name) =>
    new Promise((resolve) => {
      worst.once("message", resolve);
      worst.send([name, everybody]);
    });

  const all = await ask("get ready");
  const names = all.filter((name, place) => place === 0 || name.includes(process.env.WORST ?? ""));
  console.log("One client does its worst, and others wait: elsewhere / behind the same address");
  /** The first time it does nothing, to compare with. */
  let usual;
  for (const name of names) {
    let memory = 0;
    const watching = setInterval(() => (memory = Math.max(memory, megabytes(server.pid))), 500);
    let isOver = false;
    const over = ask(name).then(() => (isOver = true));
    const found = await Promise.all(people.map((measure) => measure(() => isOver)));
    await over;
    clearInterval(watching);
    usual ??= found;
    // A password takes a quarter of a second of work in any case, and that varies.
    const waits = found.map(({ longest, signingIn }, place) =>
      Math.round(Math.max(longest, signingIn - usual[place].signingIn)),
    );
    show(`- ${name}`, `${waits.join(" / ")} ms`, `aim: 100 ms; memory ${memory} MB, aim: 500 MB`);
  }
  worst.kill();
  await stopServer(server);
}

const megabytes = (pid) =>
  Math.round(Number(spawnSync("ps", ["-o", "rss=", "-p", String(pid)], { encoding: "utf8" }).stdout) / 1024);
const show = (title, value, aim) => console.log(`${title.padEnd(86)}${value.padStart(18)}   ${aim}`);
const perSecondText = (speed) => `${Math.round(speed).toLocaleString("en")}/s`;

async function measureWrites() {
  const bare = bareWritesPerSecond();
  show("Bare SQLite, one write at a time", perSecondText(bare), "");
  const times = (speed) => `${perSecondText(speed)} = ${(speed / bare).toFixed(1)}`;

  const { server } = await startServer();
  // A guest may not write so much in a day.
  const email = "writer@example.org";
  const person = await signUp(email, "10.0.0.1");
  await confirmAddress(email, person, folder);
  const phone = await connect(person, "bench-phone");
  await perSecond(2000, 10, (i) => phone.write(word(person.uid, `warm ${i}`)));
  const single = await perSecond(5000, 1, (i) => phone.write(word(person.uid, i)));
  show("Through the socket, one at a time", times(single), "aim: 0.3 times bare");
  const many = await perSecond(50_000, 100, (i) => phone.write(word(person.uid, i % 5000)));
  show("Through the socket, 100 under way", times(many), "aim: 3 times bare");
  if (!phone.isOpen) throw new Error("The phone that writes was cut off.");

  const tablets = [];
  for (let i = 0; i < 10; i++) {
    const tablet = await connect(person, `bench-tablet-${i}`);
    for (let j = 0; j < 100; j++) {
      await tablet.answer("listen", j + 1, `learning_chars/${person.uid} | ${i}-${j}`, null);
    }
    tablets.push(tablet);
  }
  const delays = [];
  for (let i = 0; i < 1000; i++) {
    const heard = tablets[i % 10].nextChange();
    const start = performance.now();
    const path = `learning_chars/${person.uid} | ${i % 10}-${i % 100}`;
    const written = phone.write({ do: "set", path, data: { timesCorrect: i }, at: Date.now() });
    await heard;
    delays.push(performance.now() - start);
    await written;
  }
  delays.sort((a, b) => a - b);
  show("One concerned among 1,000 listeners, 95th percentile", `${delays[950].toFixed(2)} ms`, "aim: 2 ms");

  // Each person may keep only so much here.
  await perSecond(40, 4, async (i) => {
    const learner = await signIn();
    const app = await connect(learner, `bench-learner-${i}`);
    for (let j = 0; j < 250; j++) {
      await app.write(...Array.from({ length: 20 }, (_, k) => word(learner.uid, `${j} ${k}`)));
    }
    app.close();
  });
  show("Memory after all this, with 200,000 documents", `${megabytes(server.pid)} MB`, "aim: 160 MB");
  await stopServer(server);
  const again = await startServer();
  show("Start on 200,000 documents", `${(again.took / 1000).toFixed(2)} s`, "aim: 0.5 s");
  await stopServer(again.server);
}

try {
  // WORST=dictionary measures only the attacks with this word in their names.
  if (process.env.WORST === undefined) {
    await measureWrites();
    await measurePhones(PHONES);
  }
  await measureWorst();
} finally {
  rmSync(folder, { recursive: true, force: true });
}
process.exit(0);
