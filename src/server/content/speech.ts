import { type ChildProcessWithoutNullStreams, spawn } from "node:child_process";
import { createInterface } from "node:readline";
import { MINUTE } from "../../content/time.ts";

export interface SpokenLine {
  readonly voice: "F" | "M";
  /** Syllables with tone digits, marks, or nothing: see `spokenWords`. */
  readonly words: readonly string[];
}

export interface Speech {
  readonly mp3: Buffer;
  /** When each word of all lines begins, in milliseconds. */
  readonly starts: readonly number[];
}

interface Answer {
  readonly id: number;
  readonly starts?: readonly number[];
  readonly mp3?: string;
  readonly error?: string;
}

interface Waiting {
  readonly request: string;
  readonly done: (speech: Speech) => void;
  readonly fail: (error: Error) => void;
}

/** A whole article takes a few seconds; more than that, and the program hangs. */
const PATIENCE = 30_000;
const IDLE = 5 * MINUTE;
const LONGEST_QUEUE = 200;

/**
 * The speech program, which runs beside the server: it is started when somebody wants to hear something, does
 * one thing after the other, and ends when nobody has asked for a while.
 */
export class SpeechProgram {
  readonly #file: string;
  readonly #queue = new Map<number, Waiting>();
  #program: ChildProcessWithoutNullStreams | undefined;
  #timer: NodeJS.Timeout | undefined;
  #last = 0;

  constructor(file: string) {
    this.#file = file;
  }

  /** Rejects when the program is missing, fails or has too much to do. */
  speak(lines: readonly SpokenLine[]): Promise<Speech> {
    return new Promise((done, fail) => {
      if (this.#queue.size >= LONGEST_QUEUE) return fail(new Error("Too much to say."));
      const id = ++this.#last;
      this.#queue.set(id, { request: `${JSON.stringify({ id, lines })}\n`, done, fail });
      if (this.#queue.size === 1) this.#sayNext();
    });
  }

  stop() {
    clearTimeout(this.#timer);
    this.#program?.kill();
  }

  #sayNext() {
    clearTimeout(this.#timer);
    const [next] = this.#queue.values();
    this.#timer = setTimeout(() => this.#program?.kill(), next ? PATIENCE : IDLE).unref();
    if (next) (this.#program ??= this.#start()).stdin.write(next.request);
  }

  #start() {
    // No environment: the program needs none of the server's settings and secrets.
    const program = spawn(process.execPath, [this.#file], { env: {} });
    let complaint = "";
    program.stderr.on("data", (text) => (complaint = `${complaint}${text}`.slice(-500)));
    program.stdin.on("error", () => {});
    createInterface({ input: program.stdout }).on("line", (line) => this.#hear(JSON.parse(line) as Answer));
    const end = (reason: string) => {
      if (this.#program !== program) return;
      this.#program = undefined;
      const waiting = [...this.#queue.values()];
      this.#queue.clear();
      for (const { fail } of waiting) fail(new Error(`The speech program ended: ${reason} ${complaint}`));
    };
    program.on("error", (error) => end(error.message));
    program.on("close", (code) => end(String(code)));
    return program;
  }

  #hear({ id, starts, mp3, error }: Answer) {
    const waiting = this.#queue.get(id);
    if (!waiting) return;
    this.#queue.delete(id);
    if (mp3 && starts) waiting.done({ mp3: Buffer.from(mp3, "base64"), starts });
    else waiting.fail(new Error(error));
    this.#sayNext();
  }
}
