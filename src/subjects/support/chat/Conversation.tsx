import { observer } from "mobx-react-lite";
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import {
  Bear,
  Button,
  DialoguePlaceholder,
  Empty,
  HanRunText,
  InputBar,
  MoreBelow,
  Waiting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { timeText } from "../../../rules/calendar.ts";
import { LONGEST_CHAT_MESSAGE } from "../../../rules/support/chats.ts";
import { profiles } from "../../accounts/index.ts";
import { begunTexts, useBegunText } from "../begunTexts.ts";
import { LatestAnswer } from "../LatestAnswer.tsx";
import { MessageBubble } from "../MessageBubble.tsx";
import { useLooking } from "../useLooking.ts";
import { supportChats, type SentMessage } from "./chatStore.ts";
import { placeMessages } from "./grouping.ts";
import styles from "./Conversation.module.css";

const MESSAGES_AT_ONCE = 20;
/** px */
const NEAR_FOOT = 24;

/** What a person and support write to each other, with the field for the next message at the foot. */
export const Conversation = observer(function Conversation({ of }: { of: string }) {
  const chats = useLearner().use(supportChats);
  const messages = chats.messages(of);
  useEffect(() => chats.follow(of), [chats, of]);
  // Drawn again with every message that comes.
  const unread = chats.unreadOf(of);
  const frame = useRef<HTMLDivElement>(null);
  const [isAbove, setAbove] = useState(false);
  useLooking(() => unread > 0 && !isAbove && chats.look(of));
  const toFoot = () => frame.current?.scrollTo({ top: 0 });
  return (
    <>
      <div
        ref={frame}
        className={styles.frame}
        onTouchMove={closeKeyboard}
        // The frame begins at its foot. The newest message is in view until most of a line is gone.
        onScroll={({ currentTarget }) => setAbove(currentTarget.scrollTop < -NEAR_FOOT)}
      >
        {!messages ? (
          <Waiting>
            <DialoguePlaceholder mine={[true, false, true]} />
          </Waiting>
        ) : messages.length > 0 ? (
          <Messages of={of} messages={messages} />
        ) : (
          <Empty
            bear="headphones"
            title={"Send us a\nmessage to start"}
            text={
              "We are happy to help you out!\nTo get started, send us a message\nwith any questions, issues\nor suggestions you might have 😃"
            }
          />
        )}
      </div>
      {isAbove && unread > 0 && (
        <div className={styles.below}>
          <Button short icon="arrow-down" onClick={toFoot}>
            {unread === 1 ? "New message" : `${unread} new messages`}
          </Button>
        </div>
      )}
      <Writing of={of} onSent={toFoot} />
    </>
  );
});

interface MessagesProps {
  of: string;
  messages: readonly SentMessage[];
}

/** What comes at the foot would push up what somebody reads further above. */
function useHeldScroll(messages: readonly SentMessage[]) {
  const list = useRef<HTMLDivElement>(null);
  const latest = useRef<Element>(null);
  useLayoutEffect(() => {
    const { lastElementChild, parentElement: frame } = list.current!;
    const before = latest.current;
    latest.current = lastElementChild;
    if (!before?.isConnected || frame!.scrollTop >= -NEAR_FOOT) return;
    const footOf = (one: Element) => one.getBoundingClientRect().bottom;
    frame!.scrollTop -= footOf(lastElementChild!) - footOf(before);
  }, [messages]);
  return list;
}

const Messages = observer(function Messages({ of, messages }: MessagesProps) {
  const [drawn, setDrawn] = useState(MESSAGES_AT_ONCE);
  const { uid, clock } = useLearner();
  const first = Math.max(0, messages.length - drawn);
  const answer = messages.findLast(({ authorId }) => authorId !== uid);
  return (
    <div ref={useHeldScroll(messages)} className={styles.messages}>
      <LatestAnswer id={answer?.key} text={answer?.message} />
      {first === 0 ? (
        <Bear pose="headphones" height={120} className={styles.bear} />
      ) : (
        <MoreBelow key={drawn} onSeen={() => setDrawn(drawn + MESSAGES_AT_ONCE)} />
      )}
      {placeMessages(messages.slice(first), clock.now).map(({ message, day, joined }) => (
        <div key={message.key}>
          {day && <p className={styles.day}>{day}</p>}
          <Message of={of} message={message} joined={joined} />
        </div>
      ))}
    </div>
  );
});

const Message = observer(function Message({
  of,
  message: { authorId, message, date },
  joined,
}: {
  of: string;
  message: SentMessage;
  joined: boolean;
}) {
  const learner = useLearner();
  const { isSupport } = learner.use(supportChats);
  // Several may answer; the person who asks stands at the head of the page.
  const isColleague = authorId !== of && authorId !== learner.uid;
  const profile = isColleague ? learner.use(profiles).of(authorId) : undefined;
  return (
    <MessageBubble
      mine={isSupport ? authorId !== of : authorId === learner.uid}
      name={typeof profile === "object" ? profile.name : undefined}
      time={date === undefined ? undefined : timeText(date)}
      joined={joined}
    >
      <HanRunText text={message} />
    </MessageBubble>
  );
});

const Writing = observer(function Writing({ of, onSent }: { of: string; onSent: () => void }) {
  const learner = useLearner();
  const chats = learner.use(supportChats);
  const draft = `chat ${of}`;
  const [text, setText] = useBegunText(draft);
  const send = () => {
    if (text.trim() === "") return;
    const message = learner.use(begunTexts).send(draft);
    onSent();
    const { kept, delivered } = chats.say(of, message.text);
    kept.then(message.safe, () => {});
    delivered.catch(() => {
      message.putBack();
      journeys().tell("Your message could not be sent. Please try again.");
    });
  };
  return (
    <InputBar
      kind="message"
      inFlow
      value={text}
      onChange={setText}
      idleHint="Send message"
      activeHint={chats.isSupport ? "Send message" : "Send message to support"}
      maxLength={LONGEST_CHAT_MESSAGE}
      onSubmit={send}
    />
  );
});

/** Anyone who scrolls wants to read. */
function closeKeyboard() {
  const { activeElement } = document;
  if (activeElement instanceof HTMLTextAreaElement) activeElement.blur();
}
