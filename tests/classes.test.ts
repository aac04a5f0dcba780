import { readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { expect, test } from "vitest";

const read = (file: string) => readFileSync(file, "utf8");

test("every class that a component takes from a style sheet stands there", () => {
  const components = readdirSync("src", { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".tsx"))
    .map((file) => join("src", file));
  const taken = components.flatMap((file) => {
    const code = read(file);
    return [...code.matchAll(/import (\w+) from "(.+\.module\.css)"/g)].flatMap(([, styles, sheet]) => {
      const rules = read(join(dirname(file), sheet!));
      const names = [...code.matchAll(new RegExp(`\\b${styles}\\.(\\w+)`, "g"))].map(([, name]) => name!);
      return names.map((name) => ({ file, name, isThere: new RegExp(`\\.${name}\\b`).test(rules) }));
    });
  });
  expect(taken.length).toBeGreaterThan(500);
  expect(taken.filter(({ isThere }) => !isThere)).toEqual([]);
});
