import { observer } from "mobx-react-lite";
import { useEffect, useLayoutEffect, useRef } from "react";
import {
  Empty,
  LearningPathPlaceholder,
  Frame,
  PageMarkers,
  RoundButton,
  TourStep,
  useGuidedTour,
  Waiting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { isServerReached } from "../../../learner/cloud/phoneIsOffline.ts";
import { useLearner, type Learner } from "../../../learner/learner.ts";
import { learningPathOf } from "./learningPathOf.ts";
import type { LearningPathState } from "./learningPathState.ts";
import { pathPages } from "./pathPages.ts";
import { ExtraLessons, OpenSection, ShutSection } from "./SectionPages.tsx";
import { usePath } from "./usePath.ts";
import styles from "./PathSection.module.css";

export { StreakFigure as TopLeft, WordsFigure as TopRight } from "../../progress/index.ts";

/** The learner's path through the lessons of the level: a page for each section. */
export const Section = observer(function PathSection() {
  const path = usePath();
  const { state } = path;
  if (state === "known") return <Sections key={path.hskLevel} path={path} />;
  return (
    <Frame landscape="top" className={styles.waiting}>
      {state === "loading" && (
        <Waiting text="Your learning path comes as soon as you are online.">
          <LearningPathPlaceholder />
        </Waiting>
      )}
      {state === "missing" && path.entries.size === 0 && (
        <Empty title="No lessons yet" text="The lessons of this level are still being written." />
      )}
    </Frame>
  );
});

/** So much is covered by the tabs. */
const FOOT = 96;

const Sections = observer(function Sections({ path }: { path: LearningPathState }) {
  const { sections, extras } = path;
  const learner = useLearner();
  const pages = learner.use(pathPages);
  // Newcomers are one tap from their first lesson; what it leads to is explained when they come back.
  useGuidedTour(
    learner.textProgress.all?.size ? "path" : undefined,
    path.canChange ? "first-lesson refresh" : "first-lesson",
  );
  const pager = useRef<HTMLDivElement>(null);
  const wentOnIn = useRef<number>(undefined);
  useLayoutEffect(() => {
    const element = pager.current!;
    // Anyone who comes back from a lesson finds the page that they left, or the next one if that was its last lesson.
    const isLeft = wentOnIn.current !== undefined && pages.current !== wentOnIn.current;
    if (!isLeft && path.current !== wentOnIn.current) {
      pages.show(path.current);
      const here = element.children[path.current]?.querySelector("li:has([aria-current=step])");
      // The title of the section stays where it is as long as the lesson is in view anyway.
      if (here && here.getBoundingClientRect().bottom > element.clientHeight - FOOT) {
        // Nothing is cut off below the tabs: the row before comes first, where there is room for both.
        here.previousElementSibling?.scrollIntoView();
        here.scrollIntoView({ block: "nearest" });
      }
    }
    wentOnIn.current = path.current;
    element.scrollLeft = pages.current * element.clientWidth;
    pages.turnTo = (page) => element.scrollTo({ left: page * element.clientWidth, behavior: "smooth" });
  }, [pages, path]);
  const look = () => pages.look(pager.current!.children[pages.current]);
  const { current } = pages;
  useEffect(() => pages.look(pager.current!.children[current]), [pages, current, sections]);
  return (
    <div
      ref={pager}
      className={styles.pages}
      // Firefox would lead the keyboard to whatever scrolls.
      tabIndex={-1}
      onScroll={({ currentTarget: { scrollLeft, clientWidth } }) =>
        clientWidth > 0 && pages.show(Math.round(scrollLeft / clientWidth))
      }
    >
      {sections.map((section, index) => (
        <div
          key={index}
          className={styles.page}
          tabIndex={-1}
          inert={pages.current !== index}
          onScroll={look}
        >
          {section.isOpen ? (
            <OpenSection path={path} index={index} />
          ) : (
            <ShutSection path={path} index={index} />
          )}
        </div>
      ))}
      {extras.total > 0 && (
        <div className={styles.page} tabIndex={-1} inert={pages.current !== sections.length} onScroll={look}>
          <ExtraLessons path={path} />
        </div>
      )}
    </div>
  );
});

export const reportDetails = (learner: Learner) => learningPathOf(learner).reportDetails;

/** Fetches other lessons. Above it, where no lesson lies below them, the pages of the path. */
export const Action = observer(function Action() {
  const learner = useLearner();
  const path = learningPathOf(learner);
  const { current, turnTo, isAtEnd } = learner.use(pathPages);
  const { sections, extras, state } = path;
  if (state !== "known") return null;
  const refresh = () => {
    // The phone has the next lessons, and not those that would take their place.
    if (!isServerReached(learner.cloud))
      return journeys().tell("New lessons come as soon as you are online.");
    if (!path.refresh()) journeys().tell("The lessons of this section stay the same.");
    else if (current !== path.current) turnTo(path.current);
  };
  return (
    <>
      {isAtEnd && (
        <div className={styles.markers}>
          <PageMarkers
            label="Section"
            count={sections.length + Number(extras.total > 0)}
            current={current}
            onTurn={turnTo}
          />
        </div>
      )}
      <TourStep
        tourKey="refresh"
        title="Personalized refresh"
        description="Tap the refresh button to get a new set of articles specially curated for you based on your progress, preferences and level"
        targetPadding={10}
      >
        <RoundButton
          icon="arrows-clockwise"
          label="New lessons"
          className="end"
          disabled={!path.canChoose}
          onClick={refresh}
        />
      </TourStep>
    </>
  );
});
