import { DeviceStore } from "./deviceStore.ts";
import { serve } from "./remote.ts";

const store = new DeviceStore();

// The page sends one line for each group of areas.
self.addEventListener("message", ({ data }: MessageEvent<MessagePort>) => serve(data, store));
self.postMessage("ready");
