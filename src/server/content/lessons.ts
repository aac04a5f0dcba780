import { createHash } from "node:crypto";
import { readFile } from "node:fs/promises";
import type { Data } from "../../cloud/documents.ts";
import { lessonText } from "../../rules/texts/texts.ts";
import type { Seed } from "../documents/index.ts";

/** The lessons that come with the server: one document in each line, built by tools/lessons. */
export async function lessonSeed(file: string): Promise<Seed> {
  const text = await readFile(file, "utf8");
  return {
    name: "lessons",
    version: createHash("sha256").update(text).digest("base64url"),
    *documents() {
      for (const line of text.split("\n")) {
        if (line === "") continue;
        const data = JSON.parse(line) as Data & { readonly text_id: string };
        yield { path: lessonText.at(data.text_id), data: { ...data, active: true } };
      }
    },
  };
}
