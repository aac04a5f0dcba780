import { spawn } from "node:child_process";
import { createHash } from "node:crypto";
import { existsSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { createInterface } from "node:readline";
import { sum } from "../../rules/lists.ts";
import { type WorkerEvents, WorkBeside } from "../limits/index.ts";

export interface SpokenLine {
  readonly voice: "F" | "M";
  /** Syllables with tone digits, marks, or nothing: see `spokenWords`. */
  readonly words: readonly string[];
}

export interface SpeechRecording {
  readonly mp3: Buffer;
  /** When each word begins, in milliseconds. */
  readonly starts: readonly number[];
}

interface Answer {
  readonly starts?: readonly number[];
  readonly mp3?: string;
  readonly error?: string;
}

/** The longest line takes a few seconds; more than that, and the program hangs. */
const SPEECH_TIMEOUT = 30_000;

/**
 * In letters of what is said: some 45 syllables, a quarter of a second of work. More than a sentence has: lines
 * that never end, and words that somebody made up.
 */
const LONG = 200;

/** The speech program, which reads lines aloud. What is long has one of its own, or a tapped word would wait for it. */
export class SpeechProgram {
  /** Changes when the program would say the same line in another way. */
  readonly version: string;
  readonly #short: WorkBeside<SpokenLine, SpeechRecording>;
  readonly #long: WorkBeside<SpokenLine, SpeechRecording>;

  constructor(file: string) {
    this.version = versionOf(file);
    const program = () =>
      new WorkBeside<SpokenLine, SpeechRecording>((events) => start(file, events), {
        patience: SPEECH_TIMEOUT,
      });
    [this.#short, this.#long] = [program(), program()];
  }

  /** Rejects when the program is missing, fails or has too much to do. */
  speak(line: SpokenLine): Promise<SpeechRecording> {
    const isLong = sum(line.words.map(({ length }) => length)) > LONG;
    return (isLong ? this.#long : this.#short).ask(line);
  }

  stop() {
    this.#short.close();
    this.#long.close();
  }
}

/** The program, tools/speech/speak.mjs, sets voices and speed; the voices themselves come with its packages. */
function versionOf(file: string) {
  const hash = createHash("sha256");
  for (const part of [file, join(dirname(file), "package-lock.json")])
    if (existsSync(part)) hash.update(readFileSync(part));
  return hash.digest("hex").slice(0, 16);
}

function start(file: string, { answered, failed, ended }: WorkerEvents<SpeechRecording>) {
  // No environment: the program needs none of the server's settings and secrets.
  const program = spawn(process.execPath, [file], { env: {} });
  let complaint = "";
  program.stderr.on("data", (text) => (complaint = `${complaint}${text}`.slice(-500)));
  program.stdin.on("error", () => {});
  createInterface({ input: program.stdout }).on("line", (line) => {
    const { mp3, starts, error } = JSON.parse(line) as Answer;
    if (mp3 && starts) answered({ mp3: Buffer.from(mp3, "base64"), starts });
    else failed(error ?? "It said nothing.");
  });
  const end = (reason: string) => ended(`The speech program ended: ${reason} ${complaint}`);
  program.on("error", (error) => end(error.message));
  program.on("close", (code) => end(String(code)));
  return {
    ask: (line: SpokenLine) => void program.stdin.write(`${JSON.stringify(line)}\n`),
    stop: () => void program.kill(),
  };
}
