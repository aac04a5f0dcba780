import { pinyinMarksToNumbers } from "../chinese/pinyin.ts";
import { basesOf, otherForms, otherNamesOf, spellingsOf } from "./bothEnglishes.ts";
import type { AskedFor, Dictionary, DictionaryEntry } from "./dictionary.ts";
import { GLOSS_END, READING_END, SENSE_END } from "./format.ts";
import { openSpelling } from "./misspelt.ts";
import { openPhrases } from "./typedPhrase.ts";
import { typedSound, withoutTones, type TypedSound } from "./typedSound.ts";

/** So many results people see at most. For more of them, `DEPTH` has to grow, too. */
const SHOWN = 61;
/** Rows that each condition collects before they are ranked: with fewer, better ones would be missed. */
const DEPTH = 60;
/** So many words that mean or sound just like what was typed go first. */
const BEST = 5;
/** Rows in which such words are looked for: most learners never meet the others. */
const COMMON = 50_000;
/** A word whose meaning only contains the term has to be so many times better known than one that means just that. */
const HANDICAP = 10;
/** As much better known for each reason why somebody may mean another: 喂 is "hello", but only on the phone. */
const DOUBT = 2;
/** As much better known where the row says nothing of it: 东 is "east", and also a landlord. */
const UNSEEN = 100;
/** The best known words of all are hardly better known than the next ones. */
const KNOWN_TO_ALL = 100;
/** So many senses a row has room for. */
const IN_ROW = 5;
const WELL_KNOWN = 11_000;
/** Behind them the dictionary has slips of its own, such as "Bejing". */
const WELL_SPELT = 30_000;
/** Whoever types "3" looks for 三, not for all that happened in a year with a 3. */
const NUMBERS = "zero one two three four five six seven eight nine ten".split(" ");
/** Whoever types more looks for no word, and each word and letter takes its time. */
const [MOST_SAID, MOST_WORDS, LONGEST_PHRASE] = [12, 4, 40];
const SAYS_LITTLE = /^(?:an?|the|to|of|for|too|very|i|my|your|his|her|our|their|is|am|are|some|.*'.*)?$/;
/** They tell something only where nothing else is said: "can I pay by card" asks for paying and cards. */
const HOLDS_TOGETHER =
  /^(?:he|she|can|could|will|would|do|does|did|have|has|you|me|we|us|it|they|this|that|there|here|by|with|in|on|at|from|and|or|please|want|need|get|be|it's)$/;
/** So many words more a meaning may have than somebody typed. */
const MOST_BEYOND = 2;
/** Where fewer words are found, and none that people know, something else may be meant. */
const FEW = 3;
const LONGEST_SYLLABLE = 6;
/** Says whether a hit counts, by the offsets at which it begins and ends. */
type Fits = (start: number, end: number) => boolean;

/** One way in which a word can match. */
interface Condition {
  /** A text with a line per word. */
  readonly text: string;
  readonly part: string;
  readonly fits?: Fits;
  readonly fitsRow?: (row: number) => boolean;
}

/** Something in English, and the rows of the words that have to do with it. */
interface Meaning {
  /** Ways to say it. */
  readonly terms: readonly string[];
  readonly mentioned: readonly number[];
  /** Words with a sense that is just that: with several characters any sense, otherwise one of the first. */
  readonly exactly: ReadonlySet<number>;
}

const isLetterOrDigit = (code: number) =>
  (code >= 97 && code <= 122) || (code >= 48 && code <= 57) || (code >= 0xdf && code < 0x250);

/** 一不做，二不休 and 哈利·波特 are also typed without their marks. */
const withoutMarksInside = (text: string) => text.replace(/[，·]/g, "");

/** What somebody typed or copied, as it is compared: "ＤＶＤ" from a Chinese keyboard, "苹 果", and no mark behind "thank you!". */
export const soughtText = (text: string) =>
  withoutMarksInside(text)
    .normalize("NFKC")
    .toLowerCase()
    .replace(/(?<=\p{Script=Han})\s+(?=\p{Script=Han})/gu, "")
    // Both are written everywhere; ours are 台灣 and 舞台.
    .replaceAll("臺", "台")
    .replace(/^[^\p{L}\p{N}]+|[^\p{L}\p{N}]+$/gu, "");

const eachOnce = (entries: readonly DictionaryEntry[]) =>
  entries.filter(({ rank }, at) => entries.findIndex((other) => other.rank === rank) === at).slice(0, SHOWN);

/** Rows by their distance from what was asked. */
const inOrder = (distances: ReadonlyMap<number, number>) =>
  [...distances].toSorted(([, one], [, other]) => one - other).map(([row]) => row);

const distanceOf = (row: number) => row + KNOWN_TO_ALL;

const withoutArticles = (typed: string) => typed.replace(/(?<!\S)an? (?=\S)/g, "");

/** Not as a part of a longer word: "cat", but not in "category". */
function hasWord(text: string, word: string, isBegun = false) {
  for (let at = text.indexOf(word); at >= 0; at = text.indexOf(word, at + 1)) {
    if (isBegun ? isWordStart(text, at) : isWholeWord(text, at, at + word.length)) return true;
  }
  return false;
}
/** "Non-vegetarian" is no "vegetarian". */
const isWordStart = (text: string, start: number) =>
  !isLetterOrDigit(text.charCodeAt(start - 1)) && !text.startsWith("non-", start - 4);
const isWholeWord = (text: string, start: number, end: number) =>
  isWordStart(text, start) && !isLetterOrDigit(text.charCodeAt(end));

/**
 * Finds words by characters, pinyin or English while a person types. What a typed sound asks for, with tones or
 * without, says typedSound.ts; the notation of tones is in pinyin.ts.
 *
 * Rows lie in rank order. Each condition therefore looks only as far as the last of `DEPTH` rows that the conditions
 * before it have found: the cheap ones go first.
 */
export class DictionarySearch {
  readonly #dictionary: Dictionary;
  /** In small letters, as phones type t恤 and 卡拉ok. */
  readonly #words: string;
  readonly #traditional: string;
  readonly #english: string;
  readonly #sensitive: string;
  /** All readings without tones and blanks, a line per word. */
  readonly #sounds: string;
  /** Only what nothing is found for needs it. */
  #spelling: ReturnType<typeof openSpelling> | undefined;
  #phrases: ReturnType<typeof openPhrases> | undefined;

  constructor(dictionary: Dictionary) {
    this.#dictionary = dictionary;
    this.#words = withoutMarksInside(dictionary.column("word").toLowerCase());
    this.#traditional = withoutMarksInside(dictionary.column("traditional").toLowerCase());
    this.#english = dictionary.column("senses").toLowerCase();
    this.#sensitive = dictionary.column("sensitive").toLowerCase();
    this.#sounds = withoutTones(dictionary.column("pinyin")).replaceAll(",", "");
  }

  search(text: string, showSensitive: boolean): DictionaryEntry[] {
    // "the toilet" is a toilet, "to miss someone" to miss. "a" and "an" may be pinyin.
    const query = soughtText(text)
      .replaceAll("’", "'")
      .replace(/^(?:where(?:'s| is) )?the (?=\S)|(?<=\S) some(?:one|body|thing)$/g, "")
      .replace(/^one (?=(?:hundred|thousand|million)$)/, "")
      .replace(/^(?:\d|10)$/, (figure) => NUMBERS[Number(figure)]!);
    if (query === "") return [];
    if (/\p{Script=Han}/u.test(query))
      return this.#entries(this.#written(query, showSensitive), showSensitive, (row) =>
        this.#writtenAs(row, query),
      ).map((entry) => (this.#isForm(entry.rank, query) ? { ...entry, traditional: query } : entry));
    const sound = typedSound(query);
    const rows = this.#meaningOrSounding(query, sound, showSensitive);
    const entries = this.#entries(rows, showSensitive, (row) => ({
      reading: sound && this.#readingFor(row, sound),
      form: this.#formMeaning(row, query),
    }));
    const common = entries.filter(({ rank }) => rank < COMMON);
    const { meant, words = [] } = (sound && this.#nearlySounding(sound, entries.length > 0)) ?? {};
    const isFound = common.length >= FEW || common.some(({ rank }) => rank < WELL_KNOWN);
    if (!isFound && meant === undefined) {
      // Rarer readings stand in explanations: "also pr. [shui2]".
      const asExplained = sound && entries.length === 0 ? pinyinMarksToNumbers(query) : query;
      const corrected = asExplained === query ? this.#corrected(query) : asExplained;
      if (corrected !== query) return eachOnce([...entries, ...this.search(corrected, showSensitive)]);
    }
    const rowsBySound = meant === undefined ? words : [meant];
    const isHeard = sound !== undefined && entries.some(({ rank }) => this.#readingFor(rank, sound) === 0);
    const hasParts = !isFound && rowsBySound.length === 0 && !isHeard;
    const parts = this.#entries(hasParts ? this.#wordByWord(query) : rowsBySound, showSensitive);
    // 收视 is "to watch TV", which few people say: 看 and 电视 follow. So does 今天 behind 井田 for "jingtian". But what only
    // has "he can" in its explanation comes last.
    const short = withoutArticles(query);
    const terms = query.includes(" ")
      ? [query, short, this.#asSpelt(short), ...otherNamesOf(short), ...otherForms(short)]
      : [];
    const whole = terms.flatMap((part) =>
      this.#rowsWith({ text: this.#english, part, fits: this.#isWholeSense }, BEST),
    );
    const meantSo = entries.filter(({ rank }) => whole.includes(rank)).slice(0, 2);
    const best =
      meantSo.length > 0
        ? meantSo
        : entries.filter(({ rank }) => rank < COMMON || whole.includes(rank)).slice(0, 1);
    return parts.length > 0 ? eachOnce([...best, ...parts, ...entries]) : entries;
  }

  #entries(rows: readonly number[], showSensitive: boolean, asked?: (row: number) => AskedFor) {
    return [...new Set(rows)]
      .filter((row) => showSensitive || this.#isHarmless(row))
      .slice(0, SHOWN)
      .map((row) => this.#dictionary.entry(row, asked?.(row)));
  }

  /** 吃饭 for "chifang", and 看 and 电影 for "kan dianying". But "change" is English. */
  #nearlySounding({ parts }: TypedSound, isFound: boolean) {
    const letters = parts.join("");
    const fits: Fits = (_, end) => /^\s?$/.test(this.#sounds.charAt(end));
    const sounding = this.#rowsWith({ text: this.#sounds, part: `\n${letters}`, fits }, 1, WELL_KNOWN);
    if (letters.length > LONGEST_PHRASE || sounding.length > 0) return undefined;
    const english = this.#common(this.#english);
    const isEnglish = parts.every((part) => hasWord(english, part) || this.#isMeaning(part));
    // No syllable is as long as "teacher".
    if (isEnglish && (parts.length === 1 || parts.some((part) => part.length > LONGEST_SYLLABLE)))
      return undefined;
    this.#phrases ??= openPhrases(
      this.#common(this.#sounds)
        .trim()
        .split("\n")
        .map((readings) => readings.split(READING_END, 1)[0]!),
    );
    const { meant, words } = this.#phrases(parts);
    return { meant: isEnglish ? undefined : meant, words: isFound ? [] : words };
  }

  /** 珍珠奶茶 "bubble milk tea" for "bubble tea". Otherwise 做 and 作业 for "do homework", which is no entry. */
  #wordByWord(typed: string): number[] {
    if (typed.split(" ").length > MOST_SAID) return [];
    const parts = this.#partsOf(typed).filter((word) => !SAYS_LITTLE.test(word));
    const telling = parts.filter((word) => !HOLDS_TOGETHER.test(word));
    const words = telling.length > 0 ? telling : parts;
    if (!typed.includes(" ") || words.length > MOST_WORDS) return [];
    const rowsByWord = words.map((word) => this.#meaningOrSounding(word, undefined, false));
    // "I'm sick" asks for "sick".
    if (rowsByWord.length === 1) return rowsByWord[0]!.slice(0, BEST);
    return [...this.#holdingAll(words), ...rowsByWord.flatMap((rows) => rows.slice(0, 1))];
  }

  /** "No smoking" is one thing in "no smoking room". */
  #partsOf(typed: string): string[] {
    const words = typed.split(" ");
    const parts: string[] = [];
    for (let at = 0; at < words.length;) {
      const pair = words.slice(at, at + 2);
      const isTelling = pair.some((word) => !SAYS_LITTLE.test(word) && !HOLDS_TOGETHER.test(word));
      const isOne = pair.length === 2 && words.length > 2 && isTelling && this.#isMeaning(pair.join(" "));
      parts.push(isOne ? pair.join(" ") : pair[0]!);
      at += isOne ? 2 : 1;
    }
    return parts;
  }

  #isMeaning(typed: string) {
    return [...spellingsOf(typed), ...otherNamesOf(typed)].some(
      (part) =>
        this.#rowsWith({ text: this.#english, part, fits: this.#isWholeSense }, 1, WELL_SPELT).length > 0,
    );
  }

  /**
   * Words of which one meaning holds all that was typed, the shortest and best known first: 转账 "to transfer (money to
   * a bank account)" for "transfer money", and 误机 "to miss a plane" for "missed my flight".
   */
  #holdingAll(words: readonly string[]): number[] {
    const ways = words.map((word) => [
      ...new Set([word, ...basesOf(word)].flatMap((one) => [...spellingsOf(one), ...otherNamesOf(one)])),
    ]);
    /** How many more words the shortest such meaning has. */
    const beyond = (row: number) =>
      Math.min(
        ...this.#dictionary
          .cell("senses", row)
          .toLowerCase()
          .split(/[;/\t\v]/)
          .filter((meaning) => ways.every((way) => way.some((one) => hasWord(meaning, one))))
          .map((meaning) => meaning.split(" ").filter((one) => !SAYS_LITTLE.test(one)).length - words.length),
      );
    const fitsRow = (row: number) => beyond(row) <= MOST_BEYOND;
    const [rarest = []] = ways.toSorted(([one = ""], [other = ""]) => other.length - one.length);
    const rows = this.#inOrder(
      rarest.map((part) => ({ text: this.#english, part, fits: this.#isWholeWord, fitsRow })),
      BEST,
      COMMON,
    );
    return inOrder(new Map(rows.map((row) => [row, row * HANDICAP ** beyond(row)]))).slice(0, 1);
  }

  /** What a text with a line per word says of those that learners meet. */
  #common(text: string) {
    return text.slice(0, this.#dictionary.linesOf(text)[WELL_KNOWN]);
  }

  #corrected(typed: string) {
    this.#spelling ??= openSpelling(
      this.#common(this.#english),
      this.#common(this.#dictionary.column("pinyin")),
      (word) =>
        this.#rowsWith({ text: this.#english, part: word, fits: this.#isWholeWord }, 1, WELL_SPELT).length >
        0,
    );
    return this.#spelling(typed);
  }

  /** Whoever types 妳 reads 妳 in the row of 你. */
  #isForm(row: number, typed: string) {
    return (
      this.#dictionary.cell("word", row) !== typed &&
      this.#dictionary.readings(row).some(({ traditional }) => traditional.includes(typed))
    );
  }

  /** 髮 is how 发 is written where it means "hair". */
  #writtenAs(row: number, typed: string): AskedFor {
    if (this.#dictionary.cell("word", row) === typed) return { form: typed };
    const reading = this.#dictionary
      .readings(row)
      .findIndex(({ traditional }) => traditional.includes(typed));
    return reading < 0 ? {} : { reading, form: typed };
  }

  /** "pine" is 松 in traditional texts, and "loose" 鬆. */
  #formMeaning(row: number, typed: string) {
    if (this.#dictionary.cell("forms", row) === "") return undefined;
    const terms = [...spellingsOf(typed), ...otherNamesOf(typed), ...otherForms(typed)];
    const forms = this.#dictionary.readings(row).flatMap(({ forms = [] }) => forms);
    return forms.find(({ senses }) =>
      senses.some((sense) => terms.some((term) => hasWord(sense.toLowerCase(), term))),
    )?.traditional;
  }

  /** The word itself, longer ones, then those whose English mentions it. */
  #written(typed: string, showSensitive: boolean): number[] {
    const texts = [this.#words, this.#traditional];
    const containing = this.#inOrder(texts.map((text) => ({ text, part: typed })));
    const exact = this.#exact(typed);
    const soundOf = (row: number) =>
      this.#dictionary.readings(row)[this.#writtenAs(row, typed).reading ?? 0]!.pinyin;
    /** 妳 was "milk" in old books. */
    const isForgotten = (row: number) =>
      this.#isForm(row, typed) &&
      !this.#dictionary.readings(row).some(({ traditional }) => traditional[0] === typed);
    // 想像 is another way to write 想象: one of the two is enough, the one that lessons teach.
    const isTwice = (row: number) =>
      exact.includes(row) && row !== exact[0] && (soundOf(row) === soundOf(exact[0]!) || isForgotten(row));
    return [
      ...exact,
      ...containing,
      ...(containing.length < DEPTH ? this.#inOrder(this.#mentioning(typed, showSensitive)) : []),
    ].filter((row) => !isTwice(row));
  }

  #mentioning(typed: string, showSensitive: boolean, fits?: (text: string) => Fits): Condition[] {
    const texts = showSensitive ? [this.#english, this.#sensitive] : [this.#english];
    return texts.map((text) => ({ text, part: typed, fits: fits?.(text) }));
  }

  /**
   * "water" finds 水 before the words that only have to do with water; "xuexi" 学习 before 学校. Words that one sees
   * to fit go before those that only mention the term: 和 can also be "to mix with water".
   */
  #meaningOrSounding(typed: string, sound: TypedSound | undefined, showSensitive: boolean): number[] {
    // "zhongyao" is 重要, and not the "Zhong Yao" who wrote so well.
    const isPinyin = sound && this.#inOrder(this.#soundingJust(sound), 1, COMMON).length > 0;
    const english = isPinyin ? typed : this.#asSpelt(this.#withoutArticles(typed, sound));
    // Of one letter people want to see pinyin. Only "I" is a word.
    const isLetter = /^[a-hj-z]$/.test(typed);
    // "eyes" is an eye, and "tax" means taxes.
    const meanings = [spellingsOf(english), [...otherNamesOf(english), ...otherForms(english)]].map((terms) =>
      this.#meaning(isLetter ? [] : terms, showSensitive),
    );
    const isUnfinished = sound !== undefined && !isPinyin && this.#isUnfinished(sound);
    const best = this.#best(meanings, sound, isUnfinished);
    // "faster" is "fast" where no word means just that. Each look at all texts takes its time.
    if (
      !isLetter &&
      !best.some((row) => row < WELL_KNOWN && meanings.some(({ terms }) => this.#isOwnMeaning(row, terms)))
    ) {
      const bases = this.#meaning(basesOf(english), showSensitive);
      best.splice(2, 0, ...this.#best([bases]));
      meanings.push(bases);
    }
    const mentioned = meanings.flatMap((meaning) => meaning.mentioned);
    const isEnglish = isLetter || /^\d+$/.test(typed) || mentioned.some((row) => row < COMMON);
    const others = this.#inOrder([
      ...(sound ? this.#sounding(sound) : []),
      ...[this.#words, this.#traditional].map((text) => ({ text, part: typed })),
      ...(isEnglish
        ? []
        : this.#mentioning(typed, showSensitive, (text) => (start) => isWordStart(text, start))),
    ]);
    const rows = [...new Set([...others, ...mentioned])].sort((a, b) => a - b).slice(0, DEPTH);
    const beginning = isEnglish ? undefined : typed;
    const fitness = new Map(rows.map((row) => [row, this.#fitness(row, meanings, sound, beginning)]));
    // "aa" is AA制.
    const spelt = !isLetter ? this.#rowsWith({ text: this.#words, part: `\n${typed}` }, BEST) : [];
    return [...best, ...spelt, ...rows.toSorted((a, b) => fitness.get(a)! - fitness.get(b)!)];
  }

  #meaning(terms: readonly string[], showSensitive: boolean): Meaning {
    const mentioned = this.#inOrder(
      terms.flatMap((term) =>
        this.#mentioning(term, showSensitive, (text) => (start, end) => isWholeWord(text, start, end)),
      ),
    );
    const senses = terms.map((part) => ({ text: this.#english, part, fits: this.#isWholeSense }));
    let exactly = mentioned.length > 0 ? this.#inOrder(senses, DEPTH, COMMON) : [];
    // Whoever types "coconut milk" means 椰奶, however few books have it.
    if (exactly.length === 0 && terms.some((term) => term.includes(" ")))
      exactly = this.#inOrder(senses, BEST);
    const isKnownFor = (row: number) => this.#isExamined(row) || this.#plainlyMeans(row, terms);
    return { terms, mentioned, exactly: new Set(exactly.filter(isKnownFor)) };
  }

  /** "half an hour" is a "half hour". But 很多 is "a lot", and "an quan" 安全. */
  #withoutArticles(typed: string, sound: TypedSound | undefined) {
    const short = withoutArticles(typed);
    const isKnown = () =>
      this.#rowsWith({ text: this.#english, part: typed, fits: this.#isWholeSense }, 1, COMMON).length > 0 ||
      (sound !== undefined && this.#inOrder(this.#sounding(sound), 1).length > 0);
    return short === typed || isKnown() ? typed : short;
  }

  /**
   * "icecream", "wifi" and "dont" as the dictionary spells them, if nothing begins like that. "Wash hands" and "wash my
   * hands" are "to wash one's hands" there.
   */
  #asSpelt(typed: string) {
    const isBegun: Fits = (start) => isWordStart(this.#english, start);
    const letters = typed.replace(/[^a-z]/g, "");
    const beginning = { text: this.#english, part: typed, fits: isBegun };
    if (letters.length < 4 || letters.length > 30 || this.#rowsWith(beginning, 1, WELL_SPELT).length > 0)
      return typed;
    const words = typed.replace(/ (?:my|your|his|her|our|their)(?= )/g, "").match(/[a-z]+/g)!;
    const spellings = [Array.from(letters).join("[ ',-]{0,2}"), words.join("(?: one's| the| an?)? ")];
    const matches = spellings.map((spelling) =>
      new RegExp(`(?<![a-z])${spelling}(?![a-z])`).exec(this.#english),
    );
    return matches.find((one) => one)?.[0] ?? typed;
  }

  /** 0 where the row itself shows why it was found, 1 where only a rarer reading sounds like that, otherwise 2. */
  #fitness(row: number, meanings: readonly Meaning[], sound: TypedSound | undefined, begun?: string) {
    const reading = sound && this.#readingFor(row, sound);
    const isMeant = meanings.some(({ terms, exactly }) => exactly.has(row) || this.#plainlyMeans(row, terms));
    if (reading === 0 || isMeant) return 0;
    // "umbrel" will be an umbrella.
    if (begun && this.#plainlyMeans(row, [begun], true)) return 0;
    return reading === undefined ? 2 : 1;
  }

  /** The first rows that meet one of the conditions, before the row `until`. */
  #inOrder(conditions: readonly Condition[], limit = DEPTH, until = this.#dictionary.size): number[] {
    let found: number[] = [];
    let end = until;
    for (const condition of conditions) {
      const more = this.#rowsWith(condition, limit, end);
      found = [...new Set([...found, ...more])].sort((a, b) => a - b).slice(0, limit);
      if (found.length === limit) end = found.at(-1)!;
    }
    return found;
  }

  #rowsWith(
    { text, part, fits, fitsRow }: Condition,
    limit: number,
    until = this.#dictionary.size,
  ): number[] {
    const lines = this.#dictionary.linesOf(text);
    // A view of the text, not a copy.
    const searched = until < lines.length ? text.slice(0, lines[until]) : text;
    const rows: number[] = [];
    // A part may begin with the line feed before its row.
    const lead = part.startsWith("\n") ? 1 : 0;
    let at = searched.indexOf(part);
    while (at >= 0 && rows.length < limit) {
      if (fits && !fits(at, at + part.length)) {
        at = searched.indexOf(part, at + 1);
        continue;
      }
      const row = this.#dictionary.rowAt(text, at + lead);
      if (!fitsRow || fitsRow(row)) rows.push(row);
      const next = lines[row + 1];
      if (next === undefined) break;
      at = searched.indexOf(part, next - 1);
    }
    return rows;
  }

  /** A term stands in our own few words or in the first two senses. Explanations in brackets don't count. */
  #plainlyMeans(row: number, terms: readonly string[], isBegun = false) {
    const [first = ""] = this.#dictionary.cell("senses", row).toLowerCase().split(READING_END);
    const [gloss = "", rest] = first.split(GLOSS_END);
    const senses = (rest ?? gloss).split(SENSE_END, 2);
    const told = rest === undefined ? senses : [gloss, ...senses];
    const plain = told.map((sense) => sense.replace(/\([^() ]+ [^()]*\)/g, ""));
    return terms.some((term) => plain.some((sense) => hasWord(sense, term, isBegun)));
  }

  /** A listed word of several characters has few meanings, and learners know each. A character has many. */
  #isExamined(row: number) {
    return this.#dictionary.cell("level", row) !== "" && this.#dictionary.cell("word", row).length > 1;
  }

  #isHarmless(row: number) {
    return this.#dictionary.cell("sensitive", row) === "" || /\S/.test(this.#dictionary.cell("senses", row));
  }

  /** The word itself, in either script, the best known first: 乾 is "dry" long before it is a sign of the 八卦. */
  #exact(typed: string): number[] {
    const isWhole = (text: string): Fits => {
      return (start, end) => /\s/.test(text[start - 1]!) && /^\s?$/.test(text.charAt(end));
    };
    return this.#inOrder(
      [this.#words, this.#traditional].map((text) => ({ text, part: typed, fits: isWhole(text) })),
    );
  }

  /**
   * Words that mean or sound just like that. Names are the same in both languages: "beijing" is 北京, then 背景. An
   * elevator is first of all 电梯, and then what else is a lift.
   */
  #best(meanings: readonly Meaning[], sound?: TypedSound, isUnfinished = false): number[] {
    // Rare words too, unless it may be English, or somebody is still typing 希望: "xiwa".
    const until = isUnfinished || meanings.some(({ mentioned }) => mentioned.length > 0) ? COMMON : undefined;
    const sounding = this.#inOrder(sound ? this.#soundingJust(sound) : [], DEPTH, until).filter(
      (row) => this.#readingFor(row, sound!) === 0,
    );
    const means = (row: number) => meanings.some(({ terms }) => this.#plainlyMeans(row, terms));
    const isName = (row: number) => /^[A-Z]/.test(this.#dictionary.cell("pinyin", row)) && means(row);
    const near = meanings.map((meaning) => this.#nearest(meaning));
    const own = near.map((rows, at) => {
      const { terms } = meanings[at]!;
      return new Map([...rows].filter(([row]) => this.#isOwnMeaning(row, terms)));
    });
    // 长 is "long", and sounds no less than 龙 like what somebody typed.
    for (const row of sounding) own[0]!.set(row, distanceOf(row));
    // "hen" may be 很, 恨 or 狠, but a hen as well: who means it finds it among the first three.
    const [asked = [], ...others] = own.map(inOrder);
    const meant = asked.findIndex((row) => !sounding.includes(row));
    const together = meant > 2 ? asked.toSpliced(meant, 1).toSpliced(2, 0, asked[meant]!) : asked;
    return [
      ...sounding.filter(isName),
      ...[together, ...others].flatMap((rows) => rows.slice(0, BEST)),
      ...near.flatMap((rows) => inOrder(rows).slice(0, BEST)),
      ...sounding,
    ];
  }

  /** The better known a word is, and the plainer it says just that, the nearer: 发烧 goes before 高烧. */
  #nearest({ terms, mentioned, exactly }: Meaning): ReadonlyMap<number, number> {
    const rows = new Set([...exactly, ...mentioned.filter((row) => row < COMMON)]);
    return new Map(
      [...rows].flatMap((row): [number, number][] => {
        const doubts = this.#doubtsOf(row, terms);
        if (doubts !== undefined) return [[row, distanceOf(row) * DOUBT ** doubts]];
        const isShown = this.#isShown(row, terms);
        if (exactly.has(row)) return [[row, distanceOf(row) * (isShown ? DOUBT ** 2 : UNSEEN)]];
        // "dus" is no word, but the beginning of 读书: rarer ones, such as 杜甫, have to wait.
        const isKnown = exactly.size > 0 || row * HANDICAP < COMMON;
        const isNear = isKnown && isShown && this.#plainlyMeans(row, terms);
        return isNear ? [[row, distanceOf(row) * HANDICAP]] : [];
      }),
    );
  }

  /** What rare words mean in the open dictionary may be a slip. */
  #isOwnMeaning(row: number, terms: readonly string[]) {
    const isTrue = row < WELL_KNOWN || this.#dictionary.cell("senses", row).includes(GLOSS_END);
    return isTrue && this.#doubtsOf(row, terms) !== undefined;
  }

  /** What a row shows: our own few words, or else the first senses. */
  #shownBy(row: number) {
    const [own = "", rest] = this.#dictionary.cell("senses", row).toLowerCase().split(GLOSS_END, 2);
    return { senses: own.split(READING_END, 1)[0]!.split(SENSE_END, IN_ROW), isOurs: rest !== undefined };
  }

  /** "To get married" shows that somebody marries. */
  #isShown(row: number, terms: readonly string[]) {
    const shown = this.#shownBy(row).senses.join("; ");
    return terms.some((term) => hasWord(shown, term.length > 4 ? term.slice(0, -1) : term, true));
  }

  /** How many reasons there are to mean another word, though this one says first of all just that. */
  #doubtsOf(row: number, terms: readonly string[]): number | undefined {
    const { senses, isOurs } = this.#shownBy(row);
    const isCharacter = !isOurs && this.#dictionary.cell("word", row).length === 1;
    if (isCharacter && this.#dictionary.cell("level", row) === "") return undefined;
    const isSaidBy = (meaning: string) =>
      [meaning, meaning.replace(/^(?:to be|to|an?|the) |[-!?.]$/g, "")].some((said) => terms.includes(said));
    const doubts = senses[0]!.split("; ").flatMap((meaning, at) => {
      const short = meaning.replace(/ \([^()]*\)/g, "").replace(/^(to \S+) down$/, "$1");
      const ways = [meaning, short, short.replace(/^\([^()]*\) /, "")];
      const way = ways.findIndex(isSaidBy);
      return way < 0 ? [] : [way + Number(at > 0) + Number(isCharacter)];
    });
    return doubts.length > 0 ? Math.min(...doubts) : undefined;
  }

  #isWholeWord = (start: number, end: number) => isWholeWord(this.#english, start, end);

  /** A whole sense, or one of its parts: "open" in "to open; to drive", but not in "open country". */
  #isWholeSense = (start: number, end: number) =>
    this.#isWholeWord(start, end) &&
    /^(?:[!?]?(?:[\n\t\v/;]|$)| \()/.test(this.#english.slice(end, end + 2)) &&
    /(?:^|[\n\t\v/]|; )(?:to be |to |an? |the )?$/.test(this.#english.slice(Math.max(0, start - 8), start));

  /** The last syllable of a word that people know has more letters. */
  #isUnfinished(sound: TypedSound) {
    const fitsRow = (row: number) =>
      this.#readingFor(row, sound) === 0 &&
      sound.endsInside(this.#dictionary.cell("pinyin", row).split(READING_END, 1)[0]!);
    const begun = this.#sounding(sound).map((condition) => ({ ...condition, fitsRow }));
    return this.#inOrder(begun, 1, WELL_KNOWN).length > 0;
  }

  #soundingJust(sound: TypedSound) {
    return this.#sounding(sound, (_, end) => /^\s?$/.test(this.#sounds.charAt(end)));
  }

  #sounding(sound: TypedSound, fits?: Fits): Condition[] {
    const fitsRow = sound.isPrecise ? (row: number) => this.#readingFor(row, sound) !== undefined : undefined;
    return ["\n", READING_END].flatMap((before) =>
      sound.spellings.map((spelling) => ({ text: this.#sounds, part: before + spelling, fits, fitsRow })),
    );
  }

  /** Which reading of a word was asked for: 行 is also háng. */
  #readingFor(row: number, sound: TypedSound) {
    const readings = this.#dictionary.cell("pinyin", row).split(READING_END);
    // "dōngxī" is 东西, dōng xi, "thing": hardly anybody means dōng xī, "east and west".
    if (sound.isPrecise && readings[0]!.includes("5") && sound.nearlyFits(readings[0]!)) return 0;
    const index = readings.findIndex(sound.fits);
    const found = index < 0 && sound.isPrecise ? readings.findIndex(sound.nearlyFits) : index;
    return found < 0 ? undefined : found;
  }
}
