/** 请 三 天 假 and 睡 了 一 觉: the dictionary has 请假 and 睡觉, whose halves say little alone. */
import { among, counts, isEdge, PEOPLE } from "./near.ts";
import type { KnownWord, WordBook } from "./wordBook.ts";

/** 饭 and 书 aren't among them: they mean the same in 吃 一 碗 饭. */
const HALVES = among(
  "假 觉 澡 架 面 忙 职 相 婚 针 苦 气 冰 业 泳 舞 天 当 火 躬 课 学 班 病 队 神 呆 值 折 赞 院 棋 座 单 嘴 盹 嗝",
);
/** What verbs that are learnt as one word are done with; said apart, these mean what they always mean. */
const THINGS = among(
  "饭 书 车 路 门 床 票 字 话 信 花 水 手 电 卡 雪 饭 音 言 国 人 下 上 作 知 没 中 现 事 力",
);
/** Their halves are verbs and adjectives as well: 受 了 点 伤, 吃 了 一 惊. */
const PAIRS = among(
  "吃惊 吃亏 吃醋 发烧 退烧 发呆 打赌 散步 握手 出差 出国 操心 担心 受伤 道谢 说谎 帮忙 生病 请客 跑步",
);
const FURTHEST = 7;
const opens = (word: string) =>
  /^(?:[了过完个着好]|点儿?|半天|什么)$/.test(word) || counts(word) || PEOPLE.has(word);
/** 报 过 两 次 名: nothing else stands between the halves. */
const LIGHT = /^(?:[了过完个着点次回趟场天年月周顿通番下的大小好]|半天|小时|分钟|星期|个月|一下)$/;

/** The whole verb, and which half of it a word is. */
interface Split {
  readonly known: KnownWord;
  readonly half: 0 | 1;
  readonly meaning: string;
}

/** Undefined for words that aren't half of another. */
export function splitVerb(
  words: readonly string[],
  index: number,
  find: WordBook["find"],
): Split | undefined {
  const whole = (verb: number, half: number) => {
    const [first = "", second = ""] = [words[verb], words[half]];
    // 憋 着 一 股 火.
    if (first.length !== 1 || first === "着" || counts(first) || !opens(words[verb + 1]!)) return undefined;
    const isHalf =
      HALVES.has(second) &&
      // 聊 了 三 天 is three days long.
      !(second === "天" && counts(words[half - 1]!)) &&
      // 和 我 吃 面, 下 一 碗 面.
      !(second === "面" && !/^[见碰会露]$/.test(first)) &&
      // 上 个 月 学 了 游泳.
      !(/^[上下]$/.test(first) && words[verb + 1] === "个");
    const known = second.length === 1 ? find(first + second) : undefined;
    const isLearnt =
      known?.isListed === true &&
      known.kind === "verb" &&
      !THINGS.has(second) &&
      !/^(?:adv|num)$/.test(find(first)?.kind ?? "") &&
      !/^(?:verb|adj|adv)$/.test(find(second)?.kind ?? "") &&
      !counts(words[half - 1]!) &&
      words.slice(verb + 1, half).every((word) => LIGHT.test(word) || counts(word));
    const isPair =
      PAIRS.has(first + second) &&
      words
        .slice(verb + 1, half)
        .every(
          (word) =>
            LIGHT.test(word) || counts(word) || /^(?:会儿|一会儿|什么|不少|很|多|夜|碎|半天)$/.test(word),
        );
    // 听 老师 讲 课 is no 听课.
    const isDoneBetween = words
      .slice(verb + 1, half)
      .some((word) => word.length === 1 && find(word)?.kind === "verb" && !LIGHT.test(word));
    if (!known || isDoneBetween || !(isHalf || isLearnt || isPair)) return undefined;
    // "(of a seed) to germinate".
    const [meaning = ""] = (known.senses[0]?.[0] ?? "").replace(/\([^)]*\) ?/g, "").split(";");
    return known.isListed || meaning.startsWith("to ") ? { known, meaning: meaning.trim() } : undefined;
  };
  for (let far = 2; far <= FURTHEST; far++) {
    const [ahead, back] = [index + far, index - far];
    if (ahead < words.length && !words.slice(index, ahead + 1).some(isEdge)) {
      const found = whole(index, ahead);
      if (found) return { ...found, half: 0 };
    }
    if (back >= 0 && !words.slice(back, index).some(isEdge)) {
      const found = whole(back, index);
      if (found) return { ...found, half: 1 };
    }
  }
  return undefined;
}

/** What both halves mean stands for the first, and nothing for the second; undefined for all other words. */
export function splitMeaning(words: readonly string[], index: number, find: WordBook["find"]) {
  const split = splitVerb(words, index, find);
  return split && (split.half === 0 ? split.meaning : "");
}
