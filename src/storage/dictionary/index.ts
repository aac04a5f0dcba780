import { remote, serve } from "../remote.ts";
import type { DictionaryShelf } from "./dictionaryShelf.ts";

/** The dictionary on this phone, searched by a thread of its own so that typing stays smooth. */
export type DictionaryOnPhone = Pick<DictionaryShelf, keyof DictionaryShelf> & { close(): void };

let openedAhead: DictionaryOnPhone | undefined;

/** For a page that will ask it as soon as it stands. The next one who opens the dictionary gets this one. */
export function openDictionaryAhead() {
  openedAhead ??= startDictionary();
  openedAhead.levels().catch(() => {});
}

export function openDictionary(): DictionaryOnPhone {
  const opened = openedAhead;
  openedAhead = undefined;
  return opened ?? startDictionary();
}

function startDictionary(): DictionaryOnPhone {
  let worker: Worker | undefined;
  let openShelf: Pick<DictionaryShelf, keyof DictionaryShelf> | undefined;
  const open = () => {
    const newWorker = new Worker(new URL("./dictionary.worker.ts", import.meta.url), { type: "module" });
    const { port1, port2 } = new MessageChannel();
    const coming = new AbortController();
    const { signal } = coming;
    worker = newWorker;
    // Questions wait in the channel until the worker's code is there.
    const ready = () => {
      coming.abort();
      newWorker.postMessage(port2, [port2]);
    };
    // It was kept back: whoever has asked hears that, and the next question starts another worker.
    const failed = () => {
      coming.abort();
      openShelf = undefined;
      serve(port2, {});
    };
    newWorker.addEventListener("message", ready, { signal });
    newWorker.addEventListener("error", failed, { signal });
    return remote<DictionaryShelf>(port1);
  };
  const shelf = () => (openShelf ??= open());
  return {
    prepare: () => shelf().prepare(),
    share: () => shelf().share(),
    search: (text, showSensitive) => shelf().search(text, showSensitive),
    wordsIn: (sentence) => shelf().wordsIn(sentence),
    inSimplified: (written) => shelf().inSimplified(written),
    partsOf: (decomposition) => shelf().partsOf(decomposition),
    details: (word) => shelf().details(word),
    briefDetails: (words) => shelf().briefDetails(words),
    entries: (words) => shelf().entries(words),
    levels: () => shelf().levels(),
    traditionalForms: () => shelf().traditionalForms(),
    close: () => worker?.terminate(),
  };
}

export { StrokeFiles } from "./strokeFiles.ts";
