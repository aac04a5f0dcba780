import { observer } from "mobx-react-lite";
import { INTERFACE_TEXTS } from "../content/interface-texts.ts";
import { type EntranceCode } from "../journeys/pages.ts";
import { LearnerContext } from "../data/learner.ts";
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
          {entrance && !WAYS_IN.includes(entrance) ? (
            <Entrance code={entrance} />
          ) : (
            <TabShell navigation={navigation} counts={{}} />
          )}
        </LearnerContext>
      );
  }
});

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
