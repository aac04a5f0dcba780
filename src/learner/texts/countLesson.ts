import { dayOf, weekKey } from "../../rules/calendar.ts";
import { lessonFigures } from "../../rules/texts/lessonFigures.ts";
import type { LearningText } from "../../rules/texts/texts.ts";
import type { Surroundings } from "../surroundings.ts";

/** Counts, for everybody together, what happens to a lesson in a week. Other texts are nobody's business. */
export function countLesson(
  { cloud, now }: Pick<Surroundings, "cloud" | "now">,
  { textId, hskLevel, learningTextType }: Pick<LearningText, "textId" | "hskLevel" | "learningTextType">,
  what: "completed" | "favorites" | "read",
) {
  if (learningTextType !== "lesson") return;
  cloud.write({
    do: "merge",
    path: lessonFigures.at(weekKey(dayOf(now()))),
    changes: [[[`hsk${hskLevel}`, what, textId], "inc", 1]],
  });
}
