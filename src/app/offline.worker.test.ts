/*
 * Runs the real service worker against stubbed globals, with a cache that refuses to store, and
 * checks that the font still arrives.
 */
import { expect, test, vi } from "vitest";

test("a font shows also where the phone has no room to keep it", async () => {
  const listeners = new Map<string, (event: object) => void>();
  // The worker adds its listeners while it is being imported, so the stubs have to be in place
  // before that.
  vi.stubGlobal("self", {
    location: new URL("https://vexilo.example"),
    addEventListener: (name: string, listener: (event: object) => void) => listeners.set(name, listener),
  });
  vi.stubGlobal("__VERSION__", "1");
  const put = () => Promise.reject(new DOMException("The disk is full", "QuotaExceededError"));
  vi.stubGlobal("caches", { open: async () => ({ match: async () => undefined, put }) });
  vi.stubGlobal("fetch", async () => new Response("a font"));
  // Its types are not those of a page.
  await vi.importActual("./offline.worker.ts");
  const request = new Request("https://vexilo.example/assets/kai.woff2");
  // If the failed `put` were not caught in the worker, this promise would reject instead of giving
  // the font.
  const shown = new Promise<Response>((respondWith) => listeners.get("fetch")!({ request, respondWith }));
  expect(await (await shown).text()).toBe("a font");
  vi.unstubAllGlobals();
});
