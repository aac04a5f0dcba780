import { createRoot } from "react-dom/client";
import { Look } from "../controls/index.ts";
import { aLearner } from "../data/testing/index.ts";
import { fillBackSteps } from "../journeys/back-step.ts";
import { fillJourneys } from "../journeys/journeys.ts";
import type { SectionCode, Tab } from "../journeys/pages.ts";
import { journeysThrough } from "./journeys.ts";
import { Navigation } from "./navigation/navigation.ts";
import { FIRST_SECTIONS } from "./navigation/places.ts";
import { keepAppOnPhone } from "./offline.ts";
import { Root } from "./Root.tsx";
import { Session } from "./session/session.ts";
import { InsecurePage } from "./session/SessionPages.tsx";

const root = createRoot(document.getElementById("root")!);

function startApp() {
  // TEST LEARNER: goes as soon as the session of a real account is here.
  const { learner } = aLearner();
  const session = new Session({
    currentAccount: async () => learner.account,
    rememberedAccount: async () => null,
    openLearner: async () => learner,
    forgetLearner: async () => {},
    reportError: (tag, error) => console.error(tag, error),
  });

  const sections = new Map<Tab, SectionCode>();
  const navigation = new Navigation(window, {
    get: (tab) => sections.get(tab) ?? FIRST_SECTIONS[tab],
    set: (tab, section) => void sections.set(tab, section),
  });
  fillBackSteps(navigation);
  fillJourneys(journeysThrough(navigation, session));

  void session.start();
  keepAppOnPhone(navigation.openAddress).catch((error: unknown) => console.error(error));
  root.render(
    <Look level={1} theme="system">
      <Root session={session} navigation={navigation} />
    </Look>,
  );
}

async function startGallery() {
  const { Gallery } = await import("../controls/gallery/Gallery.tsx");
  root.render(<Gallery />);
}

if (import.meta.env.DEV && location.pathname === "/gallery") void startGallery();
else if (window.isSecureContext) startApp();
else root.render(<InsecurePage address={new URL(location.href)} />);
