import { serve } from "../remote.ts";
import { OpenedDictionary } from "./openedDictionary.ts";

const opened = new OpenedDictionary({ fetch: fetch.bind(self), caches: self.caches });

self.addEventListener("message", ({ data }: MessageEvent<MessagePort>) => serve(data, opened), {
  once: true,
});
self.postMessage("ready");
