/** Draws the words of words.txt into data/pictures.json: npm ci --ignore-scripts, then node build.mjs */
import { readFileSync, writeFileSync } from "node:fs";

const beside = (path) => new URL(path, import.meta.url);
const { icons } = JSON.parse(
  readFileSync(beside("node_modules/@iconify-json/fluent-emoji-flat/icons.json"), "utf8"),
);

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
  // A hundredth of a pixel is more than anybody sees. Only cut: "01.5" in a path is three numbers.
  drawings.push(icons[name].body.replace(/(\.\d\d)\d+/g, "$1"));
}
writeFileSync(beside("../../data/pictures.json"), JSON.stringify({ words, drawings }));
console.log(`${Object.keys(words).length} words, ${drawings.length} drawings`);
