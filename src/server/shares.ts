import { CloudError } from "../cloud/errors.ts";
import { isEditor } from "../rules/records/codes.ts";
import { aDay, Buckets } from "./buckets.ts";
import type { Documents } from "./documents/index.ts";
import { crowdOf, isNewcomer, type Person } from "./person.ts";

/** How much a person may keep here, in bytes. Who learns every day for years needs a tenth of it. */
const MOST = { guest: 10_000_000, person: 50_000_000 };
/** Pictures end here, so that there is always room for progress. */
const PART_FOR_PICTURES = 0.5;
/**
 * How much all may add together who share a place and the day of their accounts. A new one costs nothing, or a mail,
 * and brings a share along.
 */
const MOST_OF_CROWD = { newcomers: aDay(500_000_000), people: aDay(5_000_000_000) };
/** Of what is left of it nobody takes more than this part: many who take much leave enough for those who write words. */
const PART_OF_THE_REST = 0.02;

/** Sees to it that nobody can fill the disk for all. */
export class Shares {
  readonly #documents: Pick<Documents, "sizeOf">;
  readonly #crowds: Buckets;

  constructor(documents: Pick<Documents, "sizeOf">, now: () => number) {
    this.#documents = documents;
    this.#crowds = new Buckets(now);
  }

  /** Refuses what is too much. Where many new accounts of a place write much, their phones try again later. */
  admit(person: Person, place: string, size: number, isPicture = false) {
    const { uid, guest, role } = person;
    if (size <= 0 || isEditor(role)) return;
    const most = (guest ? MOST.guest : MOST.person) * (isPicture ? PART_FOR_PICTURES : 1);
    if (this.#documents.sizeOf(uid) + size > most) {
      throw new CloudError("resource-exhausted", "This is too much here.");
    }
    const crowd = crowdOf(person, place);
    const ofCrowd = MOST_OF_CROWD[isNewcomer(person) ? "newcomers" : "people"];
    const own = aDay(this.#crowds.left(crowd, ofCrowd) * PART_OF_THE_REST);
    if (!this.#crowds.take([crowd, ofCrowd, size], [uid, own, size])) {
      throw new CloudError("unavailable", `The ${crowd} write too much.`);
    }
  }
}
