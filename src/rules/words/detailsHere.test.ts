import { expect, test } from "vitest";
import { aWord } from "../testing/index.ts";
import { detailsHere, isMeant } from "./detailsHere.ts";
import { wordAt, wordKey, wordOfKey, writtenAt } from "./wordHere.ts";

const sending = aWord("发", "fā", "to send", {
  traditional: "發",
  readings: {
    fā: { pinyin: "fā", entries: [{ english: "to send" }], traditional: ["發"] },
    fà: { pinyin: "fà", entries: [{ english: "hair" }], traditional: ["髮"] },
  },
});

test.each([
  ["fà", "", "fà"],
  // Of a light syllable only the traditional form tells which one it is.
  ["fa", "", "fā"],
  ["fa", "髮", "fà"],
  ["", "髮", "fà"],
  ["fā", "髮", "fā"],
  ["", "", "fā"],
])("发 where it is read “%s” and written “%s” is %s", (pinyin, form, read) => {
  const details = detailsHere(sending, { pinyin, form }, false);
  expect(details.primary).toMatchObject({ pinyin: read, english: read === "fā" ? "to send" : "hair" });
  expect(isMeant(details, { word: "发", pinyin, form })).toBe(true);
  expect(isMeant(details, { word: "发", pinyin: read === "fā" ? "fà" : "fā", form: "" })).toBe(false);
});

test("who reads traditional characters is told what only the form in view means", () => {
  const forms = [
    { traditional: "麵", entries: [{ english: "noodles" }] },
    { traditional: "面", entries: [{ english: "face" }] },
  ];
  const face = aWord("面", "miàn", "face; noodles", {
    traditional: "麵",
    readings: { miàn: { pinyin: "miàn", entries: [{ english: "face; noodles" }], forms } },
  });
  const here = { pinyin: "miàn", form: "面" };
  expect(detailsHere(face, here, true)).toMatchObject({ traditional: "面", primary: { english: "face" } });
  const icon = { definition: "noodles", pinyin: "miàn", svg: "<svg/>" };
  const similar = [
    { word: "面条", english: "noodles" },
    { word: "脸", english: "face (of a person)" },
  ];
  const seen = detailsHere({ ...face, icon, similar }, here, true);
  expect([seen.icon, seen.similar?.map(({ word }) => word)]).toEqual([undefined, ["脸"]]);
  expect(detailsHere(face, here, false).primary.english).toBe("face; noodles");
});

test("a picture stays with what it shows", () => {
  const icon = { definition: "to send", pinyin: "fā", svg: "<svg/>" };
  const pictured = { ...sending, icon };
  expect(detailsHere(pictured, { pinyin: "fā", form: "發" }, true).icon).toBe(icon);
  expect(detailsHere(pictured, { pinyin: "fà", form: "" }, false).icon).toBeUndefined();
  const hair = { ...sending, icon: { definition: "hair", pinyin: "fà", svg: "<svg/>" } };
  expect(
    ["fā", "fà"].map((pinyin) => detailsHere(hair, { pinyin, form: "" }, false).icon?.definition),
  ).toEqual([undefined, "hair"]);
});

test("the characters of an author stand where they were typed, and all others as everybody writes them", () => {
  const traditionalOf = (word: string) => (word === "们" ? "們" : undefined);
  const line = { tSimplified: ["你", "你", "们"], tPinyin: ["nǐ", "nǐ", "men"] };
  const all = (own: object, script?: typeof traditionalOf) =>
    [0, 1, 2].map((index) => writtenAt({ ...line, ...own }, index, script)).join("");
  const traditional = { tTraditional: ["妳", "你", ""] };
  expect([all(traditional, traditionalOf), all(traditional)]).toEqual(["妳你們", "你你们"]);
  const simplified = { tTyped: ["你", "妳", "们"] };
  expect([all(simplified, traditionalOf), all(simplified)]).toEqual(["你妳們", "你妳们"]);
  expect(wordAt({ ...line, ...traditional }, 0, traditionalOf).form).toBe("妳");
});

test("a word survives in an address; older ones have its characters only", () => {
  const grown = { word: "长", pinyin: "zhǎng", form: "長" };
  expect(wordOfKey(wordKey(grown))).toEqual(grown);
  expect(wordOfKey("长")).toEqual({ word: "长", pinyin: "", form: "" });
});
