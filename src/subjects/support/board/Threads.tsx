import { observer } from "mobx-react-lite";
import { useState } from "react";
import {
  CardsPlaceholder,
  Button,
  Chip,
  CounterChip,
  Empty,
  Field,
  MoreBelow,
  Waiting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import {
  FEEDBACK_STATUSES,
  type FeedbackStatus,
  type FeedbackThread,
  type TabState,
} from "../../../rules/support/feedback.ts";
import { STATUSES } from "../feedbackKinds.ts";
import { type Board, board, filterThreads } from "./board.ts";
import { ThreadCard } from "./ThreadCard.tsx";
import styles from "./BoardPage.module.css";

/** What goes to the archive by itself was settled before. Support can also move anything else there. */
const SETTLED: readonly FeedbackStatus[] = ["closed", "fixed", "completed"];

const statusesIn = (tab: TabState, threads: readonly FeedbackThread[]): readonly FeedbackStatus[] =>
  tab === "active" ? FEEDBACK_STATUSES : [...new Set([...SETTLED, ...threads.map(({ status }) => status)])];

/** What support looks for. Of each tab it names the statuses that are hidden. */
interface Filter extends Readonly<Record<TabState, readonly FeedbackStatus[]>> {
  readonly search: string;
}
export const NO_FILTER: Filter = { active: [], archive: [], search: "" };

interface ThreadsProps {
  tab: TabState;
  filter: Filter;
  onFilter: (filter: Filter) => void;
  /** The bar with the filter is open. When it is closed the filter holds as well. */
  isFiltering: boolean;
}

const THREADS_AT_ONCE = 6;

export const Threads = observer(function Threads({ tab, filter, onFilter, isFiltering }: ThreadsProps) {
  const threads = useLearner().use(board);
  const [drawn, setDrawn] = useState(THREADS_AT_ONCE);
  const all = threads[tab];
  if (!all) {
    return (
      <Waiting>
        <CardsPlaceholder />
      </Waiting>
    );
  }
  const offered = statusesIn(tab, all);
  const statuses = offered.filter((status) => !filter[tab].includes(status));
  const matching = threads.isSupport ? filterThreads(all, statuses, filter.search) : all;
  const toggle = (status: FeedbackStatus) =>
    onFilter({ ...filter, [tab]: offered.filter((one) => (one === status) === statuses.includes(one)) });
  return (
    <>
      {isFiltering && (
        <div className={styles.filter}>
          <Field
            type="search"
            icon="magnifying-glass"
            label="Search for user id or text"
            value={filter.search}
            onChange={(search) => onFilter({ ...filter, search })}
            raised
          />
          <div className={styles.statuses} role="group" aria-label="Ticket state">
            <span className="small dim" aria-hidden="true">
              Ticket state
            </span>
            {offered.map((status) => (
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
      {matching.length < all.length && (
        <Button kind="quiet" short className={styles.showAll} onClick={() => onFilter(NO_FILTER)}>
          Show all
        </Button>
      )}
      {matching.length > 0 ? (
        <div className="cards">
          {matching.slice(0, drawn).map((thread) => (
            <ThreadCard key={thread.id} thread={thread} />
          ))}
          {drawn < matching.length && (
            <MoreBelow key={drawn} onSeen={() => setDrawn(drawn + THREADS_AT_ONCE)} />
          )}
        </div>
      ) : all.length > 0 ? (
        <Empty title="No results found" text="No feedback matches your search." />
      ) : (
        <Empty {...emptyTexts(threads, tab)}>
          {!threads.isSupport && tab === "active" && (
            <Button icon="headset" onClick={() => void openTalk("chat")}>
              Write to a person
            </Button>
          )}
        </Empty>
      )}
    </>
  );
});

function emptyTexts({ isSupport, active, archive }: Board, tab: TabState) {
  const title = "No feedback\nprovided yet";
  if (isSupport && tab === "active" && archive?.length)
    return { title: "Nothing left to answer", text: "Settled reports\nare in the archive" };
  if (isSupport) return { title, text: "What people report\nwill be shown here" };
  if (tab === "active" && archive?.length) return { title, text: "Your settled reports\nare in the archive" };
  if (tab === "archive" && active?.length)
    return { title: "Nothing settled yet", text: "Settled reports\nwill be shown here" };
  return { title, text: "Any feedback you provide\nwill be shown here" };
}

/** Answers have to reach the person, so a guest signs up first. */
export async function openTalk(page: "chat" | "inbox") {
  if (await journeys().needAccount()) journeys().openPage(page);
}
