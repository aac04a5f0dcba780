import { AccountError } from "../../cloud/account.ts";
import { isCloudError } from "../../cloud/errors.ts";
import { HOUR, MINUTE } from "../../rules/time.ts";
import { aDay, Buckets, type Limit } from "./buckets.ts";
import { Gate } from "./gate.ts";

/** How often something may be tried. */
const LIMITS = {
  /** Passwords for one address from one network, or from a device that knows the person. */
  signIn: { most: 10, within: 15 * MINUTE },
  /** For one address from everywhere: slows a guessing crowd. Devices that know the person don't mind. */
  signInAnywhere: { most: 100, within: HOUR },
  /** The first ones for each account: they are free of what somebody else at the same network has tried. */
  first: aDay(3),
  /** All others from one network, whatever the address; a school shares one. */
  network: { most: 300, within: HOUR },
  /** Mails to one mailbox that anybody can cause. */
  mail: { most: 6, within: HOUR },
  mailAnywhere: { most: 30, within: HOUR },
  /** Each takes less than a kilobyte. Beyond that they wait for a second. */
  newAccount: aDay(100_000),
} satisfies Record<string, Limit>;

export type Try = readonly [kind: keyof typeof LIMITS, who: string];

/** For what fails since too many wait. */
export function tooMany(error: unknown): never {
  throw isCloudError(error, "unavailable") ? new AccountError("too-many-requests") : error;
}

/** In ten minutes anybody can type in a million addresses that no account has. */
const MOST_MADE_UP = 10_000;

const keyOf = ([kind, who]: Try) => `${kind} ${who}`;

export class Attempts {
  readonly #buckets: Buckets;
  readonly #madeUp: Buckets;
  readonly #gate = new Gate(1, "last");

  constructor(now: () => number) {
    this.#buckets = new Buckets(now);
    this.#madeUp = new Buckets(now, MOST_MADE_UP);
  }

  /** Counts one more for each of these. False: one is at its end, and none counts. */
  may = (...tries: readonly Try[]) =>
    this.#buckets.take(...tries.map((one) => [keyOf(one), LIMITS[one[0]]] as const));

  /** For mails that nobody gets. The answer is that of `may`, or it would tell who has an account. */
  mayInVain = (mailbox: string) => this.#madeUp.take([mailbox, LIMITS.mail]);

  count(...tries: readonly Try[]) {
    if (!this.may(...tries)) throw new AccountError("too-many-requests");
  }

  /** Waits until there is one more. Others notice little of somebody who wants thousands. */
  wait(one: Try): Promise<void> {
    const { most, within } = LIMITS[one[0]];
    const oneMore = async () => {
      while (!this.may(one)) await new Promise((resolve) => setTimeout(resolve, within / most));
    };
    return this.#gate.pass(keyOf(one), oneMore).catch(tooMany);
  }

  /** It was no guess after all. */
  takeBack(...tries: readonly Try[]) {
    for (const one of tries) this.#buckets.giveBack(keyOf(one));
  }
}
