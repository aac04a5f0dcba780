import { createRoot } from "react-dom/client";
import { LearnerContext } from "../data/learner.ts";
import { aLearner } from "../data/testing/index.ts";
import { fillBackSteps } from "../journeys/back-step.ts";
import { fillJourneys } from "../journeys/journeys.ts";
import type { SectionCode, Tab } from "../journeys/pages.ts";
import { journeysThrough } from "./journeys.ts";
import { Navigation } from "./navigation/navigation.ts";
import { FIRST_SECTIONS } from "./navigation/places.ts";
import { TabShell } from "./shell/TabShell.tsx";

// Asked before the navigation puts its own address there.
const galleryWanted = import.meta.env.DEV && location.pathname === "/gallery";

// TEST LEARNER: goes as soon as the session of a real account is here.
const { learner } = aLearner();

const sections = new Map<Tab, SectionCode>();
const navigation = new Navigation(window, {
  get: (tab) => sections.get(tab) ?? FIRST_SECTIONS[tab],
  set: (tab, section) => void sections.set(tab, section),
});
fillBackSteps(navigation);
fillJourneys(journeysThrough(navigation, () => navigation.openHome()));

const root = createRoot(document.getElementById("root")!);
if (galleryWanted) {
  const { Gallery } = await import("../controls/gallery/Gallery.tsx");
  root.render(<Gallery />);
} else {
  root.render(
    <LearnerContext value={learner}>
      <TabShell navigation={navigation} />
    </LearnerContext>,
  );
}
