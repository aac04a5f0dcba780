/**
 * What a word mostly means in such company: 快 is "soon" in 快 到 家 了. Good enough where nobody has translated the line; a
 * translation may know better.
 */

import { rowFor } from "./company.ts";
import { among, counts, isBehindVerb, isDoneHere, isEdge, type Near, nearIn } from "./near.ts";
import { splitMeaning } from "./splitVerbs.ts";
import type { KnownWord, WordBook } from "./wordBook.ts";

/** Nobody says them in English: 两 笔 钱 is two sums of money, and 一 部 剧 one series. */
const MEASURES = among(
  "部 笔 门 根 顶 幅 场 道 台 座 名 朵 颗 粒 棵 匹 把 支 枝 首 届 间 顿 盏 阵 架 艘 栋 幢 件 只 条 张 位 辆 本 封 项 所 扇",
);
/** 看 了 场 电影, 送 根 葱. */
const WITHOUT_NUMBER = among(
  "支 座 棵 朵 台 匹 场 道 根 件 封 首 顿 部 幅 只 条 间 双 台 辆 把 瓶 位 家 份 篇 束 套 碗 杯",
);

/** 地铁 卡 了, 房东 锁 了 门: what is a thing elsewhere is done there. In 下 雪 了 it is a thing, and so is 这个 决定. */
function byPlace(
  word: string,
  near: Near,
  { kind, readings = [], senses: [[gloss = ""] = []] = [] }: Partial<KnownWord> = {},
) {
  const { before, earlier, after, kindOf } = near;
  const meanings = gloss.split("; ");
  // 直接 坐 高铁 goes "directly".
  if (kind === "adj" && word.length > 1 && (kindOf(after) === "verb" || after === "地")) {
    const how = meanings.find((meaning) => /^\w+ly$/.test(meaning));
    if (how) return how;
  }
  // 饺子 里 包 了 一 枚 硬币, 箱子 堆 得 到处 都 是.
  const isDoneToSomething =
    word.length === 1 &&
    !counts(before) &&
    ((after === "了" && counts(near.behind[1] ?? "")) ||
      (kind === "noun" && /^[得成]$/.test(after) && kindOf(before) === "noun") ||
      // 把 牙齿 包 在 纸 里.
      /(?:^| )把 (?:\S+ ){1,4}_ (?:在|进|到|成|起来|一下) /.test(near.around));
  const isDone =
    readings.length === 1 &&
    word.length < 3 &&
    !/^[上下]$/.test(word) &&
    !gloss.startsWith("to ") &&
    ((/^(?:noun|classifier|verb|)$/.test(kind ?? "") &&
      (word.length === 1 || /^(?:noun|verb)$/.test(kind ?? "") || /^[会别]$/.test(before)) &&
      (isDoneHere(near) || isDoneToSomething)) ||
      (kind === "noun" &&
        /^[了着过]$/.test(after) &&
        kindOf(before) === "noun" &&
        kindOf(earlier) !== "verb"));
  if (isDone) return meanings.find((meaning) => meaning.startsWith("to "));
  const isThing =
    word.length > 1 &&
    /^(?:[做有是个的新]|[这那]个|什么)$/.test(before) &&
    (isEdge(after) || /^[很太不都是吗呢]$/.test(after));
  return isThing && gloss.startsWith("to ")
    ? meanings.find((meaning) => !meaning.startsWith("to "))
    : undefined;
}

/** Undefined where the neighbours say nothing about it. */
export function likelyMeaning(
  words: readonly string[],
  index: number,
  find: WordBook["find"],
): string | undefined {
  const split = splitMeaning(words, index, find);
  if (split !== undefined) return split;
  const word = words[index]!;
  if (word === words[index - 2] && words[index - 1] === "来" && words[index + 1] === "去") return "";
  const near = nearIn(words, index, find);
  // 一 座 座 高楼.
  const isFirst = word !== near.before;
  if (
    MEASURES.has(word) &&
    (counts(isFirst ? near.before : near.earlier) ||
      (WITHOUT_NUMBER.has(word) &&
        (near.before === "了" ||
          isBehindVerb(near) ||
          (near.before === "有" && /^(?:noun|adj)$/.test(near.kindOf(near.after)))))) &&
    (near.after === word || /^(?:noun|adj)?$/.test(near.kindOf(near.after))) &&
    !isEdge(near.after)
  )
    return "";
  const found = rowFor(words, index, near);
  // 我 想 换 一 台.
  const isCounted =
    MEASURES.has(word) && counts(near.before) && /^(?:[了吧呢啊的])?$/.test(near.rest.join(""));
  return found?.meaning ?? (isCounted ? "" : byPlace(word, near, find(word)));
}
