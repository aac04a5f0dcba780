import { fork } from "node:child_process";

/** In milliseconds. Where it has run for less than this, the next start waits, each time twice as long. */
const LONG = 60_000;
const FIRST_PAUSE = 1000;
/** An attack may go on, and people wait for the server. */
const LONGEST_PAUSE = 5000;
/** It can't even start. */
const LONGEST_WITHOUT_START = 60_000;
/** Somebody has ended it. */
const ENDING_SIGNALS = ["SIGINT", "SIGTERM"];
/** `kill` ends npm and its shell, and tells nobody else. Only they are watched: who logs out leaves the server running. */
const shellOfNpm = process.env.npm_lifecycle_event && process.ppid;
const LOOK_EVERY = 500;

/**
 * Runs the server in a process of its own, and starts it again whenever it ends by itself: it was killed, had no memory left
 * or a fault. The channel between the two ends with either of them, so nobody is left alone, also after `kill -9`. Passed on,
 * a signal could reach the server twice: Ctrl+C reaches both.
 */
export function keepRunning(file) {
  let server;
  let hasRun = false;
  let isEnding = false;
  let pause = 0;

  const start = () => {
    const started = performance.now();
    let isReady = false;
    let isFinal = !hasRun;
    server = fork(file);
    server.on("message", (word) => {
      isFinal = word === "final";
      isReady = word === "ready";
      hasRun ||= isReady;
    });
    server.on("exit", () => isEnding && process.exit(0));
    // By then all that it said is heard. It doesn't come where the channel was ended here.
    server.on("close", (code, signal) => {
      if (isEnding || code === 0 || ENDING_SIGNALS.includes(signal)) process.exit(0);
      if (isFinal) process.exit(code ?? 1);
      console.error(`The server has ended (${signal ?? code}) and starts again.`);
      server = undefined;
      if (performance.now() - started > LONG) pause = 0;
      setTimeout(start, Math.min(pause, isReady ? LONGEST_PAUSE : LONGEST_WITHOUT_START));
      pause = Math.min(Math.max(2 * pause, FIRST_PAUSE), LONGEST_WITHOUT_START);
    });
  };
  const end = () => {
    isEnding = true;
    if (!server) process.exit();
    if (server.connected) server.disconnect();
  };
  for (const signal of ENDING_SIGNALS) process.on(signal, end);
  if (shellOfNpm) setInterval(() => process.ppid !== shellOfNpm && end(), LOOK_EVERY);
  start();
}
