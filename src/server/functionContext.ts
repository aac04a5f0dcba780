import type { Argument, FunctionName, Reply } from "../cloud/functions.ts";
import type { Accounts } from "./accounts/index.ts";
import type { Workshop } from "./articles/index.ts";
import type { Documents } from "./documents/index.ts";
import type { Files } from "./files/index.ts";
import type { Judge } from "./judging/judge.ts";
import type { Ledger } from "./limits/index.ts";
import type { Notices, Reminders } from "./notices/index.ts";
import type { Person } from "./person.ts";

/** What a function can use beside its argument. */
export interface FunctionNeeds {
  readonly accounts: Accounts;
  readonly documents: Documents;
  readonly ledger: Ledger;
  readonly files: Files;
  readonly notices: Notices;
  readonly reminders: Reminders;
  readonly workshop: Workshop;
  /** Where the server has a language model. */
  readonly judge: Judge | undefined;
  readonly drawingsKey: Uint8Array;
  readonly now: () => number;
}

export interface FunctionContext extends FunctionNeeds {
  readonly person: Person;
}

/** It may be called twice for one tap. */
export type CloudFunction<Name extends FunctionName> = (
  argument: Argument<Name>,
  context: FunctionContext,
) => Reply<Name> | Promise<Reply<Name>>;
