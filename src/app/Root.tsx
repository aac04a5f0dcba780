import { observer } from "mobx-react-lite";
import { Activity, useState, type ReactNode } from "react";
import { Look, Screen } from "../controls/index.ts";
import type { EntranceName, Parameters } from "../journeys/pages.ts";
import { LearnerContext } from "../learner/learner.ts";
import { AccountPrompt, type AccountQuestion } from "../subjects/accounts/index.ts";
import { FeedbackForm } from "../subjects/support/index.ts";
import { LearnerLook } from "./LearnerLook.tsx";
import type { Navigation } from "./navigation/navigation.ts";
import { isWayIn, type Route } from "./navigation/routes.ts";
import { openingSheet } from "./news/openingSheet.ts";
import { entrances } from "./pages.ts";
import { PartingWords } from "./session/PartingWords.tsx";
import type { Session } from "./session/session.ts";
import { NoConnectionPage, StartFailedPage, StartingPage } from "./session/SessionPages.tsx";
import { Loaded } from "./shell/Loaded.tsx";
import { TabShell } from "./shell/TabShell.tsx";

interface RootProps {
  session: Session;
  navigation: Navigation;
  question: AccountQuestion;
}

export const Root = observer(function Root({ session, navigation, question }: RootProps) {
  const { state } = session;
  const { entrance, parameters } = navigation.route;
  const retry = () => void session.start();
  switch (state.step) {
    case "starting":
      // Still in the look of the last visit, which index.html has set.
      return <StartingPage onRetry={retry} />;
    case "no-connection":
      return (
        <PlainLook>
          <NoConnectionPage onRetry={retry} />
        </PlainLook>
      );
    case "failed":
      return (
        <PlainLook>
          <StartFailedPage onRetry={retry} />
        </PlainLook>
      );
    case "signed-out":
      return (
        <PlainLook>
          <Entrance name={isWayIn(entrance) ? entrance : "start"} />
          <PartingWords
            why={state.dismissed === undefined ? undefined : (state.why ?? null)}
            unsent={state.unsent}
            mailedTo={state.mailedTo}
          />
        </PlainLook>
      );
    case "open":
      return (
        <LearnerContext key={state.learner.uid} value={state.learner}>
          <LearnerLook>
            <TeacherPages navigation={navigation} />
            {entrance && !isWayIn(entrance) ? (
              entrance !== "teacher" && <Entrance name={entrance} parameters={parameters} />
            ) : (
              <TabShell navigation={navigation} />
            )}
            <FeedbackForm />
            {state.learner.use(openingSheet).sheet}
            <AccountPrompt question={question} />
          </LearnerLook>
        </LearnerContext>
      );
  }
});

/** The teachers' pages. Others of the app lie over them, such as the editor: afterwards they are as they were left. */
const TeacherPages = observer(function TeacherPages({ navigation }: { navigation: Navigation }) {
  const { route } = navigation;
  const isInView = route.entrance === "teacher";
  const [left, setLeft] = useState<Route>();
  if (isInView && route !== left) setLeft(route);
  if (!left) return null;
  return (
    <Activity mode={isInView ? "visible" : "hidden"}>
      <Entrance name="teacher" parameters={left.parameters} />
    </Activity>
  );
});

const PlainLook = ({ children }: { children: ReactNode }) => (
  <Look level={1} theme="system">
    {children}
  </Look>
);

function Entrance({ name, parameters = {} }: { name: EntranceName; parameters?: Parameters | undefined }) {
  return (
    <Screen key={name} opens landmark={name !== "teacher"}>
      <Loaded load={entrances[name].load} part="Page" props={{ parameters }} />
    </Screen>
  );
}
