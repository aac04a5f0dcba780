import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { ChineseWritingContext } from "../controls/index.ts";
import { INTERFACE_TEXTS } from "../content/interface-texts.ts";
import { type EntranceCode } from "../journeys/pages.ts";
import { LearnerContext, useLearner } from "../data/learner.ts";
import { wordRepository } from "../data/words/wordRepository.ts";
import { writingStore } from "../data/words/writingStore.ts";
import type { Navigation } from "./navigation/navigation.ts";
import { entrances } from "./pages.ts";
import type { Session } from "./session/session.ts";
import { NoConnectionPage, StartFailedPage, StartingPage } from "./session/SessionPages.tsx";
import { Loaded } from "./shell/Loaded.tsx";
import { NotBuilt } from "./shell/NotBuilt.tsx";
import { TabShell } from "./shell/TabShell.tsx";

interface RootProps {
  session: Session;
  navigation: Navigation;
}

export const Root = observer(function Root({ session, navigation }: RootProps) {
  const { state } = session;
  const { entrance } = navigation.place;
  switch (state.step) {
    case "starting":
      return <StartingPage />;
    case "no-connection":
      return <NoConnectionPage onRetry={() => void session.start()} />;
    case "failed":
      return <StartFailedPage onRetry={() => void session.start()} />;
    case "signed-out":
      return <Entrance code={entrance && WAYS_IN.includes(entrance) ? entrance : "start"} />;
    case "open":
      return (
        <LearnerContext key={state.learner.uid} value={state.learner}>
          <OpenWords />
          <ChineseWritingContext value={state.learner.use(writingStore).value}>
            {entrance && !WAYS_IN.includes(entrance) ? (
              <Entrance code={entrance} />
            ) : (
              <TabShell navigation={navigation} counts={{}} />
            )}
          </ChineseWritingContext>
        </LearnerContext>
      );
  }
});

/** The dictionary opens behind the first screen, so that it is there when somebody taps a word. */
function OpenWords() {
  const learner = useLearner();
  useEffect(() => void learner.use(wordRepository), [learner]);
  return null;
}

/** The pages for people who are not signed in. */
const WAYS_IN: readonly EntranceCode[] = ["start", "login", "b683"];

function Entrance({ code }: { code: EntranceCode }) {
  const definition = entrances[code];
  return (
    <div className="page" key={code}>
      {definition ? (
        <Loaded load={definition.load} pick={(module) => module.Page} props={{ parameters: {} }} />
      ) : (
        <NotBuilt name={INTERFACE_TEXTS[code]} closable />
      )}
    </div>
  );
}
