import { readFileSync, writeFileSync } from "node:fs";
import {
  generateRequestDetails,
  generateVAPIDKeys,
  type PushSubscription,
  type RequestDetails,
  type VapidKeys,
} from "web-push";
import type { Data } from "../../cloud/documents.ts";
import { MINUTE, SECOND } from "../../rules/time.ts";

/** Where browsers let notices be delivered. Any other address could lead this server into its own network. */
const PUSH_SERVICES = [
  "fcm.googleapis.com",
  "updates.push.services.mozilla.com",
  ".push.apple.com",
  ".notify.windows.com",
];

/** "gone": the browser no longer wants notices. */
export type PushResult = "sent" | "failed" | "gone";

/** Push notifications: notices that arrive while the app is closed. */
export interface Push {
  /** Browsers ask for it when they register. */
  readonly publicKey: string;
  send(token: string, notice: Data): Promise<PushResult>;
}

export function isPushAddress(address: unknown): boolean {
  if (typeof address !== "string" || !URL.canParse(address)) return false;
  const { protocol, hostname, port } = new URL(address);
  const isService = PUSH_SERVICES.some((name) =>
    name.startsWith(".") ? hostname.endsWith(name) : hostname === name,
  );
  return protocol === "https:" && port === "" && isService;
}

function readSubscription(token: string): PushSubscription | null {
  try {
    const subscription = JSON.parse(token) as PushSubscription | null;
    return isPushAddress(subscription?.endpoint) ? subscription : null;
  } catch {
    return null;
  }
}

/** So long a service has time to answer, and is left alone when it didn't. */
const PUSH_TIMEOUT = 10 * SECOND;
const REST = MINUTE;

/** Keys are made once and kept: browsers accept notices only from the server they registered with. */
function keysIn(file: string): VapidKeys {
  try {
    return JSON.parse(readFileSync(file, "utf8")) as VapidKeys;
  } catch {
    const keys = generateVAPIDKeys();
    writeFileSync(file, JSON.stringify(keys), { mode: 0o600 });
    return keys;
  }
}

/** Resolves to the status of the answer. */
async function deliver({ endpoint, method, headers, body }: RequestDetails): Promise<number> {
  const signal = AbortSignal.timeout(PUSH_TIMEOUT);
  const sealed = body && new Uint8Array(body);
  const answer = await fetch(endpoint, { method, headers, body: sealed, signal, redirect: "manual" });
  await answer.body?.cancel();
  return answer.status;
}

/** `contact`: a "mailto:" or "https:" address where push services reach the people who run this server. */
export function openPush(file: string, contact: string, send = deliver): Push {
  const keys = keysIn(file);
  const vapidDetails = { subject: contact, ...keys };
  /** Null for keys that no browser has given: nothing can be sealed with them, and that is no fault of the service. */
  const requestFor = (subscription: PushSubscription, notice: Data) => {
    try {
      return generateRequestDetails(subscription, JSON.stringify(notice), { vapidDetails, TTL: 12 * 3600 });
    } catch {
      return null;
    }
  };
  /** Until when, by the host. */
  const resting = new Map<string, number>();
  const letRest = (host: string) => {
    const now = performance.now();
    for (const [other, until] of resting) if (until < now) resting.delete(other);
    resting.set(host, now + REST);
  };
  return {
    publicKey: keys.publicKey,
    async send(token, notice) {
      const subscription = readSubscription(token);
      if (!subscription) return "gone";
      const { host } = new URL(subscription.endpoint);
      if (performance.now() < (resting.get(host) ?? 0)) return "failed";
      const request = requestFor(subscription, notice);
      if (!request) return "gone";
      try {
        const status = await send(request);
        resting.delete(host);
        return status === 404 || status === 410 ? "gone" : status < 300 ? "sent" : "failed";
      } catch {
        letRest(host);
        return "failed";
      }
    },
  };
}
