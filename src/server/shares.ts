import { CloudError } from "../cloud/errors.ts";
import { isEditor } from "../content/codes.ts";
import { DAY } from "../content/time.ts";
import type { Documents } from "./documents/index.ts";
import type { Person } from "./person.ts";

/** How much a person may keep here, in bytes. Who learns every day for years needs a tenth of it. */
const MOST = { guest: 10_000_000, person: 50_000_000 };
/** Pictures end here, so that there is always room for progress. */
const PART_FOR_PICTURES = 0.5;
/**
 * How much the guests of one place may add within a day, and those whose address nobody confirmed: a new one costs
 * nothing and brings a share along.
 */
const MOST_OF_GUESTS = 500_000_000;

/** Sees to it that nobody can fill the disk for all. */
export class Shares {
  readonly #documents: Pick<Documents, "sizeOf">;
  readonly #now: () => number;
  /** What guests have brought from each place since its day began. */
  readonly #guests = new Map<string, { size: number; readonly until: number }>();

  constructor(documents: Pick<Documents, "sizeOf">, now: () => number) {
    this.#documents = documents;
    this.#now = now;
  }

  /** Refuses what is too much. Where guests of a place reached their end, their phones try again the next day. */
  admit(person: Person, place: string, size: number, isPicture = false) {
    const { uid, guest, role } = person;
    if (size <= 0 || isEditor(role)) return;
    const most = (guest ? MOST.guest : MOST.person) * (isPicture ? PART_FOR_PICTURES : 1);
    if (this.#documents.sizeOf(uid) + size > most) {
      throw new CloudError("resource-exhausted", "This is too much here.");
    }
    if (guest || !person.verified) this.#countGuests(place, size);
  }

  #countGuests(place: string, size: number) {
    const now = this.#now();
    for (const [other, { until }] of this.#guests) if (until <= now) this.#guests.delete(other);
    const here = this.#guests.get(place) ?? { size: 0, until: now + DAY };
    if (here.size + size > MOST_OF_GUESTS) {
      throw new CloudError("unavailable", `Guests from ${place} write too much.`);
    }
    here.size += size;
    this.#guests.set(place, here);
  }
}
