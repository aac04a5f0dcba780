import { remote, serve } from "../remote.ts";
import { DictionaryShelf } from "./dictionaryShelf.ts";
import type { OpenedDictionary } from "./openedDictionary.ts";

/** The dictionary as the app asks it, wherever the answer comes from. */
export type DictionaryOnPhone = Pick<DictionaryShelf, keyof DictionaryShelf> & { close(): void };

let openedAhead: DictionaryOnPhone | undefined;

/**
 * For a page that will ask it as soon as it stands. The next one who opens the dictionary gets this one. `levels`: the page
 * needs those of all words.
 */
export function openDictionaryAhead({ levels }: { levels: boolean }) {
  openedAhead ??= startDictionary();
  (levels ? openedAhead.levels() : openedAhead.open()).catch(() => {});
}

export function openDictionary(): DictionaryOnPhone {
  const opened = openedAhead;
  openedAhead = undefined;
  return opened ?? startDictionary();
}

function startDictionary(): DictionaryOnPhone {
  let worker: Worker | undefined;
  let isClosed = false;
  let inThread: Pick<OpenedDictionary, keyof OpenedDictionary> | undefined;
  const start = () => {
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
      inThread = undefined;
      serve(port2, {});
    };
    newWorker.addEventListener("message", ready, { signal });
    newWorker.addEventListener("error", failed, { signal });
    return remote<OpenedDictionary>(port1);
  };
  const opened = () => {
    // Its file was still to come when the person left.
    if (isClosed) throw new Error("The dictionary is closed");
    return (inThread ??= start());
  };
  const shelf = new DictionaryShelf(
    { fetch: fetch.bind(globalThis), caches: globalThis.caches },
    {
      open: () => opened().open(),
      load: () => opened().load(),
      share: () => opened().share(),
      answer: (question, values) => opened().answer(question, values),
    },
  );
  const close = () => {
    isClosed = true;
    worker?.terminate();
  };
  return Object.assign(shelf, { close });
}

export { StrokeFiles } from "./strokeFiles.ts";
