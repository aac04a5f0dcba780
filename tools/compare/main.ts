/**
 * Shows what people notice of a change to a rule of the language: `npm run compare` asks the last landed version and this
 * work tree the same questions and prints the answers that differ. `npm run compare texts` asks only about texts, and
 * `npm run compare 81fa35a9 searches` compares with another commit.
 */

import { availableParallelism } from "node:os";
import { groupBy } from "../../src/rules/lists.ts";
import { dictionary } from "../../tests/support/dictionary.ts";
import { differences } from "./differences.ts";
import { questionsAbout } from "./questions.ts";
import { answersOf, lastLanded, nameOf, versionAt } from "./versions.ts";

const SUBJECTS = ["texts", "sentences", "searches"] as const;

const words = process.argv.slice(3);
const chosen = SUBJECTS.filter((subject) => words.includes(subject));
const commit = nameOf(words.find((word) => !chosen.some((subject) => subject === word)) ?? lastLanded());
console.log(`Since ${commit}:`);
const [before, now] = [versionAt(commit), "."];
const processes = Math.max(1, availableParallelism() >> 1);

const asked = groupBy(questionsAbout(dictionary), ({ subject }) => subject);
for (const subject of chosen.length > 0 ? chosen : SUBJECTS) {
  const questions = asked.get(subject)!;
  const texts = questions.map(({ question }) => question);
  const [earlier, today] = await Promise.all(
    [before, now].map((folder) => answersOf(folder, texts, processes)),
  );
  const found = differences(questions, earlier!, today!, dictionary);
  console.log(found.length > 0 ? found.join("\n") : `\nThe same answers about ${subject}.`);
}
