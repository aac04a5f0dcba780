/** Chance is handed in as a function that gives 0 to below 1, so that tests and simulations can repeat it. */
export type Chance = () => number;

export const pick = <T>(from: readonly T[], chance: Chance): T | undefined =>
  from[Math.floor(chance() * from.length)];

export function shuffled<T>(from: Iterable<T>, chance: Chance): T[] {
  const items = [...from];
  for (let last = items.length - 1; last > 0; last--) {
    const other = Math.floor(chance() * (last + 1));
    [items[last], items[other]] = [items[other] as T, items[last] as T];
  }
  return items;
}
