import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { FEEDBACK_STATUSES, type FeedbackStatus, type TabState } from "../../../content/feedback.ts";
import {
  ArticleListPlaceholder,
  Button,
  Chip,
  CounterChip,
  Dock,
  Empty,
  Field,
  MoreBelow,
  Page,
  RoundButton,
  SectionBar,
} from "../../../controls/index.ts";
import { useLearner } from "../../../data/learner.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { supportChats } from "../chat/chats.ts";
import { STATUSES } from "../kinds.ts";
import { Nothing } from "../Nothing.tsx";
import { board, filterThreads } from "./board.ts";
import { ThreadCard } from "./ThreadCard.tsx";
import styles from "./BoardPage.module.css";

/** What the archive holds was settled before. */
const OFFERED: Readonly<Record<TabState, readonly FeedbackStatus[]>> = {
  active: FEEDBACK_STATUSES,
  archive: ["closed", "fixed", "completed"],
};

export const BoardPage = observer(function BoardPage() {
  const [tab, setTab] = useState<TabState>("active");
  const [filtering, setFiltering] = useState(false);
  const threads = useLearner().use(board);
  const news = threads.newsSince(useLastVisit());
  return (
    <Page
      title="Feedback"
      names={
        <SectionBar
          label="Feedback"
          current={tab}
          onChoose={setTab}
          items={[
            { key: "active", icon: "chat-teardrop-text", label: "Active", count: news },
            { key: "archive", icon: "archive", label: "Archive" },
          ]}
        />
      }
      onBack={() => journeys().goBack()}
      actions={
        threads.isSupport && (
          <RoundButton
            icon="sliders-horizontal"
            label="Filter"
            pressed={filtering}
            onClick={() => setFiltering(!filtering)}
          />
        )
      }
      landscape="foot"
      dock={<TalkButton />}
    >
      <Threads key={tab} tab={tab} filtering={filtering} />
    </Page>
  );
});

const AT_ONCE = 6;

const Threads = observer(function Threads({ tab, filtering }: { tab: TabState; filtering: boolean }) {
  const threads = useLearner().use(board);
  const [statuses, setStatuses] = useState(OFFERED[tab]);
  const [search, setSearch] = useState("");
  const [drawn, setDrawn] = useState(AT_ONCE);
  const all = threads[tab];
  const matching = threads.isSupport ? filterThreads(all, statuses, search) : all;
  const toggle = (status: FeedbackStatus) =>
    setStatuses(OFFERED[tab].filter((one) => (one === status) !== statuses.includes(one)));
  return (
    <>
      {filtering && (
        <div className={styles.filter}>
          <Field
            type="search"
            icon="magnifying-glass"
            label="Search for user id or text"
            value={search}
            onChange={setSearch}
            raised
          />
          <div className={styles.statuses} role="group" aria-label="Ticket state">
            {OFFERED[tab].map((status) => (
              <Chip
                key={status}
                kind={statuses.includes(status) ? "on" : "rest"}
                onClick={() => toggle(status)}
              >
                {STATUSES[status].label}
              </Chip>
            ))}
            <span className="push" />
            <CounterChip count={matching.length} total={all.length} />
          </div>
        </div>
      )}
      {matching.length > 0 ? (
        <div className={styles.list}>
          {matching.slice(0, drawn).map((thread) => (
            <ThreadCard key={thread.id} thread={thread} />
          ))}
          {drawn < matching.length && <MoreBelow key={drawn} onSeen={() => setDrawn(drawn + AT_ONCE)} />}
        </div>
      ) : (
        <Nothing knowledge={threads.knowledge(tab)} placeholder={<ArticleListPlaceholder />}>
          <Empty title={"No feedback\nprovided yet"} text={"Any feedback you provide\nwill be shown here"}>
            {!threads.isSupport && tab === "active" && (
              <Button icon="headset" onClick={() => void openTalk("chat")}>
                Write to a person
              </Button>
            )}
          </Empty>
        </Nothing>
      )}
    </>
  );
});

/** Answers have to reach the person, so a guest signs up first. */
async function openTalk(page: "chat" | "inbox") {
  if (await journeys().needAccount()) journeys().openPage(page);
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

/** When this person was here before; notes that they are here now. */
function useLastVisit(): number {
  const { settings, surroundings } = useLearner();
  const [before] = useState(() => settings.value.fpLastEntered ?? surroundings.now());
  useEffect(() => {
    settings.change({ fpLastEntered: surroundings.now() });
  }, [settings, surroundings]);
  return before;
}
