/*
 * Measures how near the rules for bare text come to the parting, readings and levels written into
 * the lessons. Each line is joined to plain characters and described anew, then held against the
 * line it came from. Differences are summed over all lessons and only their share is limited, so a
 * single line may well differ.
 */
import { expect, test } from "vitest";
import { describeLine } from "../../src/server/articles/describeLine.ts";
import { summaryOf } from "../../src/server/articles/finishArticle.ts";
import { levelOfText } from "../../src/server/articles/level.ts";
import { compileAll } from "./all.ts";

/** Where words begin, counted in characters. */
function borders(words: readonly string[]) {
  // Words of 2, 1 and 1 characters give 2, 3 and 4: each number ends one word and begins the next,
  // and the last is the length of the line.
  let at = 0;
  return new Set(words.map((word) => (at += word.length)));
}

const lacking = (all: ReadonlySet<number>, found: ReadonlySet<number>) =>
  [...all].filter((at) => !found.has(at)).length;

test("what articles get by rule is close to what people wrote into the lessons", () => {
  const { lessons, dictionary, book } = compileAll();
  const language = { dictionary, book, simplify: (text: string) => text, isTraditional: () => undefined };
  const [written, missed] = [
    { borders: 0, syllables: 0 },
    { borders: 0, syllables: 0, levels: 0 },
  ];
  for (const { text } of lessons) {
    const names = new Map(
      Object.values(text.speakers ?? {}).map((one) => [
        one.simplified.join(""),
        { pinyin: one.pinyin.join(" ") },
      ]),
    );
    const sentences = text.sentences.map((line) => ({
      ...line,
      ...describeLine(line.tSimplified.join(""), {}, names, language),
    }));
    text.sentences.forEach((line, index) => {
      const [those, these] = [line, sentences[index]!].map(({ tSimplified }) => borders(tSimplified));
      written.borders += those!.size;
      // Counted both ways: a border that the rules left out is one miss, one in the wrong place is
      // two.
      missed.borders += lacking(those!, these!) + lacking(these!, those!);
      const [said, read] = [line, sentences[index]!].map(({ pinyin }) => pinyin.split(" "));
      written.syllables += said!.length;
      // Compared by place, so one syllable too few makes those after it count as misses too.
      missed.syllables += said!.filter((syllable, at) => syllable !== read![at]).length;
    });
    if (levelOfText(summaryOf(sentences, book).levels) !== text.hskLevel) missed.levels++;
  }
  expect(missed.borders / written.borders).toBeLessThan(0.02);
  expect(missed.syllables / written.syllables).toBeLessThan(0.006);
  expect(missed.levels / lessons.length).toBeLessThan(0.05);
});
