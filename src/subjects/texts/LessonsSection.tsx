import { observer } from "mobx-react-lite";
import { useEffect, useLayoutEffect, useRef } from "react";
import { Button, LevelFlag, Frame, RoundButton, TourStep, useGuidedTour } from "../../controls/index.ts";
import { journeys } from "../../journeys/journeys.ts";
import { isServerReached } from "../../learner/cloud/phoneIsOffline.ts";
import type { Known } from "../../learner/knowledge.ts";
import { useLearner, type Learner } from "../../learner/learner.ts";
import { whenQuiet } from "../../learner/quiet.ts";
import { textRepository } from "../../learner/texts/textRepository.ts";
import { pick } from "../../rules/chance.ts";
import { TOPICS } from "../../rules/people/preferences.ts";
import type { TextListEntry } from "../../rules/texts/textListEntry.ts";
import { openText } from "./opening.ts";
import { TextList } from "./TextList.tsx";
import { TopicFilter } from "./TopicFilter.tsx";
import styles from "./LessonsSection.module.css";

export { StreakFigure as TopLeft, WordsFigure as TopRight } from "../progress/index.ts";

/** What most people open next is on the phone before the next tunnel. */
const AHEAD = 4;

function useFetchedAhead(lessons: Known<readonly TextListEntry[]>) {
  const learner = useLearner();
  const left = lessons?.filter(({ id }) => learner.textProgress.completionOf(id) !== 1) ?? [];
  const next = left
    .slice(0, AHEAD)
    .map(({ id }) => id)
    .join();
  useEffect(() => {
    let isInView = true;
    void whenQuiet().then(() => {
      if (isInView) learner.use(textRepository).fetchAhead(next.split(",").filter(Boolean));
    });
    return () => void (isInView = false);
  }, [learner, next]);
}

/** The lessons of another level begin at their top, also when it was chosen while they were out of view. */
function useTopForEach(hskLevel: number) {
  const head = useRef<HTMLDivElement>(null);
  const shown = useRef(hskLevel);
  useLayoutEffect(() => {
    if (shown.current !== hskLevel) head.current!.closest(".page")?.scrollTo(0, 0);
    shown.current = hskLevel;
  }, [hskLevel]);
  return head;
}

/** The lessons of the learner's level, by topic. */
export const Section = observer(function Section() {
  const { textLists, preferences, settings } = useLearner();
  const { selectedTopics } = preferences.value;
  const lessons = textLists.chosenLessons;
  useFetchedAhead(lessons);
  const head = useTopForEach(settings.hskLevel);
  return (
    <Frame landscape="top">
      <div ref={head} className={`on-scene ${styles.head}`}>
        <LevelFlag level={settings.hskLevel} big />
        <TopicFilter
          selected={selectedTopics}
          onChange={(topics) => preferences.change({ selectedTopics: [...topics] })}
        />
      </div>
      <TextList
        entries={lessons}
        onOpen={openText}
        empty={{
          title: "No lessons found",
          text: "For the selected topics, no lessons were found",
          // The topics were chosen on another day, for another level or on another phone.
          below: (
            <Button kind="quiet" onClick={() => preferences.change({ selectedTopics: [...TOPICS] })}>
              Show all lessons
            </Button>
          ),
        }}
      />
    </Frame>
  );
});

export const reportDetails = ({ textLists, preferences, settings }: Learner) => ({
  level: settings.hskLevel,
  loaded: textLists.lessons !== undefined,
  lessons: textLists.lessons?.length ?? 0,
  selectedTopics: preferences.value.selectedTopics,
});

/** Opens a lesson that is not completed yet. */
export const Action = observer(function Action() {
  const { textLists, textProgress, cloud, surroundings } = useLearner();
  const open = async () => {
    // Who is new to a phone would get one that they have completed.
    if (!textLists.lessons || !textProgress.all)
      return journeys().tell("These lessons are not on your phone yet.");
    const left = textLists.lessons.filter(({ id }) => textProgress.completionOf(id) !== 1);
    // In a tunnel most of them can't be had.
    const onPhone = isServerReached(cloud) ? undefined : await surroundings.area("lessons").all();
    const lesson = pick(onPhone ? left.filter(({ id }) => onPhone.has(id)) : left, surroundings.random);
    if (lesson) openText(lesson);
    else if (left.length > 0) journeys().tell("Other lessons come when there is a connection.");
    else journeys().tell("You have completed every lesson of this level.");
  };
  useGuidedTour("topics", "random");
  return (
    <TourStep
      tourKey="random"
      title="Random article"
      description="Tap to get a random article from our collection that you have not yet fully completed"
    >
      <RoundButton icon="shuffle" label="Random article" className="end" onClick={() => void open()} />
    </TourStep>
  );
});
