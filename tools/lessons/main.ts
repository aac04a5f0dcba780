/**
 * `npm run lessons` turns `lessons/` into the file from which the server fills itself, and tells how well the
 * lessons cover the words of their levels.
 * `npm run lessons read 8031 8032` prints lessons with their pinyin, for a careful second reading.
 * `npm run lessons asked 8031` prints the lines that learners put in order, with all orders that count as right.
 */

import { mkdirSync, writeFileSync } from "node:fs";
import { basename, dirname } from "node:path";
import { clausesOf, textOf } from "../../src/rules/chinese/clauses.ts";
import { ordersOf } from "../../src/rules/chinese/sameOrders.ts";
import { kindsIn } from "../../src/rules/dictionary/index.ts";
import { HSK_LEVELS } from "../../src/rules/words/hskLevels.ts";
import { indexText } from "../../src/subjects/exercises/engine/textIndex.ts";
import { compileAll, rowsOf, TARGET } from "./all.ts";

/** More than one unknown word in twenty, and reading turns into guessing. */
const HARD_SHARE = 0.05;

/**
 * All lessons are compiled before the command is looked at, so faults come to light whichever
 * command was given.
 */
const { lessons, faults, dictionary, book } = compileAll();
const levels = dictionary.levels();

/**
 * Without ids nothing is printed, unlike `printAsked`, which then takes all lessons.
 */
function printForReading(ids: readonly string[]) {
  for (const { text, hard } of lessons.filter((lesson) => ids.includes(lesson.text.textId))) {
    console.log(`\n## ${text.textId} (HSK ${text.hskLevel}) above the level: ${hard.join(" ") || "nothing"}`);
    for (const line of text.sentences) {
      // A line without a speaker, such as the title, gets no name in front.
      const speaker = line.speaker ? `${text.speakers?.[line.speaker]?.simplified.join("")}: ` : "";
      console.log(
        `${speaker}${line.tSimplified.join(" ")}\n  ${line.tPinyin.join(" ")}\n  ${line.translation}`,
      );
      // Questions are about a whole group, so they are printed once, below its last line. The
      // comparison is by identity, since two lines may have the same text.
      const isLast = line === text.sentences.findLast(({ groupId }) => groupId === line.groupId);
      for (const { groupId, question, correct, incorrect } of (isLast && text.choiceQuestions) || [])
        if (groupId === line.groupId) console.log(`  ? ${question} + ${correct} - ${incorrect.join(" - ")}`);
    }
    for (const { question, answer, words } of text.openQuestions ?? []) {
      console.log(`?? ${words.join(" ")}`);
      for (const { tSimplified, tPinyin, translation } of [question, answer])
        console.log(`  ${tSimplified.join(" ")}\n    ${tPinyin.join(" ")}\n    ${translation}`);
      for (const other of answer.tSimplifiedAlt ?? []) console.log(`  ${other}`);
    }
  }
}

function printAsked(ids: readonly string[]) {
  const kindOf = kindsIn(book.find);
  // No ids means every lesson.
  for (const { text } of lessons.filter((lesson) => ids.length === 0 || ids.includes(lesson.text.textId))) {
    const { lines, linesByWord } = indexText(text);
    // A line is found under several words; the Set lets it be printed once.
    for (const id of new Set([...linesByWord.values()].flatMap((found) => [...found]))) {
      const line = lines.get(id)!;
      // Orders are worked out within each clause, not across the line. The first is left out
      // below, and a clause with only one order prints nothing.
      const clauses = clausesOf(line, kindOf).map(({ words }) => ordersOf(words).map(textOf));
      console.log(`${text.textId} ${line.tSimplified.join(" ")}`);
      for (const orders of clauses)
        if (orders.length > 1) console.log(`  also ${orders.slice(1).join(", ")}`);
      for (const other of line.simplifiedAlt ?? []) console.log(`  = ${other}`);
    }
  }
}

function printLevels() {
  // `seen` holds the words of all lessons, `taught` below only those of one level. So a word can
  // be missing in its own level and still count in the second share.
  const seen = new Set(lessons.flatMap(({ text }) => text.words));
  for (const level of HSK_LEVELS) {
    const own = lessons.filter(({ text }) => text.hskLevel === level);
    const listed = [...levels].filter(([, of]) => of === level).map(([word]) => word);
    const taught = new Set(own.flatMap(({ text }) => text.words));
    const missing = listed.filter((word) => !taught.has(word));
    // The share of the level's listed words in whole percent: 3 of 8 gives 38 %.
    const shareOf = (words: readonly string[]) => `${Math.round((words.length / listed.length) * 100)} %`;
    console.log(
      `HSK ${level}: ${own.length} lessons with ${shareOf(listed.filter((word) => taught.has(word)))} of its ` +
        `${listed.length} words, ${shareOf(listed.filter((word) => seen.has(word)))} in lessons of any level`,
    );
    // Above level 4 the missing words are left out and only the shares are told.
    if (level <= 4 && missing.length > 0) console.log(`  missing: ${missing.join(" ")}`);
    for (const { file, hard, wordCount } of own) {
      // Exactly one in twenty still passes: 3 hard words of 60 are skipped, 4 of 60 are reported
      // as 6.7 %.
      if (hard.length / wordCount <= HARD_SHARE) continue;
      const percent = ((hard.length / wordCount) * 100).toFixed(1);
      console.log(`  ${basename(file)}: ${percent} % above the level: ${hard.join(" ")}`);
    }
  }
}

/**
 * The command is the fourth entry of `argv`; everything behind it is taken as ids of lessons.
 */
const [command, ...ids] = process.argv.slice(3);
// A single fault in any lesson stops every command, and the file for the server stays as it was.
// Setting `exitCode` instead of calling `exit` lets the messages be written out first.
if (faults.length > 0) {
  for (const { file, index, message } of faults) console.error(`${file}:${index}: ${message}`);
  process.exitCode = 1;
} else if (command === "read") printForReading(ids);
else if (command === "asked") printAsked(ids);
else {
  // `recursive` creates missing parent folders and doesn't mind one that exists already.
  mkdirSync(dirname(TARGET), { recursive: true });
  writeFileSync(TARGET, rowsOf(lessons));
  printLevels();
}
