import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { foldDiacritics } from "../../src/rules/chinese/pinyin.ts";
import {
  briefDetailsOf,
  detailsOf,
  formIn,
  inTraditional,
  isSomebody,
} from "../../src/rules/dictionary/index.ts";
import { learningText } from "../../src/rules/texts/texts.ts";
import { detailsHere } from "../../src/rules/words/detailsHere.ts";
import {
  hereOf,
  type TraditionalOf,
  wordAt,
  type WordHere,
  wordKey,
  wordOfKey,
} from "../../src/rules/words/wordHere.ts";
import { hereAsked } from "../../src/subjects/exercises/engine/answerMeanings.ts";
import { asRead, indexText } from "../../src/subjects/exercises/engine/textIndex.ts";
import { dictionary } from "../../tests/support/dictionary.ts";
import { TARGET } from "./all.ts";

const formOf = formIn(dictionary.traditionalForms());
const lessons = readFileSync(TARGET, "utf8")
  .trim()
  .split("\n")
  .map((line) => learningText.fromCloud(JSON.parse(line), (fault) => expect.fail(fault))!);

function remembered<T>(find: (word: string) => T) {
  const known = new Map<string, T>();
  return (word: string): T => {
    if (!known.has(word)) known.set(word, find(word));
    return known.get(word)!;
  };
}
const briefly = remembered((word) => briefDetailsOf(dictionary, word));
const wholly = remembered((word) => detailsOf(dictionary, word));
const isSeveralWords = remembered((word) => {
  const readings = Object.values(briefly(word)?.readings ?? {});
  return readings.length > 1 || readings.some(({ forms }) => forms);
});

test.each<[string, TraditionalOf | undefined]>([
  ["simplified", undefined],
  ["traditional", (word, pinyin, line) => inTraditional(formOf, word, pinyin, line)],
])("every screen says of a word what its lesson says, in %s characters", (_, traditionalOf) => {
  const isTraditional = traditionalOf !== undefined;
  /** Behind a noun 里 and 上 have lost their tone, and alone they have it. Capitals tell nobody another sound. */
  const said = ({ word, pinyin, form }: WordHere) => {
    const spoken = /^[里上]$/.test(word) ? foldDiacritics(pinyin) : pinyin.normalize().toLowerCase();
    return [word, spoken, isTraditional && form].join(" ");
  };
  const differences = new Set<string>();
  for (const { textId, sentences, words, ...text } of lessons) {
    const compare = (screen: string, here: WordHere, there: WordHere) => {
      if (said(here) !== said(there))
        differences.add(`${textId} ${screen}: ${wordKey(here)}, ${wordKey(there)}`);
    };
    const index = indexText({ textId, sentences, words, ...text }, traditionalOf);
    const places = sentences.flatMap((line) =>
      line.tSimplified.map((_, index) => wordAt(line, index, traditionalOf)),
    );
    for (const here of places) {
      const details = (isSeveralWords(here.word) ? wholly : briefly)(here.word);
      if (details && !isSomebody(here.word, here.pinyin, Object.keys(details.readings)))
        compare("sheet", here, hereOf(detailsHere(details, here, isTraditional)));
    }
    for (const word of words) {
      const details = briefly(word)!;
      const asked = asRead(index, details);
      const here = hereAsked(asked);
      const inText = places.filter((one) => one.word === word);
      compare("practice", inText.find((one) => said(one) === said(here)) ?? inText[0]!, here);
      const after = detailsHere(details, wordOfKey(wordKey(here)), isTraditional);
      compare("page after it", here, hereOf(after));
      expect(after.primary.english).toBe(asked.primary.english);
    }
  }
  expect([...differences]).toEqual([]);
});
