import { AsyncLocalStorage } from "node:async_hooks";
import type { Person } from "../person.ts";

/**
 * Who causes something, and pays for it: first the person, then the crowd, then the network. Anybody can make any number of
 * accounts. So those made on the same day and used at the same network are a crowd, and share what all of them may do: an
 * attacker uses up what those accounts may, and nothing of the people who were there before.
 */
export interface Payer {
  /** A home, a school. */
  readonly network: string;
  readonly crowd: string;
  /** null: nobody has signed in. */
  readonly uid: string | null;
  /** What is done for them, by a name of our own lists: a function, a reaction, an address. */
  readonly task?: string;
}

/** Nothing shows yet that this is somebody else than the last one. */
export const isNewcomer = ({ guest, verified }: Pick<Person, "guest" | "verified">) => guest || !verified;

export function payerOf(person: Person | null, network: string): Payer {
  if (!person) return { network, crowd: `strangers at ${network}`, uid: null };
  const who = isNewcomer(person) ? "newcomers" : "people";
  return { network, crowd: `${who} of day ${person.since} at ${network}`, uid: person.uid };
}

/** What follows from nobody: the server's own work. */
export const SERVER: Payer = { network: "", crowd: "", uid: null };

/** Goes along with all that follows from a frame or a request, however many steps later. */
const paying = new AsyncLocalStorage<Payer>();

export const paidBy = <Result>(payer: Payer, work: () => Result): Result => paying.run(payer, work);
export const whoPays = (): Payer => paying.getStore() ?? SERVER;
export const isServer = ({ network }: Payer) => network === SERVER.network;
