import { withoutMarks } from "../../../rules/chinese/chineseText.ts";
import { MINUTE } from "../../../rules/time.ts";

/**
 * Hears what somebody says, with the browser's own recogniser. Browsers differ much: some end by themselves after
 * a pause, some never answer, and on an iPhone's home screen it is there and refuses. Each turn ends all the same.
 */
export interface Recognition extends EventTarget {
  lang: string;
  maxAlternatives: number;
  continuous: boolean;
  processLocally?: boolean;
  start(): void;
  stop(): void;
  abort(): void;
}

export interface RecognitionClass {
  new (): Recognition;
  /** Only browsers that can recognise on the device have it. */
  available?(wish: { langs: readonly string[]; processLocally: boolean }): Promise<string>;
}

export const LANGUAGE = "zh-CN";

export const browserRecognition = () => {
  const { SpeechRecognition, webkitSpeechRecognition } = globalThis as {
    SpeechRecognition?: RecognitionClass;
    webkitSpeechRecognition?: RecognitionClass;
  };
  return SpeechRecognition ?? webkitSpeechRecognition;
};

export type SpeechResult =
  | { readonly kind: "heard"; readonly guesses: readonly string[]; readonly length: number }
  | { readonly kind: "tooShort" | "tooLong" | "silence" | "interrupted" }
  /** The microphone may not be used, or there is none. */
  | { readonly kind: "refused" | "noMicrophone" }
  /** The recogniser can't be used here, or didn't answer. */
  | { readonly kind: "unavailable" };

const FAULTS: Readonly<Record<string, Exclude<SpeechResult["kind"], "heard">>> = {
  "no-speech": "silence",
  aborted: "interrupted",
  "not-allowed": "refused",
  "audio-capture": "noMicrophone",
};

/** Milliseconds. */
const RECOGNISER_TIMEOUT = 5_000;
/** The browser asks for the microphone, and the learner thinks about it. */
const PATIENCE_FOR_QUESTIONS = MINUTE;
/** More words may follow the first answer. */
const MORE_FOLLOWS = 400;
/** Until the first word and after the last. */
const SILENCE_AROUND = 2_000;

export interface TurnOptions {
  /** Recognise on the device. */
  readonly isLocal: boolean;
  /** Nobody has spoken here yet: the browser will ask whether it may listen. */
  readonly mayAsk: boolean;
  /** Shortest and longest recording that counts, in milliseconds. */
  readonly limits: readonly [shortest: number, longest: number];
  /** The microphone is on. */
  readonly onStart: () => void;
  /** It is off, and the answer is awaited. */
  readonly onStop: () => void;
}

export interface Turn {
  readonly result: Promise<SpeechResult>;
  /** The learner has said it. */
  stop(): void;
  /** Nobody wants to know any more. */
  cancel(): void;
}

/** Shortest and longest recording of these words, in milliseconds: nobody says their marks. A short word is said at once. */
export function recordingLimits(words: readonly string[], isWord: boolean): TurnOptions["limits"] {
  const characters = withoutMarks(words.join("")).length;
  if (isWord && characters <= 2) return [500, 3000];
  return [Math.max(1, Math.floor(characters / 5)) * 1000, Math.ceil((4 * characters) / 5) * 1000];
}

export function listen(Recogniser: RecognitionClass, options: TurnOptions): Turn {
  const { isLocal, mayAsk, limits, onStart, onStop } = options;
  const [shortest, longest] = limits;
  const recognition = new Recogniser();
  recognition.lang = LANGUAGE;
  recognition.maxAlternatives = 5;
  // Android says everything twice when it goes on listening.
  recognition.continuous = !/Android/.test(navigator.userAgent);
  if (isLocal) recognition.processLocally = true;

  let resolve: (result: SpeechResult) => void = () => {};
  const result = new Promise<SpeechResult>((done) => (resolve = done));
  const ended = new AbortController();
  const until = { signal: ended.signal };
  const begun = performance.now();
  const times: { start?: number; firstWord?: number; lastWord?: number; result?: number; stop?: number } = {};
  let results: readonly SpeechRecognitionResult[] = [];
  let timer: ReturnType<typeof setTimeout> | undefined;

  const finish = (outcome: SpeechResult) => {
    if (ended.signal.aborted) return;
    ended.abort();
    clearTimeout(timer);
    // Turns the microphone off, whatever happened.
    recognition.abort();
    resolve(outcome);
  };
  const finishAfter = (wait: number, outcome: () => SpeechResult) => {
    clearTimeout(timer);
    timer = setTimeout(() => finish(outcome()), wait);
  };
  const answer = (): SpeechResult => {
    const {
      start = 0,
      stop = performance.now(),
      result = stop,
      firstWord = start,
      lastWord = result,
    } = times;
    if (stop - start < shortest) return { kind: "tooShort" };
    if (lastWord - firstWord > longest) return { kind: "tooLong" };
    const guesses = guessesOf(results);
    return guesses.length > 0 ? { kind: "heard", guesses, length: stop - start } : { kind: "silence" };
  };
  const stop = () => {
    if (times.stop !== undefined) return;
    if (times.start === undefined) {
      // Until the microphone is on there is nothing to end, unless that never happens.
      const isStuck = performance.now() - begun > RECOGNISER_TIMEOUT;
      return isStuck ? finish({ kind: "unavailable" }) : undefined;
    }
    times.stop = performance.now();
    onStop();
    if (times.stop - times.start < shortest) return finish({ kind: "tooShort" });
    recognition.stop();
    finishAfter(RECOGNISER_TIMEOUT, () => (results.length > 0 ? answer() : { kind: "unavailable" }));
  };

  const on = (event: string, react: (event: Event) => void) =>
    recognition.addEventListener(event, react, until);
  on("start", () => {
    times.start = performance.now();
    onStart();
    // Whoever has said it, and waits instead of tapping, is judged as well.
    finishAfter(longest + SILENCE_AROUND, () =>
      results.length > 0 ? answer() : { kind: times.firstWord ? "tooLong" : "silence" },
    );
  });
  on("speechstart", () => (times.firstWord ??= performance.now()));
  on("speechend", () => (times.lastWord = performance.now()));
  on("result", (event) => {
    results = [...(event as SpeechRecognitionEvent).results];
    if (times.stop === undefined) times.result = performance.now();
    else finishAfter(MORE_FOLLOWS, answer);
  });
  on("error", (event) =>
    finish({ kind: FAULTS[(event as SpeechRecognitionErrorEvent).error] ?? "unavailable" }),
  );
  on("end", () => finish(times.start === undefined ? { kind: "unavailable" } : answer()));

  finishAfter(mayAsk ? PATIENCE_FOR_QUESTIONS : RECOGNISER_TIMEOUT, () => ({ kind: "unavailable" }));
  try {
    recognition.start();
  } catch {
    finish({ kind: "unavailable" });
  }
  return { result, stop, cancel: () => finish({ kind: "interrupted" }) };
}

/** What was said at a stretch may come in several pieces, each with its own guesses. */
function guessesOf(results: readonly SpeechRecognitionResult[]) {
  const most = Math.max(0, ...results.map((result) => result.length));
  const guesses = Array.from({ length: most }, (_, index) =>
    results.map((result) => (result[index] ?? result[0])?.transcript ?? "").join(""),
  );
  return guesses.filter((guess) => guess.trim() !== "");
}
