import { readFileSync } from "node:fs";
import { brotliDecompressSync } from "node:zlib";
import { Dictionary } from "../../src/rules/dictionary/index.ts";

export const dictionary = new Dictionary(
  brotliDecompressSync(readFileSync("data/dictionary/dictionary.txt.br")),
);
