import { ask } from "./asking.ts";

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

/** Fetches code that comes after the first screen: `useAnswer` and `ask` try again when it could not be had. */
export async function fetchCode<Code>(load: () => Promise<Code>): Promise<Code> {
  fetchStylesAgain();
  return load();
}

/** Code that nobody asks for and everybody needs. */
export const fetchCodeSurely = <Code>(load: () => Promise<Code>): Promise<Code> => ask(() => fetchCode(load));
