import { expect, test } from "vitest";
import { answerMeaning, areNear, inEnglish, shortMeaning, meaningOnTile } from "./answerMeanings.ts";

test.each([
  ["classical final particle, similar to modern 了[le5]", "classical final particle"],
  ["the more … (越…越…)", "the more …"],
  ["(person who does a job, as in 服务员)", "(person who does a job)"],
  ["to look; to see (a film, a friend)", "to look; to see (a film, a friend)"],
  ["see 西安市[Xi1 an1 Shi4]", ""],
  ["always; ever; (with 不 or 没) never", "always; ever"],
  ["(with 不 or 没) never", ""],
  ["(loanword) chocolate", "chocolate"],
  ["dumbstruck (idiom); stunned", "dumbstruck; stunned"],
])("“%s” asks for “%s”", (english, asked) => expect(inEnglish(english)).toBe(asked));

test("what stands in the middle of a meaning is no remark", () => {
  expect(shortMeaning("as far as (sth) is concerned")).toBe("as far as sth is concerned");
  expect(shortMeaning("to push (a door)")).toBe("to push");
});

test.each([
  ["to appraise; to evaluate", "to appraise; to evaluate"],
  [
    "Chinese set expression, typically of 4 characters, often alluding to a story or historical quotation; idiom; proverb",
    "idiom; proverb",
  ],
  ["Zhonghua, historical and cultural term for China, often used to denote Chinese civilization", "Zhonghua"],
])("a tile says %s in short", (meaning, short) => {
  expect(meaningOnTile(meaning)).toBe(short);
});

test.each([
  ["for a long time", "a long time; half a day", true],
  ["well-known; famous", "well known for sth", true],
  ["to take photos (of sb)", "to take a photo", true],
  ["to look at", "to look for", true],
  ["to swim", "to travel", false],
])("“%s” and “%s” on two tiles: both right is %s", (one, other, isNear) =>
  expect(areNear(one, other)).toBe(isNear),
);

test("a first meaning that is all in brackets stays", () => {
  expect(answerMeaning("(measure word for horses, cloth); to match")).toBe(
    "(measure word for horses, cloth); to match",
  );
});
