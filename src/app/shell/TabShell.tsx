import "./shell.css";
import { observer } from "mobx-react-lite";
import { Activity, useState } from "react";
import { Dock, RoundButton, TabBar } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { SectionName, Tab } from "../../journeys/pages.ts";
import { useLearner, type Learner } from "../../learner/learner.ts";
import { waitingAtSupport } from "../../subjects/support/index.ts";
import type { Navigation } from "../navigation/navigation.ts";
import { ALL_TABS, isSectionOf, topPage } from "../navigation/routes.ts";
import { pages, sections } from "../pages.ts";
import { PageAction, PageView } from "./PageView.tsx";
import { SectionAction, SectionView } from "./SectionView.tsx";
import { TAB_SIGNS } from "./signs.ts";

/** The five tabs. What was shown once stays as it is while something else covers it. */
export const TabShell = observer(function TabShell({ navigation }: { navigation: Navigation }) {
  const { route } = navigation;
  const learner = useLearner();
  const seen = useSeenSections(route.section);
  const top = topPage(route);
  const sectionInView = top ? undefined : route.section;
  return (
    <>
      {ALL_TABS.map((tab) => (
        <Activity key={tab} mode={tab === route.tab ? "visible" : "hidden"}>
          {seen
            .filter((section) => isSectionOf(tab, section))
            .map((section) => (
              <Activity key={section} mode={section === sectionInView ? "visible" : "hidden"}>
                <SectionView tab={tab} section={section} navigation={navigation} />
              </Activity>
            ))}
          {route.pages[tab].map((page) => (
            <Activity key={`${page.key} ${page.name}`} mode={page === top ? "visible" : "hidden"}>
              <PageView page={page} />
            </Activity>
          ))}
        </Activity>
      ))}
      {!(top && pages[top.name].fullScreen) && (
        <Dock>
          {/* Developers have shorter ways. */}
          {learner.account.role !== "developer" && (
            <RoundButton
              icon="chat-teardrop-text"
              label="Feedback"
              className={route.tab === "user" && sectionInView ? "left aloft" : "left roomy"}
              onClick={() => void openFeedback(learner, sectionInView)}
            />
          )}
          <LearnerTabBar navigation={navigation} />
          {sectionInView && <SectionAction tab={route.tab} section={sectionInView} />}
          {top && <PageAction key={top.key} page={top} />}
        </Dock>
      )}
    </>
  );
});

async function openFeedback(learner: Learner, section?: SectionName) {
  // The section is in view, so its code is here.
  const parts = section && (await sections[section].load());
  journeys().openFeedbackForm({ details: parts?.reportDetails?.(learner) });
}

/** The tab bar with the number of things that are new on each tab. */
const LearnerTabBar = observer(function LearnerTabBar({ navigation }: { navigation: Navigation }) {
  const learner = useLearner();
  const { lessons, own, shared } = learner.textLists.unread;
  const counts: Partial<Record<Tab, number>> = {
    lessons,
    articles: (own ?? 0) + (shared ?? 0),
    user: waitingAtSupport(learner),
  };
  return (
    <TabBar
      label="Tabs"
      current={navigation.route.tab}
      onChoose={navigation.showTab}
      items={ALL_TABS.map((tab) => ({ key: tab, count: counts[tab] ?? 0, ...TAB_SIGNS[tab] }))}
    />
  );
});

/** Sections are built when first shown, and kept. */
function useSeenSections(section: SectionName): readonly SectionName[] {
  const [seen, setSeen] = useState([section]);
  if (seen.includes(section)) return seen;
  const more = [...seen, section];
  setSeen(more);
  return more;
}
