import { mkdirSync } from "node:fs";
import { join } from "node:path";
import Fastify from "fastify";
import { MINUTE } from "../rules/time.ts";
import { wordDetails } from "../rules/words/words.ts";
import { openAccounts } from "./accounts/index.ts";
import { openArticles } from "./articles/index.ts";
import { addAvatars } from "./avatars/index.ts";
import {
  answerQuestions,
  lessonSeed,
  openContent,
  openExamples,
  openSound,
  wordDocuments,
} from "./content/index.ts";
import { Documents, lockFolder, openWhole, Outboxes, plant } from "./documents/index.ts";
import { openFiles } from "./files/index.ts";
import { endAccount, forgetRest } from "./forgetPerson.ts";
import { functionCaller } from "./functions/index.ts";
import { startJobs } from "./jobs/index.ts";
import { openJudge } from "./judging/judge.ts";
import { openLanguageModel } from "./judging/languageModel.ts";
import {
  Disk,
  Ledger,
  Memory,
  readCalmly,
  shareConnections,
  shareRequests,
  watchFreeSpace,
} from "./limits/index.ts";
import { DayLog } from "./logs/dayLog.ts";
import { addErrorReports, ErrorLog } from "./logs/errorLog.ts";
import { addUsage } from "./logs/usageLog.ts";
import { openMail, sendWaitingMails } from "./mail/index.ts";
import { migrateTables } from "./migrations/tables.ts";
import { noteVersion } from "./noteVersion.ts";
import { openNotices, openPush } from "./notices/index.ts";
import { buildIn, openPage } from "./page.ts";
import { accountDocuments } from "./people/accountDocuments.ts";
import { phoneKeyOf } from "./people/phoneKey.ts";
import { profilesOfAccounts } from "./people/profileOfAccount.ts";
import { startReactions } from "./reactions/index.ts";
import { Reactions } from "./reactions/reactions.ts";
import { soughtNames } from "./reactions/soughtNames.ts";
import { addDrawings, drawingsKey } from "./sealedDrawings.ts";
import { readSettings } from "./serverSettings.ts";
import { Connections, openSocket } from "./socket/index.ts";
import { sureClock } from "./sureClock.ts";

/** Where the app lies. */
const PAGE = "build/web";

/** The whole server, not yet listening: tests and development start it their own way. */
export async function createApp(settings = readSettings(process.env)) {
  const { data, publicUrl, adminEmail, mail, providers, pushContact, languageModel, https, behindProxy } =
    settings;
  // Only what our own proxy adds is true: callers can write any address before it.
  const app = Fastify({
    https,
    // A busy machine takes its time to open the dictionary.
    pluginTimeout: 0,
    trustProxy: behindProxy && ((_, hop) => hop === 0),
    // The largest picture comes through on a slow line. Whoever sends a bit now and then gives up the place.
    requestTimeout: 5 * MINUTE,
    // Whoever reads nothing of an answer gives it up. Open apps have a beat of their own.
    connectionTimeout: 2 * MINUTE,
    // In bytes. Who takes longer forms says so.
    bodyLimit: 10_000,
    // Links in mails may have an empty part, as in "/reminder//7". The page reads it; no file is meant.
    rewriteUrl: ({ url = "/" }) => url.replace(/^[^?]+/, (path) => path.replace(/\/{2,}/g, "/")),
  });
  const now = Date.now;
  const ledger = new Ledger(now, watchFreeSpace(data, now));
  const reports = new ErrorLog(join(data, "reports"), now, ledger);
  const reportError = reports.error;
  mkdirSync(data, { recursive: true, mode: 0o700 });

  const unlock = lockFolder(data);
  const database = openWhole(join(data, "vexilo.db"), console.warn);
  const documents = new Documents(database, now);
  const sureNow = sureClock(Number(documents.remembered("clock")) || undefined);
  const outboxes = new Outboxes(database, documents);
  migrateTables(database);
  const disk = new Disk(ledger, documents.sizeOf, now);
  const reactions = startReactions(documents, reportError, ledger);
  app.addHook("onClose", async () => {
    await reactions.close();
    // Whoever copies only this file has everything.
    documents.emptyLog();
    database.close();
    unlock();
  });

  const mailSettings = { ...mail, folder: data, publicUrl };
  const sendMail = openMail(app, mailSettings, now);
  const { accounts, personOf } = openAccounts(app, {
    database,
    ledger,
    sendMail,
    providers,
    publicUrl,
    adminEmail,
    phoneKeyOf: (uid) => phoneKeyOf(documents, uid),
    now,
    sureNow,
    reportError,
  });
  documents.isGone = accounts.isGone;
  app.addHook("onReady", async () => {
    const works = accounts.links.works;
    // Nobody waits for the mail server.
    sendWaitingMails(mailSettings, { sendMail, works, now }).catch((error: unknown) =>
      reportError("waiting mails", error),
    );
  });
  const connections = new Connections();
  accounts.listen(accountDocuments(accounts, documents, reportError));
  accounts.listen({ changed: connections.end });

  if (!behindProxy) {
    readCalmly(app);
    shareConnections(app, personOf);
  }
  const memory = new Memory();
  shareRequests(app, memory, personOf);

  const { dictionary, simplify } = openContent(app);
  answerQuestions(app, personOf);
  const profiles = new Reactions(
    documents,
    [soughtNames(simplify), profilesOfAccounts(accounts)],
    reportError,
  );
  app.addHook("onClose", () => profiles.close());
  openSound(app, { folder: data, documents, dictionary, personOf, reportError });
  documents.compute(
    wordDetails.collection(),
    wordDocuments({ dictionary, examples: openExamples(documents) }),
  );
  const lessons = await lessonSeed("data/lessons/lessons.jsonl");
  await plant(database, documents, lessons);
  await noteVersion(documents, now(), buildIn(PAGE));
  addErrorReports(app, new ErrorLog(join(data, "phone-reports"), now, ledger));
  addUsage(app, new DayLog(join(data, "usage"), now, ledger));
  const { notices, reminders } = openNotices({
    accounts,
    documents,
    ledger,
    sendMail,
    publicUrl,
    showNow: connections.notify,
    push: pushContact === undefined ? null : openPush(join(data, "push-keys.json"), pushContact),
    now,
    reportError,
  });
  app.addHook("onClose", notices.close);
  const { workshop } = openArticles(app, {
    documents,
    dictionary,
    notices,
    lessons,
    translationServer: settings.translationServer,
    now,
    reportError,
  });
  const files = openFiles(app, {
    folder: join(data, "files"),
    publicUrl,
    personOf,
    documents,
    disk,
    now,
    sureNow,
    reportError,
  });
  const storage = { documents, outboxes, files };
  accounts.listen({
    leaves: (uid) =>
      endAccount(uid, { ...storage, connections, notices }).catch((error: unknown) =>
        reportError("end-account", error),
      ),
  });
  const iconKey = drawingsKey(join(data, "icon-key"), settings.iconKey);
  addDrawings(app, iconKey);
  addAvatars(app);
  const callFunction = functionCaller({
    drawingsKey: iconKey,
    accounts,
    documents,
    ledger,
    files,
    notices,
    reminders,
    workshop,
    judge: languageModel && openJudge(openLanguageModel(languageModel, now, reportError), ledger),
    now,
  });
  startJobs(app, {
    folder: data,
    accounts,
    documents,
    files,
    reminders,
    forgetRest: () => forgetRest(storage),
    sureNow,
    reportError,
  });
  await openSocket(app, {
    connections,
    documents,
    outboxes,
    disk,
    ledger,
    memory,
    callFunction,
    personOf,
    publicUrl,
    now,
    reportError,
  });

  await openPage(app, PAGE);
  return app;
}
