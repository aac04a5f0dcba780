import type { WebSocket } from "ws";
import type { Holder } from "./memory.ts";
import { atOnceOrInTurn } from "./turns.ts";

/** Frames that wait are heard together for so many milliseconds: what they write is saved together. */
const A_TURN = 1;
/** A phone that has so many bytes to read is answered when it has read them. */
const MOST_UNREAD = 500_000;
const LOOK_AGAIN = 50;

interface Frame {
  readonly task: string;
  readonly hear: () => void;
}

/** Hears the frames of a phone one by one, each when it is this person's turn: thousands may come at once. */
export function takeTurns(
  socket: Pick<WebSocket, "readyState" | "OPEN" | "pause" | "resume">,
  phone: Pick<Holder, "payer" | "unread">,
): (task: string, hear: () => void) => void {
  const waiting: Frame[] = [];
  let isWaiting = false;
  let isPaused = false;

  const takeTurn = () => {
    isWaiting = true;
    atOnceOrInTurn(hearNext, { ...phone.payer, task: waiting[0]!.task });
  };
  const hearNext = () => {
    const { task } = waiting[0]!;
    const ends = performance.now() + A_TURN;
    do {
      if (socket.readyState !== socket.OPEN) return;
      if (phone.unread! > MOST_UNREAD) return void setTimeout(takeTurn, LOOK_AGAIN);
      waiting.shift()!.hear();
    } while (waiting[0]?.task === task && performance.now() < ends);
    isWaiting = false;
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

  return (task, hear) => {
    waiting.push({ task, hear });
    goOn();
  };
}
