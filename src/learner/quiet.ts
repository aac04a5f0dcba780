import { pause, SECOND } from "../rules/time.ts";

/** After the last answer a page still draws, and fetches its pictures and characters. */
const SETTLING = 1.5 * SECOND;
/** What never comes holds nothing back for good. */
const LONGEST = 15 * SECOND;

const waiting = new Set<symbol>();

/** What nobody has asked for comes later, until the function that this returns is called. */
export function somebodyWaits(): () => void {
  const one = Symbol();
  waiting.add(one);
  return () => void waiting.delete(one);
}

/** The page in view stands, and the line is free for what nobody waits for. */
export async function whenQuiet(settling = SETTLING): Promise<void> {
  const begun = performance.now();
  let busy = begun;
  for (let now = begun; now - begun < LONGEST; now = performance.now()) {
    if (waiting.size > 0) busy = now;
    else if (now - busy >= settling) return;
    await pause(100);
  }
}

/** For `autorun`: it runs when the page in view stands, and so again after each change. */
export const afterQuiet = { scheduler: (run: () => void) => void whenQuiet().then(run) };
