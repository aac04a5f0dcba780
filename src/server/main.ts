import { isMainThread } from "node:worker_threads";
import { createApp } from "./app.ts";
import {
  FolderInUse,
  isDiskFault,
  isFullDisk,
  isWriteProtected,
  SpoiledDatabase,
} from "./documents/index.ts";
import { outboxPath } from "./mail/index.ts";
import { readSettings, SettingsError } from "./serverSettings.ts";
import { work } from "./thread.ts";

/** For what a person can mend. Everything else is a fault of ours and shows where it happened. */
function sentenceFor(error: unknown): string | null {
  const isOurs = [SettingsError, FolderInUse, SpoiledDatabase].some((kind) => error instanceof kind);
  if (isOurs) return (error as Error).message;
  if (isFullDisk(error)) return "The disk is full. Make room where DATA leads, and start again.";
  const { code, syscall, message } = error as { code?: unknown; syscall?: unknown; message?: string };
  if (code === "EADDRINUSE") return "This port is in use. Choose another one, like: PORT=8081 npm start";
  if (code === "EADDRNOTAVAIL" || code === "ENOTFOUND")
    return "HOST must be an address of this machine. 0.0.0.0 stands for all that it has.";
  if (code === "EACCES" && syscall === "listen")
    return "This port is kept for the system. Choose one from 1024 on, like: PORT=8080 npm start";
  const isFolder = ["EACCES", "EPERM", "EROFS", "ENOTDIR"].includes(String(code));
  if (isFolder || isWriteProtected(error))
    return `Can't write where DATA leads: ${message}. The folder and all in it must belong to whoever starts Vexilo.`;
  return isDiskFault(error)
    ? `The database can't be read: ${message}. Put your last copy of the folder DATA in its place.`
    : null;
}

/** What scripts/keepRunning.mjs hears, which starts the server again: but not where a person has to do something first. */
type Word = "ready" | "final";
const isFinal = (error: unknown) =>
  [FolderInUse, SpoiledDatabase].some((kind) => error instanceof kind) ||
  (error as { code?: unknown }).code === "EADDRINUSE";

async function start() {
  // Whatever the server writes is for nobody else on this machine.
  process.umask(0o077);
  let end: () => void = () => process.exit(0);
  // Whoever keeps it running is gone.
  process.once("disconnect", () => end());
  const settings = readSettings(process.env);
  const app = await createApp(settings);
  // After a restart thousands of phones knock at once.
  await app.listen({ port: settings.port, host: settings.host, backlog: 4096 });
  console.log(`Vexilo is ready: ${settings.publicUrl}`);
  if (!settings.mail.smtpUrl) {
    console.log(`Mails wait here, for your eyes only: ${settings.publicUrl}${outboxPath(settings.data)}`);
  }
  let isEnding = false;
  end = () => {
    if (!isEnding) void app.close().then(() => process.exit(0));
    isEnding = true;
  };
  for (const signal of ["SIGINT", "SIGTERM"] as const) process.once(signal, end);
  process.send?.("ready" satisfies Word);
}

try {
  if (isMainThread) await start();
  else work();
} catch (error) {
  console.error(sentenceFor(error) ?? error);
  if (isFinal(error)) process.send?.("final" satisfies Word);
  process.exit(1);
}
