import type { Learner } from "../../data/learner.ts";
import { board } from "./board/board.ts";
import { supportChats } from "./chat/chats.ts";

/** The number on the way to support: unread messages, and a learner's reports with something new. For observers. */
export const waitingAtSupport = (learner: Learner): number =>
  learner.use(supportChats).unread + learner.use(board).newsSince(learner.settings.value.fpLastEntered ?? 0);
