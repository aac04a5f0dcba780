/**
 * Reads a lesson as people write it; `lessons/README.md` shows the form. What the words mean and how they
 * are read is not known here.
 */

import type { Token } from "../../src/rules/dictionary/index.ts";

interface LessonPerson {
  readonly name: string;
  readonly pinyin: string;
  readonly translation: string;
  readonly gender: "female" | "male";
  /** Number of the picture beside the lines. */
  readonly id: string;
}
/** Everybody who appears, by name. */
export type People = ReadonlyMap<string, LessonPerson>;

export interface WrittenLine {
  /** Where it stands in the file, from 1. */
  readonly index: number;
  /**
   * Left out in a story, where nobody speaks.
   */
  readonly speaker?: string;
  /** Lines of one paragraph, or of one person speaking, share a group. */
  readonly group: number;
  /**
   * Words and marks in the order of the line; a token has a reading only where one was written in
   * braces.
   */
  readonly tokens: readonly Token[];
  readonly translation: string;
  /** Its words in other orders that are right too. */
  readonly others: (readonly Token[])[];
}

interface WrittenQuestion {
  readonly group: number;
  readonly question: string;
  readonly correct: string;
  readonly incorrect: readonly string[];
}

/** A question that the learner answers with a sentence of their own. */
interface WrittenOpenQuestion {
  readonly index: number;
  readonly question: WrittenLine;
  /** A model answer. */
  readonly answer: WrittenLine;
  /** What is right as well. */
  readonly others: readonly (readonly Token[])[];
  /** To be used in the answer. */
  readonly words: readonly string[];
}

export interface WrittenLesson {
  readonly file: string;
  readonly id: string;
  /**
   * 1 to 7, or what `Number` made of a wrong entry, in which case there is a fault.
   */
  readonly level: number;
  readonly category: string;
  /** The day on which it came out, where that isn't the first day of all. */
  readonly joined?: string;
  /**
   * Has group 0, which no other line has.
   */
  readonly title: WrittenLine;
  readonly lines: readonly WrittenLine[];
  readonly questions: readonly WrittenQuestion[];
  readonly openQuestions: readonly WrittenOpenQuestion[];
}

export interface Fault {
  readonly file: string;
  /**
   * Row of the file, from 1. Faults of the head as a whole have 1.
   */
  readonly index: number;
  readonly message: string;
}

/** Dots and dashes are written twice: …… and ——. */
const PUNCTUATION = "[，。：；！？、“”‘’《》（）·～]|…+|—+";
/**
 * One Chinese character or full-width mark is enough. Quotation marks and … aren't in the list,
 * because translations have them too: "Tea…" isn't Chinese.
 */
const isChinese = (row: string) => /[\u3400-\u9fff，。：；！？、《》（）]/.test(row);
/**
 * Either a mark, or a run of characters up to the next mark, space or brace, with a reading in
 * braces if one follows at once. 茶{chá}…… gives 茶 with chá, then ……. The lookahead is tested
 * before every character, which is what cuts 茶。 in two without a space. `matchAll` needs the "g".
 */
const TOKEN = new RegExp(`(${PUNCTUATION})|((?:(?!${PUNCTUATION})[^\\s{}])+)(?:\\{([^{}]+)\\})?`, "g");
/**
 * The whole text has to be one mark: …… is one, 茶。 is not.
 */
export const isPunctuation = (text: string) => new RegExp(`^(?:${PUNCTUATION})$`).test(text);

export function splitWords(chinese: string): Token[] {
  // Without braces the token has no `reading` key at all, rather than an undefined one.
  return [...chinese.matchAll(TOKEN)].map(([, mark, word, reading]) =>
    reading === undefined ? { text: mark ?? word! } : { text: word!, reading },
  );
}

/** 小雨 | Xiǎo yǔ | Xiaoyu | female | 1 */
export function parsePeople(source: string): People {
  const rows = source.split("\n").filter((row) => row && !row.startsWith("#"));
  // When a name stands twice, the later row wins.
  return new Map(
    rows.map((row) => {
      const [name, pinyin, translation, gender, id] = row.split("|").map((part) => part.trim());
      // Unlike a fault in a lesson, a bad row here throws at once, since every lesson is checked
      // against these people.
      if (!name || !pinyin || !translation || !id || (gender !== "female" && gender !== "male"))
        throw new Error(`people.txt: cannot read "${row}"`);
      return [name, { name, pinyin, translation, gender, id }];
    }),
  );
}

/**
 * Notes a fault and returns, so that one run reports as many as it can. Whoever calls it has to
 * see to it that reading can go on.
 */
type Refuse = (index: number, message: string) => void;

/** Its answers are counted when all is read. */
interface BegunQuestion {
  /**
   * The row of the question, where faults of its answers are reported too.
   */
  readonly index: number;
  readonly group: number;
  readonly question: string;
  readonly correct: string[];
  readonly incorrect: string[];
}

/**
 * `question` and `answer` stay empty until their translations are read; `parseLesson` drops what
 * still lacks one of them.
 */
interface BegunOpenQuestion {
  readonly index: number;
  question?: WrittenLine;
  answer?: WrittenLine;
  readonly others: Token[][];
  readonly words: string[];
}

/** What stands in the rows of a lesson. */
function readRows(source: string, people: People, refuse: Refuse) {
  // The values as written, checked only in `parseLesson`. The title isn't among them, since it is
  // a line with a translation.
  const head = new Map<string, string>();
  const lines: WrittenLine[] = [];
  const questions: BegunQuestion[] = [];
  const openQuestions: BegunOpenQuestion[] = [];
  let title: WrittenLine | undefined;
  // 0 while the head is read, from 1 on for the lines.
  let group = 0;
  // Once set it is never unset, so a text is a dialogue from its first name on.
  let speaker: string | undefined;
  /** A Chinese line that still waits for its translation, and where it then goes. */
  let open:
    | { line: Omit<WrittenLine, "translation" | "others">; keep: (line: WrittenLine) => void }
    | undefined;
  /** The line or the question to which "=" belongs. */
  let last: WrittenLine | undefined;

  // Completes the waiting Chinese line and hands it to whoever began it. `last` is the same object
  // that `keep` stores, so an order added to it later also reaches the lesson.
  function translate(translation: string, index: number) {
    if (!open) return refuse(index, "This translation follows no line of Chinese.");
    last = { ...open.line, translation, others: [] };
    open.keep(last);
    open = undefined;
  }

  function endParagraph() {
    // In a story an empty row starts a new group, but only when the current one has a line;
    // several empty rows thus count as one. In a dialogue only a new speaker does.
    if (speaker === undefined && group > 0 && lines.at(-1)?.group === group) group++;
    else if (title && group === 0) group = 1;
  }

  function readHead(text: string, index: number) {
    // A key that isn't listed, or one without ": " and a value, matches nothing, and the empty
    // list leaves `key` undefined.
    const [, key, value] = /^(id|level|category|joined|title): (.+)$/.exec(text) ?? [];
    if (!key || !value) refuse(index, "The head of a lesson has id, level, category and title.");
    else if (key === "title")
      open = { line: { index, group: 0, tokens: splitWords(value) }, keep: (line) => (title = line) };
    else head.set(key, value);
  }

  function readChinese(text: string, index: number) {
    // Only an ASCII colon followed by a space sets off a name; the full-width ： belongs to the
    // sentence.
    const [, name, spoken] = /^([^:\s]+):\s+(.*)$/.exec(text) ?? [];
    if (name && !people.has(name)) refuse(index, `"${name}" does not stand in people.txt.`);
    // A change of speaker starts a group, since the lines of a group are practised as one.
    if (name && name !== speaker && lines.length > 0) group++;
    // A line without a name is spoken by whoever spoke last.
    if (name) speaker = name;
    const tokens = splitWords(spoken ?? text);
    if (tokens.length === 0) refuse(index, "This line has no words.");
    open = {
      line: { index, group, tokens, ...(speaker && { speaker }) },
      keep: (line) => lines.push(line),
    };
  }

  /** "= the same words in another order", below a line */
  function readOtherOrder(line: WrittenLine, text: string, index: number) {
    const tokens = splitWords(text);
    // The words sorted, without marks and readings. 我 喝 茶。 and 茶 我 喝。 give the same text. A word
    // that stands twice has to stand twice in the other order too.
    const wordsIn = (all: readonly Token[]) =>
      all
        .flatMap(({ text: word }) => (isPunctuation(word) ? [] : word))
        .toSorted()
        .join(" ");
    if (wordsIn(tokens) !== wordsIn(line.tokens))
      refuse(index, "Another order has all the words of its line, and no others.");
    line.others.push(tokens);
  }

  /** The lines that a question is about. */
  function groupAbove(index: number) {
    // The last line that has its translation. Without one the callers get undefined, after the
    // fault has been noted.
    const above = lines.at(-1)?.group;
    if (above === undefined) refuse(index, "A question stands below the lines that it is about.");
    return above;
  }

  /** "+ right answer", "- wrong answer" */
  function readAnswer(sign: string, text: string, index: number) {
    const asked = questions.at(-1);
    // Goes to the latest question; how many answers it has is checked at the end.
    if (asked) (sign === "+" ? asked.correct : asked.incorrect).push(text);
    else refuse(index, "This answer belongs to no question.");
  }

  /** "?? question", "= model answer", "= another answer", "* words to use" */
  function readOpenQuestion(sign: string, text: string, index: number) {
    const about = groupAbove(index);
    if (about === undefined) return;
    const tokens = splitWords(text);
    const line = { index, group: about, tokens };
    // The question needs its translation before it is stored, but is begun at once, so that a
    // fault can name its row.
    if (sign === "??") {
      const begun: BegunOpenQuestion = { index, others: [], words: [] };
      openQuestions.push(begun);
      open = { line, keep: (question) => (begun.question = question) };
      return;
    }
    // The first "=" below a question is the model answer and waits for a translation. Later ones
    // are plain tokens without translation, and go to `others` because `answer` is filled by then.
    const asked = openQuestions.at(-1);
    if (!asked) refuse(index, "This belongs to no question that begins with ??.");
    else if (sign === "*") asked.words.push(...tokens.map((token) => token.text));
    else if (asked.answer) asked.others.push(tokens);
    else open = { line, keep: (answer) => (asked.answer = answer) };
  }

  for (const [index, row] of source.split("\n").entries()) {
    const position = index + 1;
    const text = row.trim();
    // Signs and keys are looked for in the untrimmed row. An indented "  Note: hot" or "  - so" is
    // therefore a translation, while "- milk" at the start of a row is an answer.
    const isTranslation = text !== "" && !isChinese(text) && !/^[?+-] |^\w+: /.test(row);
    // A translation has to stand in the very next row; even an empty row between is a fault.
    // Clearing `open` drops the line and keeps it from being reported twice.
    if (open && !isTranslation) {
      refuse(open.line.index, "This line has no translation below it.");
      open = undefined;
    }
    const [, sign = "", behind = ""] = /^(\?\?|[=*?+-]) (.*)$/.exec(text) ?? [];
    // The order of the cases matters. While the group is 0 everything but "=" belongs to the head,
    // so the title can have other orders. "=" belongs to a line only if `last` is the title or a
    // line of the text; below a "??" question it falls through to `readOpenQuestion`.
    if (text === "") endParagraph();
    else if (isTranslation) translate(text, position);
    else if (group === 0 && sign !== "=") readHead(text, position);
    else if (sign === "=" && last && (last === title || lines.includes(last)))
      readOtherOrder(last, behind, position);
    else if (sign === "?")
      questions.push({
        index: position,
        group: groupAbove(position) ?? 0,
        question: behind,
        correct: [],
        incorrect: [],
      });
    else if (sign === "+" || sign === "-") readAnswer(sign, behind, position);
    else if (sign) readOpenQuestion(sign, behind, position);
    else readChinese(text, position);
  }
  // The loop notices a missing translation only at the next row, and the last row has none.
  if (open) refuse(open.line.index, "This line has no translation below it.");
  return { head, title, lines, questions, openQuestions };
}

/**
 * Runs after all rows are read, because answers come below their question one by one.
 */
function checkQuestion({ index, correct, incorrect }: BegunQuestion, refuse: Refuse) {
  if (correct.length !== 1 || incorrect.length !== 2)
    refuse(index, "A question has one right answer (+) and two wrong ones (-).");
  else if (new Set([...correct, ...incorrect]).size < 3) refuse(index, "Two answers are the same.");
}

function checkOpenQuestion({ index, answer, others, words }: WrittenOpenQuestion, refuse: Refuse) {
  // A token has to be the whole word: 喝喝 doesn't count as 喝.
  const lacks = (tokens: readonly Token[]) =>
    words.some((word) => !tokens.some((token) => token.text === word));
  // The model answer isn't counted here, but it is tested for the words below.
  if (others.length === 0 || others.length > 3) refuse(index, "Write one to three other answers (=).");
  if (words.length < 2 || words.length > 4) refuse(index, "Name two to four words to use (*).");
  if ([answer.tokens, ...others].some(lacks)) refuse(index, "Each answer has all the words to use.");
}

export function parseLesson(
  file: string,
  source: string,
  people: People,
  categories: readonly string[],
): { lesson: WrittenLesson; faults: Fault[] } {
  const faults: Fault[] = [];
  const refuse: Refuse = (index, message) => void faults.push({ file, index, message });
  const { head, title, lines, questions, openQuestions } = readRows(source, people, refuse);

  for (const question of questions) checkQuestion(question, refuse);
  // Keeps the questions that have both lines, which also tells the type checker that neither is
  // undefined.
  const asked = openQuestions.flatMap(({ question, answer, ...rest }): WrittenOpenQuestion[] => {
    if (question && answer) return [{ question, answer, ...rest }];
    refuse(rest.index, "A question to answer has a model answer (=), both with their translation.");
    return [];
  });
  for (const question of asked) checkOpenQuestion(question, refuse);
  // A missing key becomes an empty text, which fails the tests below like a wrong value. Only
  // `joined` may be missing.
  const { id = "", level = "", category = "", joined } = Object.fromEntries(head);
  if (!/^\d+$/.test(id)) refuse(1, "The id of a lesson is a number.");
  if (!/^[1-7]$/.test(level)) refuse(1, "The level is 1 to 7; 7 stands for HSK 7-9.");
  if (!categories.includes(category)) refuse(1, `"${category}" is no category.`);
  if (joined !== undefined && !/^\d{4}-\d\d-\d\d$/.test(joined))
    refuse(1, "The day is written like 2027-01-31.");
  if (!title) refuse(1, "The lesson has no title.");
  if (lines.length < 2) refuse(1, "The lesson has no lines.");

  return {
    lesson: {
      file,
      id,
      level: Number(level),
      category,
      ...(joined !== undefined && { joined }),
      title: title ?? { index: 1, group: 0, tokens: [], translation: "", others: [] },
      lines,
      questions: questions.map(({ group, question, correct, incorrect }) => ({
        group,
        question,
        correct: correct[0] ?? "",
        incorrect,
      })),
      openQuestions: asked,
    },
    faults,
  };
}
