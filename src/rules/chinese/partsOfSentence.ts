/**
 * What each word does in its clause, one letter a word. So patterns tell about sentences what they tell about words
 * elsewhere: /s[td]*v/ is somebody who does something.
 *
 * - `s` somebody: 我, 妈妈, 小林; `n` a thing or a place; `w` what asks for them: 什么, 谁, 哪儿
 * - `B` says what somebody is: 是, 叫; `b` has, goes to: 有, 去; `v` what else is done; `o` wants or can, before it: 会, 想
 * - `r` what comes of it: 看 **见**, 站 **起来**; `X` between the two: 看 **不** 清
 * - `a` how something is; `g` how much: 很; `d` other adverbs: 也, 已经; `x` denies: 不, 没; `y` asks how: 怎么
 * - `t` when: 今天, 三 点 (`T`: the rest of it); `u` what is said of all the rest: 突然, 其实, 因为
 * - `q` counts or points: 三, 这, 每; `m` measure word; `j` points without one: 这个, 别的; `e` an amount: 一下
 * - `p` leads a phrase before what is done: 在 家, 给 他, 把 书; `P` the same behind it: 坐 在 床 上
 * - `l` where, behind a thing: 桌子 上; `h` "and"; `k` joins clauses: 可是; `i` stands by itself: 喂
 * - `D` 的, `E` 得, `G` 地, `L` 了, `C` 着 and 过, `F` 吗, 呢, 吧
 */

import { isSurname, isTitle } from "../dictionary/names.ts";
import { isDate, isNumber } from "../dictionary/numbers.ts";

/** "verb", "noun" and so on, as the dictionary has it; empty where nobody knows. */
export type KindOf = (word: string) => string;

const list = (words: string): ReadonlySet<string> => new Set(words.split(" "));

const DENYING = list("不 不再 不准 不许 不得 没 没有 别 勿 未 未必 不要 不用 从未 尚未 并非 毫无");
const WISHING = list(
  "想 要 会 能 可以 应该 该 愿意 敢 肯 打算 准备 应 可 得 必须 不能 能够 需要 决定 开始 继续 喜欢 爱",
);
/** Lead a phrase, such as 给 他. */
const LEADING = list(
  "把 被 从 跟 向 往 对 为 替 由 离 比 按 按照 用 靠 随 于 以 关于 根据 自从 除了 为了 至于 凭 在 给 到 与 和 同 让 帮 趁 直到 至 将近 连",
);
const RESULTS = list(
  "完 好 见 住 开 掉 走 成 错 到 起 出 进 上 下 懂 清 满 够 会 死 醒 倒 破 断 来 去 过 回 着 反 光 干净 清楚 起来 下来 上来 " +
    "出来 进来 回来 过来 上去 下去 出去 进去 回去 过去",
);
const PLACES = list(
  "上 下 里 中 外 前 后 内 旁 边 旁边 上面 下面 里面 外面 前面 后面 里边 外边 前边 后边 左边 右边 对面 中间 之间 附近 底下 身上 " +
    "那边 这边 之一",
);
/** A clause may begin with them; whatever follows is in the usual order. */
const OPENING = list(
  "但是 可是 但 不过 所以 而且 那 那么 于是 还有 最后 而 并且 再说 另外 此外 可见 请问 比如",
);
/** Stand before or behind whom they are about: 突然 他, 他 突然. */
const ABOUT_ALL = list(
  "突然 忽然 其实 当然 原来 本来 也许 可能 大概 或许 恐怕 终于 难道 果然 平常 后来 然后 为什么 如果 要是 虽然 因为 既然 尽管 即使 " +
    "幸好 好像 显然 确实 万一 只要 看来 接着 首先 一下子 反正 正好 到底 究竟 的确 似乎 顿时 莫非 明明 据说 肯定 渐渐 若是 假如 为何 " +
    "至少",
);
/** 那 人 and 那 孩子 point at them, 那 你 does not. */
const WHOEVER = list("人 孩子 姑娘 小伙子 老人 女人 男人 先生 女士 小姐 年轻人 朋友 同学 老师 医生 司机");
const AMOUNTS = list("一下 一会儿 一点儿 一点 一些 点儿 片刻 一遍 半天 半年 很久 不少 许多 好多");
const DEGREES = list(
  "很 太 真 最 更 非常 特别 比较 挺 极 越 十分 多么 这么 那么 如此 极其 极为 格外 相当 越来越 有点儿 稍微 这样 够 好",
);
/** Things as well as what is done: 我 的 工作, 我 工作. */
const BOTH = list("工作 学习 考试 比赛 运动 生活 活动 研究 检查 要求 作业 发现 记录 病 体检 代表");

const TIMES = new RegExp(
  `^(?:${[
    "[今明昨后前当][天年晚日早时]|每[天年周月晚]|天天|现在|刚才|早上|上午|中午|下午|晚上|早晨|清晨|今晨|傍晚|半夜|夜里|夜晚|深夜|凌晨",
    "白天|周末|周日|最近|近来|平时|有时候?|将来|从前|以前|以后|从此|从小|如今|目前|至今|此时|这时|那时候?|那天|这些天|小时候|次日|昨日|届时|到时候?",
    "春天|夏天|秋天|冬天|去年|早年|年底|上旬|[上本]月|[上这那]次|元旦|除夕|路上|临走|不久|原先|当初|起初|最初|往后",
  ].join("|")})$`,
);

/** Words that do the same wherever they stand, and others that the dictionary sees differently. */
const KNOWN = new Map(
  Object.entries({
    s:
      "我 你 您 他 她 它 我们 你们 他们 她们 它们 咱们 大家 大伙儿 人家 别人 各位 两位 妈妈 爸爸 妈 爸 哥哥 姐姐 弟弟 妹妹 爷爷 奶奶 叔叔 " +
      "阿姨 父亲 母亲 丈夫 妻子 老公 老婆 老伴 爱人 儿子 女儿 孩子 宝宝 小朋友 朋友 同学 老师 先生 女士 小姐 太太 姑娘 小伙子 年轻人 老人 大爷 " +
      "大妈 大哥 姐 哥 师傅 师父 医生 大夫 司机 服务员 老板 经理 校长 船长 县长 队长 教练 上级 主人 客人 爸妈 父母 家人 全家 邻居 同事 女朋友 男朋友 外公 外婆 夫妻 王子 将军 大人 陛下 同志",
    w: "什么 谁 哪儿 哪里 何 怎么办 怎么样",
    B: "是 叫 姓 像 等于 算 作为 不是 正是 更是 就是",
    b: "有 没有 当 成 在 去 来 到 回 回到 来到 进 进入 属于 成为 变成 上 下 出 没 只有",
    a: "好吃 好喝 好看 好听 空 客气 单身 流利 自由 充足 规律 伤心 亮",
    j: "任何 各种 一切 所有 其他 其它 别的 有的 这种 那种",
    v: "量 请 站 变得 工作 学习 考试 比赛 运动 生活 提议 负责 研究 加 喝 活动 等等 回家 写信 病 体检 代表 停电 堵车",
    d: "也 还 都 就 才 又 已经 常 常常 经常 总是 一直 一定 正在 刚 提前 早就 全都 反复 不断 轻轻 慢慢 自动 实在 整天 到处 仍 亲自 小声 大声 亲耳 同时 处处 悄悄 默默 偷偷 纷纷 立刻 从头到尾 再 自己 真的 重新 只得 只好 只能",
    y: "怎么 如何 怎样",
  }).flatMap(([part, words]) => [...list(words)].map((word) => [word, part] as const)),
);
export const isPerson = (word: string) => KNOWN.get(word) === "s";

const BY_KIND: Readonly<Record<string, string>> = {
  verb: "v",
  adj: "a",
  adv: "d",
  conj: "k",
  intj: "i",
  idiom: "a",
  det: "j",
  classifier: "m",
  adp: "p",
};

/** A word between its neighbours. */
interface WordInSentence {
  readonly word: string;
  readonly before: string;
  readonly after: string;
  /** What the word before it does, and what those behind it seem to do. */
  readonly was: string;
  readonly is: string;
  readonly next: string;
  readonly later: string;
  /** All that stands before it. */
  readonly parts: string;
  readonly isLast: boolean;
  readonly isClassifier: boolean;
  readonly endsWithLe: boolean;
}

/** The first that holds tells what a word does; without one it does what it seems to do. */
const RULES: readonly (readonly [part: string, holds: (here: WordInSentence) => boolean])[] = [
  ["D", ({ word }) => word === "的"],
  ["l", ({ word }) => word === "们"],
  ["L", ({ word }) => word === "了"],
  // 睡 不 着 isn't going on.
  ["C", ({ word, was }) => (word === "着" && was !== "X") || (word === "过" && /[vbra]/.test(was))],
  ["E", ({ word, was }) => word === "得" && /[vbra]/.test(was)],
  ["o", ({ word }) => word === "得"],
  [
    "G",
    ({ word, before, was, next }) =>
      word === "地" && (/[adnG]/.test(was) || (was === "v" && before.length > 1)) && /[vbBadxo]/.test(next),
  ],
  // 你 吃 了 没有 asks.
  ["F", ({ word, before, after }) => /^没有?$/.test(word) && before === "了" && after === ""],
  ["F", ({ word, before }) => /^[吗呢吧啊呀嘛啦哦哇]$/.test(word) && before !== ""],
  [
    "k",
    ({ word, before, after, next, later }) =>
      before === "" &&
      after !== "" &&
      OPENING.has(word) &&
      !(
        word === "那" &&
        (/[mqDbB]/.test(next) ||
          WHOEVER.has(after) ||
          (after.length === 1 && (next + later).startsWith("nn")))
      ),
  ],
  // 看 不 清, 去 不 去.
  [
    "X",
    ({ word, was, before, after }) =>
      word === "不" && /[vbBao]/.test(was) && (after === before || RESULTS.has(after)),
  ],
  [
    "x",
    ({ word, was, after, next }) =>
      word === "不" || (DENYING.has(word) && (/[vbBadxo]/.test(next) || LEADING.has(after) || was === "v")),
  ],
  ["b", ({ word }) => DENYING.has(word)],
  // 同 一 天, and 按 下 了, 用 完 了.
  ["j", ({ word, after }) => word === "同" && after === "一"],
  ["v", ({ word, after }) => /^[按用跟靠]$/.test(word) && RESULTS.has(after)],
  ["P", ({ word, before, was }) => /^[给在]$/.test(word) && /[vr]/.test(was) && !/^[请让]$/.test(before)],
  [
    "d",
    ({ word, after, next, later }) =>
      word === "在" && (/[vd]/.test(next) || (next + later).startsWith("av")) && !PLACES.has(after),
  ],
  [
    "h",
    ({ word, was, next }) =>
      /^(?:[和跟与或同]|或者)$/.test(word) && (/[snwlt]/.test(was) || (was === "v" && next === "v")),
  ],
  ["h", ({ word, before, was, next }) => word === "还是" && before !== "" && next === was],
  // 一 对 夫妇, but 这 对 我 很 重要.
  [
    "m",
    ({ word, was, before, isClassifier }) =>
      was === "q" && (isClassifier || (word === "对" && isNumber(before))),
  ],
  [
    "r",
    ({ word, before, after, parts }) =>
      RESULTS.has(word) &&
      !/^[在是]$/.test(before) &&
      /[vbBra]$|[vbBr][XE]$/.test(parts) &&
      // 知道 走 到 哪儿, but 搬 走 了.
      !(/^[走倒]$/.test(word) && before.length > 1 && /^[到掉进出]$/.test(after)),
  ],
  [
    "l",
    ({ word, before, was }) =>
      PLACES.has(word) &&
      (/[snlm]/.test(was) || (was === "t" && /^[里中底初]$/.test(word))) &&
      !(was === "s" && word.length === 1) &&
      before !== "时候",
  ],
  // 三月 初.
  ["l", ({ word, was }) => /^[初底末]$/.test(word) && was === "t"],
  [
    "p",
    ({ word, after, next, later }) =>
      LEADING.has(word) && after !== "" && !/[vbBd]/.test(next) && (/[vbBadxo]/.test(later) || word === "把"),
  ],
  ["b", ({ word }) => word === "在"],
  [
    "o",
    ({ word, next, after, later }) =>
      WISHING.has(word) &&
      (/[vbBaxo]/.test(next) ||
        LEADING.has(after) ||
        (next === "d" && later !== "") ||
        (/^(?:能|可以|应该|必须)$/.test(word) && after !== "")),
  ],
  ["u", ({ word }) => ABOUT_ALL.has(word)],
  // How come, and not how: 你 怎么 又 来 了.
  [
    "u",
    ({ word, after, next, endsWithLe }) =>
      word === "怎么" && after !== "" && (/[dgbBx]/.test(next) || /^[会能要敢]$/.test(after) || endsWithLe),
  ],
  ["e", ({ word }) => AMOUNTS.has(word)],
  // 天气 好 吗, but 好 吗 asks whether one agrees.
  ["a", ({ word, was, after }) => word === "好" && was === "n" && after === "吗"],
  [
    "g",
    ({ word, after, next }) =>
      DEGREES.has(word) && after !== "" && !/^[的了是]$/.test(after) && !/[qm]/.test(next),
  ],
  ["g", ({ word, after }) => word === "多" && /^[大高长远深重久宽厚]$/.test(after)],
  // Whatever is very much so is a quality: 很 流利.
  ["a", ({ was, is }) => was === "g" && /[nj]/.test(is)],
  ["v", ({ word, was, after }) => word === "点" && was !== "q" && after !== ""],
  // 用 水泥 封 着, but 一 封 信.
  ["v", ({ was, is, after }) => is === "m" && was !== "q" && /^[着了过给在到]$/.test(after)],
  // 背 着 书包.
  ["v", ({ is, after }) => is === "n" && after === "着"],
  // 本 市, but 三 本 书.
  ["j", ({ word, was, after }) => word === "本" && was !== "q" && after !== ""],
  // 只 会 吃, but 三 只 猫.
  ["d", ({ word, was, next }) => word === "只" && was !== "q" && /[vbBxo]/.test(next)],
  ["d", ({ word, next }) => word === "全" && /[vbax]/.test(next)],
  ["q", ({ word, was }) => word === "第" || word === "多少" || (was === "q" && /^[多来几]$/.test(word))],
  [
    "m",
    ({ word, was, is }) =>
      was === "q" && word.length === 1 && (/[nav]/.test(is) || /^[回下根把]$/.test(word)),
  ],
  ["q", ({ word, after }) => /^[上下前后]$/.test(word) && /^[次个周月一几两三十]$/.test(after)],
  // 我 的 学习, 丢 工作, but 在 家 工作.
  [
    "n",
    ({ word, was, is, isLast, after }) =>
      was === "D" && isLast && (is === "v" || (is === "a" && (after !== "" || word.length > 1))),
  ],
  [
    "n",
    ({ word, was, isLast, after, parts }) =>
      BOTH.has(word) &&
      isLast &&
      (/[mj]/.test(was) || (was === "n" && !parts.includes("p")) || (/[vb]/.test(was) && after === "")),
  ],
  // 比赛 已经 结束 了.
  ["n", ({ word, before, next }) => BOTH.has(word) && before === "" && /[Bdg]/.test(next)],
  // 有 什么 打算.
  ["n", ({ before, is, isLast, parts }) => before === "什么" && is === "v" && isLast && /[vb]/.test(parts)],
  ["n", ({ word, next }) => /^[这那]$/.test(word) && !/[qmn]/.test(next)],
  ["n", ({ is, next, after }) => is === "j" && !/[na]/.test(next) && !BOTH.has(after)],
];

export function partsOf(words: readonly string[], kindOf: KindOf, isName: (word: string) => boolean): string {
  const seemsTo = (word = "", next = "") => {
    if (word === "") return "";
    // 元旦 has a capital too.
    if (TIMES.test(word) || isDate(word)) return "t";
    if (isName(word) || (isSurname(word) && isTitle(next)) || (/^[老小]$/.test(word) && isName(next)))
      return "s";
    if (isNumber(word) || /^(?:\d+|[这那哪每某各]|几[十百千万])$/.test(word)) return "q";
    const kind = kindOf(word);
    // 售出 and 找到 stand in few dictionaries.
    const isDone = kind === "" && word.length === 2 && /[完到见开掉走起住进出来去成]$/.test(word);
    return KNOWN.get(word) ?? (isDone ? "v" : (BY_KIND[kind] ?? "n"));
  };
  const seeming = words.map((word, at) => seemsTo(word, words[at + 1]));
  const isClassifier = (word = "") => kindOf(word) === "classifier" || /^[年天次晚周月]$/.test(word);
  let parts = "";
  words.forEach((word, at) => {
    const after = words[at + 1] ?? "";
    const next = isClassifier(after) ? "m" : DENYING.has(after) ? "x" : (seeming[at + 1] ?? "");
    const here: WordInSentence = {
      word,
      before: words[at - 1] ?? "",
      after,
      was: parts.at(-1) ?? "",
      is: seeming[at]!,
      next,
      later: words
        .slice(at + 2)
        .map((one, index) =>
          words[at + 3 + index] === "的" ? "n" : DENYING.has(one) ? "x" : seeming[at + 2 + index],
        )
        .join(""),
      parts,
      isLast: after === "" || /[vbBadgxo]/.test(next),
      isClassifier: kindOf(word) === "classifier",
      endsWithLe: words.at(-1) === "了",
    };
    parts += RULES.find(([, holds]) => holds(here))?.[0] ?? seeming[at]!;
  });
  return withTimes(words, parts);
}

/** 以下 几 点, 朝阳路 一 号. */
const NO_DATE = /^(?:以下|如下)$|[路街巷弄]$/;

/** 三 点, 那 天 and 毕业 以后 tell when, all their words together. */
function withTimes(words: readonly string[], told: string): string {
  const parts = Array.from(told);
  const tell = (start: number, end: number, first = "t") => {
    for (let at = start; at <= end; at++) parts[at] = at === start ? first : "T";
  };
  const startOf = (index: number, within: RegExp) => {
    let start = index;
    while (within.test(parts[start - 1] ?? "")) start--;
    return start;
  };
  words.forEach((word, index) => {
    const [before = "", was = "", after = ""] = [words[index - 1], parts[index - 1], words[index + 1]];
    const start = startOf(index, /q/);
    if (parts[index] === "m" && start < index) {
      const isOnce = words[start - 1] === "有";
      // 那 天, 第 一 次 and 有 一 天, but 三 天 is how long.
      if (/^[天年晚次周月]$/.test(word) && (isOnce || /^[这那每第]$/.test(words[start]!)))
        tell(isOnce ? start - 1 : start, index);
      else if (/^[分刻]$/.test(word) && parts[start - 1] === "T") tell(start, index, "T");
      else if (/^[点号日]$/.test(word) && !NO_DATE.test(words[start - 1] ?? ""))
        tell(start, /^[整半]$/.test(after) ? index + 1 : index);
    }
    if (/^(?:什么时候|(?:星期|周|礼拜)几)$/.test(before + word)) return tell(index - 1, index);
    // 这个 月, 下 个 星期.
    if (/^(?:月|星期|礼拜|周末|学期)$/.test(word) && /^(?:[这上下]个|个)$/.test(before)) {
      const from = before === "个" ? index - 2 : index - 1;
      if (before !== "个" || /^[这上下每]$/.test(words[from] ?? "")) return tell(from, index);
    }
    if (parts[index] === "t" && (was === "q" || (was === "m" && /^[个年月]$/.test(before))))
      tell(startOf(index, /[qm]/), index);
    const endsTime =
      /^(?:[以之][前后]|时候?|那[天年])$/.test(word) ||
      (/^[前后]$/.test(word) && (/[mr]/.test(was) || /[年月天周日期时钟]$/.test(before)));
    if (!endsTime || !/[vnarLqmDTl]/.test(was)) return;
    const first = startOf(index, was === "m" ? /[qm]/ : /[vbnarLCqmDl]/);
    // Who does it stands there too: 记者 来 时.
    if (!/^[^vbB]+[vbB]/.test(parts.slice(first, index).join(""))) tell(first, index);
  });
  // 六月 一 日 is one time, 今天 晚上 two that may part.
  words.forEach((word, index) => {
    const follows = /[年月日]$/.test(words[index - 1] ?? "") || /^那[天年]?$/.test(word);
    if (parts[index] === "l" && parts[index - 1] === "t") parts[index] = "T";
    const isOfDay = /^[早晚上下中](?!旬)/.test(word);
    if (parts[index] === "t" && /[tT]/.test(parts[index - 1] ?? "") && follows && !isOfDay)
      parts[index] = "T";
  });
  return parts.join("");
}
