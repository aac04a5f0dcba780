import { INTERFACE_TEXTS } from "../../content/interfaceTexts.ts";
import { journeys } from "../../journeys/journeys.ts";
import { PAGES } from "../../journeys/pages.ts";
import type { OpenPage } from "../navigation/places.ts";
import { pages } from "../pages.ts";
import { Loaded } from "./Loaded.tsx";
import { NotBuilt } from "./NotBuilt.tsx";
import { Screen } from "./Screen.tsx";

export function PageView({ page }: { page: OpenPage }) {
  const definition = pages[page.name];
  return (
    <Screen opens>
      {definition ? (
        <Loaded
          load={definition.load}
          part="Page"
          props={{ parameters: page.parameters }}
          onClose={journeys().goBack}
        />
      ) : (
        <NotBuilt name={INTERFACE_TEXTS[PAGES[page.name].code]} closable />
      )}
    </Screen>
  );
}

/** The page's own action beside the tab bar. */
export function PageAction({ page }: { page: OpenPage }) {
  const definition = pages[page.name];
  if (!definition) return null;
  return <Loaded load={definition.load} part="Action" props={{ parameters: page.parameters }} quiet />;
}
