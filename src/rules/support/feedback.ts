/** What learners report and suggest, each with its discussion. */

import { FEEDBACK_TYPES, type FeedbackType, USER_ROLES } from "../records/codes.ts";
import {
  type Data,
  type Kind,
  list,
  mapOf,
  moment,
  oneOf,
  type Of,
  type ReportFault,
  text,
  textUpTo,
  upTo,
} from "../records/kinds.ts";
import { field, optional, record, recordAt, byServer } from "../records/record.ts";
import { DAY } from "../time.ts";
import { feedbackDetails } from "./feedbackDetails.ts";

/** Stored by their place in the list. */
export const FEEDBACK_STATUSES = [
  "newItem",
  "planned",
  "inProgress",
  "fixed",
  "closed",
  "needsMoreInfo",
  "notPlanned",
  "onHold",
  "completed",
  "view",
] as const;
export type FeedbackStatus = (typeof FEEDBACK_STATUSES)[number];

const indexIn = <const T extends string>(names: readonly T[]): Kind<T> => ({
  shape: { is: "number" },
  read: (stored) => names[Number(stored)],
  write: (value) => names.indexOf(value),
});
const status = indexIn(FEEDBACK_STATUSES);
export const statusCode = (value: FeedbackStatus) => status.write(value, "cloud");

const OF_FEEDBACK = ["newItem", "view", "closed", "needsMoreInfo"] as const;

/** What can become of each kind, in the order in which it is offered. */
export const STATUSES_OF: Readonly<Record<FeedbackType, readonly FeedbackStatus[]>> = {
  bug: ["newItem", "planned", "inProgress", "fixed", "closed", "needsMoreInfo"],
  featureIdea: [
    "newItem",
    "planned",
    "inProgress",
    "completed",
    "closed",
    "notPlanned",
    "onHold",
    "needsMoreInfo",
  ],
  improvement: [],
  betaFeatureFeedback: [],
  feedback: OF_FEEDBACK,
  quickFeedback: OF_FEEDBACK,
};

type Others = Readonly<Partial<Record<FeedbackStatus, FeedbackStatus>>>;
const SEEN: Others = { inProgress: "view", fixed: "view" };

/** What a status of another kind means for this one: its kind can change after it was set. */
const MEANS: Readonly<Partial<Record<FeedbackType, Others>>> = {
  bug: { completed: "fixed" },
  featureIdea: { fixed: "completed" },
  feedback: SEEN,
  quickFeedback: SEEN,
};

const statusFor = (type: FeedbackType, stored: FeedbackStatus): FeedbackStatus =>
  STATUSES_OF[type].includes(stored) ? stored : (MEANS[type]?.[stored] ?? "newItem");

/** In characters: what somebody reports, and what is said about it. */
export const LONGEST_REPORT = 1000;
export const LONGEST_REPLY = 4000;

const feedbackMessage = record("FeedbackMessage", {
  /** Tells it from one with the same words: the list holds each entry once. */
  key: optional("key", text),
  text: field("text", textUpTo(LONGEST_REPLY), ""),
  /** Missing while the message is still on its way: the server says when it came, and who wrote it. */
  timestamp: optional("timestamp", moment),
  role: field("role", indexIn(USER_ROLES), "user"),
  userId: field("userId", text, ""),
  /** The storage path of a picture. */
  imageUrl: optional("imageUrl", text),
});
export interface FeedbackMessage extends Of<typeof feedbackMessage> {}

export const feedbackThread = recordAt(
  "feedback/{id}",
  "FeedbackThread",
  {
    /** The server says when it came. */
    created: optional("created", moment),
    feedback: field("feedback", textUpTo(LONGEST_REPORT), ""),
    /** The storage path of the picture of the page. */
    imageUrl: field("imageUrl", text, ""),
    /** The name of the screen. */
    screen: field("screen", text, ""),
    type: field("type", oneOf(FEEDBACK_TYPES, { unknown: "feedback" }), "bug"),
    userId: field("userId", text, ""),
    /** The version of the app that brings what was asked for: "1.8.2". */
    versionFixed: optional("versionFixed", text),
    status: field("status", status, "newItem"),
    messages: field("messages", upTo(100_000, list(feedbackMessage, 1000)), []),
    /** When support last wrote or set the status. */
    adminLastUpdated: optional("adminLastUpdated", moment),
    /** When support last moved it to the archive or back. */
    tabLastUpdated: optional("tabLastUpdated", moment),
    ...byServer({
      /** When the author last wrote in the discussion. */
      userLastUpdated: optional("userLastUpdated", moment),
      /** Names of those who wrote, by uid. */
      userNamesMap: field("userNamesMap", mapOf(text), {}),
    }),
    /** When it was settled. */
    fixedOn: optional("fixedOn", moment),
    adminLastViewedChat: optional("adminLastViewedChat", moment),
    userLastViewedChat: optional("userLastViewedChat", moment),
    data: field("data", upTo(20_000, feedbackDetails), {}),
    tabState: field("tabState", oneOf(["active", "archive"], { unknown: "active" }), "active"),
  },
  (thread) => ({ ...thread, status: statusFor(thread.type, thread.status) }),
);

export interface FeedbackThread extends Of<typeof feedbackThread> {
  readonly id: string;
  readonly created: number;
  /** False while only the author's phone has it. */
  readonly hasArrived: boolean;
}
export type TabState = FeedbackThread["tabState"];

export const threadFrom = (id: string, data: Data, now: number, report?: ReportFault): FeedbackThread => ({
  created: now,
  ...feedbackThread.fromCloud(data, report),
  id,
  hasArrived: data.created !== undefined,
});

const SETTLED: readonly FeedbackStatus[] = ["fixed", "completed", "closed"];
const isSettled = ({ status: now }: Pick<FeedbackThread, "status">) => SETTLED.includes(now);

const QUIET_FOR = 7 * DAY;

/** Settled, and nobody has touched it for a week. */
export function isDueForArchive(thread: FeedbackThread, now: number): boolean {
  const { created, adminLastUpdated = created, userLastUpdated = 0, tabLastUpdated = 0, tabState } = thread;
  const last = Math.max(adminLastUpdated, userLastUpdated, tabLastUpdated);
  return tabState === "active" && isSettled(thread) && now - last > QUIET_FOR;
}
