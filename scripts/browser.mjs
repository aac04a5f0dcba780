// Finds the browsers for the tests, or installs them.

import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";

const NAMES = [
  "chromium",
  "chromium-browser",
  "google-chrome",
  "google-chrome-stable",
  "chrome",
  "chrome.exe",
  "msedge.exe",
];
const PLACES = [
  "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
  "/Applications/Chromium.app/Contents/MacOS/Chromium",
  "C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe",
  "C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe",
];

/** Commands that Safari's engine is made of, and Debian's packages with them. It wants a screen and a sound card. */
const SAFARI = {
  WebKitWebDriver: "webkit2gtk-driver",
  "xvfb-run": "xvfb",
  xauth: "xauth",
  "dbus-run-session": "dbus",
  pulseaudio: "pulseaudio",
};

const onPath = (...names) =>
  (process.env.PATH ?? "")
    .split(delimiter)
    .flatMap((folder) => names.map((name) => join(folder, name)))
    .find((file) => existsSync(file));

const installedBrowser = () =>
  [process.env.CHROMIUM, onPath(...NAMES), ...PLACES].find((file) => file && existsSync(file));

/** Only where this may install something: as root on Debian. */
function installDebianPackages(what, ...packages) {
  const isDebianRoot =
    process.platform === "linux" &&
    process.getuid() === 0 &&
    spawnSync("apt-get", ["--version"]).status === 0;
  if (!isDebianRoot) return;
  console.log(`Installing ${what} …`);
  // Another package may be on its way in just now. Installing can wait for that, updating the lists can't.
  const apt = "apt-get -qq -o DPkg::Lock::Timeout=300";
  const update = `for try in $(seq 24); do ${apt} update && break; sleep 5; done`;
  spawnSync("sh", ["-c", `${update}; ${apt} install -y ${packages.join(" ")}`], {
    stdio: ["ignore", "ignore", "inherit"],
    env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" },
  });
}

async function playwrightBrowser() {
  const { chromium } = await import("playwright");
  const file = chromium.executablePath();
  if (!existsSync(file)) {
    spawnSync(process.execPath, ["node_modules/playwright/cli.js", "install", "chromium"], {
      stdio: "inherit",
    });
  }
  return existsSync(file) ? file : undefined;
}

export async function findBrowser() {
  if (!installedBrowser()) installDebianPackages("Chromium", "chromium");
  return installedBrowser() ?? (await playwrightBrowser());
}

/** False, with a line that says so, where Safari's engine is missing. */
export function hasSafari({ mayInstall = false } = {}) {
  const missing = () =>
    Object.entries(SAFARI)
      .filter(([command]) => !onPath(command))
      .map(([, name]) => name);
  if (mayInstall && missing().length > 0)
    installDebianPackages("the engine of Safari", "--no-install-recommends", ...missing());
  if (missing().length === 0) return true;
  console.log(`The engine of Safari isn't here. Debian has it: apt install ${missing().join(" ")}`);
  return false;
}
