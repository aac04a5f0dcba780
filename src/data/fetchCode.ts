import { SECOND } from "../content/time.ts";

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

/** Fetches code that arrives after the first screen; asked again after a failure it tries again. */
export async function fetchCode<Code>(load: () => Promise<Code>): Promise<Code> {
  fetchStylesAgain();
  return load();
}

/** Code that nobody asks for and everybody needs: tries until the connection is back. */
export async function fetchCodeSurely<Code>(load: () => Promise<Code>): Promise<Code> {
  for (let pause = SECOND; ; pause = Math.min(2 * pause, 30 * SECOND)) {
    try {
      return await fetchCode(load);
    } catch {
      await new Promise((resolve) => {
        setTimeout(resolve, pause);
        window.addEventListener("online", resolve, { once: true });
      });
    }
  }
}
