/*
 * Shows the people around one person, either those followed or the followers, and switches between
 * the two by a tap on the bar or a sideways swipe. `shown` ties it together: it marks the current
 * name, picks the ids out of the profile, and keys the list, so each switch starts a fresh one.
 */
import { observer } from "mobx-react-lite";
import { useRef, useState, type TouchEvent } from "react";
import { OfPerson, profiles } from "../../accounts/index.ts";
import { NameBar, Page as Frame } from "../../controls/index.ts";
import { useLearner } from "../../data/learner.ts";
import { journeys } from "../../journeys/journeys.ts";
import type { PageProps } from "../../journeys/pages.ts";
import { PeopleList } from "../PeopleList.tsx";
import { PersonRow } from "../PersonRow.tsx";
import styles from "./person.module.css";

const LISTS = { following: "Following", followers: "Followers" };
type List = keyof typeof LISTS;

/** Whom a person follows, and who follows them. */
export const Page = observer(function Page({ parameters: { uid = "", list } }: PageProps) {
  // The parameter sets only the first choice, and anything but "followers" opens on following.
  const [shown, setShown] = useState<List>(list === "followers" ? "followers" : "following");
  const person = useLearner().use(profiles).of(uid);
  return (
    <Frame
      landscape="foot"
      title={typeof person === "object" ? person.name : undefined}
      onBack={() => journeys().goBack()}
    >
      <div className={styles.lists} {...useSwipe((left) => setShown(left ? "followers" : "following"))}>
        <NameBar label="People" items={LISTS} current={shown} onChoose={setShown} />
        <OfPerson uid={uid}>
          {(profile) => (
            <PeopleList key={shown} uids={profile[shown]}>
              {(other) => <PersonRow uid={other} />}
            </PeopleList>
          )}
        </OfPerson>
      </div>
    </Frame>
  );
});

/** Less is a tap or a scroll. */
const FAR = 60;

/**
 * Compares only where the finger came down and where it left. 80 px to the left and 30 down beats
 * max(60, 60) and calls `onSwipe(true)`; with 50 down it would need more than 100, so it passes as
 * a scroll.
 */
function useSwipe(onSwipe: (left: boolean) => void) {
  const begun = useRef({ x: 0, y: 0 });
  // At the end of a touch the lifted finger is no longer in `touches`, only in `changedTouches`.
  const place = ({ changedTouches }: TouchEvent) => {
    const { clientX: x, clientY: y } = changedTouches[0]!;
    return { x, y };
  };
  return {
    onTouchStart: (event: TouchEvent) => void (begun.current = place(event)),
    onTouchEnd(event: TouchEvent) {
      const { x, y } = place(event);
      const across = x - begun.current.x;
      if (Math.abs(across) > Math.max(FAR, 2 * Math.abs(y - begun.current.y))) onSwipe(across < 0);
    },
  };
}
