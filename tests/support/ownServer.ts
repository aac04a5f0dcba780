import { spawn, type ChildProcess } from "node:child_process";
import { once } from "node:events";

/** A server of the test's own, which it can stop and start again. `version`: the folder of what was built. */
export async function startServer(port: number, data: string, version = "."): Promise<ChildProcess> {
  const server = spawn(process.execPath, ["build/server/main.js"], {
    cwd: version,
    env: { ...process.env, PORT: String(port), DATA: data },
    stdio: ["ignore", "pipe", "inherit"],
  });
  await new Promise<void>((resolve, reject) => {
    server.once("exit", () => reject(new Error("The server didn't start")));
    server.stdout.on("data", (text) => String(text).includes("ready") && resolve());
  });
  return server;
}

export async function stopServer(server: ChildProcess) {
  const ended = once(server, "exit");
  server.kill();
  await ended;
}
