/**
 * Judges a sentence that a learner has made up, in simplified characters. Right is what the lesson knows, also about
 * somebody else or another day. Wrong is only what is never right in Chinese, whatever it is meant to say. Of everything
 * else no rule can tell.
 */

import { isPunctuation } from "./chineseText.ts";
import { type Clause, clausesOf, type Line, partsIn, textOf, type Word } from "./clauses.ts";
import { hasCoreOf, isNeverSaid, isPlain } from "./coreOf.ts";
import { isSaidEveryDay } from "./everyday.ts";
import { goTogether, pairsIn } from "./goTogether.ts";
import { withoutMistakes } from "./learnersMistakes.ts";
import { isWordThat } from "./lexicon.ts";
import { explain, mistakeIn } from "./mistakeIn.ts";
import { cutOwnWords, type Vocabulary } from "./ownWords.ts";
import { isPerson, type KindOf } from "./partsOfSentence.ts";
import { TOGETHER } from "./reasons.ts";
import { isFree, saysTheSame } from "./sameOrders.ts";
import { taggedText, wordPattern } from "./wordPatterns.ts";

export interface SentenceJudgement {
  readonly judgement: "right" | "wrong" | "unsure";
  /** The sentence without its mistakes, as far as anybody can tell. */
  readonly correction: string;
  /** A sentence for each of them. */
  readonly explanation: string;
}

const COUNTERPARTS: Readonly<Record<string, string>> = {
  ".": "。",
  ",": "，",
  ":": "：",
  ";": "；",
  "?": "？",
  "!": "！",
  '"': "",
  "<": "《",
  ">": "》",
  "[": "【",
  "]": "】",
  "{": "「",
  "}": "」",
  "(": "（",
  ")": "）",
};

/** A smiling face, also one of several characters. */
const EMOJI = /\p{Extended_Pictographic}|\p{Emoji_Modifier}|\p{Regional_Indicator}|\u200d|\ufe0f/gu;

/**
 * As Chinese is written: with its own marks, each once, and without blanks between words. "3.5" and "1,000" stay, and so
 * does a mark that Chinese lacks.
 */
export const asChinese = (text: string) =>
  text
    .replace(EMOJI, "")
    .replace(/(?<!\d)[.,:]|[.,:](?!\d)|[;?!"<>[\]{}()]/g, (mark) => COUNTERPARTS[mark]!)
    .replace(/([，。？！])\1+/g, "$1")
    .replace(/(?<=[^\w\s])\s+|\s+(?=[^\w\s])/g, "")
    .trim();

/** Only what is written counts: no marks, blanks or capitals. */
const written = (text: string) => text.replace(/[^\u4e00-\u9fa5a-z0-9]/gi, "").toLowerCase();

export const isSameSentence = (one: string, other: string) => written(one) === written(other);

/** `models`: sentences that are known to be right. Without a vocabulary the answer is only compared with them. */
export function judgeOwnSentence(
  answer: string,
  models: readonly Line[],
  vocabulary?: Vocabulary,
): SentenceJudgement {
  const right: SentenceJudgement = { judgement: "right", correction: answer, explanation: "" };
  if (models.some(({ tSimplified }) => isSameSentence(tSimplified.join(""), answer))) return right;
  const unsure: SentenceJudgement = { ...right, judgement: "unsure" };
  if (!vocabulary) return unsure;
  const modelWords = new Set(models.flatMap(({ tSimplified }) => tSimplified));
  const { kindOf, measuresOf = () => [] } = vocabulary;
  const isWord = (word: string) => modelWords.has(word) || vocabulary.isWord(word);
  const { correction, reasons } = withoutMistakes(answer, { kindOf, measuresOf, isWord });
  if (reasons.length > 0) return { judgement: "wrong", correction, explanation: reasons.join(" ") };
  if (!kindOf) return unsure;
  const judge = (sentence: string) => judgeBesideModels(sentence, models, { kindOf, measuresOf, isWord });
  const isRight = plainQuestions(answer).some((question) => judge(question)?.judgement === "right");
  return isRight ? right : (judge(answer) ?? unsure);
}

/** Before 去 不 去 stands only who and when: 我们 都 去 不 去 is wrong. */
const BEFORE_CHOICE = "(?<=(?:^|[，。！？])[^，。！？不没也都很太真就才常总已]*)";
const CHOICE = new RegExp(
  `${BEFORE_CHOICE}(?<!在)(?:([^都也很不没])不(?=\\1)|有没(?=有))([^，。！？吗吧了过]+?)呢?(?=？|$)`,
);
const IS_IT = new RegExp(`${BEFORE_CHOICE}是不是([^，。！？吗吧]+?)(?=？|$)`);
/** 你 去 不 去 and 你 是 不 是 去 ask what 你 去 吗 asks. */
const plainQuestions = (answer: string): string[] =>
  [answer.replace(IS_IT, "$1吗"), answer.replace(CHOICE, "$2吗")].filter((question) => question !== answer);

/** Things that the lesson counts, with their measure word: 衣服 with 件. */
const countedIn = (lines: readonly (readonly Clause[])[]): ReadonlyMap<string, string> =>
  new Map(
    lines.flat().flatMap(({ words }) =>
      words.flatMap(({ part, text }, at): [string, string][] => {
        // 一 张 会员 卡 counts 卡. 两 人 and 三 楼 need no measure word.
        const things = /^[aDg]*n+/.exec(partsIn(words.slice(at + 1)))?.[0] ?? "";
        const thing = words[at + things.length]?.text ?? "";
        return part === "m" && things && !isWordThat(thing, "uncounted") ? [[thing, text]] : [];
      }),
    ),
  );

/** One can like them, and behind others the next part of the sentence follows: 他 来 北京 那天 … */
const NO_TIME = /^(?:除夕|元旦|周末|那天|不久|路上|.*时候?|.*[前后])$/;

/** They tell how or why something happens, and stand before it like a time. */
const BEFORE_DEEDS = /^(?:突然|忽然|终于|为什么)$/;

/** The time comes last, where nothing else follows. */
function lateIn(words: readonly Word[]): string | undefined {
  const parts = partsIn(words);
  const from = parts.search(/(?:[tu]T*)+$/);
  if (from <= 0 || NO_TIME.test(words.at(-1)!.text)) return undefined;
  const before = words[from - 1]?.text === "了" ? from - 1 : from;
  const verb = words.slice(0, from).findLastIndex(({ part, text }) => part === "v" || /^[去回]$/.test(text));
  const isBehind =
    (verb >= 0 && parts[before - 1] === "n" && !/^[这那]个$/.test(words[before - 1]!.text)) ||
    isWordThat(words[before - 1]?.text ?? "", "whole");
  if (!isBehind) return undefined;
  const late = words.slice(parts.search(/[tu]T*$/));
  const [first] = late;
  if (first!.part === "u" && !BEFORE_DEEDS.test(first!.text)) return undefined;
  // 买 面包 在 超市 has another mistake.
  const [what = ""] = /^.+?(?=(?<=[ns])[pPb]|$)/.exec(parts.slice(verb, from)) ?? [];
  const done = words.slice(verb, verb + what.length).filter(({ part }) => !/[LC]/.test(part));
  const right = [...late, ...done].map(({ text }) => text).join("");
  return first!.part === "u"
    ? `${first!.text} stands before the verb: ${right}.`
    : `The time stands before what one does: ${right}.`;
}

/** Each is compared with each of the model. Nobody practises with longer sentences. */
const MOST_CLAUSES = 10;

function judgeBesideModels(
  answer: string,
  models: readonly Line[],
  vocabulary: Required<Vocabulary>,
): SentenceJudgement | undefined {
  const { kindOf } = vocabulary;
  const readings = new Map(
    models.flatMap(({ tSimplified, tPinyin }) => tSimplified.map((word, at) => [word, tPinyin[at] ?? ""])),
  );
  const pieces = cutOwnWords(answer, vocabulary);
  const own = clausesOf(
    { tSimplified: pieces, tPinyin: pieces.map((piece) => readings.get(piece) ?? "") },
    kindOf,
  );
  const lines = models.map((line) => clausesOf(line, kindOf));
  if ([own, ...lines].some((clauses) => clauses.length > MOST_CLAUSES)) return undefined;
  const words = own.flatMap((clause) => clause.words);
  const counted = countedIn(lines);
  const judged = (judgement: SentenceJudgement["judgement"], explanation = "", correction = answer) => ({
    judgement,
    correction,
    explanation,
  });

  const order = words.map(({ text }) => text);
  if (lines.some((clauses) => saysTheSame(clauses, order))) return judged("right");
  const misplaced = misplacedIn(words, models, kindOf) ?? lateIn(own.at(-1)?.words ?? []);
  if (misplaced) {
    const [mark = ""] = /[。！？]$/.exec(answer) ?? [];
    const reordered = own.length === 1 ? inOrderOf(models, words) : undefined;
    return judged("wrong", misplaced, reordered && reordered + mark);
  }
  const bare = order.findIndex(
    // 一 包 薯片 counts them, where the lesson counts 包.
    (word, at) =>
      /^[一两三四五六七八九十几]$/.test(word) && counted.has(order[at + 1]!) && words[at + 2]?.part !== "n",
  );
  if (bare >= 0) {
    const [number, thing] = order.slice(bare) as [string, string];
    const right = `${number}${counted.get(thing)}${thing}`;
    const because = `Between a number and what is counted stands a measure word: ${right}.`;
    return judged("wrong", because, answer.replace(number + thing, right));
  }
  return isVaried(lines, own, counted, vocabulary) ? judged("right") : undefined;
}

/** The same words as a sentence of the lesson has them, where one has them all. */
function inOrderOf(models: readonly Line[], words: readonly Word[]): string | undefined {
  const found = models
    .map((line) => compared(line, words))
    .find((beside) => beside?.order.length === words.length);
  return found?.whole(0, words.length).join("");
}

/** Why the order of the answer is wrong beside those models that have most in common with it. */
function misplacedIn(words: readonly Word[], models: readonly Line[], kindOf: KindOf): string | undefined {
  // 我 了 你 的 手机 lacks its verb, and so would each example.
  const says = ({ text, part }: Word) => /[abBv]/.test(part) || /^(?:verb|adj)$/.test(kindOf(text));
  const near = words.some(says) ? models.flatMap((line) => compared(line, words) ?? []) : [];
  const most = Math.max(...near.map(({ order }) => order.length));
  const reasons = near
    .filter(({ order }) => order.length === most)
    .map(({ line, order, whole }) => {
      const clauses = clausesOf(line, kindOf);
      const reason = saysTheSame(clauses, order) ? undefined : mistakeIn(clauses, order);
      if (!reason) return undefined;
      const example = whole(reason.from, reason.example.length);
      const isShown = models.some(({ tSimplified }) => tSimplified.join("").includes(example.join("")));
      const because = reason.because || (isShown && TOGETHER);
      return because ? { ...reason, because, example } : undefined;
    });
  const [reason] = reasons;
  return reason && !reasons.includes(undefined) ? explain(reason) : undefined;
}

/** 没脸 in 他 的 没脸 很 红, and 个人 in 那个 个人, where the lesson has 脸 and 人: the dictionary joined what stands apart. */
const isJoinedByChance = (word: string, known: ReadonlySet<string>) =>
  /^[没个].$/.test(word) && !known.has(word) && known.has(word[1]!);

const THOUGHT = wordPattern("^(?:s(?:觉得|说|听说|认为|希望)|希望|听说)(?=[jnqst]+[^jnqst])");
/** 我 觉得 and 医生 说: what follows is a sentence of its own. */
const withoutThought = (words: readonly Word[]) =>
  // Nobody asks what they think themselves.
  words[0]?.text.startsWith("我") && words.at(-1)?.text === "吗"
    ? words
    : words.slice((taggedText(words).match(THOUGHT)?.[0].split(" ").length ?? 1) - 1);
/**
 * Says what one of the models says, perhaps about others and another day, or what people say every day; and nothing
 * besides.
 */
function isVaried(
  lines: readonly (readonly Clause[])[],
  own: readonly Clause[],
  counted: ReadonlyMap<string, string>,
  vocabulary: Required<Vocabulary>,
): boolean {
  const models = lines.flat();
  const { kindOf } = vocabulary;
  const company = { ...vocabulary, pairs: pairsIn(models) };
  const isRight = (words: readonly Word[]) =>
    isPlain(words, kindOf) || models.some((model) => hasCoreOf(model.words, words, counted));
  const known = new Set(models.flatMap(({ words }) => words.map(({ text }) => text)));
  if (own.some(({ words }) => words.some(({ text }) => isJoinedByChance(text, known)))) return false;
  const isSaid = ({ words }: Clause) => isRight(words) || isRight(withoutThought(words));
  const isBeside = (clause: Clause) =>
    // 他 医生 lacks its 是.
    (isFree(clause) && (clause.isTelling || !/^[他她它]/.test(textOf(clause.words)))) ||
    isSaidEveryDay(textOf(clause.words).replaceAll(" ", ""));
  return (
    own.some(isSaid) &&
    own.every(
      (clause) =>
        !isNeverSaid(clause.words) && goTogether(clause, company) && (isBeside(clause) || isSaid(clause)),
    )
  );
}

/** What both sentences say, each in its order. Undefined when they say too much else. */
function compared(model: Line, answer: readonly Word[]) {
  // Whom they are about makes no difference.
  const [tSimplified, words] = [model.tSimplified, answer.map(({ text }) => text)].map((all) =>
    all.map((word) => (isPerson(word) ? "我" : word)),
  ) as [string[], string[]];
  const own = tSimplified.filter((word) => !isPunctuation(word));
  const take = (from: string[], word: string) =>
    from.includes(word) && from.splice(from.indexOf(word), 1).length > 0;
  const missing = [...own];
  const isShared = words.map((word) => take(missing, word));
  const order = words.filter((_, at) => isShared[at]);
  const isFar = order.length < 3 || order.length < own.length / 2 || words.length - order.length > 2;
  // 司机 的 车: 的 belongs to somebody else than in the other sentence.
  const isOwn = words.some(
    (word, at) =>
      !isShared[at] && (own.includes(word) || words[at + 1] === "的" || !/[tTuLFgds]/.test(answer[at]!.part)),
  );
  if (isFar || isOwn) return undefined;
  // 我 和 她 认识 without its 和 is no sentence to compare with, and 我 穿 的 是 衣服 without its 是 neither.
  if (missing.some((word) => /^(?:[和跟与对给把被离是]|的)$/.test(word))) return undefined;
  const kept = [...tSimplified.keys()].filter((at) => !take(missing, tSimplified[at]!));
  const places = kept.filter((at) => !isPunctuation(tSimplified[at]!));
  const people = answer.flatMap(({ text }, at) => (isShared[at] && isPerson(text) ? [text] : []));
  return {
    order,
    /** These words as the model has them, with the people of the answer: 原谅 他 了. */
    whole: (from: number, length: number) =>
      places.slice(from, from + length).map((at) => {
        const own = model.tSimplified[at]!;
        return isPerson(own)
          ? (people[places.filter((one) => one < at && isPerson(model.tSimplified[one]!)).length] ?? own)
          : own;
      }),
    line: {
      tSimplified: kept.map((at) => tSimplified[at]!),
      tPinyin: kept.map((at) => model.tPinyin[at] ?? ""),
    },
  };
}
