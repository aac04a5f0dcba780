// Many open apps in a process of their own, for scripts/bench.mjs: each follows what the real one follows.

import { hearFrames, openSocket, signIn } from "./app.mjs";

const [, , offset] = process.argv;
const RECORD = { level: 3, review: true, levelReachedDate: Array(14).fill(1_700_000_000_000) };
/** As the app waits before it connects again. */
const FIRST_WAIT = 500;
const LONGEST_WAIT = 30_000;

/** An address for each of them. */
const placeOf = (number) => `10.${number >> 16}.${(number >> 8) & 255}.${number & 255}`;

class Phone {
  known = null;
  last = 0;
  wait = FIRST_WAIT;
  answered = () => {};

  constructor(number, person) {
    this.outbox = `bench-phone-${number}`;
    this.person = person;
    const own = `users/${person.uid}`;
    this.targets = [
      { collection: "learning_words", where: [["user_id", "==", person.uid]] },
      own,
      ...["data", "data_summary", "progress", "meta"].map((name) => `${own}/private/${name}`),
      ...["private_1", "shared_1"].map((name) => `${own}/articles/${name}`),
      `${own}/favorites/favorite_articles`,
      "app_info/data",
      "app_info/lessons_1",
      "app_info/words_1",
    ];
  }

  /** Resolves when the phone knows everything again. */
  connect() {
    return new Promise((resolve) => {
      this.ready = resolve;
      this.open();
    });
  }

  open() {
    const socket = openSocket(this.person);
    this.socket = socket;
    socket.on("open", () => this.say("hello", this.outbox, this.last + 1, this.person.uid));
    hearFrames(socket, (frame) => this.hear(frame));
    socket.on("error", () => {});
    socket.on("close", (_, reason) => {
      const spread = 1000 * Number(/^closing (\d+)$/.exec(String(reason))?.[1] ?? 0);
      setTimeout(() => this.open(), this.wait * (0.5 + Math.random() / 2) + spread * Math.random());
      this.wait = Math.min(this.wait * 2, LONGEST_WAIT);
    });
  }

  say(...frame) {
    this.socket.send(JSON.stringify(frame));
  }

  hear(frame) {
    switch (frame[0]) {
      case "hello":
        this.wait = FIRST_WAIT;
        this.missing = this.targets.length;
        for (const [place, target] of this.targets.entries())
          this.say("listen", place + 1, target, this.known);
        this.known = frame[2];
        break;
      case "snap":
        if (--this.missing === 0) this.ready();
        break;
      case "changes":
        this.known = frame[1];
        break;
      case "ack":
        this.answered(frame[2]);
        break;
      case "error":
        throw new Error(`Refused: ${frame.slice(2)}`);
    }
  }

  write(name) {
    const path = `learning_words/${this.person.uid} | ${name}`;
    this.say("write", ++this.last, [{ do: "set", path, data: RECORD, at: Date.now() }]);
    return new Promise((resolve) => (this.answered = resolve));
  }
}

const phones = [];

async function inGroups(items, most, work) {
  let next = 0;
  await Promise.all(
    Array.from({ length: most }, async () => {
      while (next < items.length) await work(items[next++]);
    }),
  );
}

const commands = {
  async connect(count) {
    const numbers = Array.from({ length: count }, (_, n) => Number(offset) + n);
    await inGroups(numbers, 20, async (number) => {
      const phone = new Phone(number, await signIn(placeOf(number)));
      phones.push(phone);
      await phone.connect();
    });
  },
  /** Every phone writes one word after the other. */
  async write(milliseconds) {
    const end = Date.now() + milliseconds;
    let count = 0;
    await Promise.all(
      phones.map(async (phone) => {
        for (let n = 0; Date.now() < end; n++, count++) await phone.write(n % 50);
      }),
    );
    return count;
  },
  /** Resolves when all are back after a restart. */
  async back() {
    await Promise.all(phones.map((phone) => new Promise((resolve) => (phone.ready = resolve))));
  },
};

process.on("message", ([name, argument]) => {
  void commands[name](argument).then((answer) => process.send([name, answer]));
});
process.on("disconnect", () => process.exit());
