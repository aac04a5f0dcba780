import type { Dictionary } from "./dictionary.ts";

const LONGEST_WORD = 8;
/** Each further word must be worth it: 研究生 is not 研究 and 生. */
const PER_WORD = 6;
const UNKNOWN = 30;

/** The words of a sentence, cut so that they are few and well known; what is no Chinese character falls out. */
export function wordsIn(dictionary: Dictionary, sentence: string): string[] {
  return (sentence.match(/\p{Script=Han}+/gu) ?? []).flatMap((run) => cut(dictionary, Array.from(run)));
}

/** Runs of Chinese, doubled marks, numbers and foreign words, and each other sign for itself. */
const PIECE =
  /T恤|U盘|AA制|卡拉OK|\p{Script=Han}+|…+|—+|(?:(?!\p{Script=Han})[\p{L}\p{N}])+(?:[.,:'’-](?!\p{Script=Han})[\p{L}\p{N}]+)*%?|\S/gu;
/** So long is a name at most that somebody marks with blanks. */
const LONGEST_NAME = 4;

/** All that a sentence consists of, in order: words, marks and the rest. Blanks part words, and fall out. */
export function piecesOf(dictionary: Dictionary, sentence: string): string[] {
  const pieces = sentence.match(PIECE) ?? [];
  const isChinese = (piece: string) => /\p{Script=Han}/u.test(piece);
  const chinese = pieces.filter(isChinese);
  const isLong = (piece: string) => Array.from(piece).length > LONGEST_NAME;
  // An author who puts blanks between all words knows better: 我 叫 欧阳娜娜. One in place of a comma says nothing.
  const isCut =
    /\p{Script=Han} +\p{Script=Han}/u.test(sentence) &&
    !chinese.some(isLong) &&
    chinese.join("").length <= 2.5 * chinese.length;
  return pieces.flatMap((piece) =>
    isChinese(piece) && !isCut ? cut(dictionary, Array.from(piece)) : [piece],
  );
}

function cut(dictionary: Dictionary, characters: readonly string[]): string[] {
  /** The cheapest way to each place: what it costs, and where its last word begins. */
  const ways = [{ cost: 0, from: 0 }];
  for (let end = 1; end <= characters.length; end++) {
    let best = { cost: Infinity, from: end - 1 };
    for (let from = Math.max(0, end - LONGEST_WORD); from < end; from++) {
      const word = characters.slice(from, end).join("");
      const row = dictionary.find(word);
      const made = isMade(word);
      if (!made && end - from > 1 && (row === undefined || isPhrase(dictionary, row, word))) continue;
      const rarity = made ? 0 : row === undefined ? UNKNOWN : Math.log(row + 10);
      const cost = ways[from]!.cost + PER_WORD + rarity;
      if (cost < best.cost) best = { cost, from };
    }
    ways.push(best);
  }
  const words: string[] = [];
  for (let end = characters.length; end > 0; end = ways[end]!.from) {
    words.unshift(characters.slice(ways[end]!.from, end).join(""));
  }
  return words;
}

/** Words that hold sentences together. What begins or ends with one is rarely a word of its own. */
const BINDING = new Set(["pron", "det", "num", "classifier", "adv", "adp", "conj", "particle"]);
const ALSO_BINDING = new Set("是有在到去来要想会能没见完坏穿请坐放太真给下上出起回走里全年掉住");

/** Entries like these that people do say as one word. */
const WORDS = new Set(
  (
    "每天 每年 每月 回家 不过 不用 这样 那样 有名 有用 老人 大人 年轻人 看见 听见 好吃 一定 一起 一样 您好 还有 找到 " +
    "吃饭 听到 好喝 地上 回到 吃饱 来到 写字 看到 大声 放下 开口 做到 一下子 睡着 大门 里边 前边 后边 踢球 看书 有时候 " +
    "这时 不停 想起 写信 唱歌 路上 进去 进来 下来 下去 有请 对了 等等 见到 想到 面条 那时 大雨 大海 " +
    "家里 拿出 开门 关门 地铁站 音乐会 越来越 上海 服务员 纸条 下雪 回国 全国 全家 海边 河边 停电 身上 夜里 上车 下车 下楼 " +
    "忍不住 付钱 骑马 教书 打球 弹琴 管理员 上交 前去 站住 菜市场 广场舞 大部分"
  ).split(" "),
);
/** Entries, some of them listed, that are two words where they mostly stand: 一 个人 is "one person". */
const PHRASES = new Set(
  "个人 包饺子 穿着 真是 头疼 早就 一句话 老朋友 好朋友 没错 大楼 也好 小店 脸红 多久 大风 大雪 没了 当作".split(
    " ",
  ),
);

const NUMBER = /^第?[零〇一二两三四五六七八九十百千万亿]+$/;
/** 五百, 星期五 and 九月 stand in no list and are words all the same; so is 试试. */
const isMade = (word: string) =>
  (word.length > 1 && NUMBER.test(word) && !word.startsWith("第")) ||
  /^星期[一二三四五六天日]$|^[一二三四五六七八九十]+月$/.test(word) ||
  /^(?!一)(\p{Script=Han})\1$/u.test(word);

/**
 * The dictionary also explains what people say together: 我去 ("wow"), 到了 ("at last"), 一个. Inside a sentence such an
 * entry is no word when it falls into words that everybody learns, one of which holds sentences together.
 */
function isPhrase(dictionary: Dictionary, row: number, word: string): boolean {
  if (PHRASES.has(word)) return true;
  if (dictionary.cell("level", row) !== "" || WORDS.has(word)) return false;
  return partings(dictionary, word).some((parts) => {
    const kinds = parts.map((part) => dictionary.cell("kind", dictionary.find(part)!));
    const holds = parts.some((part, place) => BINDING.has(kinds[place]!) || ALSO_BINDING.has(part));
    return holds || (kinds[0] === "verb" && kinds[1] === "noun");
  });
}

/** All ways to part an entry into listed words. */
function partings(dictionary: Dictionary, word: string): string[][] {
  const isListed = (part: string) => {
    const row = dictionary.find(part);
    return row !== undefined && dictionary.cell("level", row) !== "";
  };
  const found: string[][] = [];
  for (let at = 1; at < word.length; at++) {
    const [first, rest] = [word.slice(0, at), word.slice(at)];
    if (!isListed(first)) continue;
    if (isListed(rest)) found.push([first, rest]);
    found.push(...partings(dictionary, rest).map((parts) => [first, ...parts]));
  }
  return found;
}
