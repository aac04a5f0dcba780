import { AccountError } from "../../cloud/accounts.ts";
import { HOUR, MINUTE } from "../../content/time.ts";
import { aDay, Buckets, type Limit } from "../buckets.ts";

/** How often something may be tried. */
const LIMITS = {
  /** Passwords for one address from one place, or from a device that knows the person. */
  signIn: { most: 10, within: 15 * MINUTE },
  /** For one address from everywhere: slows a guessing crowd. Devices that know the person don't mind. */
  signInAnywhere: { most: 100, within: HOUR },
  /** The first ones for each account: they are free of what somebody else at the same place has tried. */
  first: aDay(3),
  /** All others from one place, whatever the address; a school shares one. */
  place: { most: 300, within: HOUR },
  /** Mails to one mailbox that anybody can cause. */
  mail: { most: 6, within: HOUR },
  mailAnywhere: { most: 30, within: HOUR },
  /** From one place to all mailboxes: a large school on its first day. */
  mailOfPlace: { most: 2000, within: HOUR },
  /** Each takes less than a kilobyte. A machine that makes a thousand in a second keeps nobody away before two minutes. */
  newAccount: { most: 100_000, within: HOUR },
} satisfies Record<string, Limit>;

export type Try = readonly [kind: keyof typeof LIMITS, who: string];

const keyOf = ([kind, who]: Try) => `${kind} ${who}`;

export class Attempts {
  readonly #buckets: Buckets;

  constructor(now: () => number) {
    this.#buckets = new Buckets(now);
  }

  /** Counts one more for each of these. False: one is at its end, and none counts. */
  may = (...tries: readonly Try[]) =>
    this.#buckets.take(...tries.map((one) => [keyOf(one), LIMITS[one[0]]] as const));

  count(...tries: readonly Try[]) {
    if (!this.may(...tries)) throw new AccountError("too-many-requests");
  }

  /** It was no guess after all. */
  takeBack(...tries: readonly Try[]) {
    for (const one of tries) this.#buckets.giveBack(keyOf(one));
  }
}
