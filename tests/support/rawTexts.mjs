// Rules of the app read their tables with `import TABLE from "table.txt?raw"`. Vite knows that; Node hears it here.

import { readFile } from "node:fs/promises";

export async function load(address, context, next) {
  const file = new URL(address);
  if (!file.pathname.endsWith(".txt")) return next(address, context);
  file.search = "";
  const source = `export default ${JSON.stringify(await readFile(file, "utf8"))}`;
  return { format: "module", source, shortCircuit: true };
}
