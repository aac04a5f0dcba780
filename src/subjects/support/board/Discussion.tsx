import { observer } from "mobx-react-lite";
import { useEffect, useRef } from "react";
import {
  DialoguePlaceholder,
  Empty,
  HanRunText,
  InputBar,
  Frame,
  RoundButton,
  Waiting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { momentText } from "../../../rules/calendar.ts";
import { type FeedbackMessage, type FeedbackThread, LONGEST_REPLY } from "../../../rules/support/feedback.ts";
import { LatestAnswer } from "../LatestAnswer.tsx";
import { MessageBubble } from "../MessageBubble.tsx";
import { useLooking } from "../useLooking.ts";
import { asksAgain, board } from "./board.ts";
import { composers } from "./composer.ts";
import { SentPicture } from "./SentPicture.tsx";
import { ThreadCard } from "./ThreadCard.tsx";
import pageStyles from "../chat/ChatPage.module.css";
import talkStyles from "../chat/Conversation.module.css";
import styles from "./Discussion.module.css";
import pictureStyles from "./SentPicture.module.css";

const back = () => journeys().goBack();

/** What the author of a report and support say to each other about it. */
export const Discussion = observer(function Discussion({ id }: { id: string }) {
  const threads = useLearner().use(board);
  const thread = threads.find(id);
  if (thread) return <OpenDiscussion thread={thread} />;
  return (
    <Frame onBack={back} landscape="foot">
      {thread === null ? (
        <Empty alone title="Feedback entry not found" text="It may have been deleted." />
      ) : (
        <Waiting>
          <DialoguePlaceholder mine={[true, false]} />
        </Waiting>
      )}
    </Frame>
  );
});

const OpenDiscussion = observer(function OpenDiscussion({ thread }: { thread: FeedbackThread }) {
  const learner = useLearner();
  const threads = learner.use(board);
  const { messages, status } = thread;
  const { sending } = learner.use(composers).of(thread);
  const latest = messages.findLastIndex(({ userId }) => userId !== learner.uid);
  const frame = useRef<HTMLDivElement>(null);
  useLooking(() => threads.look(thread));
  useEffect(() => {
    // The frame begins at its foot.
    frame.current?.scrollTo({ top: 0, behavior: "smooth" });
  }, [messages.length, status, sending]);
  return (
    <Frame onBack={back} landscape="foot" className={pageStyles.page}>
      <div ref={frame} className={talkStyles.frame}>
        <div className={talkStyles.messages}>
          <ThreadCard thread={thread} isHead />
          <h2 className={styles.title}>
            {messages.length > 0 || sending ? "Feedback discussion" : "Send message to start conversation"}
          </h2>
          {messages.map((message, index) => (
            <Message key={index} thread={thread} message={message} />
          ))}
          {sending && (
            <MessageBubble mine time={undefined}>
              <div className={pictureStyles.small}>
                <img src={sending.picture} alt="" />
              </div>
              <HanRunText text={sending.text} />
            </MessageBubble>
          )}
          <LatestAnswer id={latest} text={messages[latest]?.text} />
          <Ending thread={thread} />
        </div>
      </div>
      <MessageBar key={thread.id} thread={thread} />
    </Frame>
  );
});

const Message = observer(function Message({
  thread,
  message,
}: {
  thread: FeedbackThread;
  message: FeedbackMessage;
}) {
  const { uid } = useLearner();
  const { text, imageUrl, timestamp, userId } = message;
  const mine = userId === uid;
  return (
    <MessageBubble
      mine={mine}
      name={mine ? undefined : thread.userNamesMap[userId]}
      time={timestamp === undefined ? undefined : momentText(timestamp)}
    >
      {imageUrl && <SentPicture path={imageUrl} />}
      <HanRunText text={text} />
    </MessageBubble>
  );
});

const Ending = observer(function Ending({ thread }: { thread: FeedbackThread }) {
  const { isSupport } = useLearner().use(board);
  if (thread.status !== "closed" && thread.status !== "fixed") return null;
  const isAsking = asksAgain(thread);
  return (
    <div className={styles.ending} role="status">
      <p className="strong">{isAsking ? "Ticket re-opening requested" : "Ticket closed"}</p>
      {!isSupport && (
        <p className="small dim">
          {isAsking
            ? "A support agent will join the conversation shortly"
            : "Send a message to request re-opening"}
        </p>
      )}
    </div>
  );
});

const MessageBar = observer(function MessageBar({ thread }: { thread: FeedbackThread }) {
  const composer = useLearner().use(composers).of(thread);
  const { text, picture, busy } = composer;
  const file = useRef<HTMLInputElement>(null);
  return (
    <>
      {picture && (
        <button
          type="button"
          className={styles.picture}
          aria-label="Remove image"
          onClick={composer.removePicture}
        >
          <img src={picture} alt="" />
        </button>
      )}
      <InputBar
        kind="message"
        inFlow
        value={text}
        onChange={composer.write}
        idleHint="Send a message..."
        activeHint="Send a message..."
        maxLength={LONGEST_REPLY}
        busy={busy}
        canSend={text.trim() !== "" || picture !== null}
        onSubmit={() => void composer.send(thread)}
        lead={
          <>
            <RoundButton
              icon="image"
              label="Upload Image"
              busy={busy}
              onClick={() => file.current!.click()}
            />
            <input
              ref={file}
              type="file"
              accept="image/*"
              hidden
              onChange={({ target }) => {
                const chosen = target.files?.[0];
                if (chosen) void composer.choose(chosen);
                // The same picture can be chosen again.
                target.value = "";
              }}
            />
          </>
        }
      />
    </>
  );
});
