import { randomBytes, scrypt, timingSafeEqual } from "node:crypto";
import { AccountError, LONGEST_PASSWORD, SHORTEST_PASSWORD } from "../../cloud/account.ts";
import { Gate, type Payer, tooMany } from "../limits/index.ts";

export function checkStrength(password: string, email: string) {
  const weak = password.length < SHORTEST_PASSWORD || password.toLowerCase() === email;
  if (weak || password.length > LONGEST_PASSWORD) throw new AccountError("weak-password");
}

/** What one guess costs. It is stored with each hash, so it can grow later. */
export interface PasswordWork {
  readonly N: number;
  readonly r: number;
  readonly p: number;
}
/** About a quarter of a second. */
const WORK: PasswordWork = { N: 32768, r: 8, p: 3 };

/**
 * So many are worked out at a time: more would take the threads that read files for everybody. Each takes 32 MB. One
 * network has one, so that the other is left for people elsewhere.
 */
const HASHES_AT_ONCE = 2;
const HASHES_OF_A_NETWORK = 1;

/** Who asks. Whoever is `known` there need not wait for those who guess at the same network. */
interface Asking {
  readonly network: string;
  readonly known?: Payer;
}

/** Hashes passwords, and compares them. When many come from one network, these wait for each other. */
export class Passwords {
  readonly #work: PasswordWork;
  readonly #strangers = new Gate(HASHES_OF_A_NETWORK, "last");
  /** Somebody with many accounts and their passwords would otherwise keep all the others out. */
  readonly #people = new Gate(HASHES_OF_A_NETWORK, "rested");
  readonly #all = new Gate(HASHES_AT_ONCE, "last");

  constructor(work: PasswordWork = WORK) {
    this.#work = work;
  }

  async hash(password: string, from: Asking): Promise<string> {
    const salt = randomBytes(16);
    const { N, r, p } = this.#work;
    const key = await this.#derive(password, salt, this.#work, from);
    return [N, r, p, salt.toString("base64"), key.toString("base64")].join("$");
  }

  /** Without a hash it works as long and answers no: the time must not tell whether an account exists. */
  async isRight(password: string, hash: string | null, from: Asking): Promise<boolean> {
    const usual = this.#work;
    const [N, r, p, salt, key] = (hash ?? [usual.N, usual.r, usual.p, "", ""].join("$")).split("$");
    const work = { N: Number(N), r: Number(r), p: Number(p) };
    const derived = await this.#derive(password, Buffer.from(salt!, "base64"), work, from);
    const expected = Buffer.from(key!, "base64");
    return expected.length === derived.length && timingSafeEqual(expected, derived);
  }

  #derive(password: string, salt: Buffer, work: PasswordWork, { network, known }: Asking): Promise<Buffer> {
    const turn = () => this.#all.pass("", () => derive(password, salt, work));
    const gate = known === undefined ? this.#strangers : this.#people;
    return gate.pass(network, turn, known && [known.crowd, known.uid ?? ""]).catch(tooMany);
  }
}

function derive(password: string, salt: Buffer, { N, r, p }: PasswordWork): Promise<Buffer> {
  // Letters with accents can be typed as one sign or as two: both must open the account.
  const typed = password.normalize("NFKC");
  return new Promise((resolve, reject) =>
    scrypt(typed, salt, 32, { N, r, p, maxmem: 256 * N * r }, (error, key) =>
      error ? reject(error) : resolve(key),
    ),
  );
}
