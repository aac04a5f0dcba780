import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { Card, Collapsible } from "../../../controls/index.ts";
import { interfaceTexts } from "../../../learner/interfaceTextStore.ts";
import { useLearner } from "../../../learner/learner.ts";
import { textWordLists } from "../../../learner/texts/textWordLists.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { sum } from "../../../rules/lists.ts";
import { levelName } from "../../../rules/words/hskLevels.ts";
import type { ArticleEditor } from "./articleEditor.ts";
import { usageOf } from "./usageOf.ts";
import styles from "./WordUsage.module.css";

const BUCKETS = ["never\nused", "used\nonce", "used\ntwice", "used 3+\ntimes"];

/** For administrators: how often texts use the words of a level, so that lessons come to teach them all. */
export const WordUsage = observer(function WordUsage({ editor }: { editor: ArticleEditor }) {
  const learner = useLearner();
  const { levels } = learner.use(wordRepository);
  const lists = learner.use(textWordLists);
  const { hskLevel } = editor.properties;
  useEffect(() => {
    lists.follow(hskLevel);
    learner.textLists.followLevel(hskLevel);
  }, [lists, learner, hskLevel]);
  if (!levels) return null;
  const words = [...levels].filter(([, level]) => level === hskLevel).map(([word]) => word);
  const label = levelName(hskLevel).replace("HSK ", "");
  const all = (learner.textLists.planned.get(hskLevel) ?? []).flatMap(({ id }) => lists.of(id) ?? []);
  const here = editor.rows.flatMap(({ line }) => line.tSimplified);
  return (
    <>
      <Usage title="Article HSK word usage" caption="HSK words in article" counts={usageOf(words, here)} />
      <Usage
        title={`All articles HSK ${label} usage`}
        caption={`total HSK ${label} words: ${words.length}`}
        counts={usageOf(words, all)}
      />
    </>
  );
});

const Usage = observer(function Usage({
  title,
  caption,
  counts,
}: {
  title: string;
  caption: string;
  counts: readonly number[];
}) {
  const texts = useLearner().use(interfaceTexts);
  const [isOpen, setOpen] = useState(false);
  const most = Math.max(1, ...counts);
  const [unused = 0, ...used] = counts;
  return (
    <Collapsible title={title} open={isOpen} onToggle={() => setOpen(!isOpen)}>
      {isOpen && (
        <Card>
          <p className="small dim">{caption}</p>
          <div className={styles.chart}>
            {counts.map((count, index) => (
              <div key={index}>
                <b>{count}</b>
                <i style={{ height: `${(100 * count) / most}px` }} />
                <span className="tiny dim">{BUCKETS[index]}</span>
              </div>
            ))}
          </div>
          <p className="small dim">
            {texts.lookUp("o9jd")}: {sum(used)}
            <br />
            {texts.lookUp("v06h")}: {unused}
          </p>
        </Card>
      )}
    </Collapsible>
  );
});
