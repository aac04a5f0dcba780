import { CloudError } from "../cloud/errors.ts";
import { isEditor } from "../content/codes.ts";
import { DAY } from "../content/time.ts";
import type { Database, Documents } from "./documents/index.ts";
import type { Person } from "./person.ts";

const TABLE = `
  CREATE TABLE IF NOT EXISTS shares(who TEXT PRIMARY KEY, size INTEGER NOT NULL, until INTEGER) WITHOUT ROWID`;

/** How much a person may keep here, in bytes. Who learns every day for years needs a tenth of it. */
const MOST = { guest: 10_000_000, person: 50_000_000 };
/** Pictures end here, so that there is always room for progress. */
const PART_FOR_PICTURES = 0.5;
/**
 * How much the guests of one place may add within a day, and those whose address nobody confirmed: a new one costs
 * nothing and brings a share along.
 */
const MOST_OF_GUESTS = 500_000_000;

const MOST_REMEMBERED = 10_000;

interface Share {
  readonly size: number;
  /** For the places of guests. */
  readonly until: number | null;
}

/** Counts what each person keeps here, as it comes and goes: nobody can fill the disk for all. */
export class Shares {
  readonly #documents: Documents;
  readonly #now: () => number;
  readonly #read;
  readonly #save;
  readonly #forget;
  /** Of those who write just now. */
  readonly #remembered = new Map<string, Share>();

  constructor(database: Database, documents: Documents, now: () => number) {
    this.#documents = documents;
    this.#now = now;
    database.exec(TABLE);
    database.prepare("DELETE FROM shares WHERE until <= ?").run(now());
    this.#read = database.prepare("SELECT size, until FROM shares WHERE who = ?");
    this.#save = database.prepare("INSERT OR REPLACE INTO shares VALUES (?, ?, ?)");
    this.#forget = database.prepare("DELETE FROM shares WHERE who = ?");
  }

  /** Refuses what is too much. Where guests of a place reached their end, their phones try again the next day. */
  take(person: Person, place: string, size: number, isPicture = false) {
    const { uid, guest, role } = person;
    const isNew = guest || !person.verified;
    const guests = `guests of ${place}`;
    if (size > 0 && !isEditor(role)) {
      const most = (guest ? MOST.guest : MOST.person) * (isPicture ? PART_FOR_PICTURES : 1);
      if (this.#shareOf(uid).size + size > most) {
        throw new CloudError("resource-exhausted", "This is too much here.");
      }
      if (isNew && this.#shareOf(guests).size + size > MOST_OF_GUESTS) {
        throw new CloudError("unavailable", `Guests from ${place} write too much.`);
      }
    }
    this.#add(uid, size);
    if (isNew && size > 0) this.#add(guests, size, this.#now() + DAY);
  }

  giveBack(uid: string, size: number) {
    this.#add(uid, -size);
  }

  forget(uid: string) {
    this.#remembered.delete(uid);
    this.#forget.run(uid);
  }

  #shareOf(who: string): Share {
    const share = this.#remembered.get(who) ?? (this.#read.get(who) as Share | undefined);
    return share && (share.until ?? Infinity) > this.#now() ? share : { size: 0, until: null };
  }

  #add(who: string, more: number, until: number | null = null) {
    const before = this.#shareOf(who);
    const share = { size: Math.max(0, before.size + more), until: before.until ?? until };
    if (this.#remembered.size > MOST_REMEMBERED) this.#remembered.clear();
    this.#remembered.set(who, share);
    void this.#documents.alongside(`share ${who}`, () => this.#save.run(who, share.size, share.until));
  }
}
