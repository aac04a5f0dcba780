import { expect, test } from "vitest";
import type { Data, Value } from "../../cloud/documents.ts";
import { isData } from "../../rules/records/kinds.ts";
import { changeAll, merge, replace, type Dated } from "./moments.ts";

interface Step {
  at: number;
  kind: "set" | "merge" | "field" | "remove";
  data: Data;
  path: string[];
}

const NOTHING: Dated = { value: undefined, moments: 0 };

function take(document: Dated, { kind, data, path, at }: Step): Dated {
  switch (kind) {
    case "set":
      return replace(document, data, at);
    case "merge":
      return merge(document, data, at);
    case "field":
      return changeAll(document, [{ path, change: (old) => replace(old, at, at) }], at);
    case "remove":
      return changeAll(document, [{ path, change: (old) => replace(old, undefined, at) }], at);
  }
}

/** The same numbers for the same seed. */
function chance(seed: number) {
  return (below: number) => {
    seed = (seed * 48271) % 2147483647;
    return seed % below;
  };
}

/** Fields a and b hold values, m and n maps, at every depth. */
function randomData(pick: (below: number) => number, depth = 0): Data {
  const data: Record<string, Value> = {};
  for (const name of ["a", "b"]) if (pick(3) > 0) data[name] = pick(1000);
  if (depth < 2) for (const name of ["m", "n"]) if (pick(2)) data[name] = randomData(pick, depth + 1);
  return data;
}

const withoutEmptyMaps = (value: Value | undefined): Value | undefined => {
  if (!isData(value)) return value;
  const fields = Object.entries(value).map(([name, field]) => [name, withoutEmptyMaps(field)] as const);
  const full = fields.filter(([, field]) => field !== undefined);
  return full.length > 0 ? (Object.fromEntries(full) as Data) : undefined;
};

test("writes make the same document in whatever order they arrive", () => {
  for (let seed = 1; seed <= 1000; seed++) {
    const pick = chance(seed);
    const steps = Array.from({ length: 2 + pick(5) }, (_, index): Step => {
      const path = [...["m", "n"].slice(pick(3)), ["a", "b"][pick(2)]!];
      const kind = (["set", "merge", "merge", "field", "remove"] as const)[pick(5)]!;
      return { at: 10 + index, kind, data: randomData(pick), path };
    });
    const inOrder = steps.reduce(take, NOTHING);
    const arriving = steps.map((step) => ({ step, index: pick(1000) })).sort((a, b) => a.index - b.index);
    const late = arriving.map(({ step }) => step).reduce(take, NOTHING);
    expect(withoutEmptyMaps(late.value), `seed ${seed}`).toEqual(withoutEmptyMaps(inOrder.value));
  }
});

test("documents written whole again and again remember one moment, also by merges", () => {
  const record = { word: "好", level: 1, counts: { right: 1, wrong: 2 } };
  expect(replace(NOTHING, record, 5).moments).toBe(5);
  const merged = [6, 7, 8].reduce((document, at) => merge(document, record, at), NOTHING);
  expect(merged.moments).toEqual({ there: 8, absent: 0, fields: {} });
  expect(merge(merged, { level: 2 }, 9).moments).toEqual({ there: 8, absent: 0, fields: { level: 9 } });
});
