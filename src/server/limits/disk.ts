import { statfsSync } from "node:fs";
import { statfs } from "node:fs/promises";
import { CloudError } from "../../cloud/errors.ts";
import { isEditor } from "../../rules/records/codes.ts";
import { DAY, MINUTE } from "../../rules/time.ts";
import type { Person } from "../person.ts";
import type { Ledger } from "./ledger.ts";
import { isNewcomer, type Payer } from "./payer.ts";

/** How much a person may keep here, in bytes (a quota). Who learns every day for years needs a tenth of it. */
const LARGEST_ACCOUNT = { guest: 10_000_000, person: 50_000_000 };
/** Pictures end here, so that there is always room for progress. */
const PART_FOR_PICTURES = 0.5;

/** The last of the disk is for what people learn: pictures are refused. */
export const KEPT_FOR_PROGRESS = 1e9;

/** So many days an account is new. */
const NEW = 10;

/** The disk quotas: nobody can fill it for all. */
export class Disk {
  readonly #sizeOf: (uid: string) => number;
  readonly #ledger: Ledger;
  readonly #now: () => number;

  /** `sizeOf`: how much is kept of a person. */
  constructor(ledger: Ledger, sizeOf: (uid: string) => number, now: () => number) {
    this.#ledger = ledger;
    this.#sizeOf = sizeOf;
    this.#now = now;
  }

  /** Refuses for good what is too much for one person. */
  admit(person: Person, payer: Payer, size: number, isPicture = false) {
    const { uid, guest, role } = person;
    if (size <= 0 || isEditor(role)) return;
    const most =
      (guest ? LARGEST_ACCOUNT.guest : LARGEST_ACCOUNT.person) * (isPicture ? PART_FOR_PICTURES : 1);
    if (this.#sizeOf(uid) + size > most) throw new CloudError("resource-exhausted", "This is too much here.");
    if (!this.pay(person, payer, size))
      throw new CloudError("unavailable", `The ${payer.crowd} write too much.`);
  }

  /**
   * For what is written in any case, such as answers. False: many new accounts of a network write much, and their phones
   * try again later.
   */
  pay(person: Person, payer: Payer, size: number): boolean {
    const isNew = person.since > this.#now() / DAY - NEW;
    const name = isNewcomer(person) ? "bytesOfNewcomers" : isNew ? "bytesOfNewPeople" : "bytes";
    return isEditor(person.role) || this.#ledger.pay(name, payer, size);
  }
}

/** For what is asked at each write: looks once in a while. */
export function watchFreeSpace(folder: string, now: () => number): () => number {
  let free = 0;
  let looked = -Infinity;
  return () => {
    if (Math.abs(now() - looked) > MINUTE) {
      const { bavail, bsize } = statfsSync(folder);
      free = bavail * bsize;
      looked = now();
    }
    return free;
  };
}

export async function freeSpace(folder: string): Promise<number> {
  const { bavail, bsize } = await statfs(folder);
  return bavail * bsize;
}
