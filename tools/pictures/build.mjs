/**
 * Draws the words of words.txt into data/pictures.json, and packs all drawings for the icon tool into
 * data/drawings.gz: npm ci --ignore-scripts, then node build.mjs
 */

import { readFileSync, writeFileSync } from "node:fs";
import { gzipSync } from "node:zlib";

const beside = (path) => new URL(path, import.meta.url);
const { icons } = JSON.parse(
  readFileSync(beside("node_modules/@iconify-json/fluent-emoji-flat/icons.json"), "utf8"),
);

// A hundredth of a pixel is more than anybody sees. Only cut: "01.5" in a path is three numbers.
const drawingOf = (name) => icons[name].body.replace(/(\.\d\d)\d+/g, "$1");

const drawings = [];
const words = {};
for (const line of readFileSync(beside("words.txt"), "utf8").split("\n")) {
  if (line === "" || line.startsWith("#")) continue;
  const [name, drawn] = line.split(": ");
  if (!icons[name]) throw new Error(`There is no drawing "${name}"`);
  for (const word of drawn.split(" ")) {
    if (word in words) throw new Error(`${word} has two drawings`);
    words[word] = drawings.length;
  }
  drawings.push(drawingOf(name));
}
writeFileSync(beside("../../data/pictures.json"), JSON.stringify({ words, drawings }));

// "fluent_apple_red apple_<path …>": the set, what it shows, its whole name, the drawing. Other colours of skin
// come last, otherwise a search for hands shows little else.
const TONE = /-(medium-light|medium-dark|light|medium|dark)$/;
const names = Object.keys(icons).sort((one, other) => TONE.test(one) - TONE.test(other));
const lines = names.map((name) => {
  const thing = name.replace(TONE, "").split("-").at(-1);
  return `fluent_${thing}_${name.replaceAll("-", " ")}_${drawingOf(name)}\n`;
});
writeFileSync(beside("../../data/drawings.gz"), gzipSync(lines.join(""), { level: 9 }));
console.log(`${Object.keys(words).length} words, ${drawings.length} of ${lines.length} drawings`);
