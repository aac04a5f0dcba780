import type { Change, Data, FoundDocument, Query } from "../../cloud/documents.ts";
import type { Argument, FunctionName, Reply } from "../../cloud/functions.ts";
import type { CloudError } from "../../cloud/errors.ts";

/** A write as stores put it; the client adds the moment of the tap. */
export interface NewWrite {
  readonly do: "set" | "merge" | "update" | "delete";
  readonly path: string;
  readonly data?: Data;
  readonly changes?: readonly Change[];
}

export interface Delivery {
  /** The write lies in the phone's outbox and shows in reads and listeners: it can't be lost any more. */
  readonly kept: Promise<void>;
  /** The server took it, or refused it (rejects with a CloudError). Wait only where a person must know. */
  readonly delivered: Promise<void>;
}

export interface Follower<Seen> {
  /** The current state first, also from the phone's copy, then every change. */
  changed(seen: Seen): void;
  /** The right to it ended, or the query is wrong. Lost connections are no failure: following goes on. */
  failed?(error: CloudError): void;
}

export interface SeenDocuments {
  readonly documents: ReadonlyMap<string, Data>;
  readonly added: readonly FoundDocument[];
  readonly modified: readonly FoundDocument[];
  readonly removed: readonly string[];
  /** False while only the phone's copy is known: "empty" then means nothing. */
  readonly fromServer: boolean;
}

/** The server as the app sees it. Reads ask the server and fall back to the phone's copy. */
export interface Cloud {
  /** null: there is no such document. Rejects "unavailable" when neither server nor phone know it. */
  read(path: string): Promise<Data | null>;
  find(query: Query): Promise<FoundDocument[]>;
  follow(path: string, follower: Follower<{ data: Data | null; fromServer: boolean }>): () => void;
  followAll(query: Query, follower: Follower<SeenDocuments>): () => void;
  /** All writes of one call arrive together or not at all. */
  write(...writes: NewWrite[]): Delivery;
  call<Name extends FunctionName>(name: Name, argument: Argument<Name>): Promise<Reply<Name>>;
  /** Now, by the server's clock. */
  now(): number;
  readonly online: boolean;
}
