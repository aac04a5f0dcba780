import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Card, Collapsible, LengthCount, Row } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import type { LengthName } from "../../../rules/texts/articleLengths.ts";
import { HSK_LEVELS, levelName } from "../../../rules/words/hskLevels.ts";
import type { ArticleEditor } from "./articleEditor.ts";

const ROWS: Readonly<Record<Exclude<LengthName, "lines">, string>> = {
  title: "Title characters",
  titleTranslation: "Title translation characters",
  article: "Article characters",
  articleTranslation: "Article translation characters",
};

/** How long the text is, and for administrators which levels its words belong to. The first fault stays in view. */
export const Statistics = observer(function Statistics({ editor }: { editor: ArticleEditor }) {
  const [isOpen, setOpen] = useState(false);
  const { role } = useLearner().account;
  const { lengths, limits, lengthFault } = editor;
  return (
    <Collapsible title="Statistics" open={isOpen} onToggle={() => setOpen(!isOpen)}>
      {isOpen && (
        <Card rows>
          {(Object.keys(ROWS) as (keyof typeof ROWS)[]).map((name) => (
            <Row
              key={name}
              title={ROWS[name]}
              value={<LengthCount length={lengths[name]} limit={limits[name]} />}
            />
          ))}
          {role === "admin" && <LevelRows words={editor.text.words} />}
        </Card>
      )}
      <p className="say" role="alert">
        {lengthFault}
      </p>
    </Collapsible>
  );
});

const LevelRows = observer(function LevelRows({ words }: { words: readonly string[] }) {
  const { levels } = useLearner().use(wordRepository);
  if (!levels) return null;
  const ofLevel = (level: number) => words.filter((word) => (levels.get(word) ?? 0) === level).length;
  return [...HSK_LEVELS, 0].map((level) => {
    const count = ofLevel(level);
    const share = words.length === 0 ? 0 : Math.round((100 * count) / words.length);
    return <Row key={level} title={`${levelName(level)} words`} value={`${count} (${share}%)`} />;
  });
});
