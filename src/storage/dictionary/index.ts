import { remote, serve } from "../remote.ts";
import type { DictionaryShelf } from "./dictionaryShelf.ts";

/** The dictionary on this phone, searched by a thread of its own so that typing stays smooth. */
export type DictionaryOnPhone = Pick<DictionaryShelf, keyof DictionaryShelf> & { close(): void };

export function openDictionary(): DictionaryOnPhone {
  const worker = new Worker(new URL("./dictionary.worker.ts", import.meta.url), { type: "module" });
  const { port1, port2 } = new MessageChannel();
  // Questions wait in the channel until the worker's code is there.
  worker.addEventListener("message", () => worker.postMessage(port2, [port2]), { once: true });
  // Without the worker every question gets an error instead of none.
  worker.addEventListener("error", () => serve(port2, {}), { once: true });
  const shelf = remote<DictionaryShelf>(port1);
  return {
    prepare: () => shelf.prepare(),
    share: () => shelf.share(),
    search: (text, showSensitive) => shelf.search(text, showSensitive),
    wordsIn: (sentence) => shelf.wordsIn(sentence),
    inSimplified: (written) => shelf.inSimplified(written),
    details: (word) => shelf.details(word),
    briefDetails: (words) => shelf.briefDetails(words),
    entries: (words) => shelf.entries(words),
    levels: () => shelf.levels(),
    traditionalForms: () => shelf.traditionalForms(),
    close: () => worker.terminate(),
  };
}

export { StrokeFiles } from "./strokeFiles.ts";
