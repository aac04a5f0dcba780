import { pause, SECOND } from "../content/time.ts";
import { isAsking } from "./asking.ts";

/** After the last answer a page still draws, and fetches its pictures and characters. */
const SETTLING = 1.5 * SECOND;
/** What never comes holds nothing back for good. */
const LONGEST = 15 * SECOND;

/** The page in view stands, and the line is free for what nobody waits for. */
export async function whenQuiet(settling = SETTLING): Promise<void> {
  const begun = performance.now();
  let busy = begun;
  for (let now = begun; now - begun < LONGEST; now = performance.now()) {
    if (isAsking()) busy = now;
    else if (now - busy >= settling) return;
    await pause(100);
  }
}
