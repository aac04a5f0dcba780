import { createApp } from "./app.ts";
import { readSettings, SettingsError, type Settings } from "./settings.ts";

/** Ends with a sentence instead of a stack of calls when a person can mend it. */
function giveUp(message: string): never {
  console.error(message);
  process.exit(1);
}

function settingsOrEnd(): Settings {
  try {
    return readSettings(process.env);
  } catch (error) {
    if (error instanceof SettingsError) giveUp(error.message);
    throw error;
  }
}

const settings = settingsOrEnd();
const { port, host, publicUrl } = settings;
const app = await createApp(settings);
try {
  await app.listen({ port, host });
} catch (error) {
  const isTaken = (error as { code?: unknown }).code === "EADDRINUSE";
  if (isTaken) giveUp(`Port ${port} is in use. Choose another one: PORT=${port + 1} npm start`);
  throw error;
}
console.log(`Vexilo is ready: ${publicUrl}`);

for (const signal of ["SIGINT", "SIGTERM"] as const) {
  process.once(signal, () => void app.close().then(() => process.exit(0)));
}
