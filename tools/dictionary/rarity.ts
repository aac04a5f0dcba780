/** By what the words of a text are found: how rare each entry is, and which entries are no words but phrases. */

import { readdirSync, readFileSync } from "node:fs";
import { countedIn } from "../../src/rules/dictionary/numbers.ts";
import { splitWords } from "../lessons/parse.ts";

interface KnownWords {
  readonly frequencies: ReadonlyMap<string, number>;
  readonly levels: ReadonlyMap<string, number>;
  readonly kindOf: (word: string) => string;
  readonly isOnlySlang: (word: string) => boolean;
  readonly isCalledSo: (word: string) => boolean;
  readonly isSaying: (word: string) => boolean;
  readonly isOfNotices: (word: string) => boolean;
}

/** Younger than the count of printed words, or only said in Taiwan, and made of characters that everybody knows. */
const YOUNG =
  "内用 外送 外带 笔电 卖家 买家 国小 国中 双北 门号 跨年 年假 年费 单号 好物 走丢 下架 上架 达人 人脉 潮人 发小 打脸 刷题 走心 高冷 饭点 笑点 " +
  "泪点 雨刷 茶包 去冰 少冰 微糖 包包 狗狗 选课 零嘴 步道 灯号 行员 长按 点按 小众 素人 安可 空号 区号 快手 小哥 饭卡 门卡 热狗 跑鞋 前菜 段考 " +
  "食阁 准证 双十一 高二 好使 借过 " +
  "干啥 咋办 咋了 咋样 啥时候 啥意思 没啥 怎么着 家里人 等会儿 老地方 保不准 指不定 没招 课代表 宿管 烤串 煎饼果子 划水 种草 铲屎 犯懒 半糖 学霸 阿嬷 阿公 没准 学生党 短发 走不开 年会 哪里哪里 " +
  "台中 新北市 好市多 右转 园游会 早鸟票 家家酒 九份 四季春 多美歌 香山 牛车水 央街";
/** One word although a rule below would part them. */
const WORDS = new Set(
  (
    "一点 一会 一下子 我国 这时 那时 这天 有时 有点 有时候 有名 有用 有钱 有趣 有毒 在外 在位 在场 不少 不可 不断 不再 不停 不久 不同 不仅仅 不由 " +
    "不在乎 不必要 不合理 没法 没用 没什么 没事 没错 就要 别处 真的 是的 沿着 顺着 跟着 向着 朝着 随着 睡着 极了 对了 算了 怎么了 吃饭 回家 唱歌 跳舞 " +
    "走路 聊天 写信 关门 开门 出门 进门 每天 每年 每月 每周 说好 搞好 学好 问好 一起 人们 想起 记住 剩下 坐下 再也 爬山 抓住 打开 越来越 干吗 早就 " +
    "天哪 手里 家里 嘴里 楼上 楼下 打中 刷卡 发车 生词 大楼 学生会 夜车 后腿 剩饭 零件 用不着 " +
    "放鸟 收手 出包 放风 跳脚 看开 跑腿 变脸 打住 住嘴 还嘴 回嘴 把风 接风 跑题 还手 带坏 学坏 做东 有种 有谱 在行 干等 收摊 放手 不信邪 不是吃素的 一口一个 下文 跳票 回票 手作 活路 低声下气 扫地出门 拉拔 不对劲 闲不下来 前阵子 门儿清 把好关 一个头两个大 " +
    "零分 愣住 待会 说出口 得了吧 大晚上 大冬天 大夏天 大半天 大晴天 滚开 看着办 不一会儿 单身狗 管不着 珍珠奶茶 半道 这下 没差" +
    ` ${YOUNG}`
  ).split(" "),
);
/**
 * Mostly several words: 穿着 as "what one wears" stands in books, and who eats 豆腐 takes no liberties. The others are
 * looked up whole.
 */
const PHRASES = new Map(
  (
    "穿 着,真 是,多 远,一 打,会 试,好 气,太 白,太 虚,真 象,上 书,和 田,个 旧,过 热,再 造,只 读,多 用,的 哥,过 人,八 里," +
    "吃 豆腐,磨 豆腐,吹 喇叭,摘 桃子,摘 帽子,放 飞机,下 毛毛雨," +
    "心情 不好,心情 好,脾气 好,没 礼貌,你 会 说 英语 吗,请 再 说 一 遍,祝 你 愉快,做 家务,加 好友,含 早餐,换 尿布," +
    "弹 吉他,弹 钢琴,剪 头发,刷 墙,涨 工资,上 夜班,胸口 疼,关节 疼,脖子 疼,煮 鸡蛋,煎 鸡蛋,烤 土豆,租房 合同," +
    "凉拌 黄瓜,香草 冰淇淋,巧克力 冰淇淋,超重 行李,紧急 情况,拼写 错误,高领 毛衣,不 加 糖,被 炒鱿鱼,家庭 聚会,无 酒精" +
    ",记 笔记,写 作业,欠 钱,看 牙医,换 衣服,穿 衣服,发 邮件,接 电话,挂 电话,坐 火车,坐 飞机,坐 地铁,坐 出租车,订 酒店,订 机票,赶 火车,收拾 行李,查 字典" +
    ",参加 考试,租 房子,上 大学,系 鞋带,吹 头发,擦 桌子,换 灯泡,脱 衣服,手机 没电,炒 青菜,炒 牛肉,炒 鸡肉,烤 玉米,烤 红薯,烤 羊肉,烤 牛肉,烤 鸡翅,肌肉 拉伤" +
    ",交通 事故,路 滑,禁止 入内,请勿 触摸,当地 菜,碎 屏,在线 聊天,视频 聊天,热 牛奶"
  )
    .split(",")
    .map((phrase) => [phrase.replaceAll(" ", ""), phrase.split(" ")]),
);

/** Verbs stand with them as two words: 放 进, 写 完. Only 到 and 见 grow together with theirs. */
const RESULTS = new Set("上下进起走完开住掉给回出好");
const BEFORE = new Set("不很太都就也没还又再真最更别我你您他她谁有在是从把被给据着");
const BEHIND = new Set("了着过的吗吧呢们");

const ALL_PRINTED = 6e7;
/** Nobody counted these words: most are younger than the list, like 微信. */
const SEEN = 5;
const BY_CHANCE = 4;

/** How lessons write what a word consists of, each way as often as it occurs: "一 个 人". */
function waysInLessons() {
  const ways = new Map<string, Map<string, number>>();
  const files = readdirSync("lessons", { recursive: true, encoding: "utf8" });
  for (const file of files.filter((name) => /^hsk\d.*\.txt$/.test(name)).sort()) {
    for (const line of readFileSync(`lessons/${file}`, "utf8").split("\n")) {
      if (!/\p{Script=Han}/u.test(line) || line.startsWith("*")) continue;
      const words = splitWords(line.replace(/^(?:[^ ]+: |\?\? |= )/, "")).map(({ text }) => text);
      for (let from = 0; from < words.length; from++) {
        for (let end = from + 1; end <= words.length && end - from <= 4; end++) {
          const way = words.slice(from, end).join(" ");
          const text = way.replaceAll(" ", "");
          const known = ways.get(text) ?? new Map<string, number>();
          ways.set(text, known.set(way, (known.get(way) ?? 0) + 1));
        }
      }
    }
  }
  return ways;
}

/** The column "rarity" of the dictionary; `src/rules/dictionary/format.ts` tells its form. */
export function rarities({
  frequencies,
  levels,
  kindOf,
  isOnlySlang,
  isCalledSo,
  isSaying,
  isOfNotices,
}: KnownWords) {
  const isWord = (word: string) => WORDS.has(word) || isOfNotices(word);
  const written = waysInLessons();
  const frequency = (word: string) => {
    const printed = frequencies.get(word) ?? 0;
    const level = levels.get(word) ?? (isWord(word) ? 7 : undefined);
    return Math.max(printed, SEEN, level ? 100 * (9 - level) : 0);
  };
  const rarity = (word: string) => {
    const level = levels.get(word);
    // Texts for learners are full of the words that they learn.
    const learned = level && word.length > 1 ? (8 - level) * 0.3 : 0;
    return 2 * Math.log(ALL_PRINTED / (frequency(word) + 0.5)) - learned;
  };

  /** The listed words that an entry consists of, as common ones as can be. */
  function partsOf(word: string): readonly string[] | undefined {
    const ways: ({ parts: readonly string[]; rarity: number } | undefined)[] = [{ parts: [], rarity: 0 }];
    for (let end = 1; end <= word.length; end++) {
      for (let from = 0; from < end; from++) {
        const part = word.slice(from, end);
        const before = ways[from];
        if (!before || part === word || !levels.has(part)) continue;
        const sum = before.rarity + rarity(part);
        if (sum < (ways[end]?.rarity ?? Infinity))
          ways[end] = { parts: [...before.parts, part], rarity: sum };
      }
    }
    return ways[word.length]?.parts;
  }

  /** The words of a phrase; undefined for what is a word. */
  function phrase(word: string): readonly string[] | undefined {
    // 一道菜 is one dish; 一道 for "together" stands in books.
    if (PHRASES.has(word)) return PHRASES.get(word);
    if (levels.get(word)! >= 5 && countedIn(word) && !isWord(word)) return Array.from(word);
    if (word.length > 6 || levels.has(word) || isWord(word) || !/^\p{Script=Han}{2,}$/u.test(word))
      return undefined;
    const [best, ...others] = [...(written.get(word) ?? [])].toSorted(([, one], [, other]) => other - one);
    // Once is no habit.
    if (best && (best[1] > 1 || others.length > 0)) return best[0] === word ? undefined : best[0].split(" ");
    // 酒肉朋友 are fair-weather friends.
    if (word.length > 3 && isSaying(word)) return undefined;
    const parts = partsOf(word);
    if (isOnlySlang(word)) return parts ?? Array.from(word);
    if (!parts) return undefined;
    const [first, last] = [parts[0]!, parts.at(-1)!];
    const isSimple = parts.every((part) => levels.get(part)! <= 3);
    // 行动电源 and 交通大学, but 上 一 号 and 我 的 世界, which is also a game.
    if (word.length > 2 && !isSimple && isCalledSo(word)) return undefined;
    const isDone =
      parts.length === 2 &&
      kindOf(first) === "verb" &&
      (RESULTS.has(last) || (isSimple && kindOf(last) === "noun"));
    const isGrammar = BEFORE.has(first) || BEHIND.has(last);
    // "To accept or reject" is what 去取 means in old books.
    const goesToDo = parts.length === 2 && first === "去" && kindOf(last) === "verb";
    // 快 进, 读 懂.
    const isVerb = /^(?:verb|adj|adv)$/.test(kindOf(first)) && /^(?:verb|adj)$/.test(kindOf(last));
    // 什么时候 and 营业时间 are only said together. 微信 and 朋友圈 are words that are younger than the list, and so is
    // whatever has two characters that no grammar joins.
    const isSaid =
      frequency(word) === SEEN &&
      (isGrammar || (isSimple && (isVerb || word.length > 2)) || parts.every((part) => part.length > 1));
    return countedIn(word) || isDone || goesToDo || (isSimple && isGrammar) || isSaid ? parts : undefined;
  }

  /** 点 水 in 多 喝 点 水 is no way to skim it: easy characters stand side by side by chance. */
  const mayBeChance = (word: string) =>
    word.length === 2 &&
    frequency(word) === SEEN &&
    !written.get(word)?.has(word) &&
    Array.from(word).every((one) => (levels.get(one) ?? 7) <= 3);

  return (word: string) => {
    const lengths = phrase(word)
      ?.slice(0, -1)
      .map((part) => part.length);
    return `${Math.round(rarity(word)) + (!lengths && mayBeChance(word) ? BY_CHANCE : 0)}${lengths ? `:${lengths.join("")}` : ""}`;
  };
}
