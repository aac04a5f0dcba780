import { DAY, HOUR } from "../../rules/time.ts";
import { aDay, Buckets, type Limit } from "./buckets.ts";
import type { Payer } from "./payer.ts";

/** How much of a kind of cost one person may cause, all of a crowd together, and all of a network. */
interface Cost {
  readonly person?: Limit;
  readonly crowd?: Limit;
  readonly network?: Limit;
  /** Of a crowd, to one other person. */
  readonly toOne?: Limit;
  /** Of all together, to one other person. */
  readonly toOneOfAll?: Limit;
  /** Of what is left to the crowd one person takes no more than this part: those who want little find it. */
  readonly partOfRest?: number;
  /** It also counts as what these accounts take of the disk. */
  readonly ofDisk?: keyof typeof OF_DISK;
}

/**
 * Whoever has many networks makes accounts in each, and can wait until they are old. All together take no more than a part
 * of the disk that is free, and one crowd no more than a part of what is left of that: however many attack, a school
 * finds room. Old accounts are less often made for it.
 */
const OF_DISK = {
  new: { part: 0.25, partOfRest: 0.1 },
  old: { part: 0.5, partOfRest: 0.25 },
};
const DISK_WITHIN = 10 * DAY;

/**
 * What costs one person nothing and others their peace or their room, and how much of it people may cause (rate limits,
 * quotas): `ledger.pay("notices", payer)`. It comes back by the second. Time, memory and connections aren't taken away
 * from anybody, and have files of their own.
 */
const COSTS = {
  /** Bytes that are written here. A new account costs nothing, or a mail, and brings a share along. */
  bytesOfNewcomers: { crowd: aDay(500_000_000), partOfRest: 0.02, ofDisk: "new" },
  bytesOfNewPeople: { crowd: aDay(5_000_000_000), partOfRest: 0.02, ofDisk: "new" },
  bytes: { crowd: aDay(5_000_000_000), partOfRest: 0.02, ofDisk: "old" },
  /** Lines in the logs, in bytes. */
  log: { network: aDay(2_500_000) },
  /**
   * Searches for people. Who looks for a friend needs few, and guests, who can't follow anybody yet, hardly any. Nobody
   * reads through all people by one name after the other.
   */
  searches: { person: aDay(300), crowd: aDay(3000) },
  searchesOfGuests: { person: aDay(5), crowd: aDay(50) },
  /** Changes to what others have: their followers, the texts that are shared with them. Their phones load them anew. */
  changes: {
    person: { most: 500, within: HOUR },
    crowd: { most: 5000, within: HOUR },
    toOne: { most: 500, within: HOUR },
  },
  /** Notices of what strangers do. */
  notices: { person: aDay(10), crowd: aDay(500), toOne: aDay(20), toOneOfAll: aDay(50) },
  /** Those of people whom one follows: more than friends have to tell. */
  noticesOfFriends: { toOne: aDay(50) },
  /** Each time the profile is taken from thousands of followers, and comes back with the next sign-in. */
  deletions: { person: aDay(10) },
  /** Joining a family: whoever looks after it hears of each. */
  families: { person: aDay(20), crowd: aDay(1000) },
  /** Adding somebody to one, who hears of it, and of being taken out. */
  additions: { toOne: aDay(10) },
  /** Messages to support, which loads all of them. */
  messages: { person: aDay(1000), crowd: aDay(10_000) },
  /** Those for which the phones of support ring. The rest waits in the inbox. */
  questions: { person: aDay(50), crowd: aDay(500) },
  /** Sentences that the language model judges, which costs time or money. Practising all day takes a hundred. */
  judgements: { person: aDay(200), crowd: aDay(5000) },
  /** To all mailboxes: a large school on its first day. */
  mails: { network: { most: 2000, within: HOUR } },
} satisfies Record<string, Cost>;

export type CostName = keyof typeof COSTS;

/**
 * The rate limits of a day, in one account of all that people cause others: the person pays, the crowd, and the
 * network.
 */
export class Ledger {
  readonly #buckets: Buckets;
  readonly #freeDisk: () => number;

  /** `freeDisk`: in bytes. */
  constructor(now: () => number, freeDisk = () => 1e12) {
    this.#buckets = new Buckets(now);
    this.#freeDisk = freeDisk;
  }

  /** False: one of them has had too much, and nothing is counted. `to`: who has the trouble. */
  pay(name: CostName, payer: Payer, size = 1, to?: string): boolean {
    const { person, crowd, network, toOne, toOneOfAll, partOfRest, ofDisk }: Cost = COSTS[name];
    const shared = `${name} of ${payer.crowd}`;
    const disk = ofDisk ? this.#ofDisk(ofDisk, payer) : [];
    const rest = () =>
      Math.min(...[[shared, crowd!] as const, ...disk].map((one) => this.#buckets.left(...one)));
    const limits = [
      [`${name} of ${payer.uid}`, partOfRest === undefined ? person : aDay(rest() * partOfRest)],
      [shared, crowd],
      ...disk,
      [`${name} at ${payer.network}`, network],
      [`${shared} to ${to}`, toOne],
      [`${name} to ${to}`, toOneOfAll],
    ] as const;
    return this.#buckets.take(
      ...limits.flatMap(([who, limit]) => (limit ? [[who, limit, size] as const] : [])),
    );
  }

  /** What is taken already is no longer free, and counts all the same. */
  #ofDisk(age: keyof typeof OF_DISK, { crowd }: Payer): readonly (readonly [who: string, limit: Limit])[] {
    const { part, partOfRest } = OF_DISK[age];
    const [name, within] = [`disk of all ${age}`, DISK_WITHIN];
    const taken = -this.#buckets.left(name, { most: 0, within });
    const all = { most: (this.#freeDisk() + taken) * part, within };
    const share = { most: this.#buckets.left(name, all) * partOfRest, within };
    return [
      [name, all],
      [`disk of ${age} ${crowd}`, share],
    ];
  }
}
