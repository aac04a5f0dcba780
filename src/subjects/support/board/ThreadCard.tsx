import "../status.css";
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Card, Chip, HanRunText, RoundButton } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { appUpdate } from "../../../learner/appUpdate.ts";
import { useLearner } from "../../../learner/learner.ts";
import { dayText } from "../../../rules/calendar.ts";
import type { FeedbackThread } from "../../../rules/support/feedback.ts";
import { APP_VERSION } from "../../../rules/version.ts";
import { FEEDBACK_KINDS, STATUSES } from "../feedbackKinds.ts";
import { asksAgain, board, hasNews, unreadOf } from "./board.ts";
import { stepsOf, statusText } from "./progress.ts";
import { SentPicture } from "./SentPicture.tsx";
import { SupportDetails } from "./SupportDetails.tsx";
import { SupportMenu } from "./SupportMenu.tsx";
import { SupportKind, SupportStatus } from "./SupportStatus.tsx";
import styles from "./ThreadCard.module.css";

interface ThreadCardProps {
  thread: FeedbackThread;
  /** It stands over its own discussion. */
  isHead?: boolean;
}

/** A report and what became of it. Support has the controls for that in the same card. */
export const ThreadCard = observer(function ThreadCard({ thread, isHead = false }: ThreadCardProps) {
  const learner = useLearner();
  const { isSupport } = learner.use(board);
  const { status, type, created, hasArrived, feedback, imageUrl } = thread;
  const { running = { version: APP_VERSION }, newest = running } = learner.use(appUpdate);
  const isNew = !isHead && !isSupport && hasNews(thread, false);
  const isAsking = isSupport && asksAgain(thread);
  return (
    <Card className={`${styles.card} ${isHead ? "" : styles.inList}`}>
      <div data-status={isAsking ? "ask" : STATUSES[status].tone} className={styles.content}>
        <Steps thread={thread} />
        <div className={`line tiny dim ${styles.about}`}>
          {isSupport && <SupportKind thread={thread} />}
          <span>
            {!isSupport && `${FEEDBACK_KINDS[type].label} · `}
            {dayText(created)}
          </span>
          {(isNew || isAsking) && (
            <span className="push">
              <Chip kind="new">{isNew ? "New changes" : "Re-opening requested"}</Chip>
            </span>
          )}
        </div>
        <p className={isHead ? styles.whole : styles.text}>
          <HanRunText text={feedback} />
        </p>
        {isSupport && <SupportDetails thread={thread} />}
        <footer className={styles.foot}>
          {isSupport ? (
            <SupportStatus thread={thread} />
          ) : (
            <p className={styles.status}>
              <span>
                {statusText(thread, running, newest)}
                {status === "newItem" && (
                  <span className="dim"> · {hasArrived ? "We have it, thank you" : "Not sent yet"}</span>
                )}
              </span>
            </p>
          )}
          {/* Where there is no room they go to the next line together. */}
          <span className={`line ${styles.tools}`}>
            {imageUrl && <SentPicture path={imageUrl} asButton />}
            {!isHead && (
              <RoundButton
                kind="flat"
                icon="chats"
                label="Discussion"
                count={unreadOf(thread, isSupport)}
                onClick={() => journeys().openPage("feedback", { thread: thread.id })}
              />
            )}
            {isSupport && !isHead && <SupportMenu thread={thread} />}
          </span>
        </footer>
      </div>
    </Card>
  );
});

function Steps({ thread }: { thread: FeedbackThread }): ReactNode {
  const [filled, all] = stepsOf(thread);
  return (
    <div className={styles.steps} aria-hidden="true">
      {Array.from({ length: all }, (_, step) => (
        <i key={step} data-on={step < filled} />
      ))}
    </div>
  );
}
