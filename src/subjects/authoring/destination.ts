import { journeys } from "../../journeys/journeys.ts";
import { PAGES, type PageName, type Parameters } from "../../journeys/pages.ts";

/**
 * A page may ask for an article: `openPage("newArticle", { next: "…", …others })`. The editor then hands it on as
 * `text` to the page that `next` names, which takes the editor's place and gets the other parameters too.
 */
export function goOnWith(text: string, { next, ...others }: Parameters) {
  if (next !== undefined && Object.hasOwn(PAGES, next))
    journeys().replacePage(next as PageName, { ...others, text });
  else journeys().goBack();
}
