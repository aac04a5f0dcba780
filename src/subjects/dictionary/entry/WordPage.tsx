import { observer } from "mobx-react-lite";
import { Page as Frame } from "../../../controls/index.ts";
import { useLearner } from "../../../data/learner.ts";
import { wordRepository } from "../../../data/words/wordRepository.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { SaveStar } from "../words/SaveStar.tsx";
import { WordEntryView } from "./WordEntryView.tsx";

/** "word/你好" */
export function Page({ parameters: { word = "" } }: PageProps) {
  return (
    <Frame heading={word} onBack={journeys().goBack} backIcon="close" landscape="foot">
      <WordEntryView key={word} word={word} />
    </Frame>
  );
}

/** Beside the tab bar. */
export const Action = observer(function Action({ parameters: { word = "" } }: PageProps) {
  const level = useLearner().use(wordRepository).levels.get(word) ?? 0;
  return <SaveStar word={word} hskLevel={level} flat={false} className="end" />;
});
