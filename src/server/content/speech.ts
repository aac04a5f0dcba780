import { type ChildProcessWithoutNullStreams, spawn } from "node:child_process";
import { createInterface } from "node:readline";
import { MINUTE } from "../../content/time.ts";
import { Lines, whoPays } from "../turns/index.ts";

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
  readonly id: number;
  readonly request: string;
  readonly done: (speech: Speech) => void;
  readonly fail: (error: Error) => void;
}

/** A whole article takes a few seconds; more than that, and the program hangs. */
const PATIENCE = 30_000;
const IDLE = 5 * MINUTE;
/** Of all people together; each of them waits for their own. */
const LONGEST_QUEUE = 2000;

/**
 * The speech program, which runs beside the server: it is started when somebody wants to hear something, does
 * one thing after the other, and ends when nobody has asked for a while.
 */
export class SpeechProgram {
  readonly #file: string;
  readonly #waiting = new Lines<Waiting>();
  #current: Waiting | undefined;
  #program: ChildProcessWithoutNullStreams | undefined;
  #timer: NodeJS.Timeout | undefined;
  #last = 0;

  constructor(file: string) {
    this.#file = file;
  }

  /** Rejects when the program is missing, fails or has too much to do. */
  speak(lines: readonly SpokenLine[]): Promise<Speech> {
    return new Promise((done, fail) => {
      if (this.#waiting.size >= LONGEST_QUEUE) return fail(new Error("Too much to say."));
      const id = ++this.#last;
      this.#waiting.add(whoPays(), { id, request: `${JSON.stringify({ id, lines })}\n`, done, fail });
      if (!this.#current) this.#sayNext();
    });
  }

  stop() {
    clearTimeout(this.#timer);
    this.#program?.kill();
  }

  #sayNext() {
    clearTimeout(this.#timer);
    const next = (this.#current = this.#waiting.next()?.item);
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
      this.#current?.fail(new Error(`The speech program ended: ${reason} ${complaint}`));
      this.#sayNext();
    };
    program.on("error", (error) => end(error.message));
    program.on("close", (code) => end(String(code)));
    return program;
  }

  #hear({ id, starts, mp3, error }: Answer) {
    const current = this.#current;
    if (current?.id !== id) return;
    if (mp3 && starts) current.done({ mp3: Buffer.from(mp3, "base64"), starts });
    else current.fail(new Error(error));
    this.#sayNext();
  }
}
