/*
 * Checks how stroke data becomes outlines and medians, and how a median's length sets the writing
 * time.
 */
import { expect, test } from "vitest";
import { strokeDrawing, strokeTime, type Point } from "./drawing.ts";

test("strokes are read with their way of the brush, the axis turned", () => {
  const strokesData = "{'strokes': ['M 10 20 L 30 40'], 'medians': [[[10, 20], [30, 40]]]}";
  expect(strokeDrawing({ strokesData })).toEqual({
    outlines: ["M 10 20 L 30 40"],
    medians: [
      [
        [10, 880],
        [30, 860],
      ],
    ],
  });
  // Without medians each stroke still gets an entry, an empty one.
  expect(strokeDrawing({ strokesData: '{"strokes": ["M 0 0"]}' }).medians).toEqual([[]]);
  for (const spoiled of ["", "{", "[]", '{"strokes": 3}']) {
    expect(strokeDrawing({ strokesData: spoiled }).outlines).toEqual([]);
  }
});

test("a stroke takes as long as its way", () => {
  const line = (length: number): Point[] => [
    [0, 0],
    [length, 0],
  ];
  // 520 units take a second: 100 is raised to the least time, 1040 cut from two seconds to 1.5.
  expect([100, 260, 520, 1040].map((length) => strokeTime(line(length)))).toEqual([500, 500, 1000, 1500]);
});
