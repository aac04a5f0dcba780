import { observer } from "mobx-react-lite";
import { Frame } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { Conversation } from "./Conversation.tsx";
import styles from "./ChatPage.module.css";

/** A learner's own chat with support. */
export const Page = observer(function ChatPage() {
  return (
    <Frame title="Support chat" onBack={() => journeys().goBack()} landscape="foot" className={styles.page}>
      <Conversation of={useLearner().uid} />
    </Frame>
  );
});
