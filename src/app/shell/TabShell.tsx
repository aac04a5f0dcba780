import "./shell.css";
import { observer } from "mobx-react-lite";
import { Activity, useState } from "react";
import { PAGES, TABS, type SectionCode, type Tab } from "../../journeys/pages.ts";
import type { Navigation } from "../navigation/navigation.ts";
import { ALL_TABS, topPage, type OpenPage } from "../navigation/places.ts";
import { pages, sections } from "../pages.ts";
import { Loaded } from "./Loaded.tsx";
import { NotBuilt } from "./NotBuilt.tsx";
import { TabBar } from "./TabBar.tsx";

/** The five tabs. What was shown once stays as it is while something else covers it. */
export const TabShell = observer(function TabShell({ navigation }: { navigation: Navigation }) {
  const { place } = navigation;
  const seen = useSeenSections(place.section);
  const top = topPage(place);
  return (
    <>
      {ALL_TABS.map((tab) => (
        <Activity key={tab} mode={tab === place.tab ? "visible" : "hidden"}>
          {seen
            .filter((section) => section in TABS[tab].sections)
            .map((section) => (
              <Activity key={section} mode={section === place.section && !top ? "visible" : "hidden"}>
                <div className="page">
                  <SectionView section={section} tab={tab} />
                </div>
              </Activity>
            ))}
          {place.pages[tab].map((page) => (
            <Activity key={`${page.key} ${page.code}`} mode={page === top ? "visible" : "hidden"}>
              <div className="page">
                <PageView page={page} />
              </div>
            </Activity>
          ))}
        </Activity>
      ))}
      {!(top && pages[top.code]?.fullScreen) && <TabBar navigation={navigation} />}
    </>
  );
});

/** Sections are built when first shown, and kept. */
function useSeenSections(section: SectionCode): readonly SectionCode[] {
  const [seen, setSeen] = useState([section]);
  if (seen.includes(section)) return seen;
  const more = [...seen, section];
  setSeen(more);
  return more;
}

function SectionView({ section, tab }: { section: SectionCode; tab: Tab }) {
  const definition = sections[section];
  if (!definition) return <NotBuilt name={`${tab}: ${section}`} />;
  return <Loaded load={definition.load} pick={(parts) => parts.Section} props={{}} />;
}

function PageView({ page }: { page: OpenPage }) {
  const definition = pages[page.code];
  if (!definition) return <NotBuilt name={PAGES[page.code]} closable />;
  return (
    <Loaded load={definition.load} pick={(module) => module.Page} props={{ parameters: page.parameters }} />
  );
}
