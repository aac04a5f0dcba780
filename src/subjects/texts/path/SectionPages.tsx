import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import {
  Bear,
  Button,
  Icon,
  LevelTheme,
  Frame,
  SectionBadge,
  useChineseWriting,
} from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { finalSection, landmarksOf, levelName } from "../../../rules/words/hskLevels.ts";
import type { LearningPathState } from "./learningPathState.ts";
import { pathPages } from "./pathPages.ts";
import { PathSectionList } from "./PathSectionList.tsx";
import { usePath } from "./usePath.ts";
import styles from "./PathSection.module.css";

interface SectionProps {
  path: LearningPathState;
  /** From 0. */
  index: number;
}

/** The lessons of a section, and at their end how many are complete. */
export const OpenSection = observer(function OpenSection({ path, index }: SectionProps) {
  const { hskLevel, sections } = path;
  const { number, entries, total, completed } = sections[index]!;
  const { toPreferredScript, lang } = useChineseWriting();
  const landmark = landmarksOf(hskLevel)[number - 1];
  const isLast = index === sections.length - 1;
  const hasNextLevel = isLast && hskLevel < 7;
  return (
    <Frame landscape="top" className={styles.screen}>
      <header className={`on-scene ${styles.name}`}>
        <h2 className="title">Section {index + 1}</h2>
        <p className="small">
          {landmark && (
            <span lang={lang} className={styles.landmark}>
              {toPreferredScript(landmark)}
            </span>
          )}
          {completed} / {total} completed
        </p>
      </header>
      <Bear pose="waving" height={100} className={styles.bear} />
      <PathSectionList
        entries={entries}
        hskLevel={hskLevel}
        id={String(index)}
        {...(index === path.current && { tourKey: "first-lesson" })}
      />
      <Footer title={`Section ${index + 1}`} completed={completed} total={total}>
        <SectionBadge level={hskLevel} section={number} locked={completed < total} />
      </Footer>
      {hasNextLevel && <Prepared hskLevel={hskLevel + 1} />}
      {completed === total && hasNextLevel && <NextLevel hskLevel={hskLevel + 1} />}
      {completed === total && !isLast && <NextSection index={index + 1} />}
    </Frame>
  );
});

/** Lessons that were read although the path didn't need them. */
export const ExtraLessons = observer(function ExtraLessons({ path }: Pick<SectionProps, "path">) {
  const { hskLevel, extras } = path;
  const index = finalSection(hskLevel);
  const { entries, total, completed } = extras;
  return (
    <Frame landscape="top" className={styles.screen}>
      <header className={`on-scene ${styles.name}`}>
        <h2 className="title">Extra articles</h2>
        <p className="small">
          {completed} / {total} completed
        </p>
      </header>
      <PathSectionList entries={entries} hskLevel={hskLevel} id={String(index)} />
      <Footer title="Extra articles" completed={completed} total={total}>
        <SectionBadge level={hskLevel} section={index + 1} locked={completed < total} extraArticles />
      </Footer>
    </Frame>
  );
});

interface FooterProps {
  title: string;
  completed: number;
  total: number;
  /** The badge above it. */
  children: ReactNode;
}

const Footer = ({ title, completed, total, children }: FooterProps) => (
  <footer className={styles.foot}>
    {children}
    <h2>{title}</h2>
    <p>
      {completed} / {total}
    </p>
    <p className="small">completed</p>
  </footer>
);

/** The first lessons of the next level are on the phone before the learner gets there. */
const Prepared = observer(function Prepared({ hskLevel }: { hskLevel: number }) {
  usePath(hskLevel);
  return null;
});

function NextSection({ index }: { index: number }) {
  const pages = useLearner().use(pathPages);
  return (
    <Button wide icon="flag" onClick={() => pages.turnTo(index)}>
      Go to section {index + 1}
    </Button>
  );
}

const NextLevel = observer(function NextLevel({ hskLevel }: { hskLevel: number }) {
  const { settings } = useLearner();
  return (
    <LevelTheme level={hskLevel}>
      <Button wide icon="flag" onClick={() => settings.change({ hsk: hskLevel })}>
        Go to HSK {hskLevel}
      </Button>
    </LevelTheme>
  );
});

/** What waits behind the section before it. */
export const ShutSection = observer(function ShutSection({ path, index }: SectionProps) {
  const { hskLevel, sections } = path;
  const isFinal = index === sections.length - 1;
  return (
    <Frame landscape="top" className={styles.shut}>
      <SectionBadge level={hskLevel} section={sections[index]!.number} locked size={120} />
      <h2 className="title">{isFinal ? levelName(hskLevel) : `Section ${index + 1}`}</h2>
      <p>{`Complete all articles in\nsection ${index} to access`}</p>
      <Icon name="lock-key" size="large" />
    </Frame>
  );
});
