/**
 * What app and server say to each other on the one socket at `SOCKET_PATH`. Each frame is a JSON list.
 *
 * Start. The browser sends the session's cookie when the socket opens; who is signed in cannot change
 * while it stays open. The app's first frame is "hello"; nothing else is answered before it.
 *
 * Actions go out exactly once. The phone keeps them in an outbox and numbers them 1, 2, 3, … The server
 * executes number n only after n - 1 and remembers the last one in the same transaction. After a break the
 * app sends all again that had no answer. What was executed before gets its old answer, refusals included.
 * So what lies above `last` of the server's hello never happened, and can still be taken back.
 * Many writes may be under way at once, but nothing behind a function before its answer.
 * An "ack" with an error is final: the action is dropped.
 * "unavailable" never comes as an ack: the socket closes instead, and the app tries again later.
 *
 * Listening. `v` is the number of the server's last commit. "listen" with `since: null` brings every
 * match. With the `v` up to which the app knows the matches, it brings only those changed since then,
 * and `count`, the number of all matches. Lay the changed ones over the known ones: if that makes
 * `count`, the set is complete; if not (something was deleted or stopped matching), ask for the "names" of all.
 *
 * An epoch goes from one start of the server to the next. Whoever puts back a copy of the database lets the server count
 * some commits once more, and differently. So the app keeps the epoch beside each `v`: it is void if "hello" doesn't name
 * that epoch, or names an earlier commit as the last one of it.
 *
 * Long lists come in parts, in the order of their commits. With each "part" the app knows the matches up to commit
 * `v`, and of the next commit those up to the path `after`. It keeps them, and listens again from there with the
 * same ticket, also after a break, until "snap" brings the last ones. So whatever else it asks is answered between.
 *
 * Long frames come packed: as JSON that is deflated, in binary messages of which an empty one is the last. A slow
 * line then shows early that it works.
 *
 * Order. Frames are executed in the order sent: a read sees the writes before it. "changes" tell how documents are by
 * now, and come before the acks of the writes that changed them: nothing flickers when the app then takes its own unsent
 * copy away. One frame may tell of several commits, and one commit come in several frames: `v` is the last commit of which
 * the app has heard all.
 */

import type { UserRole } from "../rules/records/codes.ts";
import type { Data, FoundDocument, Query, Value, Write } from "./documents.ts";
import type { CloudErrorCode } from "./errors.ts";

export const SOCKET_PATH = "/api/socket";

/** In characters of JSON. A larger frame ends the connection, so the app must not put it into its outbox. */
export const LARGEST_FRAME = 1_000_000;
/** The writes of one tap together: the app hardly says a tenth of it. Whole texts are brought by functions. */
export const LARGEST_WRITE = 50_000;
/** The app sends three. */
export const MOST_WRITES_IN_A_FRAME = 20;
/** In characters of JSON. A write that makes it larger is refused with "resource-exhausted". */
export const LARGEST_DOCUMENT = 1_000_000;
/**
 * The reason with which a server that stops closes its sockets: so many seconds the phones should take to come back,
 * all of them together. One alone comes at once.
 */
const RETURN_WITHIN = /^closing (\d+)$/;
export const closingReason = (seconds: number) => `closing ${seconds}`;
export const returnWithin = (reason: string) => Number(RETURN_WITHIN.exec(reason)?.[1] ?? 0);

/** A function that changes something, by its code. */
export interface FunctionCall {
  readonly call: string;
  readonly argument: Value;
}

/** What one tap asks of the server. Its writes are executed together or not at all. */
export type Action = readonly Write[] | FunctionCall;
export const isFunctionCall = (action: Action | undefined): action is FunctionCall =>
  action !== undefined && "call" in action;

/** A number that the app picks for a question and finds in its answer. */
export type Ticket = number;

/** As in a "part". */
type NamesUpTo = readonly [v: number, after: string];
export const FIRST_NAMES: NamesUpTo = [-1, ""];

export type FrameFromApp =
  /**
   * `outbox`: the random name of this phone's outbox; each person on it has one of their own.
   * `first`: the number of the oldest write it still holds, otherwise of the next one; older answers are forgotten.
   * `uid`: who the app believes is signed in. Another session gets the error "unauthenticated".
   */
  | readonly ["hello", outbox: string, first: number, uid: string | null]
  | readonly ["write", number: number, Action]
  | readonly ["get", Ticket, path: string]
  | readonly ["query", Ticket, Query]
  | readonly ["listen", Ticket, target: string | Query, since: number | null, after?: string]
  /** Of all that the query of a listener matches, in parts as long lists come. */
  | readonly ["names", Ticket, from: NamesUpTo]
  | readonly ["unlisten", Ticket]
  /** For questions. After a break the app may ask again. */
  | readonly ["call", Ticket, name: string, argument: Value]
  /** Whether somebody can look at the app now; until it says so, they can. */
  | readonly ["view", isInView: boolean]
  /** Shows within seconds whether a connection still lives; the browser may take minutes to notice. */
  | readonly ["ping"];

/** The last ones, with the last commit of each that is part of what the server has now. */
export type EarlierEpochs = readonly (readonly [epoch: string, lastCommit: number])[];

export type FrameFromServer =
  /**
   * `now`: the server's clock, by which the app corrects the moments it writes. `role`, `isVerified`: may have changed while the
   * app was open or asleep.
   */
  | readonly [
      "hello",
      epoch: string,
      v: number,
      last: number,
      now: number,
      role: UserRole | null,
      isVerified: boolean,
      earlier: EarlierEpochs,
    ]
  /** `answer`: of a function. */
  | readonly ["ack", number: number, error: CloudErrorCode | null, answer?: Value]
  /** The write was not executed: send again from `last + 1`. */
  | readonly ["gap", last: number]
  | readonly ["doc", Ticket, Data | null]
  | readonly ["docs", Ticket, readonly FoundDocument[]]
  /** For a single document `changed` holds it or nothing, and `count` is 1 or 0. */
  | readonly ["snap", Ticket, v: number, changed: readonly FoundDocument[], count: number]
  | readonly ["part", Ticket, v: number, after: string, changed: readonly FoundDocument[]]
  /** `upTo`: there are more behind it. */
  | readonly ["names", Ticket, paths: readonly string[], upTo?: NamesUpTo]
  | readonly ["changes", v: number, readonly ListenerChange[]]
  | readonly ["result", Ticket, Value]
  /** The question failed; a listener has ended. Ticket 0 means "hello" or a frame that made no sense. */
  | readonly ["error", Ticket, CloudErrorCode, message?: string]
  /** Something for the person to see now: a chat message, a reminder. */
  | readonly ["notice", Data]
  | readonly ["pong", now: number];

/** `changed`: added or modified; `removed`: deleted, or no longer a match. */
export type ListenerChange = readonly [Ticket, changed: readonly FoundDocument[], removed: readonly string[]];
