/** By so much time may run faster here, and slower, than it really does. */
const FASTEST = 10;
const SLOWEST = 0.5;

/**
 * Dates decide what is deleted, and the clock of a machine can be wrong by years. This one goes on from the moment that
 * was noted last, and comes up with the machine's in small steps: after a wrong start nothing is lost for months, and
 * after a week without the server it is right again within a day. `real` only runs, whatever the date.
 */
export function sureClock(lastNoted: number | undefined, wall = Date.now, real = () => performance.now()) {
  let sure = lastNoted ?? wall();
  let at = real();
  return () => {
    const passed = real() - at;
    at += passed;
    sure = Math.min(Math.max(wall(), sure + SLOWEST * passed), sure + FASTEST * passed);
    return sure;
  };
}
