/** Lessons and articles: their lines, speakers and questions. */

import {
  articleFeatures,
  articleVisibility,
  learningTextType,
  type LearningTextType,
} from "../records/codes.ts";
import {
  anything,
  type Data,
  day,
  flag,
  isData,
  type Kind,
  list,
  mapOf,
  moment,
  named,
  type Of,
  oneOf,
  type ReportFault,
  text,
  type Value,
  whole,
  textUpTo,
} from "../records/kinds.ts";
import { field, optional, record, required, sparse, byServer, recordAt } from "../records/record.ts";
import { LONGEST_OF_EDITORS, LONGEST_TRANSLATION } from "./articleLengths.ts";

/** How a character of a line is built from others. */
export const characterDecomposition = record("CharacterDecomposition", {
  id: required("id", text),
  structure: required("structure", text),
  components: field("components", mapOf(text), {}),
});

const matchStatus = oneOf(["toDo", "done"], { cloud: ["0", "1"], phone: ["0", "1"], unknown: "toDo" });

/** What a word means in a line. */
export interface WordMeaning {
  /** What stands for it in the translation. Where nothing does, what its neighbours tell; then `english` is empty. */
  readonly here: string;
  readonly pinyin: string;
  readonly tag: string;
  readonly english: string;
}

/** Stored as "here/pinyin/tag/english". Their own "/" becomes "∕", which looks the same and parts nothing. */
const wordMeaning: Kind<WordMeaning> = {
  shape: text.shape,
  read(stored) {
    const parts = typeof stored === "string" ? stored.split("/") : [];
    if (parts.length !== 4) return undefined;
    const [here = "", pinyin = "", tag = "", english = ""] = parts.map((part) => part.replaceAll("∕", "/"));
    return { here, pinyin, tag: tag.toLowerCase() === "none" ? "" : tag, english };
  },
  write: ({ here, pinyin, tag, english }) =>
    [here, pinyin, tag, english].map((part) => part.replaceAll("/", "∕")).join("/"),
};

/** A line that is new is one word until the server has cut it. */
const words = list(textUpTo(LONGEST_OF_EDITORS), LONGEST_OF_EDITORS);

/** One line of a text: a sentence, what a speaker says, or the title. */
export const dialogueLine = record(
  "DialogueLine",
  {
    id: required(["id", "0"], text),
    /** Lines of one group belong together: questions and exercises follow a group. */
    groupId: required(["group_id", "1"], text),
    /** The line cut into words and punctuation. */
    tSimplified: required(["t_simplified", "2"], words),
    /** One reading for each of them. */
    tPinyin: required(["t_pinyin", "3"], words),
    pinyin: field(["pinyin", "4"], textUpTo(LONGEST_TRANSLATION), ""),
    translation: field(["translation", "5"], textUpTo(LONGEST_TRANSLATION), ""),
    failed: field(["failed", "8"], flag, false),
    training: optional(["training", "11"], text),
    matches: optional(["matches", "15"], list(characterDecomposition, LONGEST_OF_EDITORS)),
    /** Whether an editor has looked through them. */
    matchStatus: optional(["match_status", "16"], matchStatus),
    /** As its author typed it, where that says more than its words: 我 叫 欧阳娜娜。 */
    typed: optional(["typed", "17"], textUpTo(LONGEST_OF_EDITORS)),
    /** Nobody wrote the translation: it goes when the line says something else. */
    byMachine: optional(["by_machine", "18"], flag),
    /** Somebody has corrected the pinyin: it stays when the words are looked up again. */
    ownPinyin: optional(["own_pinyin", "19"], flag),
    /**
     * The same words as their author wrote them, if in traditional characters: 妳 beside 你. Who reads simplified ones has
     * `tSimplified`.
     */
    tTraditional: optional(["t_traditional", "20"], words),
    /** The same of simplified characters, where the dictionary writes the word in others: 妳 again. */
    tTyped: optional(["t_typed", "21"], words),
    ...byServer({
      /**
       * What the line says word by word where nobody has translated it: one text for each word. Words that only mean
       * something together, such as 上 次, have the same.
       */
      literal: sparse(["literal", "6"], list(text), []),
      words: field(["words", "7"], mapOf(list(wordMeaning)), {}),
      /** By the place of the word in the line. */
      positions: sparse(["positions", "9"], mapOf(list(anything)), {}),
      /** Id of a speaker of the text. */
      speaker: optional(["speaker", "10"], text),
      /** Other orders of the words that are right too. */
      simplifiedAlt: optional(["simplified_alt", "12"], list(text)),
      tSimplifiedAlt: optional(["t_simplified_alt", "13"], list(text)),
      possibleMatchesIds: optional(["possible_matches_ids", "14"], list(text)),
    }),
  },
  (line, { exercise }) =>
    // Older documents hold a list of which only the first counts.
    line.training === undefined && Array.isArray(exercise) && typeof exercise[0] === "string"
      ? { ...line, training: exercise[0] }
      : line,
);
export interface DialogueLine extends Of<typeof dialogueLine> {}

type OwnCharacters = Pick<DialogueLine, "tSimplified" | "tTraditional" | "tTyped">;

/** The Chinese text of a line, as it is edited. */
export const chineseIn = ({ tSimplified, typed }: Pick<DialogueLine, "tSimplified" | "typed">) =>
  typed ?? tSimplified.join("");

/** A line in its author's own characters, without the blanks that only part its words. */
export const typedIn = ({ tTraditional, tTyped, tSimplified }: OwnCharacters) =>
  (tTraditional ?? tTyped ?? tSimplified).join("");

/** What stands below the Chinese of a line. "OK" says itself, and of an untranslated line there is nothing to say. */
export const translationBelow = (line: DialogueLine): string =>
  line.failed || line.translation === chineseIn(line) ? "" : line.translation;

const NOTHING: WordMeaning = { here: "", pinyin: "", tag: "", english: "" };

/** The meanings of a line as it holds them: a word that stands twice has one for each place. */
export function storedMeanings(
  words: readonly string[],
  meanings: readonly (WordMeaning | undefined)[],
): DialogueLine["words"] {
  const byWord = new Map<string, WordMeaning[]>();
  words.forEach((word, index) => {
    const meaning = meanings[index] ?? NOTHING;
    const others = byWord.get(word);
    if (others) others.push(meaning);
    else byWord.set(word, [meaning]);
  });
  return Object.fromEntries([...byWord].filter(([, all]) => all.some((meaning) => meaning !== NOTHING)));
}

/**
 * What the word at a place of the line means there, as far as a translation tells. Older texts know one meaning for all
 * its places, and guesses where there was no translation.
 */
export function meaningAt(
  { tSimplified, words, failed }: Pick<DialogueLine, "tSimplified" | "words" | "failed">,
  index: number,
): WordMeaning | undefined {
  if (failed) return undefined;
  const word = tSimplified[index] ?? "";
  const meanings = Object.hasOwn(words, word) ? words[word]! : [];
  const earlier = tSimplified.slice(0, index).filter((other) => other === word).length;
  const found = meanings.length > 1 ? meanings[earlier] : meanings[0];
  return found?.here || found?.english ? found : undefined;
}

/**
 * What the word at a place likely means, as a line says it word by word that nobody has translated. Nobody knows it for
 * sure: it is shown as a guess.
 */
export function guessAt(
  { tPinyin, literal, failed }: Pick<DialogueLine, "tPinyin" | "literal" | "failed">,
  index: number,
): string | undefined {
  const guess = failed ? literal[index] : undefined;
  // Names have only their sound.
  return guess === tPinyin[index] ? undefined : guess || undefined;
}

/** What is told of a word where it stands. */
export interface WordGloss {
  readonly text: string;
  readonly isGuess: boolean;
}

export function glossAt(line: DialogueLine, index: number): WordGloss | undefined {
  const text = meaningAt(line, index)?.here || guessAt(line, index);
  return text ? { text, isGuess: line.failed } : undefined;
}

/** All that a word means in a line, each meaning once. */
export const meaningsOfWord = (
  { words, failed }: Pick<DialogueLine, "words" | "failed">,
  word: string,
): readonly WordMeaning[] =>
  (!failed && Object.hasOwn(words, word) ? words[word]! : []).filter(
    ({ here, english }, index, all) =>
      english !== "" && all.findIndex((other) => other.here === here && other.english === english) === index,
  );

/** A line of which nothing is known yet. */
export const EMPTY_LINE: DialogueLine = {
  id: "",
  groupId: "",
  tSimplified: [],
  tPinyin: [],
  pinyin: "",
  translation: "",
  literal: [],
  words: {},
  failed: true,
  positions: {},
};

export const speaker = record("Speaker", {
  id: required(["id", "0"], text),
  simplified: field(["simplified", "1"], list(text), []),
  pinyin: field(["pinyin", "2"], list(text), []),
  translation: field(["translation", "3"], text, ""),
  gender: optional(["gender", "4"], text),
  /** The name as the author of a text in traditional characters wrote it: 于 is no 於. */
  traditional: optional(["traditional", "5"], list(text)),
});
export interface Speaker extends Of<typeof speaker> {}

/** A name, to be read like a line. */
export const lineOfName = ({ simplified, pinyin, traditional }: Speaker) => ({
  tSimplified: simplified,
  tPinyin: pinyin,
  tTraditional: traditional,
});

export const choiceQuestion = record("ChoiceQuestion", {
  correct: required(["correct", "0"], textUpTo(1000)),
  groupId: required(["group_id", "1"], text),
  incorrect: required(["incorrect", "2"], list(textUpTo(1000), 10)),
  question: required(["question", "3"], textUpTo(1000)),
});
export interface ChoiceQuestion extends Of<typeof choiceQuestion> {}

const openQuestion = record("OpenQuestion", {
  id: required(["id", "0"], text),
  /** A model answer. */
  answer: required(["answer", "1"], named(dialogueLine)),
  groupIds: field(["group_ids", "2"], list(text), []),
  /** Words that the learner's answer should use. */
  words: field(["words", "3"], list(text), []),
  question: required(["question", "4"], named(dialogueLine)),
});
export interface OpenQuestion extends Of<typeof openQuestion> {}

const state = {
  /** False once it was deleted. */
  active: field("active", flag, true),
  /** What is new for phones. */
  updated: optional("updated", moment),
};
/**
 * What stays of a deleted text: phones say "Article deleted", the author's account takes it along, and by its category it
 * still counts for those who completed it.
 */
const LEFT = ["active", "updated", "updated_admin", "creator", "category"];

export const leftOfDeleted = (document: Data): Data =>
  Object.fromEntries(Object.entries(document).filter(([field]) => LEFT.includes(field)));

/** Nothing of what it said is there any more. */
export const isEmptied = (document: Data | null) =>
  document?.active === false && Object.keys(document).every((field) => LEFT.includes(field));

/** What people themselves write in the document of a text: all else of a `learningText` comes from the server. */
export const privateText = recordAt("cn_articles_private/{text}", "PrivateText", {
  ...state,
  /** Who may read it, and by name. */
  visibility: optional("visibility", list(articleVisibility)),
  users: field("users", list(text), []),
});
export const lessonText = recordAt("cn_articles_lessons/{text}", "LessonText", {
  ...state,
  /** False while the server does it again. */
  stable: field("stable", flag, true),
  /** Also while it is not out yet. */
  edited: optional("updated_admin", moment),
});

/** A lesson or an article. */
export const learningText = record("LearningText", {
  textId: required(["text_id", "7"], text),
  learningTextType: field(["learning_text_type", "17"], learningTextType, "lesson"),
  title: field(["title", "27"], text, ""),
  /** The whole text. */
  simplified: field(["text", "3"], text, ""),
  date: required(["date", "4"], day),
  creationDate: field(["creation_date", "5"], moment, 0),
  creator: field(["creator", "6"], text, ""),
  category: field(["category", "8"], text, "miscellaneous"),
  /** The words that the text teaches. */
  words: field(["words", "15"], list(text), []),
  hskLevel: field(["hsk", "16"], whole, 1),
  imageId: field(["image_id", "18"], whole, 0),
  features: field(["features", "19"], articleFeatures, "basic"),
  visibility: optional(["visibility", "20"], list(articleVisibility)),
  choiceQuestions: optional(["choice_questions", "21"], list(choiceQuestion)),
  openQuestions: optional(["open_questions", "22"], list(openQuestion)),
  /** By their ids. */
  speakers: optional(["speakers", "23"], mapOf(speaker)),
  /** The first line is the title. */
  sentences: field(["sentences", "24"], list(dialogueLine), []),
  positions: optional(["positions", "25"], mapOf(list(anything))),
  /** Who the text is shared with. */
  users: sparse(["users", "26"], list(text), []),
  /** Language of the translations. */
  toLanguage: sparse(["to_language", "28"], text, "en"),
  /** Only while the changes of an article are being saved. */
  state: optional([null, null], oneOf(["inProgress"])),
});
export interface LearningText extends Of<typeof learningText> {}

/** Where documents without lines of their own end a sentence: a line feed, or the two signs that stand for one. */
const LINE_END = /\n|\\n/;

function cutAtLineEnds(tokens: unknown): string[][] {
  const lines: string[][] = [[]];
  for (const token of Array.isArray(tokens) ? tokens.map(String) : []) {
    if (token === "\n" || token === "\\n") lines.push([]);
    else lines.at(-1)!.push(token);
  }
  return lines;
}

/** Some documents hold the text as one run of tokens, and the title apart. */
function linesFromTokens(textId: string, document: Data): Data[] {
  const { title_pinyin, title_english, t_title_simplified, t_title_pinyin } = document;
  const [tokens, readings] = [cutAtLineEnds(document.t_simplified), cutAtLineEnds(document.t_pinyin)];
  const [pinyin = [], english = []] = [document.pinyin, document.english].map((text) =>
    typeof text === "string" ? text.split(LINE_END) : [],
  );
  const lines = pinyin.map((reading, index) => ({
    t_simplified: tokens[index] ?? [],
    t_pinyin: readings[index] ?? [],
    pinyin: reading,
    translation: english[index] ?? "",
  }));
  const title = { t_simplified: t_title_simplified, t_pinyin: t_title_pinyin, pinyin: title_pinyin };
  // Phone and server read the document each for itself and have to agree on the ids: sounds are named by them.
  return [{ ...title, translation: title_english }, ...lines].map((line, index) => ({
    ...(line as Data),
    id: `${textId}_${index}`,
    group_id: `${textId}_${index}`,
  }));
}

/** The lines as the document holds them. */
export const storedLines = (textId: string, document: Data): Value =>
  document.sentences ?? linesFromTokens(textId, document);

/** One of them: the text may be long, and only this line matters. */
export function storedLine(textId: string, document: Data | null, id: string): Data | undefined {
  if (!document || document.active === false || document.stable === false) return undefined;
  const lines = storedLines(textId, document);
  return Array.isArray(lines) ? lines.filter(isData).find((line) => line.id === id) : undefined;
}

/** Reads a document whose path says which text it is and of which type. */
export function learningTextFromDocument(
  textId: string,
  type: LearningTextType,
  document: Data | null | undefined,
  report?: ReportFault,
): LearningText | undefined {
  if (!isData(document) || document.active === false || (document.stable ?? true) !== true) return undefined;
  const text = learningText.fromCloud(
    {
      ...document,
      sentences: storedLines(textId, document),
      text: document.text ?? document.simplified ?? null,
      text_id: textId,
      learning_text_type: type,
    },
    report,
  );
  return text && { ...text, title: text.title || (text.sentences[0]?.tSimplified.join("") ?? "") };
}

const DIGITS = "0123456789";
const LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

/** Ids for new lines, unlike each other and those in use. `random` gives 0 to below 1. */
function newIds(
  count: number,
  used: ReadonlySet<string>,
  length: number,
  signs: string,
  random: () => number,
) {
  const ids = new Set<string>();
  while (ids.size < count) {
    const id = Array.from({ length }, () => signs[Math.floor(random() * signs.length)]).join("");
    if (!used.has(id)) ids.add(id);
  }
  return [...ids];
}

export const newLineIds = (count: number, used: ReadonlySet<string>, random: () => number) =>
  newIds(count, used, 3, LETTERS + DIGITS, random);

export const newGroupIds = (count: number, used: ReadonlySet<string>, random: () => number) =>
  newIds(count, used, 4, DIGITS, random);

/** Letters alone: ids of lessons are numbers, those of courses have an underscore. */
export const newTextId = (random: () => number) => newIds(1, new Set(), 20, LETTERS, random)[0]!;
