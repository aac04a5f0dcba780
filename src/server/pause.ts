/** So long this work may keep the server from others, in milliseconds. */
const TURN = 5;

/** For long work: `await pause()` now and then lets everybody else go first. */
export function takingPauses(): () => Promise<void> {
  let ends = performance.now() + TURN;
  return async () => {
    if (performance.now() < ends) return;
    await new Promise(setImmediate);
    ends = performance.now() + TURN;
  };
}
