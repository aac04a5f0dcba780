import type { Data, FoundDocument, NewWrite, Query } from "../../cloud/documents.ts";
import type { CloudError } from "../../cloud/errors.ts";
import type { Argument, CloudFunctionsClient, ActionName, Reply } from "../../cloud/functions.ts";

/** An action on its way to the server. It arrives exactly once, after hours or a restart too. */
export interface Delivery<Answer = void> {
  /** It lies in the phone's outbox and can't be lost any more. From a full phone it only goes out. */
  readonly kept: Promise<void>;
  /**
   * The server did it, or refused it (rejects with a CloudError): never a guess, however long that takes.
   * Wait only where a person must know, and with `untilAnswered`.
   */
  readonly delivered: Promise<Answer>;
  /** Takes it back. `delivered` tells whether that worked ("cancelled") or came too late. */
  cancel(): void;
}

export interface Follower<Seen> {
  /** First the state that the phone's copy or the server tells, as soon as one of them does; then every change. */
  changed(seen: Seen): void;
  /** The right to it ended, or the query is wrong. Lost connections are no failure: following goes on. */
  failed?(error: CloudError): void;
}

export interface SeenDocuments {
  /** All of them. The map goes on changing: take from it what is to stay. */
  readonly documents: ReadonlyMap<string, Data>;
  readonly added: readonly FoundDocument[];
  readonly modified: readonly FoundDocument[];
  readonly removed: readonly string[];
  /** False while neither the server nor the phone's copy knows the whole list: "empty" then means nothing. */
  readonly known: boolean;
  /** False while only the phone's copy has answered. */
  readonly fromServer: boolean;
}

/**
 * The server as the app sees it. Reads ask the server and fall back to the phone's copy.
 * Followers hear of the app's own writes at once, inside `write`, and never inside the call that starts following.
 */
export interface Cloud extends CloudFunctionsClient {
  /** null: there is no such document. Rejects "unavailable" when neither server nor phone know it. */
  read(path: string): Promise<Data | null>;
  find(query: Query): Promise<FoundDocument[]>;
  /**
   * The phone's copy of a document that is followed is as new as it can be now: the server tells of each change, or is
   * out of reach. Followers hear again when it has become so.
   */
  isCurrent(path: string): boolean;
  /** null: there is no such document. As long as nobody knows, the follower hears nothing. */
  follow(path: string, follower: Follower<{ data: Data | null; fromServer: boolean }>): () => void;
  /** The first answer can be the phone's, then `fromServer` is false. Order and limit of the query don't count. */
  followAll(query: Query, follower: Follower<SeenDocuments>): () => void;
  /** All writes of one call arrive together or not at all. */
  write(...writes: NewWrite[]): Delivery;
  /** Calls a function that changes something; `call` is for questions. */
  act<Name extends ActionName>(name: Name, argument: Argument<Name>): Delivery<Reply<Name>>;
  /** Hears what the server wants the person to see now, such as a chat message. */
  notices(noticed: (notice: Data) => void): () => void;
  /** Now, by the server's clock. */
  now(): number;
  readonly online: boolean;
  /** Actions that the server has not confirmed yet. They survive a restart and signing out. */
  readonly waiting: number;
  /** Of these, what the person did; the app also keeps notes of its own. */
  readonly unsent: number;
  /** The phone woke up or found a network: is the connection still good? */
  hurry(): void;
  /** Can somebody look at the app now? What the server tells goes to their other devices, too, if not. */
  view(isInView: boolean): void;
  /** Brings the phone's copy up to date. */
  flush(): Promise<void>;
  close(): Promise<void>;
}
