import type { WebSocket } from "ws";
import type { Payer } from "./payer.ts";
import { atOnceOrInTurn } from "./turns.ts";

/** After a single frame that took so many milliseconds, the phone rests several times as long. */
const LONG = 50;
const REST = 4;
/** A phone that has so many bytes to read is answered when it has read them. */
const MOST_UNREAD = 500_000;
const LOOK_AGAIN = 50;

/** Hears the frames of a phone one by one, each when it is this person's turn: thousands may come at once. */
export function takeTurns(
  socket: Pick<WebSocket, "bufferedAmount" | "readyState" | "OPEN" | "pause" | "resume">,
  payer: Payer,
): (hear: () => void) => void {
  const waiting: (() => void)[] = [];
  let restEnds = 0;
  let isWaiting = false;
  let isPaused = false;

  const takeTurn = () => {
    isWaiting = true;
    atOnceOrInTurn(hearNext, payer);
  };
  const hearNext = () => {
    if (socket.readyState !== socket.OPEN) return;
    const start = performance.now();
    const wait = socket.bufferedAmount > MOST_UNREAD ? LOOK_AGAIN : Math.max(0, restEnds - start);
    if (wait > 0) return void setTimeout(takeTurn, wait);
    isWaiting = false;
    waiting.shift()!();
    const took = performance.now() - start;
    if (took > LONG) restEnds = start + took * (1 + REST);
    goOn();
  };
  const goOn = () => {
    if (waiting.length > 0 && !isWaiting) takeTurn();
    // What is still on its way stays there.
    if (isPaused === isWaiting) return;
    isPaused = isWaiting;
    if (isPaused) socket.pause();
    else socket.resume();
  };

  return (hear) => {
    waiting.push(hear);
    goOn();
  };
}
