import { CloudError } from "../../cloud/errors.ts";
import type { Person } from "../accounts/index.ts";
import type { Database } from "./database.ts";
import type { Documents } from "./documents.ts";

const DAY = 86_400_000;
const TABLE = `
  CREATE TABLE IF NOT EXISTS shares(who TEXT PRIMARY KEY, size INTEGER NOT NULL, until INTEGER) WITHOUT ROWID`;

/** How much a person may keep here, in bytes. Who learns every day for years needs a tenth of it. */
const MOST = { guest: 20_000_000, person: 200_000_000 };
/** Pictures end here, so that there is always room for progress. */
const PART_FOR_PICTURES = 0.5;
/** How much the guests of one place may add within a day: a new guest costs nothing and brings a share along. */
const MOST_OF_GUESTS = 500_000_000;

/** Counts what each person keeps here, as it comes and goes: nobody can fill the disk for all. */
export class Shares {
  readonly #documents: Documents;
  readonly #now: () => number;
  readonly #read;
  readonly #save;
  readonly #forget;
  /** What isn't saved yet. */
  readonly #added = new Map<string, number>();

  constructor(database: Database, documents: Documents, now: () => number) {
    this.#documents = documents;
    this.#now = now;
    database.exec(TABLE);
    database.prepare("DELETE FROM shares WHERE until <= ?").run(now());
    this.#read = database.prepare("SELECT size FROM shares WHERE who = ? AND (until IS NULL OR until > ?)");
    this.#save = database.prepare(
      `INSERT INTO shares VALUES (?1, max(0, ?2), ?3) ON CONFLICT(who) DO UPDATE SET
         size = max(0, iif(until <= ?4, 0, size) + ?2), until = iif(until <= ?4, ?3, until)`,
    );
    this.#forget = database.prepare("DELETE FROM shares WHERE who = ?");
  }

  /** Refuses what is too much. Where guests of a place reached their end, their phones try again the next day. */
  take(person: Person, place: string, size: number, isPicture = false) {
    const { uid, guest, role } = person;
    const guests = `guests of ${place}`;
    if (size > 0 && role !== "admin" && role !== "editor") {
      const most = (guest ? MOST.guest : MOST.person) * (isPicture ? PART_FOR_PICTURES : 1);
      if (this.#sizeOf(uid) + size > most)
        throw new CloudError("resource-exhausted", "This is too much here.");
      if (guest && this.#sizeOf(guests) + size > MOST_OF_GUESTS) {
        throw new CloudError("unavailable", `Guests from ${place} write too much.`);
      }
    }
    this.#add(uid, size, null);
    if (guest && size > 0) this.#add(guests, size, this.#now() + DAY);
  }

  giveBack(uid: string, size: number) {
    this.#add(uid, -size, null);
  }

  forget(uid: string) {
    this.#forget.run(uid);
  }

  #sizeOf(who: string): number {
    return Number(this.#read.get(who, this.#now())?.size ?? 0) + (this.#added.get(who) ?? 0);
  }

  #add(who: string, size: number, until: number | null) {
    this.#added.set(who, (this.#added.get(who) ?? 0) + size);
    void this.#documents.alongside(`share ${who}`, () => {
      this.#save.run(who, this.#added.get(who) ?? 0, until, this.#now());
      this.#added.delete(who);
    });
  }
}
