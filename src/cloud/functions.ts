import type { Role } from "./accounts.ts";

/**
 * The functions that the app calls on the server, by name: [argument, reply].
 * A new function adds its line here and a file of the same name in src/server/functions.
 */
export interface CloudFunctions {
  /** An app has opened, on this device. The first truth: the account is known; the second: it is up to date. */
  kratos: [device: readonly string[], reply: readonly [boolean, boolean]];
  /** Asks for the account's deletion: a guest's at once, else after seven days without signing in. */
  lethe_v1: [argument: null, reply: null];
  cancel_delete: [argument: null, reply: null];
  /** The check at the start of a session. `key`: 32 bytes that seal the person's things on their phones. */
  hercules_v3: [
    device: readonly string[],
    reply: readonly [isValid: boolean, isReady: boolean, isNew: boolean, key: readonly number[]],
  ];
  /** Tells that a moment of the app's life has come; the server decides whether a notice or mail follows. */
  message_initiate: [kind: string, reply: null];
  /** For administrators. False: nobody has confirmed this address. */
  set_role: [argument: { readonly email: string; readonly role: Role }, reply: boolean];
  /** With this key browsers register for Web Push; null where the server is not set up for it. */
  push_key: [argument: null, reply: string | null];
  /**
   * Judges a sentence that the learner put in order. The third place of the reply says whether it is accepted,
   * the last whether it could be judged at all.
   */
  forseti_v4: [
    argument: readonly [answer: string, sentenceId: string, sentence: string, isSimplified: boolean],
    reply: readonly [answer: string, sentenceId: string, isAccepted: boolean, isJudged: boolean],
  ];
}

/** Calls functions of the server by name: `cloud.call("cancel_delete", null)`. */
export interface CloudFunctionsClient {
  /** Rejects with a `CloudError`; "unavailable" and "deadline-exceeded" mean that another try may help. */
  call<Name extends FunctionName>(name: Name, argument: Argument<Name>): Promise<Reply<Name>>;
}

/** What "kratos" is told of a device, in this order. */
export const DEVICE_FIELDS = [
  "device_id",
  "app_version",
  "app_build",
  "system_locale",
  "manufacturer",
  "model",
  "system_name",
  "node_name",
  "device_version",
  "time_zone",
] as const;

export type FunctionName = keyof CloudFunctions;
export type Argument<Name extends FunctionName> = CloudFunctions[Name][0];
export type Reply<Name extends FunctionName> = CloudFunctions[Name][1];
