import { expect, test } from "vitest";
import { AVATAR_COLLECTIONS, AVATARS_TO_CHOOSE } from "../../rules/people/avatars.ts";
import { drawAvatar } from "./drawAvatar.ts";

test("every collection can be drawn, each avatar always alike and without scripts", () => {
  for (const name of AVATAR_COLLECTIONS) {
    const drawing = drawAvatar(`${name}_7`);
    expect(drawing, name).toMatch(/^<svg [^>]+viewBox="0 0 100 100">/);
    expect(drawing, name).not.toMatch(/<script|onload|href="http/);
    expect(drawAvatar(`${name}_7`)).toBe(drawing);
  }
});

test("no two to choose from look the same", () => {
  expect(new Set(AVATARS_TO_CHOOSE.map(drawAvatar)).size).toBe(AVATARS_TO_CHOOSE.length);
});
