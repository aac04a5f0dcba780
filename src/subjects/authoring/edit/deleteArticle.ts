import type { LearningText } from "../../../content/texts.ts";
import { untilAnswered } from "../../../controls/overlays/untilAnswered.ts";
import type { Learner } from "../../../data/learner.ts";

/** Takes a text from everybody. The lists follow by themselves. */
export function deleteArticle({ cloud, clock }: Learner, { textId, learningTextType, date }: LearningText) {
  if (learningTextType !== "lesson") {
    const path = `cn_articles_private/${textId}`;
    return untilAnswered(
      cloud.write({ do: "update", path, data: { active: false }, changes: [[["updated"], "now"]] }),
    );
  }
  const isOut = date <= clock.today;
  return untilAnswered(
    cloud.write({
      do: "update",
      path: `cn_articles_lessons/${textId}`,
      data: { active: false, ...(!isOut && { stable: false }) },
      changes: [[["updated_admin"], "now"], ...(isOut ? [[["updated"], "now"] as const] : [])],
    }),
  );
}
