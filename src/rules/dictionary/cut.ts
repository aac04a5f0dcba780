import { lookUpIn } from "../lists.ts";
import { streetIn } from "./addresses.ts";
import type { Dictionary } from "./dictionary.ts";
import { onceIn } from "./doubled.ts";
import {
  DOT_IN_NAME,
  isForeignName,
  LONGEST_FOREIGN_NAME,
  mayBeginForeignName,
  NAME_WITH_DOT,
} from "./foreignNames.ts";
import {
  BEGINNINGS_OF_NAMES,
  isFriendsName,
  isGivenName,
  isLongSurname,
  isPersonsName,
  isSurname,
  isTitle,
  oddInName,
} from "./names.ts";
import { counts, isEdge, type Near } from "./near.ts";
import { BEGINNINGS_OF_NUMBERS, countedIn, isDate, isFigure, unitOf } from "./numbers.ts";

const LONGEST_WORD = 8;
/** Characters that the dictionary lacks. */
const UNKNOWN = 40;

const patterns = new WeakMap<Dictionary, RegExp>();
/**
 * Runs of Chinese, doubled marks, numbers and foreign words, and each other sign for itself. Words like T恤, X光 and
 * 卡拉OK are whole, also behind others: 去 唱 卡拉OK.
 */
function pieceIn(dictionary: Dictionary): RegExp {
  const known = patterns.get(dictionary);
  if (known) return known;
  const mixed = (dictionary.column("word").match(/[^\n]*[A-Za-z][^\n]*/g) ?? [])
    .filter(
      (word) =>
        /^(?!\d+\p{Script=Han})[A-Za-z\d\p{Script=Han}]+$/u.test(word) && /\p{Script=Han}/u.test(word),
    )
    .toSorted((one, other) => other.length - one.length);
  const whole = [...mixed.map((word) => `${word}(?![A-Za-z\\d])`), NAME_WITH_DOT].join("|");
  const pattern = new RegExp(
    `${whole}|(?:(?!${whole})\\p{Script=Han})+|…+|—+|` +
      "(?:(?!\\p{Script=Han})[\\p{L}\\p{N}])+(?:[.,:'’-](?:(?!\\p{Script=Han})[\\p{L}\\p{N}])+)*%?|\\S",
    "gu",
  );
  patterns.set(dictionary, pattern);
  return pattern;
}
const HAS_DOT = new RegExp(NAME_WITH_DOT, "gu");
/** How letters end. */
const SIGNS = /^(?:敬上|谨上|敬启|谨启|敬邀|鞠躬|上)$/;
/** 哈利·波特加油 calls nobody 波特加: whom the dictionary has gets a line of his own there. */
function apart(dictionary: Dictionary, text: string) {
  const [first, last] = [text.indexOf("·"), text.lastIndexOf("·")];
  for (let from = 0; from < first; from++) {
    for (let end = text.length; end > last + 1; end--) {
      const name = text.slice(from, end);
      if (dictionary.find(name) !== undefined) return `${text.slice(0, from)}\n${name}\n${text.slice(end)}`;
    }
  }
  return text;
}

/** A Chinese keyboard writes 8：30. */
const WIDE_COLON = /(?<=\d)：(?=\d)/g;
/** So long is a name at most that somebody marks with blanks. */
const LONGEST_NAME = 4;

/** What marks, foreign words and blanks leave of a sentence, and these but for the blanks. */
export const runsOf = (dictionary: Dictionary, sentence: string): string[] =>
  sentence
    .replace(WIDE_COLON, ":")
    .replace(DOT_IN_NAME, "·")
    .replace(HAS_DOT, (name) => apart(dictionary, name))
    .match(pieceIn(dictionary)) ?? [];

/**
 * The tokenizer: all that a sentence consists of, in order, words, marks and the rest. Blanks part words, and fall out.
 */
export function piecesOf(dictionary: Dictionary, sentence: string): string[] {
  const pieces = runsOf(dictionary, sentence);
  const isChinese = (piece: string) => /\p{Script=Han}/u.test(piece);
  const chinese = pieces.filter(isChinese);
  const isLong = (piece: string) => Array.from(piece).length > LONGEST_NAME;
  // An author who puts blanks between all words knows better: 我 叫 欧阳娜娜. One in place of a comma says nothing.
  const isCut =
    /\p{Script=Han} +\p{Script=Han}/u.test(sentence) &&
    !chinese.some(isLong) &&
    chinese.join("").length <= 2.5 * chinese.length;
  if (isCut) return pieces;
  const words = pieces.flatMap((piece, index) => {
    if (!isChinese(piece) || piece.includes("·")) return [piece];
    const unit = /^\d+$/.test(pieces[index - 1] ?? "") ? unitOf(piece) : "";
    const hasNumber = /^\d+$/.test(pieces[index + 1] ?? "");
    return [unit, ...cutWithStreets(dictionary, piece.slice(unit.length), hasNumber)].filter(Boolean);
  });
  const parted = words.flatMap((word, index) => {
    const [earlier = "", before = "", after = ""] = [words[index - 2], words[index - 1], words[index + 1]];
    // 要 不 要 and 合适 不 合适.
    const isAsked = before !== "" && word.startsWith(`不${before}`);
    const beside: Beside = { earlier, before, after, kindOf: (near) => kindOf(dictionary, near) ?? "" };
    const isTwo = JOINED_BY_CHANCE.some(([joined, holds]) => joined.test(word) && holds(beside, word[0]!));
    const length = isAsked || isTwo ? 1 : SOMETIMES_TWO[word]?.(beside);
    return length ? [word.slice(0, length), word.slice(length)] : [word];
  });
  for (let index = 1; index < parted.length; index++) {
    const [first = "", last = ""] = parted.slice(index - 1);
    // 露 出来, where 露出 is a word.
    const isWay = /^[上下进出回过起]$/.test(first) && /^[来去]$/.test(last);
    const isBehindVerb = isWay && kindOf(dictionary, parted[index - 2] ?? "") === "verb";
    // 慢慢 吃, which the dictionary has as one. Who says 对 对 对 says 对.
    const isDoubled =
      first === last &&
      first.length === 1 &&
      parted[index - 2] !== first &&
      parted[index + 1] !== first &&
      kindOf(dictionary, first) === "adj";
    // 黄 美玉 where nobody but a person can stand.
    const [ahead = ""] = parted.slice(index - 2, index - 1);
    const next = parted[index + 1] ?? "";
    const isPerson =
      isSurname(first) &&
      last.length === 2 &&
      isPersonsName(first + last) &&
      (isTitle(next) || SIGNS.test(next) || isTitle(index > 1 ? ahead : "") || (index === 1 && isEdge(next)));
    // 王 大 明 先生.
    const isTitled =
      isSurname(first) &&
      last.length === 1 &&
      next.length === 1 &&
      /^\p{Script=Han}{2}$/u.test(last + next) &&
      // 把 钱 还 给 老师, 常 去 看 奶奶.
      [last, next].every((part) => /^(?:noun|adj|)$/.test(kindOf(dictionary, part) ?? "")) &&
      isTitle(parted[index + 2] ?? "");
    const likeliest = `${first} ${last}`;
    const behind = parted[index + 1] ?? "";
    // 要不 去 吃 火锅, but 你 要 不 去.
    const isProposed =
      likeliest === "要 不" &&
      isEdge(index > 1 ? ahead : "") &&
      next !== "要" &&
      kindOf(dictionary, next) === "verb";
    // 租 个 房子 得了.
    const isSettled = likeliest === "得 了" && isEdge(next) && kindOf(dictionary, ahead) === "noun";
    const [pattern, right = ""] =
      MOVED.find(([found, , next]) => found.test(likeliest) && (!next || next.test(behind))) ?? [];
    if (isTitled) parted.splice(index - 1, 3, first + last + next);
    else if (isBehindVerb || isDoubled || isPerson || isProposed || isSettled)
      parted.splice(index - 1, 2, first + last);
    else if (pattern) parted.splice(index - 1, 2, ...likeliest.replace(pattern, right).split(" "));
  }
  return parted;
}

function cutWithStreets(dictionary: Dictionary, text: string, hasNumber: boolean): string[] {
  const street = streetIn(text, hasNumber);
  if (!street) return cut(dictionary, Array.from(text));
  const { before, name, road, behind } = street;
  const after = cutWithStreets(dictionary, behind, hasNumber);
  return [...cut(dictionary, Array.from(before)), name, road, ...after];
}

type Beside = Pick<Near, "earlier" | "before" | "after" | "kindOf">;
const isDone = ({ before, after }: Beside) =>
  !isEdge(after) && !/^[的有和是]$/.test(before) && !/^[的有和是]$/.test(after) ? 1 : 0;
const SAID = /[说讲听完话]$|说出口|^(?:[我你他她]们?|妈妈|爸爸|老师|父母|别人)$/;
/** Before these words a number or a verb is over. */
const before =
  (words: RegExp, length = 1) =>
  ({ after }: Beside) =>
    words.test(after) ? length : 0;
const behind =
  (words: RegExp, length = 1) =>
  ({ before: last }: Beside) =>
    words.test(last) ? length : 0;
/** 很 多 糖, and no polysaccharides. */
const isMany = behind(/^(?:很|太|好|更|这么|那么)$/);
/** 看 到 一半, but 看到 一 只 猫. */
const isUntil = before(/^(?:一半|最后|结尾|半夜|深夜|很晚|天亮|天黑)$/);
/** 从小 学 跳舞, but 从 小学 毕业, 从 小学 老师 到 … */
const isLearnt = ({ before, after }: Beside) =>
  before === "从" &&
  !isEdge(after) &&
  !/^[到起就开出走跑回来去升过的里那旁附门对一二三四五六老同校时年毕]/.test(after)
    ? 1
    : 0;
const BEFORE_HOUR = /^(?:[上下中]午|早上|晚上|凌晨|[至到自从]|\S*日)$/;
const COUNTED_TIME = /^(?:[天年月周]|个月|小时|分钟|星期)$/;
const COUNTS = /^(?:[一二两三四五六七八九十百千万几]+|\d+)$/;

/** Entries that are two words as often: 我 才 能 去, but 很 有 才能. After how many signs they part; 0: here they are one. */
const SOMETIMES_TWO: Readonly<Record<string, (beside: Beside) => number>> = lookUpIn({
  才能: isDone,
  都会: isDone,
  // 下午 一 点, but 今天 一点 都 不 冷.
  一点: ({ before, earlier, after }) =>
    // 都 快 一 点 了, but 晚 一点 到, and 十一 点 到 一 点.
    /^[早晚快慢]$/.test(before)
      ? Number(/^(?:都|已经)$/.test(earlier) && after === "了")
      : (before === "到" && /^[点半]$/.test(earlier)) ||
          (/^(?:[上下中]午|早上|晚上|凌晨|夜里|半夜|[今明昨后]天|周.|星期.)$/.test(before) &&
            !/^[都也不没儿]/.test(after))
        ? 1
        : /^(?:半|钟|整|到|多|前|左右|之前|\d+)$/.test(after) || after.endsWith("分")
          ? 1
          : 0,
  // 面包 会 长 毛, but 会长 没 来.
  会长: before(/^(?:[的霉虫毛大高胖瘦出成得满草牙肉白]|痘痘|出来|头发|胡子|蛀牙|叶子)$/),
  长毛: behind(/^(?:着|会|开始|又|都|没|已经|要)$/),
  长虫: behind(/^(?:会|开始|又|都|没|已经|要)$/),
  // 这个 学生 会 唱歌, but 学生会 主席.
  学生会: ({ before: last, after }) =>
    /^(?:[个位名些]|[这那]个|[这那]些)$/.test(last) ||
    /^(?:[说讲唱写做弹跳不用问把越更先]|觉得|感到|喜欢|唱歌|跳舞|游泳)$/.test(after)
      ? 2
      : 0,
  挣得: () => 1,
  // 连 用 筷子 都 不 会.
  连用: ({ after, kindOf }) => (kindOf(after) === "noun" ? 1 : 0),
  // 下午 一 时 至 四 时, but 一时 想 不 起来 and 四时 如 春.
  一时: behind(BEFORE_HOUR),
  四时: behind(BEFORE_HOUR),
  // 从 马 上 摔 下来, but 马上 就 来.
  马上: ({ before: last, earlier, after }) =>
    (last === "从" && !/^(?:开始|起)$/.test(after)) || (last === "在" && /^[坐骑站趴骑睡]$/.test(earlier))
      ? 1
      : 0,
  // 三 天 内 用 完, but 内用 还是 外带.
  内用: ({ before: last, after }) => (COUNTED_TIME.test(last) || /^[完掉光了]$/.test(after) ? 1 : 0),
  // 留 个 人, 好几 个 人.
  个人: ({ before, after, kindOf }) =>
    (kindOf(before) === "verb" || /^(?:好几|了)$/.test(before)) &&
    !/^(?:信息|资料|原因|物品|意见|隐私)$/.test(after)
      ? 1
      : 0,
  的话: ({ before, earlier, after }) =>
    /^[。！？!?]/.test(after) || SAID.test(before) || (/^[过了]$/.test(before) && SAID.test(earlier)) ? 1 : 0,
  想来: () => 1,
  回老家: () => 1,
  // 见 一 面, 一 面 镜子, but 一面 走 一面 说.
  一面: ({ before: last, kindOf, after }) => (/^[了过见]$/.test(last) || kindOf(after) === "noun" ? 1 : 0),
  // 加班 加点.
  加点: ({ before: last }) => (last === "加班" ? 0 : 1),
  // 我 叫 小 马, who is no colt.
  小马: behind(/^叫$/),
  // 最 美 的, and no company of this name.
  美的: ({ after }) => (/空调|电器|冰箱|集团|公司/.test(after) ? 0 : 1),
  // 生 了 三 天 气, 三 天 后 来.
  天气: behind(COUNTS),
  // 打 不 开 门, but 今天 不 开门.
  开门: ({ before: last, earlier }) => (/^[不得]$/.test(last) && /^[打推拉]$/.test(earlier) ? 1 : 0),
  // 三 年 会 怎么样, but 公司 年会.
  年会: behind(COUNTS),
  // 请 于 今晚 21:00 前 来 取, but 欢迎 明天 前来 参观.
  前来: ({ before: last, after }) =>
    /\d$|[天晚午日号月点半底]$|^(?:周|星期|礼拜)./.test(last) &&
    /^(?:[取拿领交退换]|领取|取[件货]|提货|自取|[缴交]费|缴纳|办理|登记|报名|付款)$/.test(after)
      ? 1
      : 0,
  // 放学 后 来 拿.
  后来: ({ before: last, kindOf }) => (COUNTED_TIME.test(last) || kindOf(last) === "verb" ? 1 : 0),
  // 用 水 泡 一会儿.
  水泡: ({ before: last, after }) =>
    /^[用拿冷热温开清凉]$/.test(last) || /^(?:一会儿|[着了好])$/.test(after) ? 1 : 0,
  // 发生 了 一 起 事故.
  一起: before(/事故|案件?$|事件|纠纷|火灾|车祸|交通/),
  // 一 样 东西, 吸 了 一 口 气, 十 点 十 分.
  一样: before(/^(?:东西|菜|礼物|水果|小吃)$/),
  一口气: ({ before: last }) => (/^[了吸叹喘松呼]$/.test(last) ? 1 : 0),
  十分: ({ before: last, after }) =>
    /[点扣差]$/.test(last) || (/[得加考天]$/.test(last) && isEdge(after)) ? 1 : 0,
  // 网 卡 死 了.
  网卡: before(/^(?:死|了|得|住|爆)$/),
  // 你 等 下 我, but 我 等下 给 你.
  等下: ({ before: last, after }) => (isEdge(after) || (after === "我" && !isEdge(last)) ? 1 : 0),
  // 最 好 的 朋友, but 你 最好 去.
  最好: before(/^[的吃]$/),
  只要: before(COUNTS),
  // 谁 都 能 干, but 都 很 能干.
  能干: ({ before: last, after }) => (last === "都" || /^(?:什么|[几一多]|活|完|吗|得)$/.test(after) ? 1 : 0),
  // 跟 他 没 关系.
  没关系: ({ earlier }) => (/^[跟和与同]$/.test(earlier) ? 1 : 0),
  // 衣服 都 没 收, but 没收 手机.
  没收: ({ before: last, after }) =>
    /^(?:钱|到|过|拾)$|^[我你他她您]们?$/.test(after) || (/^[都还也]$/.test(last) && isEdge(after)) ? 1 : 0,
  没用: before(/^[过完]$/),
  别说: before(/^(?:[了他她我你]|出去|出来|谎|。|！|)$/),
  别管: before(/^(?:[我他她它了]|他们|别人|闲事|[。！，]|)$/),
  改过: () => 1,
  // 口味 偏 重, but 偏重 理论.
  偏重: ({ after }) => (isEdge(after) ? 1 : 0),
  // 等 一下 去 买 菜.
  下去: ({ before: last, earlier }) => (earlier === "等" && last === "一" ? 1 : 0),
  // 别 写 得 太 空.
  太空: ({ before: last, after }) => (last === "得" && isEdge(after) ? 1 : 0),
  // 拿 到 隔壁, but 拿到 签证.
  拿到: before(/^(?:隔壁|外面|家里?|门口|公司|学校|对面|楼[上下]|\S*[店室房里边])$/),
  把手: before(/^(?:[从放伸举洗给拿弄擦切割烫划夹]|放在|伸进|伸出)$/),
  // 敲 过 门.
  过门: ({ before: last, kindOf }) => (last !== "嫁" && kindOf(last) === "verb" ? 1 : 0),
  // 少 操 点 心.
  点心: behind(/^[操用费长]$/),
  // 一 道 光, and no emperor.
  道光: behind(/^[一几两那这]$/),
  不赖: before(/^[我你他她]们?$/),
  // 痛 得 我 直 流 眼泪.
  直流: before(/^(?:眼泪|口水|汗|血|鼻涕|泪)$/),
  字调: () => 1,
  直拍: () => 1,
  // 分 点 给 我, 吃 面 点 了 两 碗.
  分点: before(/^给$/),
  面点: before(/^了$/),
  热点: before(/^(?:牛奶|饭|菜|汤|水)$/),
  // 我 把 戏 看 完 了, 有 多 重, 他 就 读 了 一 遍.
  把戏: ({ after, kindOf }) => (kindOf(after) === "verb" ? 1 : 0),
  多重: ({ after }) => (isEdge(after) ? 1 : 0),
  就读: before(/^[了过完]$/),
  // 他 硬 要 塞 糖果 给 我, and no stronghold.
  要塞: ({ before: last, after }) => (/^(?:硬|[我你他她]们?|又|还|非)$/.test(last) && !isEdge(after) ? 1 : 0),
  // 海 没 看 成.
  看成: behind(/^(?:没|没有)$/),
  过头: behind(/^[转回扭别抬]$/),
  上风: before(/^(?:[很太大小]|特别|非常)$/),
  只见: before(/^过$/),
  多糖: isMany,
  多次: isMany,
  多层: isMany,
  多头: isMany,
  // 比 我 好 多 了.
  好多: before(/^了$/),
  // 每 个 人 造 一 个 句子.
  人造: behind(/^个$/),
  // 叹 了 口 气.
  口气: ({ before: last, earlier }) =>
    last === "一" || (last === "了" && /^[吸叹喘松]$/.test(earlier)) ? 1 : 0,
  // 水 流 不 下去, 睁 不 开 眼.
  水流: before(/^(?:[不了进出到下]|出来|下来)$/),
  开眼: behind(/^[不得]$/),
  // 可 不 容易, but 可不！
  可不: ({ after }) => (isEdge(after) ? 0 : 1),
  开张: before(/^(?:发票|证明|收据|单子)$/),
  // 上 半天 班.
  上半天: before(/^班$/),
  // 做 眼 保健操.
  做眼: () => 1,
  存在: before(/^(?:桌面|电脑|手机|银行|硬盘|U盘|冰箱|柜子)$/),
  滴水: behind(/^在$/),
  // 他们 家 养 了 两 只 猫.
  家养: behind(/^[我你他她您]们?$/),
  // 我 家 猫.
  家猫: behind(/^[我你他她您]们?$/),
  家用: behind(/^[我你他她您]们?$/),
  // 说 好 中文, but 说好 八 点 见.
  // 说 好多 年 没 见.
  说好: before(/[文语话]$|^多$/),
  看到: ({ after, ...others }) =>
    /^(?:[上下中]午|早上|晚上|\S*[点页])$/.test(after) || counts(after)
      ? Number(/^(?:[上下中]午|早上|晚上|看诊|一直)$/.test(others.before))
      : isUntil({ after, ...others }),
  听到: isUntil,
  // 弹 得 可 好 了, but 一起 去， 可好？
  可好: ({ after }) => (isEdge(after) ? 0 : 1),
  四角: behind(/^[元块]$/),
  先验: () => 1,
  着数: () => 1,
  // 我 本科 毕业, but 本 科 采 现场 挂号.
  本科: before(/^(?:采|门诊|医师|看诊|挂号|诊|病房|今日|位于)$/),
  // 喝 口 水.
  口水: behind(/^(?:喝|倒)$/),
  // 面粉 里 加 盐, and not the capital of Latvia.
  里加: ({ after }) => (isEdge(after) || /^[的是有和]$/.test(after) ? 0 : 1),
  // 没 啥 大事, but 没啥.
  没啥: ({ after }) => (isEdge(after) || /^[的了吧啊呀]$/.test(after) ? 0 : 1),
  // 没 什么 意思, but 没什么， 别 担心.
  没什么: ({ after }) => (isEdge(after) || /^[的了吧啊呀]$/.test(after) ? 0 : 1),
  // 光 顾着 玩.
  光顾: before(/^着$/),
  // 请 再 说 一 遍, 别 再 说 了.
  再说: ({ before: last, after }) =>
    /^(?:别|不要|不想)$/.test(last) || /^(?:[一两几]|[一两]遍|[一两]次)$/.test(after) ? 1 : 0,
  // 再 见 到 他.
  再见: before(/^[到你他她]$/),
  点菜: behind(/^[买吃喝洗做炒切种]$/),
  别看: before(/^(?:手机|电视|书|了|我)$/),
  // 机票 看 好 了, but 看好 这 家 公司.
  看好: before(/^(?:自己|孩子|小孩|宠物|行李|东西|了|时间|地方|位置|路|再|没有?)$/),
  时下: before(/^(?:过|起|了|雨|雪|着|蛋液|锅|面条?|饺子|肉)$/),
  从小: before(/^(?:事|事情|处|地方|城|店)$/),
  左转: behind(/^向$/),
  右转: behind(/^向$/),
  小学: isLearnt,
  // 从小 吃 到 大.
  小吃: (beside) => (beside.before === "从" && beside.after === "到" ? 1 : isLearnt(beside)),
  得到: behind(/^(?:都|就|还|必须|每天)$/),
  不定: behind(/^[再还]$/),
  // 多 算 了 一 盘, 算 了 三 遍, but 还是 算了.
  算了: ({ before: last, after }) => (/^[多少错]$/.test(last) || counts(after) ? 1 : 0),
  班车: behind(/^[这那一两三哪几下上末]$/),
  成活: behind(/^说$/),
  // 可 数 钱 的 时候, but 可数 名词.
  可数: ({ after }) => (after === "名词" || isEdge(after) ? 0 : 1),
  // 开 小火 把 姜片 煎 熟, 火 太 大 会 苦.
  火把: behind(/^[小大中]$/),
  大会: behind(/^(?:[太很最更不]|特别)$/),
  标的: behind(/^[弃招投目]$/),
  // 他 人 在 高雄.
  他人: before(/^[在不很就还已]$/),
  摸鱼: behind(/^了$/),
  户限: behind(/^每$/),
  // 一 大笔 钱 is a lot of money, and 一 拨 接 一 拨 one group after the other.
  大笔: behind(/^一$/),
  拨接: behind(/^一$/),
  // 只 穿过 两 次 tells of clothes.
  穿过: ({ before: last, after }) => (/^(?:只|没|没有|才|都)$/.test(last) || after === "的" ? 1 : 0),
  // 这 事 就 算 完 了.
  就算: ({ before: last, after }) =>
    after === "了" || (!isEdge(last) && /^(?:翻篇|完|扯平|结束)$/.test(after)) ? 1 : 0,
  // 感冒 刚 好.
  刚好: behind(/^(?:感冒|病|伤|身体|烧)$/),
  // 用 桶 接 着 水.
  接着: before(/^(?:水|电话|球|雨水)$/),
  表里: behind(/^[在到进]$/),
  // 桌子 上 铺 着 布.
  上铺: before(/^[着满了上]$/),
  // 这 双 鞋 大 半 码.
  大半: before(/^[码号岁]$/),
  // 泡 黄 了 一 大 片.
  大片: behind(/^一$/),
  // 不 想 见 他.
  想见: () => 1,
  // 倒车 压 线 了.
  压线: () => 1,
  // 第一 天 上 幼儿园.
  天上: behind(COUNTS),
  // 包子铺 排 了 很 长 的 队.
  铺排: () => 1,
  // 你 好 了 没？ 你 好 烦.
  你好: ({ after, kindOf }) =>
    /^(?:了|点儿?|些|烦|吵|[懒慢几多久]|讨厌)$/.test(after) || kindOf(after) === "adj" ? 1 : 0,
  // 你 可 得 来.
  得来: behind(/^(?:[上下进出回过可也还都就你我他她]|必须)$/),
  // 那 我 可 不 客气 了.
  不客气: behind(/^[可就别]$/),
  // 有事 先 走, 发 条 消息, 下 面条.
  事先: before(/^(?:走|撤|回|忙|挂)$/),
  发条: before(/^(?:消息|微信|短信|信息|朋友圈|微博|语音)$/),
  // 转 不 过 身.
  不过: ({ before: last, after }) =>
    last === "考" ||
    (/^[转翻赶说比打跑争喘绕忙]$/.test(last) && /^(?:[身来去我你他她气弯头]|别人|人家)/.test(after))
      ? 1
      : 0,
  做到: before(/^(?:年底|月底|周末|半夜|深夜|很晚|晚上|一半|最后|第|几|哪|哪[儿里]|退休|\S*[点岁])$/),
  水滴: before(/^[着到下在]$/),
  出新: () => 1,
  拍点: () => 1,
  认错: before(/^[人门字路车]$/),
  就要: before(/^(?:[这那一两]|[这那]个|\d+)$/),
  才学: before(/^[了会到过]$/),
  // 每月 十 日 前.
  日前: behind(COUNTS),
  // 每公升 涨 三 角.
  三角: behind(/^[涨跌降]$/),
  // 我们 班 办 同学会, but 同学 会 唱歌.
  同学会: ({ before: last, after }) =>
    /^(?:办|开|参加|举办|召开|去|来|有|的|高中|大学|小学)$/.test(last) || isEdge(after) ? 0 : 2,
  // 这 本 行 吗, but 本行 行员.
  本行: behind(/^[这那哪几一两三]$/),
  // 持 本 单 于 三十 日 前 缴纳.
  单于: behind(/^[本此]$/),
  // 关 小 火 turns it down.
  小火: behind(/^关$/),
  // 切成 小 丁.
  小丁: behind(/切成?$/),
  // 在 顶部 划 十字.
  划十字: behind(/[部面上顶]$/),
  // 陈家 与 王 府 千金.
  王府: before(/^(?:千金|公子)$/),
});

/** Where grammar puts them side by side, these are two words, whatever else they mean together. */
const JOINED_BY_CHANCE: readonly (readonly [
  word: RegExp,
  isTwo: (beside: Beside, first: string) => boolean,
])[] = [
  // 打 点 水, 查 点 资料, but 有点 累.
  [
    /^[^有差缺考早晚快慢整几一指试起评]点$/,
    ({ before: last, after, kindOf }, first) =>
      kindOf(first) === "verb" &&
      last !== "的" &&
      (kindOf(after) === "noun" || /^(?:给|什么|东西|外卖)$/.test(after)),
  ],
  // 这 水 能 喝 吗?
  [/^[水电热光]能$/, ({ after, kindOf }) => kindOf(after) === "verb"],
  // 紧张 得 手 都 在 抖, 气 得 病 了 一 场.
  [
    /^得[^到了出体当罪知奖意]$/,
    ({ before: last, after, kindOf }) =>
      !isEdge(after) &&
      (kindOf(last) === "adj" || (last.length === 1 && !LEADS_VERB.test(last) && kindOf(last) === "verb")),
  ],
  // 围 着 火 烤肉, 闭 着 眼.
  [
    /^着[^急]$/,
    ({ before: last, kindOf }) => last.length === 1 && !LEADS_VERB.test(last) && kindOf(last) === "verb",
  ],
];

/** 会 着凉, 怕 得罪 人: what follows these is a verb of its own. */
const LEADS_VERB = /^[会要能想怕爱肯敢该]$/;

const BEHIND_WEEKDAY = /^(?:\P{L}*|[到至和有上去都也的]|(?!小时|分钟)..+)$/u;

/** Where the likeliest words have the border between them at the wrong place, some only before certain words. */
const MOVED: readonly (readonly [likeliest: RegExp, right: string, next?: RegExp])[] = [
  [/^几 ([十百千万])$/, "几$1"],
  // 台北 市长, but 超市 长 什么 样.
  [/^((?:(?![城都超夜股门集上])\p{L}|\p{L}{2,}))市 ([长民])$/u, "$1 市$2"],
  [/^前来 电$/, "前 来电"],
  [/^往 前提$/, "往前 提"],
  [/^地下水 管$/, "地下 水管"],
  // 请 在 周日 前 归还.
  [/^(周|星期|礼拜) 日([前后])$/, "$1日 $2"],
  [/^([本上下这])周 日([前后])$/, "$1 周日 $2"],
  // 五 个 工作日 后.
  [/^工作 日([前后内])$/, "工作日 $1"],
  [/^订位 子$/, "订 位子"],
  [/^([上下]午)诊 所$/, "$1 诊所"],
  [/^来店 里面$/, "来 店 里 面", /^[谈试交]$/],
  [/^面 ([谈试交])$/, "面$1"],
  [/^多 大码$/, "多大 码"],
  [/^大声 音响$/, "大 声音 响"],
  [/^段 考考$/, "段考 考"],
  [/^(礼拜|星期|周) 一起$/, "$1一 起", /^\P{L}*$|^(?:停|开始|我|都|每天|就|暂停|放假)/u],
  [/^不 着火$/, "不 着 火"],
  [/^初 一十五$/, "初一 十五"],
  // 等下 给 你, but 等 下 我.
  [/^等 下$/, "等下", /^(?!我|一|课|班|车|次)\p{L}/u],
  [/^一 下$/, "一下", /^去$/],
  [/^等 下去$/, "等下 去", /^(?!了)\p{L}/u],
  [/^([中英]) 文([书学])$/, "$1文 $2"],
  [/^([东南西北进出]) 门([前外])$/, "$1门 $2"],
  [/^([还也])有 的$/, "$1 有的"],
  [/^先进 ([来去])$/, "先 进$1"],
  [/^加热 水$/, "加 热水"],
  [/^好 多$/, "好多", /^(?:年|人|天|次|个|事|东西)$/],
  [/^吃饭 团$/, "吃 饭团"],
  [/^早 上桌$/, "早上 桌"],
  [/^完 事$/, "完事"],
  [/^马 路边$/, "马路 边"],
  [/^手 心里$/, "手心 里"],
  // 站 着 站 着 就 和好 了.
  [/^和 好$/, "和好", /^(?:了|吧|如初)$/],
  [/^门锁 好$/, "门 锁 好"],
  [/^取 名叫$/, "取名 叫"],
  // 半道 上 下 起 小雨.
  [/^上下 起$/, "上 下 起"],
  [/^口 水$/, "口水", /^流$/],
  // 松 了 一 口 气.
  [/^一 口气$/, "一 口 气"],
  [/^还 好$/, "还好", /^(?!了|吗|吃|喝|看|玩|用|几)\p{L}/u],
  [/^一 早就$/, "一早 就"],
  // 第三 月台, 班上 来 了 新 同学.
  [/^([一二三四五六七八九十]+)月 台$/, "$1 月台"],
  [/^班 上来$/, "班上 来", /^(?:了|的|过)$/],
  // 高二 三 班.
  [/^([高初大国小]) ([一二三四五六])([一二三四五六七八九十]+)$/, "$1$2 $3", /^班/],
  // 北京南 方向 的 列车.
  [/^([东西南北])方 向$/, "$1 方向", /^(?:的|行驶)$/],
  // 大一 新生, but 大 一 号.
  [/^大 一$/, "大一", /^(?:\P{L}*|新生|学生|[的时那就]|时候|开始|[上下]|暑假|寒假|放假|结束)$/u],
  // 一度 回堵, but 一 度 电.
  [/^一 度$/, "一度", /^(?!左右|以[上下内]|多少|温差)\p{Script=Han}{2,}$/u],
  [/^一 (天天|年年|步步|次次|遍遍)$/, "一$1"],
  // 看 得 到, but 想 得到.
  [/^([看听买找拿碰遇做办]) 得到$/, "$1 得 到"],
  // 那 年头, but 今年 头 三 天.
  [/^年 头$/, "年头", /^(?![一两三几\d])/],
  [/^上 心$/, "上心", /^(?:多|点|一点|得)$/],
  [/^下面 条$/, "下 面条"],
  [/^一 下锅$/, "一下 锅"],
  [/^刚刚 好$/, "刚刚好", /^\P{L}*$/u],
  [/^发 质$/, "发质"],
  [/^凭 什么$/, "凭什么"],
  [/^好 使$/, "好使"],
  // 到时候 你 陪 我 去.
  [/^到 时候$/, "到时候"],
  [/^往 上涨$/, "往 上 涨"],
  [/^没 少$/, "没少", /^(?!东西|什么)(?:\p{Script=Han}{2,}|[吃喝骂挨花帮操跑受打说给为跟让看买借赚])$/u],
  [/^后 来$/, "后来", /^的$/],
  [/^放 光$/, "放光"],
  // 越 过 越 好, 越 穿 越 松.
  [/^越(\S) ?越$/, "越 $1 越"],
  [/^越 (\S)越$/, "越 $1 越"],
  [/^出血 沫$/, "出 血沫"],
  // 三 杯 也 不 管用.
  [/^不管 用$/, "不 管用", /^\P{L}*$|^了$/u],
  [/^一 下去$/, "一下 去", /^(?:豆|腥|血|异味|油|皮)/],
  [/^能 干吗$/, "能干 吗"],
  [/^对 门$/, "对门", /^(?:[的那]|\p{L}{2,})$/u],
  [/^倒 好$/, "倒好", /^\P{L}*$/u],
  [/^星期天 天$/, "星期 天天"],
  [/^跟前 台$/, "跟 前台"],
  [/^掀起 来$/, "掀 起来"],
  [/^没 得$/, "没得"],
  [/^好 说话$/, "好说话"],
  [/^想 开$/, "想开", /^(?:点儿?|些|了|吧)$/],
  [/^到 手$/, "到手", /^的$/],
  [/^地 上$/, "地上", /^铺$/],
  [/^清 水$/, "清水"],
  [/^不 得了$/, "不得了"],
  [/^把手 机关$/, "把 手机 关"],
  [/^长白 头发$/, "长 白 头发"],
  [/^排长 队$/, "排 长队"],
  [/^([本上下这])周 ([一二三四五六])零$/, "$1 周$2 零", /^点$/],
  [/^周 ([一二三四五六])零$/, "周$1 零", /^点$/],
  [/^晚点 儿$/, "晚 点儿"],
  // 坐 会儿.
  [/^会 儿$/, "会儿"],
  [/^山 脚下$/, "山脚 下"],
  [/^中 山路$/, "中山 路"],
  [/^在校 门口$/, "在 校 门口"],
  [/^开发 票$/, "开 发票"],
  [/^搬家 具$/, "搬 家具"],
  [/^唱 歌唱$/, "唱歌 唱"],
  [/^周 年$/, "周年"],
  [/^好 在$/, "好在", /^(?:没|没有|有|我|你|他|还|只是|\S*[爸妈哥姐弟妹嫂]|嫂子)$/],
  // 不 太 好意思 问.
  [/^好 意思$/, "好意思"],
  [/^从 小$/, "从小"],
  // 为人 老实, but 为 人 服务.
  [/^为 人$/, "为人", /^(?!服务|父母|着想|所)/],
  [/^留下 来$/, "留 下来"],
  [/^([今明后前]) 天才$/, "$1天 才"],
  [/^不 用来$/, "不用 来"],
  // 最多 借 五 本, but 人 最 多.
  [/^最 ([多少])$/, "最$1", /^(?![的了])\p{L}/u],
  // 要不 我们 改天 去, but 要 不 要.
  [
    /^要 不$/,
    "要不",
    /^(?:[叫点吃打换买找问等]|拼车|打车|坐车|算了|这样|还是|[我你他她咱您]们?|大家|[今明后改]天|周.|先|就|一起)$/,
  ],
  // 下次 一 起来, but 他 一 起来 就 喝 茶.
  [/^一 起来$/, "一起 来", /^(?![就便])/],
  // 本 校 订 于 五月.
  [/^([本我贵]) 校订$/, "$1 校 订"],
  [/^创新 高$/, "创 新高", /^(?:\P{L}*|了)$/u],
  [/^在内 湖$/, "在 内湖"],
  [/^火 鸡肉$/, "火鸡 肉"],
  [/^年终奖 金发$/, "年终 奖金 发"],
  [/^老 王家$/, "老 王 家"],
  // 从 中午 睡 到 晚上.
  [/^从中 午睡$/, "从 中午 睡"],
  // 会 长 大.
  [/^长 大$/, "长大"],
  [/^小 哥$/, "小哥"],
  // 每 周二 有 课, but 每周 两 次. 本 周日 has no other reading.
  [/^正 月初$/, "正月 初"],
  [/^山 门外$/, "山门 外"],
  [/^([小中大]) 火$/, "$1火", /^把$/],
  [/^挤 出汁$/, "挤出 汁"],
  [/^年初 ([一二三四五六七])$/, "年 初$1"],
  [/^手 机关$/, "手机 关"],
  [/^(\p{L}+)市 立$/u, "$1 市立"],
  [/^(居留|身份|身分)证 件$/, "$1 证件"],
  [/^日子 时$/, "日 子时"],
  [/^日报 到$/, "日 报到"],
  [/^业 主管$/, "业主 管"],
  [/^内燃 放鞭炮$/, "内 燃放 鞭炮"],
  [/^无生命 危险$/, "无 生命危险"],
  [/^回锅 ([中里])$/, "回 锅 $1"],
  [/^([每本上下这])周 日$/, "$1 周日"],
  // 这 周五, whereas 两 周 五 天.
  [/^周 ([一二三四五六日])$/, "周$1", /^(?!(?:[天次个节场趟门位名块元]|小时|分钟)$)/],
  [/^([每本上下])周 ([一二三四五六])$/, "$1 周$2", BEHIND_WEEKDAY],
];

/** What may stand in a text as one piece: how rare that is, and the words in it when it is more than one. */
interface Candidate {
  readonly rarity: number;
  readonly parts?: readonly string[];
}

/** The likeliest way to read the characters as words. */
function cut(dictionary: Dictionary, characters: readonly string[]): string[] {
  /** How far a word can reach from each place. */
  const longest = characters.map((first, at) => {
    const second = characters[at + 1] ?? "";
    return mayBeMade(first, second)
      ? LONGEST_WORD
      : Math.max(longestName(first + second), dictionary.longestFrom(first, second));
  });
  /** The best way to each place: how unlikely it is, and its last piece. */
  const ways: { rarity: number; from: number; parts: readonly string[] }[] = [
    { rarity: 0, from: 0, parts: [] },
  ];
  for (let end = 1; end <= characters.length; end++) {
    let best = { rarity: Infinity, from: end - 1, parts: [characters[end - 1]!] as readonly string[] };
    for (let from = Math.max(0, end - LONGEST_WORD); from < end; from++) {
      if (end - from > longest[from]!) continue;
      const text = characters.slice(from, end).join("");
      const found = candidate(dictionary, text, end - from);
      if (!found) continue;
      const rarity = ways[from]!.rarity + found.rarity;
      if (rarity < best.rarity) best = { rarity, from, parts: found.parts ?? [text] };
    }
    ways.push(best);
  }
  const words: string[] = [];
  for (let end = characters.length; end > 0; end = ways[end]!.from) words.unshift(...ways[end]!.parts);
  return words;
}

function candidate(dictionary: Dictionary, text: string, length: number): Candidate | undefined {
  const row = dictionary.find(text);
  if (row === undefined) return length > 1 ? madeByRule(dictionary, text) : { rarity: UNKNOWN };
  const [rarity = "", lengths] = dictionary.cell("rarity", row).split(":");
  // Without the column the place in the dictionary has to do.
  if (rarity === "")
    return { rarity: 12 + 2 * Math.log(row + 10) + (dictionary.cell("level", row) ? 0 : 14) };
  if (!lengths) return { rarity: Number(rarity) };
  const made = madeByRule(dictionary, text);
  // 二十一点 is a card game, too.
  return {
    rarity: Math.min(Number(rarity), made?.rarity ?? Infinity),
    parts: made?.parts ?? parted(text, lengths),
  };
}

/** 一个人 and "11" give 一, 个 and 人. */
function parted(text: string, lengths: string): string[] {
  let at = 0;
  const parts = Array.from(lengths, (length) => text.slice(at, (at += Number(length))));
  return [...parts, text.slice(at)];
}

/** 怡君 and 伊莎贝拉 stand in no dictionary. */
function longestName(pair: string) {
  if (mayBeginForeignName(pair)) return LONGEST_FOREIGN_NAME;
  return isGivenName(pair) ? 2 : 1;
}

const BEGINNINGS = new Set(BEGINNINGS_OF_NUMBERS + BEGINNINGS_OF_NAMES);
const mayBeMade = (first: string, second: string) => first === second || BEGINNINGS.has(first);

/** Words that stand in no list, 五百, 周五 and 九月, 试试, 高高兴兴, 王建国, and numbers with what they count. */
function madeByRule(dictionary: Dictionary, text: string): Candidate | undefined {
  if (!mayBeMade(text[0]!, text[1]!)) return named(dictionary, text);
  if (isFigure(text)) return { rarity: 14 };
  if (isDate(text)) return { rarity: 16 };
  // 两个人 is two people, not two 个人 ("individual"); 十分钟 has nothing to do with 十分 ("very").
  const counted = countedIn(text);
  if (counted) return { rarity: 17, parts: counted };
  const once = onceIn(text, (word) => kindOf(dictionary, word));
  // 对 对 对 and 好 好 好: three times the same, and no 好好.
  if (!once && /^(.)\1\1$/u.test(text) && /^(?:verb|adj|adv)$/.test(kindOf(dictionary, text[0]!) ?? ""))
    return { rarity: 20, parts: Array.from(text) };
  if (once && (once.length > 1 || kindOf(dictionary, once) === "verb")) return { rarity: 24 };
  // 长长的头发, but 头发长长了: only with 的 behind it it is one word.
  const [, described, particle] = /^(..)([的地])$/u.exec(text) ?? [];
  if (described && onceIn(described, (word) => kindOf(dictionary, word)))
    return { rarity: 30, parts: [described, particle!] };
  return named(dictionary, text);
}

/** Surnames that mostly are something else: 谢谢 诗涵 thanks her. */
const ALSO_A_WORD = /^(?:钱|[高白黄方金石江夏万常易马龙毛雷汤谢文蓝温童严古]..)/;

/** People: 王建国, 老 魏, 小林 and, among friends, 怡君. */
function named(dictionary: Dictionary, text: string): Candidate | undefined {
  // 一 项 一 项 names nobody.
  if (/^(.)一\1$/u.test(text)) return undefined;
  // Nobody is called 魏正 where 老 魏 正 忙.
  if (text[0] === "老" && isFriendsName("老", text.slice(1))) return { rarity: 28, parts: Array.from(text) };
  const isListed = (character: string) => kindOf(dictionary, character) !== "";
  // 钱 花 光 了 tells of money, and 心 如 are two words.
  const isOfWords = Array.from(text.slice(-2)).every(isListed);
  if (isPersonsName(text)) {
    const isWord = ALSO_A_WORD.test(text);
    return {
      rarity: /^[小阿]/.test(text) ? 26 : 18 + 6 * text.length + (isWord ? (isOfWords ? 16 : 10) : 0),
    };
  }
  if (isForeignName(text, isListed)) return { rarity: 24 + 5 * text.length };
  const odd = oddInName(text);
  if (odd && /^(?:noun|)$/.test(kindOf(dictionary, odd) ?? "")) return { rarity: 46 };
  const isGiven = isGivenName(text) && (!isOfWords || text.includes("志")) && !/^[春夏秋冬]+$/.test(text);
  if (isGiven || isLongSurname(text)) return { rarity: 34 };
  return undefined;
}

function kindOf(dictionary: Dictionary, word: string) {
  const row = dictionary.find(word);
  return row === undefined ? undefined : dictionary.cell("kind", row);
}
