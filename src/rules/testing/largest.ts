import { sum } from "../lists.ts";
import type { Data, Value } from "../records/kinds.ts";
import { LONGEST_CODE, type KeyShape, type Shape, type TextShape } from "../records/shape.ts";

/** Sentences of words that the dictionary knows: they make more work than nonsense. */
const CHINESE = "我们今天学习中文，他说你喜欢喝茶还是咖啡。";

const filled = (text: string, length: number) =>
  text.repeat(Math.ceil(length / text.length)).slice(0, length);

/** The longest text of a shape; `index` tells it from its neighbours. */
function longestText({ most, like, example }: TextShape, index: number): string {
  if (example !== undefined) return example;
  const pattern = like?.toSorted((one, other) => other.length - one.length)[0];
  if (pattern === undefined) return `${filled(CHINESE, Math.max(0, most - String(index).length))}${index}`;
  // All its numbers together count.
  let left = String(index).padStart(pattern.replace(/\D/g, "").length, "0").slice(-pattern.length);
  return pattern.replace(/\d/g, () => {
    const [digit = "0"] = left;
    left = left.slice(1);
    return digit;
  });
}

const keyOf = (shape: KeyShape, index: number) =>
  shape.is === "code" ? String(shape.codes?.[index] ?? index) : longestText(shape, index);

const lengthOf = (value: Value) => JSON.stringify(value).length;

/**
 * The largest value that people may send for a shape, in so many characters of JSON. Where a list ends by its
 * characters, it has either many entries or long ones.
 */
export function largest(shape: Shape, entries: "many" | "long" = "many", room = Infinity): Value {
  const fill = (of: Shape, index: number, room: number): Value => {
    const within = Math.min(room, "longest" in of ? (of.longest ?? Infinity) : Infinity);
    switch (of.is) {
      case "flag":
        return false;
      case "number":
        return 1_700_000_000_000 + index;
      case "nothing":
        return null;
      case "code":
        return of.codes?.[index % of.codes.length] ?? filled("x", LONGEST_CODE);
      case "text":
        return longestText({ ...of, most: Math.max(1, Math.min(of.most, within - 2)) }, index);
      case "places":
        return of.of.map((one) => fill(one, index, within));
      case "list":
        return fillAll(within, of.most, (next, left) => [undefined, fill(of.of, next, left)]).map(
          ([, entry]) => entry,
        );
      case "map": {
        const keys = of.keys.is === "code" ? (of.keys.codes?.length ?? of.most) : of.most;
        const entry = (next: number, left: number) => {
          const key = keyOf(of.keys, next);
          return [key, fill(of.of, next, left - key.length - 3)] as const;
        };
        return Object.fromEntries(fillAll(within, Math.min(keys, of.most), entry));
      }
      case "fields": {
        const named = Object.entries(of.of).filter(([, { is }]) => is !== "nothing");
        const shapes = [...(of.others ? [["", of.others] as const] : []), ...named];
        const fields = fillAll(within, shapes.length, (next, left) => {
          const [name, below] = shapes[next]!;
          return [name, fill(below, index, left - name.length - 3)];
        });
        const others = of.others ? (fields.shift()?.[1] as Data) : {};
        return { ...others, ...Object.fromEntries(fields) };
      }
    }
  };

  /** As many entries as find room: each takes its share of it, or all that is left. */
  function fillAll<Key extends string | undefined>(
    room: number,
    most: number,
    entry: (next: number, left: number) => readonly [Key, Value],
  ) {
    const all: (readonly [Key, Value])[] = [];
    for (let left = room - 2; all.length < most;) {
      const one = entry(all.length, entries === "many" ? left / (most - all.length) : left);
      left -= (one[0]?.length ?? 0) + lengthOf(one[1]) + 4;
      if (left < 0 && all.length > 0) break;
      all.push(one);
    }
    return all;
  }

  return fill(shape, 0, room);
}

/** How long the JSON of the largest value is at most, without making it. */
export function longest(shape: Shape): number {
  switch (shape.is) {
    case "flag":
      return 5;
    case "number":
      return 24;
    case "nothing":
      return 4;
    case "code":
      return LONGEST_CODE + 2;
    case "text":
      return shape.most + 2;
    case "places":
      return sum(shape.of.map(longest)) + shape.of.length + 1;
    case "list":
      return Math.min(shape.longest ?? Infinity, shape.most * (longest(shape.of) + 1) + 2);
    case "map":
      return Math.min(
        shape.longest ?? Infinity,
        shape.most * (longest(shape.keys) + longest(shape.of) + 2) + 2,
      );
    case "fields": {
      const named = Object.entries(shape.of).map(([name, of]) => name.length + longest(of) + 4);
      return Math.min(shape.longest ?? Infinity, sum(named) + (shape.others ? longest(shape.others) : 0) + 2);
    }
  }
}
