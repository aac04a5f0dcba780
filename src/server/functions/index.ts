import type { Value } from "../../cloud/documents.ts";
import { CloudError } from "../../cloud/errors.ts";
import type { FunctionName, Reply } from "../../cloud/functions.ts";
import type { Dictionary } from "../../content/dictionary/index.ts";
import type { Accounts, Person } from "../accounts/index.ts";
import type { Documents } from "../documents/index.ts";
import type { Notices, Reminders } from "../notices/index.ts";
import { cancel_delete } from "./cancel_delete.ts";
import { forseti_v4 } from "./forseti_v4.ts";
import { kratos } from "./kratos.ts";
import { lethe_v1 } from "./lethe_v1.ts";
import { message_initiate } from "./message_initiate.ts";
import { push_key } from "./push_key.ts";
import { set_role } from "./set_role.ts";
import { hercules_v3 } from "./hercules_v3.ts";

/** What a function can use beside its argument. */
export interface FunctionNeeds {
  readonly accounts: Accounts;
  readonly documents: Documents;
  readonly notices: Notices;
  readonly reminders: Reminders;
  /** Parsed at the first call. */
  readonly dictionary: () => Dictionary;
  readonly now: () => number;
}

export interface FunctionContext extends FunctionNeeds {
  readonly person: Person;
}

/** The argument comes from outside: each function checks it. It may be called twice for one tap. */
export type CloudFunction<Name extends FunctionName> = (
  argument: Value,
  context: FunctionContext,
) => Reply<Name> | Promise<Reply<Name>>;

/** One file each, named like the function. */
const FUNCTIONS: { readonly [Name in FunctionName]: CloudFunction<Name> } = {
  cancel_delete,
  forseti_v4,
  hercules_v3,
  kratos,
  lethe_v1,
  message_initiate,
  push_key,
  set_role,
};

export const functionCaller =
  (needs: FunctionNeeds) =>
  async (person: Person | null, name: string, argument: Value): Promise<Value> => {
    if (!person) throw new CloudError("unauthenticated");
    if (!Object.hasOwn(FUNCTIONS, name)) throw new CloudError("not-found", `There is no function "${name}".`);
    return await FUNCTIONS[name as FunctionName](argument, { ...needs, person });
  };
