import { readdirSync, readFileSync } from "node:fs";
import { expect, test } from "vitest";

test("all type follows the size that people set in their browser", () => {
  const sheets = ["src", "public"]
    .flatMap((folder) =>
      readdirSync(folder, { recursive: true, encoding: "utf8" }).map((file) => `${folder}/${file}`),
    )
    // Letters in drawings grow with the drawing.
    .filter((file) => file.endsWith(".css") && !file.endsWith("drawings.css"));
  const fixed = sheets.flatMap((file) =>
    [...readFileSync(file, "utf8").matchAll(/[\s;{](font|font-size|--t-[\w-]+):[^;}]*\dpx[^;}]*/g)].map(
      ([line]) => `${file}: ${line.trim()}`,
    ),
  );
  // What stands on an icon or a round button grows, too, until it would hide it.
  const hasEnd = /[: ]min\(.*rem\)?, \d+px\)/;
  expect(sheets.length).toBeGreaterThan(50);
  expect(fixed.filter((line) => !hasEnd.test(line))).toEqual([]);
});
