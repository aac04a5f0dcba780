import { deflateRaw, deflateRawSync } from "node:zlib";
import { type Holder, inTurn, onBehalfOf, type Payer, WorkBeside } from "../limits/index.ts";
import type { AppListener } from "./connections.ts";
import { News } from "./news.ts";

/** In characters. What is shorter fits into a few packets as it is. */
const WORTH_PACKING = 4000;
/** Packing this takes less than a millisecond, whatever it says. */
const MOST_AT_ONCE = 30_000;
/** A phone on a slow line gets it within a second or two. */
const LONGEST_NEWS = 130_000;
/**
 * Documents. A phone that is further behind connects again and asks from where it was, so what waits for it has an end.
 */
const MOST_NEWS = 500;
/**
 * The quickest level. At the usual one somebody can write a text that takes seven times as long, and lessons are only a
 * tenth shorter.
 */
const QUICKLY = { level: 1 };
const PACKING_TIMEOUT = 10_000;
/** In bytes. Each part that comes tells the phone that the line works. */
const PART = 20_000;
const END = Buffer.alloc(0);

/**
 * Compressing the socket itself would take memory for each of thousands of phones, and let a short message of a stranger
 * grow to a thousand times its size here.
 */
const partsOf = (packed: Buffer): Buffer[] => [
  ...Array.from({ length: Math.ceil(packed.length / PART) }, (_, n) =>
    packed.subarray(n * PART, (n + 1) * PART),
  ),
  END,
];

/** Packs long frames beside the thread, one at a time. News are put into words only then: a thousand phones may wait. */
const packer = new WorkBeside<() => string, Buffer>(
  ({ answered, failed }) => ({
    ask(word) {
      try {
        deflateRaw(word(), QUICKLY, (error, packed) => (error ? failed(String(error)) : answered(packed)));
      } catch (error) {
        queueMicrotask(() => failed(String(error)));
      }
    },
    stop() {},
  }),
  // Each phone has one there.
  { patience: PACKING_TIMEOUT, mostWaiting: Infinity },
);

/** The socket of a phone. */
export interface Line extends Holder {
  /** False: the phone has much to read first. */
  send(message: string | Buffer): boolean;
  whenRead(goOn: () => void): void;
  /** So much more, or less, waits here until it can be sent. */
  keep(length: number): void;
  close(reason: string): void;
}

interface Speaker {
  /** Takes the next of the news, as many as have this length together. "": there is nothing to say after all. */
  word(news: News, most: number): string;
  failed(error: unknown): void;
}

/**
 * The phone's end of the wire: says one thing after the other, each when the phone has read the last ones. What others
 * change costs them nothing here: it is read and packed in the turn of the phone that hears it.
 */
export class Wire {
  readonly #line: Line;
  readonly #speaker: Speaker;
  readonly #payer: Payer;
  #waiting: (string | News)[] = [];
  /** Of `#waiting`, what further changes are added to. */
  #latest: News | undefined;
  #newsCount = 0;
  #isBusy = false;
  #isPlanned = false;
  #isOpen = true;

  constructor(line: Line, speaker: Speaker) {
    this.#line = line;
    this.#speaker = speaker;
    this.#payer = { ...line.payer, task: "news" };
  }

  /** What changes from now on is told behind it: it may say how documents are by now. */
  say(answer: string) {
    this.#latest = undefined;
    this.acknowledge(answer);
  }

  /** Says nothing of documents, so news may still overtake it. Those of what it acknowledges are here already. */
  acknowledge(answer: string) {
    if (!this.#isOpen) return;
    this.#waiting.push(answer);
    this.#line.keep(answer.length);
    if (this.#isBusy) return;
    // Whoever asks has a turn already. Much news has its own.
    if (this.#waiting.every((one) => typeof one === "string" || one.length < WORTH_PACKING)) this.#goOn();
    else this.#plan();
  }

  /** A document has changed that the phone follows. False: it has missed too much. */
  tell(v: number, path: string, length: number, follower: AppListener): boolean {
    if (!this.#isOpen) return true;
    if (!this.#latest) this.#waiting.push((this.#latest = new News(v)));
    const before = this.#latest.size;
    this.#latest.add(v, path, length, follower);
    this.#newsCount += this.#latest.size - before;
    if (!this.#isBusy) this.#plan();
    return this.#newsCount <= MOST_NEWS;
  }

  close(reason: string) {
    this.forget();
    this.#line.close(reason);
  }

  /** The phone is gone. */
  forget() {
    this.#isOpen = false;
    this.#waiting = [];
  }

  #plan() {
    if (this.#isPlanned) return;
    this.#isPlanned = true;
    const turn = () => {
      this.#isPlanned = false;
      this.#goOn();
    };
    inTurn(turn, this.#payer);
  }

  #goOn() {
    try {
      while (!this.#isBusy && this.#waiting.length > 0) {
        if (this.#waiting[0]!.length > MOST_AT_ONCE) return void this.#packBeside();
        const text = this.#next(MOST_AT_ONCE);
        if (text.length >= WORTH_PACKING) this.#send(partsOf(deflateRawSync(text, QUICKLY)));
        else if (text !== "") this.#send([text]);
        this.#line.keep(-text.length);
      }
    } catch (error) {
      this.#speaker.failed(error);
    }
  }

  async #packBeside() {
    this.#isBusy = true;
    let text = "";
    const word = () => {
      const next = () => void (text = this.#isOpen ? this.#next(LONGEST_NEWS) : "");
      onBehalfOf(() => this.#payer, next);
      return text;
    };
    try {
      const packed = await packer.ask(word);
      this.#isBusy = false;
      if (text !== "") this.#send(partsOf(packed));
      this.#line.keep(-text.length);
      if (!this.#isBusy) this.#plan();
    } catch (error) {
      this.#speaker.failed(error);
    }
  }

  /** It counts as kept until it is sent. */
  #next(most: number): string {
    const next = this.#waiting[0]!;
    let text = next;
    if (typeof text !== "string") {
      const news = text;
      const { size } = news;
      text = this.#speaker.word(news, most);
      this.#newsCount -= size - news.size;
      this.#line.keep(text.length);
      if (news.size > 0) return text;
      // What changes again is news again.
      if (this.#latest === news) this.#latest = undefined;
    }
    this.#waiting.shift();
    return text;
  }

  #send(messages: readonly (string | Buffer)[]) {
    if (!this.#isOpen) return;
    let isRead = true;
    for (const message of messages) isRead = this.#line.send(message);
    if (isRead) return;
    this.#isBusy = true;
    this.#line.whenRead(() => {
      this.#isBusy = false;
      this.#plan();
    });
  }
}
