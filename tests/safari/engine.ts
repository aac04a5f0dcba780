/** A phone with the engine of Safari: WebKitGTK from Debian's packages, with a screen and a loudspeaker that nobody needs. */

import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pause, SECOND } from "../../src/rules/time.ts";

const ANSWER_TIMEOUT = 60 * SECOND;
/** So much of the window is the browser's own bar. */
const BAR = 38;
/** The engine takes these from the desktop: it has to fit into a phone's width, and nothing moves. */
const DESKTOP = {
  "gtk.css": "button, entry { min-width: 0; padding: 0; margin: 0 }",
  "settings.ini": "[Settings]\ngtk-enable-animations = false",
};
/** Without a sound card it hangs at the first sound. */
const LOUDSPEAKER = "pulseaudio -n --exit-idle-time=-1 -L module-null-sink -L module-native-protocol-unix";

type Watched = typeof globalThis & { faults?: string[]; isTapped?: boolean };

/** In the page: writes down what goes wrong from now on. False if it did so before. */
function listen() {
  const page = globalThis as Watched;
  if (page.faults) return false;
  const faults: string[] = (page.faults = []);
  console.error = (...said) => faults.push(said.join(" "));
  // What the engine says when it is late says nothing of the page.
  addEventListener(
    "error",
    ({ message }) => message.startsWith("ResizeObserver loop") || faults.push(message),
  );
  addEventListener("unhandledrejection", ({ reason }) => faults.push(String(reason)));
  addEventListener("securitypolicyviolation", ({ blockedURI }) => faults.push(`Not allowed: ${blockedURI}`));
  return true;
}

/** In the page: what has this name, once it can be tapped. */
function find(name: string) {
  const named = [
    ...document.querySelectorAll<HTMLInputElement>(
      "button:enabled:not([aria-disabled=true]), input, textarea, [role=option]",
    ),
  ].findLast((one) =>
    [one.ariaLabel, one.textContent, one.labels?.[0]?.textContent].some((text) =>
      text?.trim().endsWith(name),
    ),
  );
  if (!named) return null;
  named.scrollIntoView({ block: "center" });
  const { left, top, width, height } = named.getBoundingClientRect();
  const hit = document.elementFromPoint(left + width / 2, top + height / 2);
  if (!named.contains(hit)) return null;
  const page = globalThis as Watched;
  page.isTapped = false;
  named.addEventListener("click", () => (page.isTapped = true), { once: true });
  return named;
}

/** `prepare` runs in each page before the app does. */
export async function openPhone(port: number, prepare: () => void) {
  const folder = mkdtempSync(join(tmpdir(), "vexilo-safari-"));
  mkdirSync(join(folder, "gtk-3.0"));
  for (const [file, text] of Object.entries(DESKTOP)) writeFileSync(join(folder, "gtk-3.0", file), text);
  const driver = `${LOUDSPEAKER} & dbus-run-session -- WebKitWebDriver --port=${port}; kill $!`;
  // "timeout" ends all that was started, also when this process can't.
  const engine = spawn("timeout", ["600", "xvfb-run", "-a", "sh", "-c", driver], {
    stdio: "ignore",
    env: {
      ...process.env,
      HOME: folder,
      XDG_CONFIG_HOME: folder,
      XDG_RUNTIME_DIR: folder,
      GDK_BACKEND: "x11",
      WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS: "1",
      WEBKIT_DISABLE_DMABUF_RENDERER: "1",
      LIBGL_ALWAYS_SOFTWARE: "1",
    },
  });
  const ended = once(engine, "exit");

  let address = `http://127.0.0.1:${port}/session`;
  async function ask(method: string, path: string, given?: unknown) {
    const body = given === undefined ? undefined : JSON.stringify(given);
    const answer = await fetch(address + path, { method, body, signal: AbortSignal.timeout(ANSWER_TIMEOUT) });
    const { value } = (await answer.json()) as { value: unknown };
    if (!answer.ok) throw new Error(`${method} ${path}: ${JSON.stringify(value)}`);
    return value;
  }
  async function until<Found>(look: () => Promise<Found | null | false>, what: string): Promise<Found> {
    for (const last = Date.now() + ANSWER_TIMEOUT; Date.now() < last; await pause(100)) {
      const found = await look().catch(() => null);
      if (found) return found;
    }
    throw new Error(
      `${what}: not there. ${await phone.evaluate(() => document.body.innerText).catch(String)}`,
    );
  }
  /** A busy machine loses a file now and then: then the page starts again by itself. */
  async function beReady() {
    if (await phone.evaluate(listen)) await phone.evaluate(prepare);
  }
  /** Taps it until that arrives: something may come between finger and button. Resolves to its name in WebDriver. */
  const touch = (name: string) =>
    until(async () => {
      await beReady();
      const [element] = Object.values((await phone.evaluate(find, name)) ?? {}) as string[];
      if (element) await ask("POST", `/element/${element}/click`, {});
      return element && (await phone.evaluate(() => (globalThis as Watched).isTapped)) ? element : null;
    }, name);

  let earlier: readonly string[] = [];
  const phone = {
    evaluate: async <Result, Given = undefined>(look: (given: Given) => Result, given?: Given) =>
      (await ask("POST", "/execute/sync", {
        script: `return (${String(look)})(...arguments)`,
        args: [given],
      })) as Awaited<Result>,
    async open(page: string) {
      earlier = await phone.faults();
      await ask("POST", "/url", { url: page });
      await until(() => phone.evaluate(listen), page);
      await phone.evaluate(prepare);
    },
    async tap(name: string) {
      await touch(name);
    },
    async type(name: string, text: string) {
      await ask("POST", `/element/${await touch(name)}/value`, { text });
    },
    sees: (text: string) =>
      until(() => phone.evaluate((wanted) => document.body.innerText.includes(wanted), text), text),
    /** What went wrong so far, on all pages. */
    faults: async () => {
      const here = await phone.evaluate(() => (globalThis as Watched).faults ?? []);
      return [...earlier, ...here];
    },
    async close() {
      await ask("DELETE", "").catch(() => {});
      engine.kill();
      await ended;
      // The desktop's own services may still hold something in it.
      try {
        rmSync(folder, { recursive: true, force: true });
      } catch {
        // They clear it away, or the machine does.
      }
    },
  };

  try {
    // Otherwise it is silent until the page has loaded.
    const capabilities = { alwaysMatch: { pageLoadStrategy: "none" } };
    const { sessionId } = await until(
      () => ask("POST", "", { capabilities }) as Promise<{ sessionId: string }>,
      "The engine",
    );
    address += `/${sessionId}`;
    await ask("POST", "/window/rect", { x: 0, y: 0, width: 390, height: 844 + BAR });
    await phone.evaluate(listen);
    return phone;
  } catch (error) {
    await phone.close();
    throw error;
  }
}
