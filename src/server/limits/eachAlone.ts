import { takingPauses } from "./turns.ts";

/**
 * Work for many people, one after the other, with pauses for everybody else. What fails for one fails alone: it is thrown
 * when all others have had their turn. `documents.readFields` keeps it quick: the rest of a stranger's document may be
 * long.
 */
export async function eachAlone<Item>(items: Iterable<Item>, work: (item: Item) => unknown): Promise<void> {
  const pause = takingPauses();
  const failures: unknown[] = [];
  for (const item of items) {
    await pause();
    try {
      await work(item);
    } catch (error) {
      failures.push(error);
    }
  }
  if (failures.length > 0) throw failures[0];
}
