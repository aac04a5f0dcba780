/** Who pays for work: a person, and the place where it began. Whoever has no account is known by the place alone. */
export interface Payer {
  readonly place: string;
  readonly uid: string | null;
}

/** One visit of its line is worth so many milliseconds of work. */
const VISIT = 1;

/** Takes turns, and waits longer after more work. */
interface Line {
  /** Work done beyond what its visits are worth, in milliseconds. */
  debt: number;
}

interface PersonLine<Item> extends Line {
  readonly items: Item[];
}

interface PlaceLine<Item> extends Line {
  readonly people: Map<string | null, PersonLine<Item>>;
}

/** The first line that owes nothing and has something. All others before it pay a bit, and go to the end. */
function takeTurn<Name, Some extends Line>(ring: Map<Name, Some>, isEmpty: (line: Some) => boolean) {
  for (const [name, line] of ring) {
    const owes = line.debt > 0 && ring.size > 1;
    ring.delete(name);
    if (!owes && isEmpty(line)) continue;
    ring.set(name, line);
    if (owes) line.debt -= VISIT;
    else {
      line.debt = -VISIT;
      return line;
    }
  }
  return undefined;
}

const hasNothing = ({ items }: PersonLine<unknown>) => items.length === 0;
const hasNobody = ({ people }: PlaceLine<unknown>) => people.size === 0;

/**
 * What waits, in a line for each person. Places take turns, and so do the people of a place: a flood waits behind
 * itself, and a thousand guests made by one machine count as one neighbour for everybody else.
 */
export class Lines<Item> {
  readonly #places = new Map<string, PlaceLine<Item>>();
  #size = 0;

  get size() {
    return this.#size;
  }

  add({ place, uid }: Payer, item: Item) {
    let here = this.#places.get(place);
    if (!here) this.#places.set(place, (here = { debt: 0, people: new Map() }));
    const line = here.people.get(uid);
    if (line) line.items.push(item);
    else here.people.set(uid, { debt: 0, items: [item] });
    this.#size++;
  }

  /** Whose turn it is. `pay` is told how many milliseconds it took. */
  next(): { readonly item: Item; readonly pay: (time: number) => void } | undefined {
    while (this.#size > 0) {
      const place = takeTurn(this.#places, hasNobody);
      const line = place && takeTurn(place.people, hasNothing);
      if (!line) continue;
      this.#size--;
      const pay = (time: number) => {
        place.debt += time;
        line.debt += time;
      };
      return { item: line.items.shift()!, pay };
    }
    return undefined;
  }
}
