import { hasHan, isPunctuation } from "../chinese/chineseText.ts";
import { foldDiacritics, shownPinyin } from "../chinese/pinyin.ts";
import { capitalised } from "../wording.ts";
import { namesStreet } from "./addresses.ts";
import { onceIn } from "./doubled.ts";
import { likelyMeaning } from "./likely.ts";
import { hasCapital, isSomebody, isSurname, writtenName } from "./names.ts";
import { among, counts } from "./near.ts";
import { figureOf, unitOf } from "./numbers.ts";
import { roleOf } from "./roles.ts";
import { type KnownWord, sensesAs, type WordBook } from "./wordBook.ts";

/**
 * Names are no words to learn: their readings begin with a capital. Those of 中国 and 星期天 always do, that of 张 only
 * where somebody is called so.
 */
export const isVocabulary = (
  word: string,
  reading: string,
  known: Pick<KnownWord, "isListed" | "readings"> | undefined,
) =>
  /\p{Script=Han}/u.test(word) &&
  (!hasCapital(reading) || (known?.isListed === true && hasCapital(known.readings[0])));

/** No meanings: "CL:個|个[ge4]", "also pr. [fu4 qin5]", "surname Wang". */
const REMARK =
  /^(?:CL:|see (?:also )?\P{ASCII}|also (?!known)|(?:colloquial|Taiwan|old) pr\. |(?:two-character )?surname |(?:old )?variant of |[A-Z]\w+ (?:variant of |(?:\w+ )?equivalent (?:of|to) |slang for )|abbr\. )/u;
/** "(Tw) plastic bag": what a word means to some people. It tells of a word that means nothing else. */
const LABEL = /^\((?:bound form|dialect|literary|old|Tw|slang)\b[^)]*\) ?/;

/** Not those inside brackets: "time (once, twice)" is one meaning, and so is "up here, down there (idiom)". */
const BETWEEN_MEANINGS = /;(?![^(]*\))|,(?![^(]*\))(?![^;]*\(idiom)/;
const BRACKETS = /\([^)]*\)/g;

/** "The Analects of Confucius 孔子[Kong3 zi3]" says enough without the characters. */
const SAME_NAME = /(?<=[A-Z][\p{L}'’]*) [\p{Script=Han}|]+\[[^\]]*\]/gu;
/** What begins with a name keeps its beginning: "Mailiao township in Yunlin county 雲林縣[Yun2 lin2 xian4], Taiwan". */
const TELLS_OF_NAME = /^[A-Z][^;]* [\p{Script=Han}|]/u;
const OTHER_NAME =
  /(?:,? (?:abbr\. |same )?(?:see|for|of|from|as|or|and|on|in|to|with|by|at))? [\p{Script=Han}|]+(?:\[[^\]]*\])?/gu;
const withoutCharacters = (sense: string) =>
  sense.replace(TELLS_OF_NAME.test(sense) ? OTHER_NAME : SAME_NAME, "");
/** Mailiao is a township, whatever county it lies in. */
const WHERE_IT_LIES = /(?<=^[A-Z].* (?:[Cc]ity|[Cc]ounty|[Dd]istrict|[Tt]ownship|town|village)) (?:in|of) .*/;

/** All that a word can mean, one by one: "to look", "to watch". */
export function meaningsIn(senses: readonly string[]): string[] {
  const told = senses.filter((sense) => !REMARK.test(sense));
  const usual = told.filter((sense) => !LABEL.test(sense));
  return (
    (usual.length > 0 ? usual : told)
      .map((sense) => sense.replace(LABEL, ""))
      .map(withoutCharacters)
      .flatMap((sense) => sense.split(BETWEEN_MEANINGS))
      // "similar to modern 了[le5]" tells nobody anything.
      .filter((meaning) => !/\p{Script=Han}/u.test(meaning.replace(BRACKETS, "")))
      .map((meaning) => meaning.trim())
  );
}

const IS_FIGURE = /^(?:\([^)]*\) )*\(?fig\.\)? /;
const IS_PICTURE = /^(?:\([^)]*\) )*\(?lit\.\)? (?!and )/;
/** Of 虎头蛇尾 nobody needs to hear of the tiger's head, nor of 水涨船高 that the boat floats. */
const withoutPicture = (meanings: readonly string[]) => {
  const picture = meanings.findIndex((meaning) => IS_PICTURE.test(meaning));
  const told = meanings.findIndex((meaning) => /\((?:idiom|saying|proverb)/.test(meaning));
  const figure = meanings.findIndex((meaning) => IS_FIGURE.test(meaning));
  // Where the picture comes later, what stands first is meant.
  const isPictureFirst = picture === 0 || (picture < 0 && told >= 0 && told <= figure);
  const meant = isPictureFirst && figure >= 0 ? figure : picture === 0 ? told + 1 : 0;
  return (meant < meanings.length ? meanings.slice(meant) : meanings).map((meaning) =>
    meaning.replace(IS_FIGURE, "").replace(IS_PICTURE, ""),
  );
};

/** The first thing that a word means, as short as it can be said. */
export const briefly = (senses: readonly string[]): string =>
  withoutPicture(meaningsIn(senses))
    .map((meaning) => meaning.replace(BRACKETS, "").replace(/ {2,}/g, " ").replace(WHERE_IT_LIES, "").trim())
    .find((meaning) => meaning !== "") ?? "";

/** Both are meant every day, and hardly ever do their neighbours tell which: 味道 is "taste/smell". */
const TWOFOLD = among("味道 味儿 糖 爱人 媳妇 老伴儿 问题 箱子 水壶");
const twofold = (senses: readonly string[]) =>
  meaningsIn(senses)
    .slice(0, 2)
    .map((meaning) => briefly([meaning]))
    .join("/");

/** What a verb means with its object: 打 is "to play" in 打篮球, since 打球 is "to play ball". */
function withObject(
  senses: readonly string[],
  [verb, object]: readonly [string, string],
  find: WordBook["find"],
) {
  const together = find(verb + object) ?? find(verb + object.slice(-1));
  const said = ` ${together ? briefly(together.senses[0] ?? []) : ""} `;
  return meaningsIn(senses)
    .map((meaning) => briefly([meaning]))
    .find((meaning) => meaning.length > 2 && said.includes(` ${meaning.replace(/^to /, "")} `));
}

const MANY: Readonly<Record<string, string>> = {
  十: "dozens",
  百: "hundreds",
  千: "thousands",
  万: "tens of thousands",
  百万: "millions",
  亿: "hundreds of millions",
};
/** 十几 is "10-odd", 几百 "hundreds". */
function aboutSo(number: string) {
  const [, before = "", after = ""] = /^(.*)几(.*)$/.exec(number) ?? [];
  if (!before && MANY[after]) return MANY[after];
  const figure = figureOf(before || after);
  return figure && (before ? `${figure}-odd` : `some ${figure}`);
}

/** What a word means where it stands, in few words; empty for measure words and others that hold a line together. */
function glossOf(
  words: readonly string[],
  index: number,
  reading: string,
  { find }: Pick<WordBook, "find">,
): string {
  const word = words[index]!;
  // 听 了 听 and 摇 了 摇头 say one thing.
  const [before = "", after = "", next = ""] = [words[index - 1], words[index + 1], words[index + 2]];
  if (/^[了一]$/.test(after) && next.startsWith(word) && words[index + 3] !== "了") return "";
  if (word === "一" && after.startsWith(before) && before !== "") return "";
  // 气 什么 气.
  if (before === "什么" && word === words[index - 2]) return "";
  // 堵车 堵 得 厉害.
  if (
    before.length === 2 &&
    before.startsWith(word) &&
    /^[得到了]$/.test(after) &&
    find(before)?.kind !== "noun"
  )
    return "";
  // 打包 就 打 到 半夜.
  const [earlier = ""] = words.slice(Math.max(0, index - 2), index - 1);
  if (before === "就" && earlier.length === 2 && earlier.startsWith(word) && /^[得到了]$/.test(after))
    return "";
  const known = find(word);
  // 打打 篮球 and 看看 书 are done as 打 篮球 and 看 书.
  const once = onceIn(word, (part) => find(part)?.kind);
  const asOnce = once?.length === 1 && find(once)?.kind === "verb" && words.with(index, once);
  const likely =
    (known && likelyMeaning(words, index, find)) ?? (asOnce ? likelyMeaning(asOnce, index, find) : undefined);
  if (likely !== undefined) return likely;
  const figure = figureOf(word);
  if (figure && (!known || word.length > 1)) return figure;
  if (!known) {
    const partOf = (part: string) => briefly(find(part)?.senses[0] ?? []);
    if (counts(word)) return aboutSo(word) ?? Array.from(word, partOf).join(" ");
    return partOf(once ?? "") || writtenName(word, reading);
  }
  const role = roleOf(words, index, find);
  if (role) return briefly(role);
  // 永康 街 is called after a place, which has its own name in English. Nobody thinks of China where 中华 路 stands.
  if ((!hasCapital(reading) || word === "中华") && namesStreet(word, after, next))
    return writtenName(word, capitalised(reading));
  const { readings, kind } = known;
  const senses = sensesAs(known, reading);
  const [usual = ""] = readings;
  const isName = hasCapital(reading);
  if (isName && isSurname(word)) return reading;
  // 林 三 is nobody of the woods, nor 小 禾 a plant.
  if ((isSurname(word) || /^[小老阿]$/.test(before)) && senses.every((sense) => LABEL.test(sense))) return "";
  if (isName && (!hasCapital(usual) || isSomebody(word, reading, readings.map(shownPinyin))))
    return writtenName(word, reading);
  // 只 after a number is read, and means, something else than "only".
  const isMeasure =
    counts(before) && (/measure word/.test(senses[0] ?? "") || reading !== shownPinyin(usual));
  if (isMeasure || /^\([^)]*\)$|^classifier /.test(senses[0] ?? "")) return "";
  if (TWOFOLD.has(word)) return twofold(senses);
  // 第二 页 的 练习 is an exercise.
  const isThing =
    (before === "的" && !/^[走掉完好过到上下出进开起]$/.test(after)) ||
    // 我们 几 个 打算 去.
    ((before === "个" || (before === "次" && word.length > 1)) &&
      counts(words[index - 2] ?? "") &&
      find(after)?.kind !== "verb");
  const asThing =
    isThing &&
    briefly(senses.map((sense) => sense.replace(/(?:^|(?<=; ))(?:\([^)]*\) )*to [^;]*(?:; |$)/g, "")));
  if (asThing) return asThing;
  const asVerb = kind === "verb" && find(after)?.kind === "noun" && withObject(senses, [word, after], find);
  return asVerb || briefly(senses) || (isName ? writtenName(word, reading) : "");
}

/** 上 次, 第 一, 每 个. */
const BEGINS_PHRASE = /^[第上下每]$/;
/** 带 来, 坐 下, 找 到. */
const ENDS_PHRASE = /^(?:[来去上下进出起走开住掉给回成完见到]|[上下进出回过起][来去])$/;
const PHRASES = among(
  "来着 没事儿 有人 不见 不见了 算了 不能 怎么了 怎么回事 看不见 找不到 听不见 睡不着 做不到",
);
/** 发 给 你 is "send to you". */
const NO_PHRASES = among(
  "门带上 后门带上 走动 发给 借给 还给老师 点见 上风 能不能 吃包住 想开 打进 丢掉 送给 得来 说起话 想见 拿下 看成 前来",
);

const RESULT = /^(?:[高到见完着动开起下上出懂清住掉进走会]|[下上出进回过起][来去]|明白|清楚)$/;
/** 打 不 开 is "cannot open": the dictionary knows 打开. But 不 到 半 年 is less than half a year. */
function possibleAt(
  [verb = "", can = "", result = "", next = ""]: readonly string[],
  find: WordBook["find"],
) {
  if (!/^[不得]$/.test(can) || verb === result || !RESULT.test(result) || (result === "到" && counts(next)))
    return undefined;
  // 认 不 出来 has 认出, and 看 不 清楚 has 看清.
  const whole = find(verb + result) ?? (result.length > 1 ? find(verb + result[0]) : undefined);
  if (NO_PHRASES.has(verb + result[0])) return undefined;
  const meaning = briefly(whole?.senses[0] ?? []);
  return meaning.startsWith("to ")
    ? { length: 3, meaning: `${can === "不" ? "cannot" : "can"} ${meaning.slice(3)}` }
    : undefined;
}

const isTime = (word: string) =>
  /[年月]底$|^(?:半夜|深夜|很晚|[早晚]上|周末|现在|天亮|天黑|最后|退休)$/.test(word);

/** How many words from there on the dictionary knows as one phrase: 上 次 is "last time". */
function phraseAt(
  words: readonly string[],
  readings: readonly string[],
  index: number,
  find: WordBook["find"],
) {
  const [first, second] = [words[index]!, words[index + 1] ?? ""];
  // 八 点 见: what is counted belongs to its number.
  const before = words[index - 1] ?? "";
  if (counts(before) && unitOf(first) === first) return undefined;
  // 弄 到 八 点, 做 到 年底.
  if (second === "到" && (counts(words[index + 2] ?? "") || isTime(words[index + 2] ?? ""))) return undefined;
  // 做 到 第 几 页, but 找 到 第 一 个.
  if (/^[做写读讲学背抄练] 到 (?:第|哪[儿里]?)$/.test(words.slice(index, index + 3).join(" ")))
    return undefined;
  // 多 算 了 一 盘.
  if (second === "了" && counts(words[index + 2] ?? "")) return undefined;
  // 走 来 走 去.
  if (before === "来" && second === "去" && words[index - 2] === first) return undefined;
  // 上 次, but 山 上 风 很 大 knows nothing of 上风.
  if (/^[上下]$/.test(first) && !/^(?:[次周月年期个回届]|星期|学期|礼拜)/.test(second)) return undefined;
  const isPossible = BEGINS_PHRASE.test(first) || ENDS_PHRASE.test(second);
  for (let length = Math.min(4, words.length - index); length > 1; length--) {
    const text = words.slice(index, index + length).join("");
    if (NO_PHRASES.has(text) || NO_PHRASES.has(before + text)) continue;
    // 爱 上 她 的 课, but 爱上 了 她.
    if (second === "上" && words.slice(index + 2, index + 6).some((word) => /^(?:课|班|学|网)$/.test(word)))
      continue;
    if (!PHRASES.has(text) && !(isPossible && !text.endsWith("个"))) continue;
    const phrase = find(text);
    const reading = foldDiacritics(readings.slice(index, index + length).join(" "));
    const meaning =
      phrase && foldDiacritics(shownPinyin(phrase.readings[0]!)) === reading && briefly(phrase.senses[0]!);
    if (
      meaning &&
      (BEGINS_PHRASE.test(first) || PHRASES.has(text) || phrase.senses[0]![0]!.startsWith("to "))
    )
      return { length, meaning };
  }
  return undefined;
}

/** What stands for the words of a line from a place on, and how many they are. */
interface Told {
  readonly index: number;
  readonly length: number;
  readonly meaning: string;
}

/** Without marks, and without the words that only hold a line together. */
function toldApart(
  words: readonly string[],
  readings: readonly string[],
  book: Pick<WordBook, "find">,
): Told[] {
  const told: Told[] = [];
  for (let index = 0; index < words.length; index++) {
    if (isPunctuation(words[index]!)) continue;
    const { length, meaning } = possibleAt(words.slice(index, index + 4), book.find) ??
      phraseAt(words, readings, index, book.find) ?? {
        length: 1,
        meaning: hasHan(words[index]!) ? glossOf(words, index, readings[index] ?? "", book) : words[index]!,
      };
    if (meaning) told.push({ index, length, meaning });
    index += length - 1;
  }
  return told;
}

/** What the words of a line likely mean there. Those that only mean something together have the same: 上 次. */
export function likelyMeanings(...line: Parameters<typeof toldApart>) {
  const told = toldApart(...line);
  const literal = line[0].map(() => "");
  for (const { index, length, meaning } of told) literal.fill(meaning, index, index + length);
  const inShort = told.map(({ meaning }) => meaning.replace(/^to (?:be )?/, ""));
  return { literal, translation: inShort.join(" · ") };
}

/** A line told word by word, as "last time · I · come". */
export const wordByWord = (...line: Parameters<typeof toldApart>) => likelyMeanings(...line).translation;
