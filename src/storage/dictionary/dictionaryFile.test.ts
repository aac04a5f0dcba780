import { expect, test, vi } from "vitest";
import { type FileSource, keptDictionary, loadDictionary } from "./dictionaryFile.ts";

/** One cache in memory, as far as the dictionary needs it. */
function aPhone(room = 10) {
  const kept = new Map<string, Response>();
  const path = (request: Request | string) =>
    new URL(typeof request === "string" ? request : request.url, "http://x").pathname;
  const cache = {
    keys: async () => [...kept.keys()].map((key) => new Request(`http://x${key}`)),
    match: async (request: Request | string) => kept.get(path(request))?.clone(),
    async put(request: string, response: Response) {
      if (kept.size === room) throw new DOMException("full", "QuotaExceededError");
      kept.set(path(request), response);
    },
    delete: async (request: Request) => kept.delete(path(request)),
  };
  return { kept, caches: { open: async () => cache } as unknown as CacheStorage };
}

const server = (version: string) =>
  vi.fn<(address: string) => Promise<Response>>(async (address) =>
    address === "/api/dictionary"
      ? Response.json({ file: `/api/dictionary/${version}.txt` })
      : new Response(`words ${version}`),
  ) as unknown as FileSource["fetch"];

const offline = () => Promise.reject(new TypeError("offline"));
const textOf = (file: Uint8Array) => new TextDecoder().decode(file);

test.each([
  ["", 10],
  [", also where there is no room for two", 1],
])("the file is fetched once, opens offline, and a new version takes its place%s", async (_, room) => {
  const { caches, kept } = aPhone(room);
  const renewed = vi.fn<(file: Uint8Array) => void>();
  const opened = async (fetch: FileSource["fetch"]) => {
    const file = await keptDictionary({ fetch, caches }, renewed);
    return file && textOf(file);
  };
  expect(await opened(offline)).toBeUndefined();
  await expect(loadDictionary({ fetch: offline, caches })).rejects.toThrow("offline");
  expect(textOf(await loadDictionary({ fetch: server("1"), caches }))).toBe("words 1");
  expect(await opened(offline)).toBe("words 1");
  expect(renewed).not.toHaveBeenCalled();

  expect(await opened(server("2"))).toBe("words 1");
  await vi.waitFor(() => expect(renewed).toHaveBeenCalled());
  expect([...kept.keys()]).toEqual(["/api/dictionary/2.txt"]);
});
