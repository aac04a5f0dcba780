import { randomBytes, scrypt, timingSafeEqual } from "node:crypto";
import { AccountError } from "../../cloud/accounts.ts";

const SHORTEST_PASSWORD = 8;
export const LONGEST_PASSWORD = 200;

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
export const WORK: PasswordWork = { N: 32768, r: 8, p: 3 };

function derive(password: string, salt: Buffer, { N, r, p }: PasswordWork): Promise<Buffer> {
  // Letters with accents can be typed as one sign or as two: both must open the account.
  const typed = password.normalize("NFKC");
  return new Promise((resolve, reject) =>
    scrypt(typed, salt, 32, { N, r, p, maxmem: 256 * N * r }, (error, key) =>
      error ? reject(error) : resolve(key),
    ),
  );
}

export async function hashPassword(password: string, work: PasswordWork): Promise<string> {
  const salt = randomBytes(16);
  const key = await derive(password, salt, work);
  return [work.N, work.r, work.p, salt.toString("base64"), key.toString("base64")].join("$");
}

/** Without a hash it works as long and answers no: the time must not tell whether an account exists. */
export async function isPassword(password: string, hash: string | null, usual: PasswordWork) {
  const [N, r, p, salt, key] = (hash ?? [usual.N, usual.r, usual.p, "", ""].join("$")).split("$");
  const work = { N: Number(N), r: Number(r), p: Number(p) };
  const derived = await derive(password, Buffer.from(salt!, "base64"), work);
  const expected = Buffer.from(key!, "base64");
  return expected.length === derived.length && timingSafeEqual(expected, derived);
}
