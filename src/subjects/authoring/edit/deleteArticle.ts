import { type LearningText, textState } from "../../../content/texts.ts";
import { untilAnswered } from "../../../controls/overlays/untilAnswered.ts";
import type { Learner } from "../../../data/learner.ts";

/** Takes a text from everybody. The lists follow by themselves. */
export function deleteArticle({ cloud, clock }: Learner, { textId, learningTextType, date }: LearningText) {
  if (learningTextType !== "lesson") {
    const path = `cn_articles_private/${textId}`;
    return untilAnswered(
      cloud.write({
        do: "update",
        path,
        data: textState.part({ active: false }),
        changes: [textState.change("updated", "now")],
      }),
    );
  }
  const isOut = date <= clock.today;
  return untilAnswered(
    cloud.write({
      do: "update",
      path: `cn_articles_lessons/${textId}`,
      data: textState.part({ active: false, ...(!isOut && { stable: false }) }),
      changes: [textState.change("edited", "now"), ...(isOut ? [textState.change("updated", "now")] : [])],
    }),
  );
}
