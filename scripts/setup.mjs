// Needs nothing but Node: installs packages when the lock file changed, builds when a source changed.

import { spawnSync } from "node:child_process";
import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { fileURLToPath } from "node:url";

process.chdir(dirname(dirname(fileURLToPath(import.meta.url))));

const [major, minor] = process.versions.node.split(".").map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Vexilo needs Node 20.19 or later; this is ${process.version}.`);
  process.exit(1);
}

/** Runs a command and ends this process when the command fails. */
export function run(command, args, options = {}) {
  const done = spawnSync(command, args, { stdio: "inherit", ...options });
  if (done.status === 0) return;
  console.error(`\n"${[command, ...args].join(" ")}" failed.`);
  process.exit(done.status ?? 1);
}

/** Runs a script of an installed package with this Node. */
export const runNode = (script, ...args) => run(process.execPath, [script, ...args]);

function filesBelow(folder) {
  return readdirSync(folder, { withFileTypes: true }).flatMap((entry) =>
    entry.isDirectory() ? filesBelow(join(folder, entry.name)) : [join(folder, entry.name)],
  );
}

function hashOf(files) {
  const hash = createHash("sha256").update(process.platform + process.arch);
  for (const file of files.sort()) hash.update(file).update(readFileSync(file));
  return hash.digest("hex");
}

/** Does the work unless the stamp file says that it was done for the same input. False: try again next time. */
function onceFor(input, stamp, title, work) {
  if (existsSync(stamp) && readFileSync(stamp, "utf8") === input) return;
  console.log(title);
  if (work() === false) return;
  mkdirSync(dirname(stamp), { recursive: true });
  writeFileSync(stamp, input);
}

export function installPackages() {
  onceFor(hashOf(["package-lock.json"]), "node_modules/.installed", "Installing packages …", () =>
    run("npm", ["ci", "--no-audit", "--no-fund", "--loglevel=error"], {
      shell: process.platform === "win32",
    }),
  );
}

/** The speech program has packages of its own, under another licence. Without them the phones' voices speak. */
export function installSpeech() {
  const folder = "tools/speech";
  const input = hashOf([`${folder}/package-lock.json`]);
  onceFor(input, `${folder}/node_modules/.installed`, "Installing the speech program …", () => {
    const options = ["--ignore-scripts", "--no-audit", "--no-fund", "--loglevel=error"];
    const { status } = spawnSync("npm", ["ci", ...options], {
      cwd: folder,
      stdio: "inherit",
      shell: process.platform === "win32",
    });
    return status === 0;
  });
}

export function buildAll() {
  const sources = [
    ...filesBelow("src"),
    ...filesBelow("public"),
    ...filesBelow("data/licences"),
    "data/meanings.txt",
    "data/pictures.json",
    "NOTICE",
    "index.html",
    "vite.config.ts",
    "package-lock.json",
  ];
  // These settings become part of the page.
  const settings = Object.keys(process.env).filter((name) => name.startsWith("VITE_"));
  const chosen = settings.sort().map((name) => `\n${name}=${process.env[name]}`);
  onceFor(hashOf(sources) + chosen.join(""), "build/.built", "Building …", () => {
    const vite = "node_modules/vite/bin/vite.js";
    runNode(vite, "build", "--logLevel", "warn");
    runNode(vite, "build", "--ssr", "src/server/main.ts", "--outDir", "build/server", "--logLevel", "warn");
  });
}
