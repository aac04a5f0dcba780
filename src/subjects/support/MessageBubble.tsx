import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Bubble, Icon } from "../../controls/index.ts";
import { useLearner } from "../../learner/learner.ts";
import styles from "./MessageBubble.module.css";

interface MessageBubbleProps {
  children: ReactNode;
  mine: boolean;
  /** First name of who wrote it, where several may answer. */
  name?: string | undefined;
  /** Undefined while the message is on its way. */
  time: string | undefined;
  /** Follows soon upon another one of the same person. */
  joined?: boolean;
}

/** A message with the time at which it came. */
export const MessageBubble = observer(function MessageBubble(props: MessageBubbleProps) {
  const { children, mine, name, time, joined } = props;
  const { online } = useLearner().cloud;
  return (
    <div className={[styles.message, mine && styles.mine, joined && styles.joined].filter(Boolean).join(" ")}>
      <Bubble mine={mine}>
        {children}
        <p className={styles.time}>
          {name && `${name.split(" ")[0]} · `}
          {time ?? (
            <>
              <Icon name="clock" label="On its way" /> {online ? "Sending" : "Waiting for a connection"}
            </>
          )}
        </p>
      </Bubble>
    </div>
  );
});
