import { observer } from "mobx-react-lite";
import { useState } from "react";
import {
  RowsPlaceholder,
  Button,
  CountBadge,
  Empty,
  MoreBelow,
  Frame,
  RoundButton,
  Sheet,
  useWide,
  Waiting,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { PageProps } from "../../../journeys/pages.ts";
import { useLearner, type Learner } from "../../../learner/learner.ts";
import { dayOf, dayText, timeText } from "../../../rules/calendar.ts";
import { AvatarOf, profiles } from "../../accounts/index.ts";
import { AskerPanel } from "../asker/AskerPanel.tsx";
import { supportChats, type InboxChat } from "./chatStore.ts";
import { Conversation } from "./Conversation.tsx";
import pageStyles from "./ChatPage.module.css";
import styles from "./InboxPage.module.css";

const back = () => journeys().goBack();

/** For support: everybody's chats, and the one that is chosen beside them or, on a phone, in their place. */
export const Page = observer(function InboxPage({ parameters: { person } }: PageProps) {
  const isWide = useWide();
  const { isSupport, inbox } = useLearner().use(supportChats);
  // Their role can end while they have a chat open.
  if (!isSupport) return <NoSupport />;
  if (!isWide && person !== undefined) return <OpenChat key={person} of={person} />;
  const hasNothingToChoose = person === undefined && inbox?.length === 0;
  if (!isWide || hasNothingToChoose) return <Inbox />;
  return (
    <div className={styles.desk}>
      <nav>
        <Inbox chosen={person} />
      </nav>
      {person === undefined ? (
        <div className={styles.none}>
          <Empty bear="headphones" title="Choose a chat" />
        </div>
      ) : (
        <>
          <ChatBeside key={person} of={person} />
          <aside aria-label="Who is asking">
            <AskerPanel key={person} of={person} />
          </aside>
        </>
      )}
    </div>
  );
});

const NoSupport = () => (
  <Frame title="Messages" onBack={back}>
    <Empty alone title="Messages are for support" text="You are not part of it, or no longer.">
      <Button onClick={() => journeys().replacePage("chat")}>Write to support</Button>
    </Empty>
  </Frame>
);

const CHATS_AT_ONCE = 12;

const Inbox = observer(function Inbox({ chosen }: { chosen?: string | undefined }) {
  const chats = useLearner().use(supportChats);
  const [drawn, setDrawn] = useState(CHATS_AT_ONCE);
  const { inbox } = chats;
  return (
    <Frame title="Messages" onBack={back} landscape={useWide() ? "none" : "foot"}>
      {!inbox ? (
        <Waiting>
          <RowsPlaceholder />
        </Waiting>
      ) : inbox.length > 0 ? (
        <>
          {inbox.slice(0, drawn).map((chat) => (
            <InboxRow
              key={chat.id}
              chat={chat}
              isChosen={chat.id === chosen}
              replaces={chosen !== undefined}
            />
          ))}
          {drawn < inbox.length && <MoreBelow key={drawn} onSeen={() => setDrawn(drawn + CHATS_AT_ONCE)} />}
        </>
      ) : (
        <Empty title="No messages yet" text="People who write to support stand here" />
      )}
    </Frame>
  );
});

interface InboxRowProps {
  chat: InboxChat;
  isChosen: boolean;
  /** Another chat is open beside the list: this one takes its place. */
  replaces: boolean;
}

const InboxRow = observer(function InboxRow({ chat, isChosen, replaces }: InboxRowProps) {
  const learner = useLearner();
  const day = dayOf(chat.date);
  const open = () => journeys()[replaces ? "replacePage" : "openPage"]("inbox", { person: chat.id });
  return (
    <div className={styles.row} data-chosen={isChosen}>
      <span className={styles.face}>
        <AvatarOf uid={chat.id} size={48} />
        <CountBadge count={learner.use(supportChats).unreadIn(chat)} />
      </span>
      <button type="button" className={styles.chat} aria-current={isChosen} onClick={open}>
        <span className="line">
          <span className="strong">{nameOf(learner, chat.id)}</span>
          <time className="push tiny dim">
            {day === learner.clock.today ? timeText(chat.date) : dayText(day)}
          </time>
        </span>
        <span className={`small dim ${styles.last}`}>{chat.lastMessage}</span>
      </button>
    </div>
  );
});

/** On a phone: a page of its own, with the person behind a button. */
const OpenChat = observer(function OpenChat({ of }: { of: string }) {
  const [asking, setAsking] = useState(false);
  return (
    <Frame
      title={nameOf(useLearner(), of)}
      onBack={back}
      landscape="foot"
      className={pageStyles.page}
      actions={
        <RoundButton icon="identification-card" label="Who is asking" onClick={() => setAsking(true)} />
      }
    >
      <Conversation of={of} />
      <Sheet open={asking} onClose={() => setAsking(false)} title="Who is asking" titleHidden>
        {asking && <AskerPanel of={of} />}
      </Sheet>
    </Frame>
  );
});

const ChatBeside = observer(function ChatBeside({ of }: { of: string }) {
  return (
    <section className={styles.beside}>
      <h2>{nameOf(useLearner(), of)}</h2>
      <Conversation of={of} />
    </section>
  );
});

/** Dots while the profile loads: a missing name holds up nothing. */
function nameOf(learner: Learner, uid: string): string {
  const profile = learner.use(profiles).of(uid);
  if (profile === "missing") return "Deleted user";
  return typeof profile === "object" ? profile.name || profile.email || uid : "…";
}
