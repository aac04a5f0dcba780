import { dayOf, dayText } from "../../../rules/calendar.ts";
import type { ChatMessage } from "../../../rules/support/chats.ts";
import { MINUTE } from "../../../rules/time.ts";

const BREAK = 4 * MINUTE;

interface PlacedMessage<Message> {
  readonly message: Message;
  /** The day that begins with this message: "2 Oct 2026". */
  readonly day: string | undefined;
  /** Follows soon upon another one of the same person. */
  readonly joined: boolean;
}

/** Messages of one person within four minutes stand together; each day has its date above it. */
export const placeMessages = <Message extends ChatMessage>(messages: readonly Message[], now: number) =>
  messages.map((message, index): PlacedMessage<Message> => {
    const before = messages[index - 1];
    // What is still on its way has no date yet: it was written just now.
    const day = dayOf(message.date ?? now);
    const dayBefore = before && dayOf(before.date ?? now);
    const pause = (message.date ?? now) - (before?.date ?? now);
    return {
      message,
      day: day === dayBefore ? undefined : dayText(day),
      joined: before?.authorId === message.authorId && pause < BREAK,
    };
  });
