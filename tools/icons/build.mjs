/**
 * Draws src/controls/icons/iconDrawings.ts from the names in names.txt.
 * To add an icon: find its name on phosphoricons.com, add it to the list, run `node tools/icons/build.mjs`.
 * Every icon is part of the first download: `node tools/icons/build.mjs --prune` drops those that no source names.
 */

import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { dirname, join } from "node:path";

const assets = join(dirname(createRequire(import.meta.url).resolve("@phosphor-icons/core")), "../assets");
const list = new URL("names.txt", import.meta.url);
const sources = new URL("../../src/", import.meta.url);
const target = new URL("controls/icons/iconDrawings.ts", sources);

function used(names) {
  const code = readdirSync(sources, { recursive: true })
    .filter((file) => /\.tsx?$/.test(file) && !file.endsWith("drawings.ts"))
    .map((file) => readFileSync(new URL(file, sources), "utf8"))
    .join();
  return names.filter((name) => code.includes(`"${name}"`));
}

const all = readFileSync(list, "utf8").split("\n").filter(Boolean).toSorted();
const names = process.argv.includes("--prune") ? used(all) : all;
writeFileSync(list, `${names.join("\n")}\n`);

function drawing(weight, file) {
  const svg = readFileSync(join(assets, weight, `${file}.svg`), "utf8");
  const path = [...svg.matchAll(/ d="([^"]+)"/g)].map((one) => one[1]).join("");
  // On a screen nobody sees the second decimal, and the first download is smaller without it.
  return path.replaceAll(/\d*\.\d{2,}/g, (number) => String(Number(Number(number).toFixed(1))));
}

const lines = names.map((name) => {
  const rest = drawing("regular", name);
  const filled = drawing("fill", `${name}-fill`);
  return `  ${JSON.stringify(name)}: [${JSON.stringify(rest)}, ${JSON.stringify(filled)}],`;
});

const head = `// Written by tools/icons/build.mjs from the Phosphor icons (MIT licence). Each icon: at rest, filled.\n`;
writeFileSync(target, `${head}export const drawings = {\n${lines.join("\n")}\n} as const;\n`);
console.log(`${names.length} icons`);
