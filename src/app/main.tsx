import { createRoot } from "react-dom/client";
import { AccountQuestion } from "../accounts/index.ts";
import { Look } from "../controls/index.ts";
import { Reports } from "../data/reports.ts";
import { SignedIn } from "../data/signedIn.ts";
import { fillBackSteps } from "../journeys/back-step.ts";
import { fillJourneys } from "../journeys/journeys.ts";
import { journeysThrough } from "./journeys.ts";
import { Navigation } from "./navigation/navigation.ts";
import { sectionMemory } from "./navigation/sectionMemory.ts";
import { keepAppOnPhone } from "./offline.ts";
import { Root } from "./Root.tsx";
import { leadTheWay } from "./session/arrival.ts";
import { Session } from "./session/session.ts";
import { InsecurePage } from "./session/SessionPages.tsx";

const root = createRoot(document.getElementById("root")!);

function startApp() {
  const { reportError } = new Reports();
  const signedIn = new SignedIn({ reportError, sessionEnded: () => void session.startAnew() });
  const session: Session = new Session({
    currentAccount: signedIn.currentAccount,
    rememberedAccount: signedIn.rememberedAccount,
    openLearner: signedIn.openLearner,
    forgetLearner: signedIn.forgetLearner,
    reportError,
  });

  const navigation = new Navigation(
    window,
    sectionMemory(() => (session.state.step === "open" ? session.state.learner : undefined)),
  );
  fillBackSteps(navigation);
  const question = new AccountQuestion();
  fillJourneys(journeysThrough(navigation, session, question));

  leadTheWay(session, navigation);

  void session.start();
  keepAppOnPhone(navigation.openAddress).catch((error: unknown) => console.error(error));
  root.render(<Root session={session} navigation={navigation} question={question} />);
}

async function startGallery() {
  const { Gallery } = await import("../controls/gallery/Gallery.tsx");
  root.render(<Gallery />);
}

if (import.meta.env.DEV && location.pathname === "/gallery") void startGallery();
else if (window.isSecureContext) startApp();
else {
  root.render(
    <Look level={1} theme="system">
      <InsecurePage address={new URL(location.href)} />
    </Look>,
  );
}
