import { createRoot } from "react-dom/client";
import { Look } from "../controls/index.ts";
import { aLearner } from "../data/testing/index.ts";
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
  // TEST LEARNER: goes as soon as the session of a real account is here.
  const { learner } = aLearner({
    documents: {
      "users/ada": { name: "Ada", avatar: "<svg></svg>" },
      "users/ada/private/data": {
        onboarding_completed: true,
        birthday: "1990-05-17",
        favorite_categories: ["food"],
      },
    },
  });
  const session = new Session({
    currentAccount: async () => learner.account,
    rememberedAccount: async () => null,
    openLearner: async () => learner,
    forgetLearner: async () => {},
    reportError: (tag, error) => console.error(tag, error),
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
