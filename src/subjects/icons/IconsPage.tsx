import { observer } from "mobx-react-lite";
import { useCallback, useState } from "react";
import {
  RowsPlaceholder,
  Button,
  Empty,
  Field,
  LevelFilterSelector,
  MoreBelow,
  NoConnection,
  Frame,
  RoundButton,
} from "../../controls/index.ts";
import { useBackStep } from "../../journeys/backStep.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { useLearner } from "../../learner/learner.ts";
import { useAnswer } from "../../learner/useAnswer.ts";
import { HSK_NAMES } from "../../rules/words/hskLevels.ts";
import { DrawingSearch } from "./DrawingSearch.tsx";
import { IconTool } from "./iconTool.ts";
import { ToolWord } from "./ToolWord.tsx";
import styles from "./icons.module.css";

/** Administrators choose the pictures of words here. */
export const Page = observer(function Page({ parameters: { text = "" } }: PageProps) {
  const { account } = useLearner();
  const back = () => journeys().goBack();
  if (account.role === "admin") return <Tool key={text} textId={text} />;
  return (
    <Frame onBack={back}>
      <Empty
        alone
        title="Access Denied"
        text="You do not have the required permissions to access this screen."
      >
        <Button kind="quiet" onClick={back}>
          Back
        </Button>
      </Empty>
    </Frame>
  );
});

const Tool = observer(function Tool({ textId }: { textId: string }) {
  const learner = useLearner();
  const [tool] = useState(() => new IconTool(learner));
  const { knowledge, askAgain } = useAnswer(useCallback(() => tool.start(textId), [tool, textId]));
  const { selection } = tool;
  const leaveWord = () => void tool.finish();
  useBackStep(selection !== undefined, leaveWord);
  return (
    <Frame
      title="Icons"
      className={styles.page}
      onBack={selection ? leaveWord : () => journeys().goBack()}
      landscape="none"
    >
      {knowledge === "unreachable" && (
        <NoConnection text="The drawings could not be loaded." onRetry={askAgain} />
      )}
      {knowledge === "loading" && <RowsPlaceholder />}
      {knowledge === "known" && (
        <div className={styles.tool} data-open={selection !== undefined}>
          <WordColumn tool={tool} />
          <DrawingSearch tool={tool} />
        </div>
      )}
    </Frame>
  );
});

const WordColumn = observer(function WordColumn({ tool }: { tool: IconTool }) {
  const { words, drawn, levels, wordQuery, givenOnly, given } = tool;
  return (
    <section className={styles.words} aria-label="Words">
      <div className={styles.filters}>
        <Field
          type="search"
          label="Search words"
          value={wordQuery}
          onChange={(query) => tool.filter({ wordQuery: query })}
        />
        <LevelFilterSelector
          label="HSK"
          entries={HSK_NAMES}
          selection={levels}
          onChange={(chosen) => tool.filter({ levels: chosen })}
          keepsOne
        />
        {given.length > 0 && (
          <RoundButton
            icon="file-text"
            kind="flat"
            label="Only words of the text"
            pressed={givenOnly}
            onClick={() => tool.filter({ givenOnly: !givenOnly })}
          />
        )}
      </div>
      {words.length === 0 && (
        <p className={styles.nothing}>
          {wordQuery.trim() || givenOnly
            ? "No words found for this query"
            : "Words outside HSK come when you search for them"}
        </p>
      )}
      {words.slice(0, drawn).map((word) => (
        <ToolWord key={word} tool={tool} word={word} />
      ))}
      {drawn < words.length && <MoreBelow key={drawn} onSeen={tool.drawMore} />}
    </section>
  );
});
