import { expect, test } from "vitest";
import { readPicture } from "./pictures.ts";

const PNG = "89504e470d0a1a0a0000000d49484452";

test.each([
  ["jpg", `ffd8ffe00010${"00".repeat(14)}ffc20011080002012c`],
  ["png", `${PNG}0000012c00000002${"00".repeat(9)}0000000149444154`],
  ["webp", "52494646640000005745425056503820000000000000009d012a2c010200"],
  ["webp", "524946461a000000574542505650384c0d0000002f2b410010"],
  ["webp", "524946466400000057454250565038580a000000100000002b0100010000"],
])("%s: the first bytes tell how large a picture gets", (type, head) => {
  const bytes = Buffer.from(head, "hex");
  expect(readPicture(bytes)).toEqual({ type, width: 300, height: 2 });
  expect(readPicture(bytes.subarray(0, -4))).toBeNull();
});

test.each([
  [
    "a marker that is written twice",
    `ffd8ffffe00004ffffffc20011080002012c`,
    { type: "jpg", width: 300, height: 2 },
  ],
  ["a marker without a length", `ffd8ffd0ffc20011080002012c`, null],
  ["something between two parts", `ffd8ffe000020000ffc20011080002012c`, null],
  [
    "a PNG that moves",
    `${PNG}0000012c00000002${"00".repeat(9)}000000086163544c${"00".repeat(12)}0000000149444154`,
    null,
  ],
  ["a WebP that moves", "524946466400000057454250565038580a000000120000002b0100010000", null],
  ["another size before the picture's own", `89504e470d0a1a0a0000001043674249${"00000001".repeat(5)}`, null],
])("what browsers could read otherwise, %s, has their size or is refused", (_, head, expected) => {
  expect(readPicture(Buffer.from(`${head}00000000`, "hex"))).toEqual(expected);
});
