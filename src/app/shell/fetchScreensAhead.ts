import type { PageName } from "../../journeys/pages.ts";
import { fetchCodeAhead } from "../../learner/fetchCode.ts";
import { somebodyWaits, whenQuiet } from "../../learner/quiet.ts";
import { pause } from "../../rules/time.ts";
import { openDictionaryAhead } from "../../storage/dictionary/index.ts";
import { type OpenPage, topPage, type Route } from "../navigation/routes.ts";
import { entrances, pages, sections } from "../pages.ts";
import { fetchParts } from "./Loaded.tsx";

/** Pages that most people open next. */
const OPENED_MOST: readonly PageName[] = ["text", "word"];

/** The levels of all words are a long answer, which would take the line from such a page. */
const asksForFewWords = ({ name, parameters }: OpenPage) =>
  name === "word" || (name === "training" && parameters.words !== undefined);

/** Safari has no idle moments to ask for. */
const whenIdle = () =>
  new Promise<void>((resolve) => {
    if ("requestIdleCallback" in window) requestIdleCallback(() => resolve(), { timeout: 10_000 });
    else setTimeout(resolve, 200);
  });

/**
 * While it is still being found out who is here, the code of the page that a link names is on its way. All other files
 * come after it. Where no link was followed they need not wait for `opened`: the next tap would wait for them.
 */
export async function fetchLinkedPage(route: Route, opened: Promise<void>) {
  const page = topPage(route);
  if (page) void opened.finally(somebodyWaits());
  // That question goes first: few requests fit on the line at once.
  await pause();
  if (!page) return;
  openDictionaryAhead({ levels: !asksForFewWords(page) });
  fetchParts(pages[page.name].load, fetchCodeAhead).catch(() => {});
}

/** Newcomers read the start page meanwhile: all else can wait until their first tap is answered at once. */
export function fetchFirstQuestions() {
  const noLonger = somebodyWaits();
  fetchParts(entrances.aboutYou.load, fetchCodeAhead)
    .catch(() => {})
    .finally(noLonger);
}

/** Reads the code of further screens in idle moments, so that the first tap on a tab is as quick as the second. */
export async function fetchScreensAhead() {
  await whenQuiet();
  const soon = OPENED_MOST.map((name) => pages[name]);
  try {
    for (const { load } of [...soon, ...Object.values(sections), ...Object.values(pages)]) {
      await whenQuiet(0);
      await whenIdle();
      await fetchParts(load, fetchCodeAhead);
    }
  } catch {
    // The line is gone. Anyone who opens a screen later learns of it and can try again.
  }
}
