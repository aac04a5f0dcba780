import { journeys } from "./journeys.ts";

/** Pages of our own that open inside the app. Anyone who runs Vexilo for others can name theirs when it is built. */
export const TERMS: string = import.meta.env.VITE_TERMS_ADDRESS ?? "/terms.html";
export const PRIVACY: string = import.meta.env.VITE_PRIVACY_ADDRESS ?? "/privacy.html";

/**
 * The address of such a page; undefined for all others. Anybody can send a link into the app, and a stranger's form
 * must not ask for a password under our name.
 */
export function ownPage(text: string, origin: string): URL | undefined {
  const address = URL.canParse(text, origin) ? new URL(text, origin) : undefined;
  const isNamed = [TERMS, PRIVACY].some((page) => new URL(page, origin).href === address?.href);
  // What lies under "/api" comes from other people too.
  const isOurs = address?.origin === origin && !address.pathname.startsWith("/api/");
  return isNamed || isOurs ? address : undefined;
}

/** Opens such a page. Many sites don't let others show them inside, and a browser doesn't say so: theirs opens by itself. */
export function openWebPage(title: string, address: string) {
  if (new URL(address, location.href).origin === location.origin)
    journeys().openPage("web", { title, address });
  else window.open(address, "_blank", "noopener");
}
