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
  "冲凉 傻眼 考试 截图 感冒 理发 照相 上网 出丑 毕业 结婚 离婚 吃惊 吃亏 吃醋 发烧 退烧 发呆 打赌 散步 握手 出差 出国 操心 担心 受伤 道谢 说谎 帮忙 生病 请客 跑步 翻脸 甩锅 开窍 点头 摇头 收手 牵线 上手",
);
/** Their picture says nothing of what is meant: 碰 了 个 钉子, 拍 老板 马屁. */
const PICTURES = among(
  "碰钉子 开夜车 泼冷水 吃老本 拍马屁 炒鱿鱼 放鸽子 帮倒忙 出洋相 唱反调 吹牛皮 拖后腿 扯后腿 钻空子 打退堂鼓 卖关子 走弯路 走后门 " +
    "出风头 伤脑筋 动脑筋 闹笑话 闹别扭 凑热闹 翻白眼 吃苦头 碰运气 打招呼 打交道 打瞌睡 打哈欠 打喷嚏 打官司 发脾气 闹脾气 耍脾气 " +
    "下功夫 背黑锅 打圆场 吃闭门羹 发牢骚 管闲事 占便宜 栽跟头 挑毛病 吊胃口 拿主意 添麻烦 惹麻烦 找麻烦 丢面子 给面子 出难题 穿小鞋 吃醋 画大饼 碰一鼻子灰 打折扣 露馅 松口气 捅娄子 捅马蜂窝 留一手 打水漂 打翻醋坛子 打回票",
);
/** Whoever has fried a plate of squid has fired nobody. */
const PIECES = /^[盘只块条斤份碗双辆扇]$/;
const FURTHEST = 7;
const opens = (word: string) =>
  /^(?:[了过完个着起好张场趟不得]|点儿?|半天|什么)$/.test(word) || counts(word) || PEOPLE.has(word);
/** 报 过 两 次 名: nothing else stands between the halves. */
const LIGHT = /^(?:[了过完个着起点次回趟场天年月周顿通番下的大小好]|半天|小时|分钟|星期|个月|一下)$/;

/** Of "(of a seed) to germinate" what anybody needs first. */
const briefest = ({ senses: [[first = ""] = []] }: KnownWord) =>
  first
    .replace(/\([^)]*\) ?/g, "")
    .split(";")[0]!
    .trim();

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
    const picture = PICTURES.has(first + second) ? find(first + second) : undefined;
    if (picture && !words.slice(verb + 1, half).some((word) => PIECES.test(word)))
      return { known: picture, meaning: briefest(picture) };
    // 憋 着 一 股 火.
    if (first.length !== 1 || /^[着就]$/.test(first) || counts(first) || !opens(words[verb + 1]!))
      return undefined;
    const isHalf =
      HALVES.has(second) &&
      // 聊 了 三 天 is three days long.
      !(second === "天" && counts(words[half - 1]!)) &&
      // 和 我 吃 面, 下 一 碗 面.
      !(second === "面" && !/^[见碰会露]$/.test(first)) &&
      // 等 下 一 班.
      !(/^[上下]$/.test(first) && counts(words[verb + 1]!) && second === "班") &&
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
            LIGHT.test(word) ||
            counts(word) ||
            /^(?:会儿|一会儿|什么|不少|很|多|夜|碎|条|半天|不|得)$/.test(word),
        );
    // 听 老师 讲 课 is no 听课.
    const isDoneBetween = words
      .slice(verb + 1, half)
      .some((word) => word.length === 1 && find(word)?.kind === "verb" && !LIGHT.test(word));
    if (!known || isDoneBetween || !(isHalf || isLearnt || isPair)) return undefined;
    const meaning = briefest(known);
    return known.isListed || meaning.startsWith("to ") ? { known, meaning } : undefined;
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
