import { lineLength, type Point } from "./drawing.ts";

/** Dots and other short strokes: fingers are coarse, so their place and length matter less. */
const SHORT = 150;
const [NEAR, NEAR_FOR_SHORT] = [185, 235];
/** Which way a stroke leads shows only where it leads far enough; one with many points may turn back. */
const LEADS = 60;
const BENT = 10;

const distance = ([x, y]: Point, [otherX, otherY]: Point) => Math.hypot(x - otherX, y - otherY);

/** Is this the stroke that was asked for? `median` is the way of the brush through it. */
export function matchStroke(median: readonly Point[], line: readonly Point[]): boolean {
  const [start, end] = [median[0], median.at(-1)];
  const [from, to] = [line[0], line.at(-1)];
  if (!start || !end || !from || !to) return false;

  const length = lineLength(median);
  const drawnLength = lineLength(line);
  const isShort = length < SHORT;
  const [least, most] = isShort ? [0.15, 3.5] : [0.25, 3];
  if (drawnLength <= length * least || drawnLength >= length * most) return false;

  const near = isShort ? NEAR_FOR_SHORT : NEAR;
  const isNear = ([x, y]: Point, [otherX, otherY]: Point) =>
    Math.abs(x - otherX) < near && Math.abs(y - otherY) < near;
  if (!isNear(from, start) || !isNear(to, end)) return false;

  const leadsElsewhere = ([0, 1] as const).some((axis) => {
    const way = end[axis] - start[axis];
    const drawnWay = to[axis] - from[axis];
    // The left side of 口 leans a little; who draws it straight down leads nowhere else.
    return Math.min(Math.abs(way), Math.abs(drawnWay)) > LEADS && Math.sign(way) !== Math.sign(drawnWay);
  });
  if (leadsElsewhere && median.length < BENT) return false;

  return distance(from, start) < distance(to, start) || distance(to, end) < distance(from, end);
}
