import type { WebSocket } from "ws";

/** How long one phone may keep the server busy, in milliseconds, before it is the turn of the others. */
const TURN = 5;
/** After a single frame that took so long, the phone rests several times as long. */
const LONG = 50;
const REST = 4;
/** A phone that has so many bytes to read is answered when it has read them. */
const MOST_UNREAD = 500_000;
const LOOK_AGAIN = 50;

/** Hands over the frames of a phone bit by bit: thousands may come at once, and some ask for much. */
export function takeTurns(
  socket: Pick<WebSocket, "bufferedAmount" | "readyState" | "OPEN" | "pause" | "resume">,
  hear: (frame: string) => void,
): (frame: string) => void {
  const waiting: string[] = [];
  let turnEnds = 0;
  let restEnds = 0;
  let isCounted = false;
  let isPaused = false;

  const begin = () => {
    turnEnds = performance.now() + TURN;
  };
  const goOn = () => {
    begin();
    go();
  };
  const go = () => {
    while (waiting.length > 0 && socket.readyState === socket.OPEN) {
      const start = performance.now();
      const wait = socket.bufferedAmount > MOST_UNREAD ? LOOK_AGAIN : Math.max(0, restEnds - start);
      if (wait > 0 || start > turnEnds) {
        if (!isPaused) socket.pause();
        isPaused = true;
        if (wait > 0) setTimeout(goOn, wait);
        else setImmediate(goOn);
        return;
      }
      hear(waiting.shift()!);
      const took = performance.now() - start;
      if (took > LONG) restEnds = start + took * (1 + REST);
    }
    if (isPaused) socket.resume();
    isPaused = false;
  };

  return (frame) => {
    waiting.push(frame);
    if (isPaused) return;
    // Frames that arrive together share a turn.
    if (!isCounted) {
      isCounted = true;
      begin();
      setImmediate(() => (isCounted = false));
    }
    go();
  };
}
