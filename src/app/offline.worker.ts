/**
 * The service worker. Opens the app without a connection and brings new versions in.
 *
 * Each version has a cache of its own. A new one is fetched in the background and shown at the next start;
 * pages that are still open find their files in the version that they are from.
 */

import { ask } from "../learner/asking.ts";
import { noticeLink } from "../rules/people/campaigns.ts";

declare const __FILES__: readonly string[];
declare const __VERSION__: string;

const worker = self as unknown as ServiceWorkerGlobalScope;
const PREFIX = "app ";
const VERSION = PREFIX + __VERSION__;
/** Fonts are large and never change under their name: kept when they are first used. */
const FONTS = "fonts";
const isFont = (path: string) => path.endsWith(".woff2");

worker.addEventListener("install", (event) => event.waitUntil(fetchVersion()));
worker.addEventListener("activate", (event) => event.waitUntil(forgetOldVersions()));

/** Somebody may be using the line meanwhile: it gets only so many files at once. */
const FILES_AT_ONCE = 2;

async function fetchVersion() {
  const cache = await caches.open(VERSION);
  const files = __FILES__.filter((path) => !isFont(path)).values();
  const fetchInTurn = async () => {
    for (const path of files) await keep(cache, path);
  };
  await Promise.all(Array.from({ length: FILES_AT_ONCE }, fetchInTurn));
  await worker.skipWaiting();
}

async function keep(cache: Cache, path: string) {
  // Files other than the page carry a hash in their name: what an older version has, is the same.
  const cached = path === "/index.html" ? undefined : await caches.match(path);
  // The first day may begin in a tunnel.
  const response =
    cached ?? (await ask(() => fetch(path, { cache: path === "/index.html" ? "reload" : "default" })));
  if (!response.ok) throw new Error(`${path}: ${response.status}`);
  await cache.put(path, response);
}

/** An app on the home screen may stay open while several come. Each takes 4 MB. */
const VERSIONS_KEPT = 4;

async function forgetOldVersions() {
  const versions = (await caches.keys()).filter((name) => name.startsWith(PREFIX));
  // Caches are listed in the order they were made.
  await Promise.all(versions.slice(0, -VERSIONS_KEPT).map((name) => caches.delete(name)));
  await worker.clients.claim();
}

worker.addEventListener("fetch", (event) => {
  const { request } = event;
  const address = new URL(request.url);
  if (request.method !== "GET" || address.origin !== worker.location.origin) return;
  if (address.pathname.startsWith("/api/")) return;
  if (request.destination === "document" && !isFile(address.pathname)) event.respondWith(thePage(request));
  else if (isFont(address.pathname)) event.respondWith(font(request));
  else event.respondWith(file(request));
});

/** The terms and whatever else lies beside the app are no places in it. Their names have an ending, at the top or in "assets". */
const isFile = (path: string) => /^\/(assets\/.+|[^/]+)\.\w+$/.test(path);

async function thePage(request: Request) {
  const cache = await caches.open(VERSION);
  return (await cache.match("/index.html")) ?? fetch(request);
}

async function file(request: Request) {
  return (await caches.match(request, { ignoreSearch: true })) ?? fetch(request);
}

async function font(request: Request) {
  const cache = await caches.open(FONTS);
  const cached = await cache.match(request);
  if (cached) return cached;
  const response = await fetch(request);
  // A full phone only fetches it again.
  if (response.ok) await cache.put(request, response.clone()).catch(() => {});
  return response;
}

/** What the server sends when something happens while the app is closed. */
worker.addEventListener("push", (event) => {
  const notice = event.data?.json() as { readonly title: string; readonly body?: string } | undefined;
  if (!notice) return;
  event.waitUntil(
    worker.registration.showNotification(notice.title, { body: notice.body, data: noticeLink(notice) }),
  );
});

worker.addEventListener("notificationclick", (event) => {
  event.notification.close();
  event.waitUntil(openApp((event.notification.data as string | undefined) ?? "/"));
});

async function openApp(path: string) {
  // Only places inside the app, whatever the notice says.
  const address = new URL(path, worker.location.origin);
  if (address.origin !== worker.location.origin) return;
  const [open] = await worker.clients.matchAll({ type: "window" });
  if (!open) await worker.clients.openWindow(address.href);
  else {
    open.postMessage({ open: address.pathname + address.search });
    await open.focus();
  }
}
