import { observer } from "mobx-react-lite";
import type { Tab } from "../../journeys/pages.ts";
import type { Navigation } from "../navigation/navigation.ts";
import { ALL_TABS } from "../navigation/places.ts";

const NAMES: Readonly<Record<Tab, string>> = {
  lessons: "Lessons",
  dictionary: "Dictionary",
  articles: "Private articles",
  practice: "Practice",
  user: "User",
};

export const TabBar = observer(function TabBar({ navigation }: { navigation: Navigation }) {
  return (
    <nav className="tab-bar" aria-label="Tabs">
      {ALL_TABS.map((tab) => (
        <button
          key={tab}
          type="button"
          title={NAMES[tab]}
          aria-current={tab === navigation.place.tab ? "page" : undefined}
          onClick={() => navigation.showTab(tab)}
        >
          {NAMES[tab]}
        </button>
      ))}
    </nav>
  );
});
