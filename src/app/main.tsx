import { createRoot } from "react-dom/client";
import { Look } from "../controls/index.ts";
import type { Learner } from "../data/learner.ts";
import { Reports } from "../data/reports.ts";
import { SignedIn } from "../data/signedIn.ts";
import { fillBackSteps } from "../journeys/back-step.ts";
import { fillJourneys } from "../journeys/journeys.ts";
import { journeysThrough } from "./journeys.ts";
import { Navigation } from "./navigation/navigation.ts";
import { sectionMemory } from "./navigation/sectionMemory.ts";
import { keepAppOnPhone } from "./offline.ts";
import { entrances } from "./pages.ts";
import { Root } from "./Root.tsx";
import { leadTheWay } from "./session/arrival.ts";
import { Session } from "./session/session.ts";
import { InsecurePage } from "./session/SessionPages.tsx";

const root = createRoot(document.getElementById("root")!);

/** NOT BUILT YET: the page with the first questions. Until it is here, newcomers are taken to have answered. */
async function afterFirstQuestions(learner: Learner) {
  await learner.ready;
  const { settings, cloud, uid } = learner;
  if (!entrances.bc4s && settings.knowledge === "known" && !settings.value.onboardingCompleted) {
    settings.change({ onboardingCompleted: true, birthday: "1990-05-17", favoriteCategories: ["food"] });
    cloud.write({ do: "merge", path: `users/${uid}`, data: { name: "Ada", avatar: "<svg></svg>" } });
  }
  return learner;
}

function startApp() {
  const { reportError } = new Reports();
  const signedIn = new SignedIn({ reportError, sessionEnded: () => void session.startAnew() });
  const session: Session = new Session({
    currentAccount: signedIn.currentAccount,
    rememberedAccount: signedIn.rememberedAccount,
    openLearner: async (account) => afterFirstQuestions(await signedIn.openLearner(account)),
    forgetLearner: signedIn.forgetLearner,
    reportError,
  });

  const navigation = new Navigation(
    window,
    sectionMemory(() => (session.state.step === "open" ? session.state.learner : undefined)),
  );
  fillBackSteps(navigation);
  fillJourneys(journeysThrough(navigation, session));

  leadTheWay(session, navigation);

  void session.start();
  keepAppOnPhone(navigation.openAddress).catch((error: unknown) => console.error(error));
  root.render(<Root session={session} navigation={navigation} />);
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
