import { BUILD_ADDRESS } from "../rules/version.ts";
import { ask } from "./asking.ts";

/** The hash of all files of this app; empty in development. */
export const THIS_BUILD =
  globalThis.document?.querySelector<HTMLMetaElement>('meta[name="build"]')?.content ?? "";

/** The build that was left because a file of it was gone. */
const LEFT = "vexilo.left";

let takeNewVersion = () => {};
/** `take` saves what is unsent, and loads the page anew. */
export const whenReplaced = (take: () => void) => void (takeNewVersion = take);

/** The server has another version, and no longer the files of this one. */
async function isReplaced() {
  // A phone that opens the same version again would do so for ever.
  if (!THIS_BUILD || sessionStorage.getItem(LEFT) === THIS_BUILD) return false;
  try {
    const answer = await fetch(BUILD_ADDRESS, { cache: "no-store" });
    return answer.ok && (await answer.text()) !== THIS_BUILD;
  } catch {
    return false;
  }
}

/** The build asks once for each style sheet: without help the page of a failed one would come without a look. */
const failedStyles = new Set<HTMLLinkElement>();
globalThis.addEventListener?.(
  "error",
  ({ target }) => {
    if (target instanceof HTMLLinkElement && target.rel === "stylesheet") failedStyles.add(target);
  },
  true,
);

function fetchStylesAgain() {
  for (const link of failedStyles) link.replaceWith(link.cloneNode());
  failedStyles.clear();
}

/**
 * Fetches what nobody waits for, such as the pages that may be opened next. Where it is gone nothing happens: a new version
 * would throw people out of their training.
 */
export async function fetchCodeAhead<Code>(load: () => Promise<Code>): Promise<Code> {
  fetchStylesAgain();
  return load();
}

/**
 * Fetches code that comes after the first screen: `useAnswer` and `ask` try again when it could not be had. Where the
 * server has it no longer, the new version comes in its place.
 */
export async function fetchCode<Code>(load: () => Promise<Code>): Promise<Code> {
  try {
    return await fetchCodeAhead(load);
  } catch (error) {
    if (!(await isReplaced())) throw error;
    sessionStorage.setItem(LEFT, THIS_BUILD);
    takeNewVersion();
    // Until then whoever waits goes on waiting.
    return new Promise(() => {});
  }
}

/** Code that nobody asks for and everybody needs. */
export const fetchCodeSurely = <Code>(load: () => Promise<Code>): Promise<Code> => ask(() => fetchCode(load));
