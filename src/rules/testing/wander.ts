import type { Chance } from "../chance.ts";

/** What somebody could do now, by name; false where the screen doesn't offer it. */
export type Ways = Readonly<Record<string, (() => unknown) | false>>;

/**
 * Goes so many ways at random, or until none is left; resolves to how many. Where a check fails, the error tells how
 * somebody got there.
 */
export async function wander(
  count: number,
  chance: Chance,
  { ways, check }: { ways: () => Ways; check: () => void | Promise<void> },
): Promise<number> {
  const gone: string[] = [];
  try {
    while (gone.length < count) {
      const open = Object.entries(ways()).flatMap(([name, go]) => (go ? [[name, go] as const] : []));
      if (open.length === 0) break;
      const [name, go] = open[Math.floor(chance() * open.length)]!;
      gone.push(name);
      await go();
      await check();
    }
    return gone.length;
  } catch (error) {
    throw new Error(`After ${gone.join(", ")}: ${String(error)}`, { cause: error });
  }
}
