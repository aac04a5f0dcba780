import { serve } from "../remote.ts";
import { DictionaryShelf } from "./dictionaryShelf.ts";

const shelf = new DictionaryShelf({ fetch: fetch.bind(self), caches: self.caches });

self.addEventListener("message", ({ data }: MessageEvent<MessagePort>) => serve(data, shelf), { once: true });
self.postMessage("ready");
