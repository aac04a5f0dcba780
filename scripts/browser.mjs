// Finds a Chromium for the tests, or installs one.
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

function installedBrowser() {
  const onPath = (process.env.PATH ?? "")
    .split(delimiter)
    .flatMap((folder) => NAMES.map((name) => join(folder, name)));
  return [process.env.CHROMIUM, ...onPath, ...PLACES].find((file) => file && existsSync(file));
}

function installDebianPackage() {
  console.log("Installing Chromium …");
  // Another package may be on its way in just now. Installing can wait for that, updating the lists can't.
  const apt = "apt-get -qq -o DPkg::Lock::Timeout=300";
  const update = `for try in $(seq 24); do ${apt} update && break; sleep 5; done`;
  spawnSync("sh", ["-c", `${update}; ${apt} install -y chromium`], {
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
  const found = installedBrowser();
  if (found) return found;
  const isDebianRoot =
    process.platform === "linux" &&
    process.getuid() === 0 &&
    spawnSync("apt-get", ["--version"]).status === 0;
  if (isDebianRoot) installDebianPackage();
  return installedBrowser() ?? (await playwrightBrowser());
}
