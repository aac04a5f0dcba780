import type { Learner } from "../../learner/learner.ts";
import { board } from "./board/board.ts";
import { supportChats } from "./chat/chatStore.ts";

/** The number on the way to support: unread messages, and a learner's reports with something new. For observers. */
export function waitingAtSupport(learner: Learner): number {
  const lastVisit = learner.settings.value.fpLastEntered ?? 0;
  const reports = learner.use(board);
  return (
    learner.use(supportChats).unread +
    reports.newsSince(lastVisit, "active") +
    reports.newsSince(lastVisit, "archive")
  );
}
