import type { Payer } from "./payer.ts";

/** One visit of its line is worth so many milliseconds of work. */
const VISIT = 1;

/** Those of all places, of a place or of a crowd, or at the end the things that wait for one person. */
class Line<Item> {
  /** Work done beyond what its visits are worth, in milliseconds. */
  debt = 0;
  /** How many things wait in it. */
  size = 0;
  readonly parts = new Map<string | null, Line<Item>>();
  readonly items: Item[] = [];

  part(name: string | null): Line<Item> {
    let part = this.parts.get(name);
    if (!part) this.parts.set(name, (part = new Line()));
    return part;
  }

  /** The first part that owes nothing and has something. All others before it pay a bit, and go to the end. */
  next(): Line<Item> | undefined {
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

  get longest(): Line<Item> {
    return [...this.parts.values()].reduce((one, other) => (other.size > one.size ? other : one));
  }
}

/**
 * What waits, in a line for each person (fair queuing). Places take turns, so do the crowds of a place, and the people of
 * a crowd: a flood waits behind itself, and a thousand guests made by one machine count as one neighbour for everybody
 * else.
 */
export class Lines<Item> {
  readonly #places = new Line<Item>();

  get size() {
    return this.#places.size;
  }

  add({ place, crowd, uid }: Payer, item: Item) {
    let line = this.#places;
    line.size++;
    for (const name of [place, crowd, uid]) {
      line = line.part(name);
      line.size++;
    }
    line.items.push(item);
  }

  /** Whose turn it is. `pay` is told how many milliseconds it took. */
  next(): { readonly item: Item; readonly pay: (time: number) => void } | undefined {
    while (this.size > 0) {
      const place = this.#places.next();
      const crowd = place?.next();
      const person = crowd?.next();
      if (!person) continue;
      const lines = [place!, crowd!, person];
      for (const line of [this.#places, ...lines]) line.size--;
      const pay = (time: number) => {
        for (const line of lines) line.debt += time;
      };
      return { item: person.items.shift()!, pay };
    }
    return undefined;
  }

  /** Where too much waits: takes out what came last to the longest line. */
  dropLast(): Item {
    const place = this.#places.longest;
    const crowd = place.longest;
    const person = crowd.longest;
    for (const line of [this.#places, place, crowd, person]) line.size--;
    return person.items.pop()!;
  }
}
