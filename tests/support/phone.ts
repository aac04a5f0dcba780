import "fake-indexeddb/auto";
import { IDBFactory } from "fake-indexeddb";
import { CloudClient } from "../../src/learner/cloud/cloudClient.ts";
import { pause } from "../../src/rules/time.ts";
import { DeviceStore } from "../../src/storage/deviceStore.ts";
import { phoneInPage } from "../../src/storage/phone.ts";
import { aNetwork, claimsOf } from "./server.ts";

/** A phone, on which tabs of one person open and close. */
export function aPhone({ uid, cookie }: { uid: string; cookie: string }, { isFull = false } = {}) {
  const claimed = new Set<string>();
  // Each phone has a disk of its own.
  const storage = phoneInPage(new DeviceStore(new IDBFactory()));
  const notes = new Map<string, string>();
  const reported: string[] = [];
  /** What later tabs hear of what was taken back in earlier ones. */
  const tookBack: boolean[] = [];
  const network = aNetwork(() => cookie);
  const key = Array.from({ length: 32 }, (_, i) => i);

  /** `pause`: so long it takes to keep an action. */
  const disk = { isFull, pause: 0 };
  const unlessFull =
    <Arguments extends unknown[]>(store: (...given: Arguments) => Promise<void>) =>
    (...given: Arguments) =>
      disk.isFull
        ? Promise.reject(new DOMException("The disk is full", "QuotaExceededError"))
        : store(...given);

  async function aTab() {
    await storage.keepKey(uid, key);
    const outboxes = storage.outboxes(uid);
    return CloudClient.open({
      uid,
      documents: storage.area(uid, "documents"),
      followed: storage.area(uid, "followed"),
      lastReads: storage.area(uid, "lastReads"),
      outboxes: {
        ...outboxes,
        add: async (...action) => {
          if (disk.pause > 0) await pause(disk.pause);
          return unlessFull(outboxes.add)(...action);
        },
        keep: unlessFull(outboxes.keep),
        remove: unlessFull(outboxes.remove),
      },
      claims: claimsOf(claimed),
      notes: {
        getItem: (name) => notes.get(name) ?? null,
        setItem: (name, text) => void notes.set(name, text),
      },
      connect: network.connect,
      now: Date.now,
      reportError: (tag, error) => reported.push(`${tag}: ${String(error)}`),
      logBreadcrumb: () => {},
      sessionEnded: () => reported.push("session ended"),
      tookBack: (wasInTime) => tookBack.push(wasInTime),
      personTold: () => {},
    });
  }
  /** The phone ends all tabs without a word. */
  const endTabs = () => claimed.clear();
  return { aTab, endTabs, disk, reported, tookBack, ...network };
}
