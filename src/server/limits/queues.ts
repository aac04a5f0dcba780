import type { Payer } from "./payer.ts";

/** One visit of its queue is worth so many milliseconds of work. */
const VISIT = 1;

/** Those of all networks, of a network or of a crowd, or at the end the things that wait for one person. */
class Queue<Item> {
  /** Work done beyond what its visits are worth, in milliseconds. */
  debt = 0;
  /** How many things wait in it. */
  size = 0;
  readonly parts = new Map<string | null, Queue<Item>>();
  readonly items: Item[] = [];

  part(name: string | null): Queue<Item> {
    let part = this.parts.get(name);
    if (!part) this.parts.set(name, (part = new Queue()));
    return part;
  }

  /** The first part that owes nothing and has something. All others before it pay a bit, and go to the end. */
  next(): Queue<Item> | undefined {
    for (const [name, part] of this.parts) {
      const owes = part.debt > 0 && this.parts.size > 1;
      this.parts.delete(name);
      if (!owes && part.size === 0) continue;
      this.parts.set(name, part);
      if (owes) part.debt -= VISIT;
      else {
        part.debt = -VISIT;
        return part;
      }
    }
    return undefined;
  }

  get longest(): Queue<Item> {
    return [...this.parts.values()].reduce((one, other) => (other.size > one.size ? other : one));
  }
}

/**
 * Fair queuing: what waits stands in a queue for each person. Networks take turns, so do the crowds of a network, and
 * the people of a crowd: a flood waits behind itself, and a thousand guests made by one machine count as one neighbour
 * for everybody else.
 */
export class Queues<Item> {
  readonly #networks = new Queue<Item>();

  get size() {
    return this.#networks.size;
  }

  add({ network, crowd, uid }: Payer, item: Item) {
    let queue = this.#networks;
    queue.size++;
    for (const name of [network, crowd, uid]) {
      queue = queue.part(name);
      queue.size++;
    }
    queue.items.push(item);
  }

  /** Whose turn it is. `pay` is told how many milliseconds it took. */
  next(): { readonly item: Item; readonly pay: (time: number) => void } | undefined {
    while (this.size > 0) {
      const network = this.#networks.next();
      const crowd = network?.next();
      const person = crowd?.next();
      if (!person) continue;
      const queues = [network!, crowd!, person];
      for (const queue of [this.#networks, ...queues]) queue.size--;
      const pay = (time: number) => {
        for (const queue of queues) queue.debt += time;
      };
      return { item: person.items.shift()!, pay };
    }
    return undefined;
  }

  /** Where too much waits: takes out what came last to the longest queue. */
  dropLast(): Item {
    const network = this.#networks.longest;
    const crowd = network.longest;
    const person = crowd.longest;
    for (const queue of [this.#networks, network, crowd, person]) queue.size--;
    return person.items.pop()!;
  }
}
