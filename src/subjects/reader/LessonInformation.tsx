import { SpacedText, useChineseWriting } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import { dayText } from "../../rules/calendar.ts";
import { categoryTitle } from "../../rules/texts/categories.ts";
import type { LearningText } from "../../rules/texts/texts.ts";
import { levelName } from "../../rules/words/hskLevels.ts";

/** What heads an article: level, topic, day and both titles; for administrators its id as well. */
export function LessonInformation({ text }: { text: LearningText }) {
  const { role } = useLearner().account;
  const { writtenLine, lang } = useChineseWriting();
  const [title] = text.sentences;
  return (
    <div className="stack">
      <p className="tiny dim">
        {[levelName(text.hskLevel), categoryTitle(text.category), dayText(text.date)].join("\u00a0 | \u00a0")}
      </p>
      <p className="zh card-size" lang={lang}>
        {title && <SpacedText text={writtenLine(title).join("")} />}
      </p>
      <p className="small">
        {title?.failed && "Word by word: "}
        {title?.translation}
      </p>
      {role === "admin" && <p className="small dim">ARTICLE ID {text.textId}</p>}
    </div>
  );
}
