import type { FastifyInstance } from "fastify";
import { HOUR, MINUTE } from "../../rules/time.ts";
import type { Accounts } from "../accounts/index.ts";
import type { Documents } from "../documents/index.ts";
import type { Files } from "../files/index.ts";
import { eachAlone } from "../limits/index.ts";
import type { Reminders } from "../notices/index.ts";
import { startDueLessons } from "../people/classMembers.ts";
import { keepProfile } from "../people/profileOfAccount.ts";
import { endStreaks } from "./endStreaks.ts";
import { renewStandings } from "./renewStandings.ts";
import { tidyBoard } from "./tidyBoard.ts";
import { warnOfFullDisk } from "./warnOfFullDisk.ts";

interface JobNeeds {
  /** Where the server keeps its data. */
  readonly folder: string;
  readonly accounts: Pick<Accounts, "removeDue" | "leaving" | "get" | "confirmedSince">;
  readonly documents: Documents;
  readonly files: Pick<Files, "removeUnsent">;
  readonly reminders: Pick<Reminders, "sendDue">;
  /** Goes on with people who left, where that was broken off. */
  readonly forgetRest: () => Promise<void>;
  readonly sureNow: () => number;
  readonly reportError: (tag: string, error: unknown) => void;
}

/** What the server does by itself, as time goes on (its cron jobs). */
export function startJobs(app: FastifyInstance, needs: JobNeeds) {
  const { folder, accounts, documents, files, reminders, forgetRest, sureNow, reportError } = needs;
  const closing = new AbortController();
  app.addHook("onClose", async () => closing.abort());

  /** At the start, and then again and again. What fails is tried again at the next turn. */
  function every(time: number, name: string, job: () => unknown) {
    let isRunning = false;
    const run = async () => {
      if (isRunning) return;
      isRunning = true;
      try {
        await job();
      } catch (error) {
        // The server has stopped meanwhile: the job is done at its next start.
        if (!closing.signal.aborted) reportError(name, error);
      }
      isRunning = false;
    };
    app.addHook("onReady", async () => void run());
    const timer = setInterval(() => void run(), time).unref();
    closing.signal.addEventListener("abort", () => clearInterval(timer));
  }

  every(MINUTE, "clock", () => documents.remember("clock", Math.round(sureNow())));
  every(MINUTE, "lesson starts", () => startDueLessons(documents));
  every(MINUTE, "reminders", () => reminders.sendDue());
  // Guests are forgotten when their last sign-in has ended: `LOGIN_LASTS`.
  every(HOUR, "remove-accounts", () => accounts.removeDue());
  every(HOUR, "leaving people", () =>
    eachAlone(accounts.leaving(), (uid) => keepProfile(documents, accounts, uid)),
  );
  every(HOUR, "forget-people", async () => {
    await forgetRest();
    documents.emptyLog();
  });
  every(HOUR, "tidy board", () => tidyBoard(documents, files));
  every(HOUR, "streaks", () => endStreaks(documents));
  every(HOUR, "standings", () => renewStandings(documents, accounts.confirmedSince, closing.signal));
  every(HOUR, "disk", () => warnOfFullDisk(folder));
}
