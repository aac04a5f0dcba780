import { Page as Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { SaveStar } from "../words/SaveStar.tsx";
import { WordEntryView } from "./WordEntryView.tsx";

/** "word/你好", "word/发?form=髮" */
export function Page({ parameters: { word = "", form } }: PageProps) {
  return (
    <Frame heading={word} onBack={journeys().goBack} backIcon="close" landscape="foot">
      <WordEntryView key={word + form} word={word} form={form} />
    </Frame>
  );
}

/** Beside the tab bar. */
export const Action = ({ parameters: { word = "" } }: PageProps) => (
  <SaveStar word={word} flat={false} className="end" />
);
