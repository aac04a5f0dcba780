import { observer } from "mobx-react-lite";
import { Frame, useChineseWriting } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useLearner } from "../../../learner/learner.ts";
import { wordKey } from "../../../rules/words/wordHere.ts";
import { SaveStar } from "../words/SaveStar.tsx";
import { useWord } from "./useWord.ts";
import { WordEntryView } from "./WordEntryView.tsx";

/** "word/你好", "word/长?pinyin=zhǎng", "word/发?form=髮" */
export function Page({ parameters: { word = "", pinyin = "", form = "" } }: PageProps) {
  const { writtenHere } = useChineseWriting();
  const here = { word, pinyin, form };
  return (
    <Frame heading={writtenHere(here)} onBack={journeys().goBack} backIcon="close" landscape="foot">
      <WordEntryView key={wordKey(here)} here={here} />
    </Frame>
  );
}

/** Beside the tab bar. What has no entry can't be learned; whoever saved it once can take it off the list. */
export const Action = observer(function Action({
  parameters: { word = "", pinyin = "", form = "" },
}: PageProps) {
  const isSaved = useLearner().wordProgress.records.get(word)?.saved;
  const hasEntry = useWord(word).value !== null;
  return hasEntry || isSaved ? <SaveStar here={{ word, pinyin, form }} flat={false} className="end" /> : null;
});
