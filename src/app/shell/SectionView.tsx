import { observer } from "mobx-react-lite";
import { Screen, SectionBar } from "../../controls/index.ts";
import type { SectionName, SectionParts, Tab } from "../../journeys/pages.ts";
import { useLearner } from "../../learner/learner.ts";
import { SupportButton } from "../../subjects/support/index.ts";
import type { Navigation } from "../navigation/navigation.ts";
import { sectionsOf } from "../navigation/routes.ts";
import { sections } from "../pages.ts";
import { Loaded } from "./Loaded.tsx";
import { SECTION_SIGNS } from "./signs.ts";

interface SectionViewProps {
  tab: Tab;
  section: SectionName;
  navigation: Navigation;
}

/** One section of a tab, with the buttons that lead to its neighbours over its top. */
export const SectionView = observer(function SectionView({ tab, section, navigation }: SectionViewProps) {
  const { unread } = useLearner().textLists;
  const counts: Partial<Record<SectionName, number | undefined>> = {
    list: unread.lessons,
    own: unread.own,
    shared: unread.shared,
  };
  const neighbours = sectionsOf(tab);
  const hasBar = neighbours.length > 1;
  return (
    <Screen className={hasBar ? "with-sections" : ""}>
      <h1 className="unseen">{SECTION_SIGNS[section].label}</h1>
      {hasBar && (
        <div className="section-head">
          <Part section={section} of="TopLeft" />
          <SectionBar
            label="Sections"
            current={section}
            onChoose={navigation.showSection}
            items={neighbours.map((key) => ({ key, count: counts[key] ?? 0, ...SECTION_SIGNS[key] }))}
          />
          <Part section={section} of="TopRight" />
        </div>
      )}
      <Part section={section} of="Section" />
    </Screen>
  );
});

/** At the right of the tab bar: the section's own action, on the user's tab the way to the support. */
export const SectionAction = ({ tab, section }: { tab: Tab; section: SectionName }) =>
  tab === "user" ? <SupportButton /> : <Part section={section} of="Action" />;

const Part = ({ section, of }: { section: SectionName; of: keyof SectionParts }) => (
  <Loaded load={sections[section].load} part={of} props={{}} quiet={of !== "Section"} />
);
