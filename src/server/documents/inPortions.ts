import { takingPauses } from "../limits/index.ts";

/** Anybody can leave thousands of documents, and all others go on meanwhile. */
const AT_ONCE = 50;

/** Writes about many documents. Each of them may be as long as a book: others also have their turn inside of a portion. */
export async function inPortions(paths: readonly string[], write: (path: string) => Promise<void>) {
  const pause = takingPauses();
  for (let next = 0; next < paths.length; next += AT_ONCE) {
    const writes: Promise<void>[] = [];
    for (const path of paths.slice(next, next + AT_ONCE)) {
      const one = write(path);
      // A full disk is heard of below.
      one.catch(() => {});
      writes.push(one);
      await pause();
    }
    await Promise.all(writes);
  }
}
