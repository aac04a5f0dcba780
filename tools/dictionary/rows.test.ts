import { expect, test } from "vitest";
import { allRows, rowFor } from "../../src/rules/dictionary/company.ts";
import { piecesOf, remembering, wordBookOf } from "../../src/rules/dictionary/index.ts";
import { likelyMeaning } from "../../src/rules/dictionary/likely.ts";
import { nearIn } from "../../src/rules/dictionary/near.ts";
import { dictionary } from "../../tests/support/dictionary.ts";

const { find } = remembering(wordBookOf(dictionary));

test("each row of meanings.txt decides in its own sentence", () => {
  const silent = allRows().filter((row) => {
    const words = piecesOf(dictionary, row.sentence);
    return !words.some(
      (word, index) =>
        word === row.word &&
        rowFor(words, index, nearIn(words, index, find)) === row &&
        likelyMeaning(words, index, find) === row.meaning,
    );
  });
  expect(silent.map(({ word, meaning, sentence }) => `${word} | ${meaning} | … | ${sentence}`)).toEqual([]);
});
