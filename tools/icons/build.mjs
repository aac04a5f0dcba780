/**
 * Draws src/controls/icons/drawings.ts from the names in names.txt.
 * To add an icon: find its name on phosphoricons.com, add it to the list, run `node tools/icons/build.mjs`.
 */
import { readFileSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { dirname, join } from "node:path";

const assets = join(dirname(createRequire(import.meta.url).resolve("@phosphor-icons/core")), "../assets");
const names = readFileSync(new URL("names.txt", import.meta.url), "utf8")
  .split("\n")
  .filter(Boolean)
  .toSorted();

function drawing(weight, file) {
  const svg = readFileSync(join(assets, weight, `${file}.svg`), "utf8");
  return [...svg.matchAll(/ d="([^"]+)"/g)].map((path) => path[1]).join("");
}

const lines = names.map((name) => {
  const rest = drawing("regular", name);
  const filled = drawing("fill", `${name}-fill`);
  return `  ${JSON.stringify(name)}: [${JSON.stringify(rest)}, ${JSON.stringify(filled)}],`;
});

const head = `// Written by tools/icons/build.mjs from the Phosphor icons (MIT licence). Each icon: at rest, filled.\n`;
const target = new URL("../../src/controls/icons/drawings.ts", import.meta.url);
writeFileSync(target, `${head}export const drawings = {\n${lines.join("\n")}\n} as const;\n`);
console.log(`${names.length} icons`);
