import { observer } from "mobx-react-lite";
import { Activity, useEffect, useLayoutEffect, useRef, useState } from "react";
import { Dock, Frame, RoundButton, SectionBar } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import type { TabState } from "../../../rules/support/feedback.ts";
import { supportChats } from "../chat/chatStore.ts";
import { board } from "./board.ts";
import { NO_FILTER, openTalk, Threads } from "./Threads.tsx";

export const BoardPage = observer(function BoardPage() {
  const { tab, opened, setTab, lists } = useLists();
  const [filtering, setFiltering] = useState(false);
  const [filter, setFilter] = useState(NO_FILTER);
  const isFiltered = filter.search.trim() !== "" || filter[tab].length > 0;
  const threads = useLearner().use(board);
  const lastVisit = useLastVisit();
  return (
    <Frame
      title="Feedback"
      names={
        <SectionBar
          label="Feedback"
          current={tab}
          onChoose={setTab}
          items={[
            {
              key: "active",
              icon: "chat-teardrop-text",
              label: "Active",
              count: threads.newsSince(lastVisit, "active"),
            },
            {
              key: "archive",
              icon: "archive",
              label: "Archive",
              count: threads.newsSince(lastVisit, "archive"),
            },
          ]}
        />
      }
      headStays
      onBack={() => journeys().goBack()}
      actions={
        threads.isSupport && (
          <RoundButton
            icon="sliders-horizontal"
            label="Filter"
            pressed={filtering || isFiltered}
            onClick={() => {
              // It opens above the list.
              if (!filtering) lists.current?.closest(".page")?.scrollTo(0, 0);
              setFiltering(!filtering);
            }}
          />
        )
      }
      landscape="foot"
      dock={<TalkButton />}
    >
      <div ref={lists}>
        {opened.map((one) => (
          <Activity key={one} mode={one === tab ? "visible" : "hidden"}>
            <Threads tab={one} filter={filter} onFilter={setFilter} isFiltering={filtering} />
          </Activity>
        ))}
      </div>
    </Frame>
  );
});

/** Each list comes back as it was left, at the same place. */
function useLists() {
  const [opened, setOpened] = useState<readonly TabState[]>(["active"]);
  const [tab, setTab] = useState<TabState>("active");
  const lists = useRef<HTMLDivElement>(null);
  const places = useRef<Partial<Record<TabState, number>>>({});
  const room = () => lists.current?.closest(".page");
  // In newer browsers scrollTo answers, and React would take that for how to clean up.
  useLayoutEffect(() => {
    room()?.scrollTo(0, places.current[tab] ?? 0);
  }, [tab]);
  return {
    tab,
    opened,
    lists,
    setTab(chosen: TabState) {
      places.current[tab] = room()?.scrollTop ?? 0;
      setOpened([...new Set([...opened, chosen])]);
      setTab(chosen);
    },
  };
}

/** To a person who answers; for support to all who ask. */
const TalkButton = observer(function TalkButton() {
  const chats = useLearner().use(supportChats);
  return (
    <Dock>
      <RoundButton
        icon="headset"
        label={chats.isSupport ? "Messages" : "Support chat"}
        kind="filled"
        big
        className="end"
        count={chats.unread}
        onClick={() => void openTalk(chats.isSupport ? "inbox" : "chat")}
      />
    </Dock>
  );
});

/** When this person was here before, 0 for the first time; notes that they are here now. */
function useLastVisit(): number {
  const { settings, surroundings } = useLearner();
  const [before] = useState(() => settings.value.fpLastEntered ?? 0);
  useEffect(() => {
    settings.change({ fpLastEntered: surroundings.now() });
  }, [settings, surroundings]);
  return before;
}
