import type { Data } from "../../content/kinds.ts";
import type { Learner } from "../../data/learner.ts";
import { topPage, type Place } from "../navigation/places.ts";

/** What a report tells of the screen in view, under the short keys that support knows. */
export function detailsInView(place: Place, { settings, articles, preferences }: Learner): Data {
  const page = topPage(place);
  if (page) {
    const { text, word } = page.parameters;
    return { ...(text !== undefined && { kf93j: text }), ...(word !== undefined && { u63f6: word }) };
  }
  if (place.section !== "list") return {};
  return {
    c09ee: settings.hskLevel,
    c94ds: articles.lessons !== null,
    bd4jd: articles.lessons?.length ?? 0,
    "0sj4f": preferences.value.selectedTopics,
  };
}
