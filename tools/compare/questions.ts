import { readdirSync, readFileSync } from "node:fs";
import { hasHan, isPunctuation } from "../../src/rules/chinese/chineseText.ts";
import { foldDiacritics } from "../../src/rules/chinese/pinyin.ts";
import type { Dictionary, DictionaryEntry } from "../../src/rules/dictionary/index.ts";
import { type LearningText, learningText } from "../../src/rules/texts/texts.ts";
import { TARGET } from "../lessons/all.ts";

/** As answers.ts takes them: the kind of the question, and what it is about. */
export type ComparedQuestion = readonly [kind: string, text: string, ...others: string[]];

export interface ComparedCase {
  readonly subject: "texts" | "sentences" | "searches";
  readonly group: string;
  readonly question: ComparedQuestion;
  /** The word that somebody looks for. */
  readonly word?: string;
}

/** Longer sentences aren't put in order. */
const LONGEST_ORDER = 14;

/** "control" for "to control (somebody)". */
const typedFor = ({ gloss, senses }: DictionaryEntry) =>
  (gloss ?? senses[0] ?? "")
    .replace(/ ?\([^()]*\)/g, "")
    .split(/[;,]/)[0]!
    .replace(/^(?:to be|to|an?|the) /, "")
    .trim();

/** Each text is looked up once, for the best known of the words that it may stand for. */
function searches(
  group: string,
  words: readonly DictionaryEntry[],
  typed: (word: DictionaryEntry) => string,
) {
  const wordFor = new Map<string, string>();
  for (const word of words) {
    const text = typed(word);
    if (text && !wordFor.has(text)) wordFor.set(text, word.simplified);
  }
  return [...wordFor].map(([text, word]): ComparedCase => ({
    subject: "searches",
    group,
    question: ["search", text],
    word,
  }));
}

/** Blanks and "_" part words there, and phrases with a word before them; "=" and what follows is a meaning. */
function linesOfExamples() {
  const folder = "tools/dictionary";
  return readdirSync(folder)
    .filter((file) => file.endsWith(".txt"))
    .flatMap((file) => readFileSync(`${folder}/${file}`, "utf8").split("\n"))
    .filter((line) => !line.startsWith("#") && hasHan(line))
    .flatMap((line) => {
      const [, phrases] = /^\p{Script=Han}+ [^:]*: (.*)$/u.exec(line) ?? [];
      return phrases?.split(" ") ?? line.replace(/=\S+/g, "").replace(/[ _]/g, "");
    });
}

/** One word goes to the front, who does it into the next clause, and two neighbours change places. */
function ordersOf(words: readonly string[], line: readonly string[]): string[] {
  const mark = line.findIndex(isPunctuation);
  const comma = mark < 0 ? words.length : Math.max(1, mark);
  const middle = words.length >> 1;
  return [
    [...words.slice(-1), ...words.slice(0, -1)],
    [...words.slice(1, comma), words[0]!, ...words.slice(comma)],
    [...words.slice(0, middle - 1), words[middle]!, words[middle - 1]!, ...words.slice(middle + 1)],
  ].map((order) => order.join(" "));
}

function ordersIn({ sentences }: LearningText): ComparedCase[] {
  return sentences.flatMap(({ tSimplified }) => {
    const words = tSimplified.filter((word) => !isPunctuation(word));
    if (words.length < 3 || words.length > LONGEST_ORDER) return [];
    const orders = new Set(ordersOf(words, tSimplified));
    return [...orders].map((order): ComparedCase => ({
      subject: "sentences",
      group: "Words put in order",
      question: ["order", order, tSimplified.join(" ")],
    }));
  });
}

/** What learners wrote with given words, and each model with two words in the wrong order. */
function ownSentences(lessons: readonly LearningText[]): ComparedCase[] {
  const judged = (text: string, ...models: string[]): ComparedCase => ({
    subject: "sentences",
    group: "Sentences of one's own",
    question: ["judge", text, ...models],
  });
  const questions = lessons.flatMap(({ openQuestions = [] }) => openQuestions);
  const modelsOf = new Map(
    questions.map(({ words, answer }) => [
      words.toSorted().join(" "),
      [answer.tSimplified.join(" "), ...(answer.tSimplifiedAlt ?? [])],
    ]),
  );
  const answers = readFileSync("tools/lessons/answers.txt", "utf8")
    .split("\n")
    .flatMap((line) => {
      const [words = "", ...written] = line.split(" | ");
      const models = modelsOf.get(words.split(" ").toSorted().join(" ")) ?? [];
      return written.map((text) => judged(text, ...models));
    });
  const varied = [...modelsOf.values()].flatMap((models) =>
    models.flatMap((model) => {
      const words = model.split(" ");
      return words.slice(2).map((word, at) => {
        const swapped = [...words.slice(0, at), words[at + 1]!, words[at]!, word, ...words.slice(at + 3)];
        return judged(swapped.join(""), ...models);
      });
    }),
  );
  const lines = lessons.flatMap(({ sentences }) => sentences.map(({ tSimplified }) => tSimplified.join("")));
  return [...answers, ...varied, ...lines.map((line) => judged(line))];
}

/** What people ask the app, by all lessons and examples. */
export function questionsAbout(dictionary: Dictionary): ComparedCase[] {
  const lessons = readFileSync(TARGET, "utf8")
    .trim()
    .split("\n")
    .map((line) => learningText.fromCloud(JSON.parse(line), console.error)!);
  const words = [...new Set(lessons.flatMap((lesson) => lesson.words))]
    .map((word) => dictionary.entryOf(word)!)
    .sort((one, other) => one.rank - other.rank);
  const lines = lessons.flatMap(({ sentences, openQuestions = [] }) =>
    [...sentences, ...openQuestions.flatMap(({ question, answer }) => [question, answer])].map(
      ({ tSimplified }) => tSimplified.join(""),
    ),
  );
  return [
    ...searches("Searches by meaning", words, typedFor),
    ...searches("Searches by pinyin", words, ({ pinyin }) =>
      foldDiacritics(pinyin).replaceAll(" ", "").toLowerCase(),
    ),
    ...searches("Searches by characters", words, ({ simplified }) => simplified),
    ...[...new Set([...lines, ...linesOfExamples()])].map((line): ComparedCase => ({
      subject: "texts",
      group: "Texts of one's own",
      question: ["read", line],
    })),
    ...ownSentences(lessons),
    ...lessons.flatMap(ordersIn),
  ];
}
