import { useRef, useState, type TouchEvent } from "react";
import { Empty, NameBar } from "../../../controls/index.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { PageOfPerson } from "../../accounts/index.ts";
import { PeopleList } from "../PeopleList.tsx";
import { PersonRow } from "../PersonRow.tsx";
import { FOLLOW_LISTS, type FollowList } from "./followLists.ts";
import styles from "./person.module.css";

/** Whom a person follows, and who follows them. */
export function Page({ parameters: { uid = "", list } }: PageProps) {
  const [listName, setListName] = useState<FollowList>(list === "followers" ? "followers" : "following");
  const swipe = useSwipe((left) => setListName(left ? "followers" : "following"));
  return (
    <PageOfPerson uid={uid}>
      {(profile) => (
        <div className={styles.lists} {...swipe}>
          <NameBar label="People" items={FOLLOW_LISTS} current={listName} onChoose={setListName} />
          {profile[listName].length === 0 ? (
            <Empty title={listName === "following" ? "Follows nobody yet" : "No followers yet"} />
          ) : (
            <PeopleList key={listName} uids={profile[listName]}>
              {(other) => <PersonRow uid={other} />}
            </PeopleList>
          )}
        </div>
      )}
    </PageOfPerson>
  );
}

/** Less is a tap or a scroll. */
const FAR = 60;

function useSwipe(onSwipe: (left: boolean) => void) {
  const begun = useRef({ x: 0, y: 0 });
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
