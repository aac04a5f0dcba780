/**
 * Proposes how the words of a line are read. Most have one reading; the rules are for the short words that
 * change theirs with their neighbours. What no rule can know is told by hand, as in lessons: 长{zhǎng}.
 */

import { isPunctuation } from "../chinese/chineseText.ts";
import { shownPinyin } from "../chinese/pinyin.ts";
import { capitalised } from "../wording.ts";
import { onceIn } from "./doubled.ts";
import {
  isFriendsName,
  isPersonsName,
  isSurname,
  isTitle,
  mayBeName,
  partsOfName,
  SOUND_IN_NAMES,
} from "./names.ts";
import {
  among,
  counts,
  isDirection,
  isDoneHere,
  isEdge,
  isMoved,
  type Near,
  nearIn,
  PEOPLE,
  TIMES_OF_DAY,
} from "./near.ts";
import { isDate, isFigure, isNumber } from "./numbers.ts";
import { splitVerb } from "./splitVerbs.ts";
import type { WordBook } from "./wordBook.ts";

export interface Token {
  readonly text: string;
  /** Given by the author where the proposed reading is wrong. */
  readonly reading?: string;
}

/** Names that no dictionary has, and how they are read. */
export type NameReadings = ReadonlyMap<string, { readonly pinyin: string }>;

type Find = WordBook["find"];

const ADVERBS = among(
  "都 也 就 还 总 又 可 那 这 真 非 才 只 可能 大概 恐怕 估计 也许 还是 一定 肯定 每天 今天 明天 现在 以后 最少 至少",
);

/** 机车 行, 水电 行: not 这 车 行 吗. */
const SHOP =
  /(?:机车|脚踏车|汽车|单车|水电|五金|彩券|珠宝|乐器|电器|钟表|眼镜|轮胎|木材|建材|中药|西药|茶叶|文具|家具|窗帘|灯饰|皮鞋|礼品|冷气|电脑|当铺|不动产|拍卖|洋) _ (?!吗|不|吧|了|啊|的)/;
/** 我 行 建设路 支行. */
const BANK = /^(?:\S+ )?[我贵] _ .*(?:支行|分行|客户|贷款|信用卡|业务|账户)/;
/** 加 水 没 过 排骨. */
const COVERS = /_ 过 (?:排骨|食材|鸡肉|牛肉|面条|肉|菜|米|鸡蛋|豆子)/;
/** Somebody does it with a thing: 数 羊, 还 书. Only "already" and "still" stand before other verbs. */
const hasObject = ({ after, kindOf }: Near) => kindOf(after) === "noun" || counts(after);
const MUST = among("请 要 得 会 能 该 不 没 没有 再 快 想 应该 可以 必须 来 去 先 忘 忘了 按时 一起 帮");

/** 还 你, 还 我 雨伞: "still" stands behind whoever it is said of, but 还 人家 呢. */
const givesBack = ([person = "", thing = ""]: readonly string[]) =>
  /^(?:[我你您他她它]|[我你他她]们|咱们)$/.test(person)
    ? !/^(?:自己|来|也|都|不|呢|去)$/.test(thing)
    : PEOPLE.has(person) && (isEdge(thing) || among("了 吧 的 吗 钱 书").has(thing));
/** 还 给 图书馆 了, but 还 给 孩子 们 买 and 还 给 我 一 本 书. */
const isReturned = ({ rest: [to, receiver, ...more], kindOf }: Near) => {
  const isOver = (word: string) => among("了 吧 吗 呢 啊 没有 就 再 以后 之后 后 去").has(word);
  const next = more.findIndex((word) => isOver(word) || counts(word) || kindOf(word) === "verb");
  return to === "给" && receiver !== undefined && !counts(receiver) && (next < 0 || isOver(more[next]!));
};

/** 两万 块, 三百 元. */
const isSum = ([sum = "", unit = ""]: readonly string[]) =>
  counts(sum) && /^(?:[块元万]|块钱|美元|欧元|日元)$/.test(unit);

const DOES =
  /_ (?:(?:[今昨明]天|刚才|已经|正在|[没不还就又也在会]|没有) )*(?:[来去说问想笑哭吃喝看听写学买坐住和跟把]|喜欢|觉得|知道|告诉|上[课学班]|回家|生病|的 \S*[爸妈书]) /;
/** 小雨 没 来 上课, but 小雨 停 了: rain falls, and people do all else. */
const isCalled = ({ before, after, behind: [, next = ""], around, kindOf }: Near) =>
  // 小雪 的 数学 比 我 好.
  (after === "的" &&
    kindOf(next) === "noun" &&
    !/^(?:天气?|早上|晚上|时候|声音|季节|冬天|[早午夜日]\S*)$/.test(next)) ||
  (isEdge(before) && /^[，！]$/.test(after)) ||
  among("换成 和 跟 给 对 问 叫 请 让 帮 等").has(before) ||
  DOES.test(around);

/** Nobody says how it is done right behind them: 说话 得 快 is 说话 说 得 快. */
const DONE_WITH_A_THING = /^(?:走路|开车|坐车|上课|上班|上学|吃饭|做饭|睡觉|说话|出门|看病|洗澡|考试|买票)$/;

/** 会议 时间 改 为 周五, 编号 为 三 and 以 他 为 中心, but 为 孩子 做饭. */
const isBeing = ({ before, around, rest, kindOf }: Near) =>
  /(?:时间|编号|[整更换定断降称改分变视作译选评升成设名化列增减延缩])$/.test(before) ||
  /(?:^| )(?:以|称|视|被) (?:\S+ )+_/.test(around) ||
  // 末班车 为 晚上 十一 点, 均 为 诈骗.
  ((kindOf(before) === "noun" ||
    /^[均皆即仍]$/.test(before) ||
    (before.length > 1 && kindOf(before) === "")) &&
    !rest.some((word) => /^(?:verb|adj)$/.test(kindOf(word))));

const DRIES =
  /(?:头发|衣服|\S*[衣鞋袜漆地裤巾]|地板|被子|床单|墨水|胶水|嘴|嗓子|皮肤|泥) (?:\S+ ){0,3}_ (?:$|[不得] 了|透)|(?:^| )[晒晾吹擦烘烤洗] (?:\S+ ){0,4}_ (?:$|[不得] |[了透吗吧])/;

const ANIMAL = /[猫狗鸡鸭鹅鸟兔羊猪虎熊猴鼠虾蟹]$/;

type Rule = readonly [reading: string, holds: (near: Near) => boolean];
/** The words that need a look at their neighbours: the first reading whose rule holds. */
const RULES: Readonly<Record<string, readonly Rule[]>> = {
  只: [
    // 养 只 猫.
    ["zhi1", ({ before, after }) => counts(before) || ANIMAL.test(after)],
    ["zhi3", () => true],
  ],
  种: [
    ["zhong4", (near) => isDoneHere(near)],
    [
      "zhong4",
      ({ before, after }) =>
        !counts(before) && among("花 树 菜 地 草 了 着 下 在 什么 葡萄 过 点 些 满 的").has(after),
    ],
  ],
  得: [
    // 并 得 停止 供电.
    ["de2", ({ before, after }) => /^[并亦始方]$/.test(before) && !isEdge(after)],
    // 冠军 可 得 机车.
    [
      "de2",
      ({ before, after, kindOf }) =>
        before === "可" && !/^(?:verb|adj|adv)$/.test(kindOf(after)) && after.length > 1,
    ],
    ["de2", ({ before, after }) => isEdge(before) && /^[于向以]$/.test(after)],
    // 下 得 来.
    ["de5", ({ before, after }) => /^[上下进出回过起]$/.test(before) && /^[来去]$/.test(after)],
    // 假 请 得 下来.
    ["de5", ({ before, after }) => /^[请批办谈]$/.test(before) && /^[上下进出回过起][来去]$/.test(after)],
    // 他 得了 奖, but 吃 得 了.
    ["de2", ({ before, after, kindOf }) => after === "了" && kindOf(before) !== "verb"],
    ["de2", ({ before, after }) => isEdge(before) && isEdge(after)],
    // 先 到 先 得.
    ["de2", ({ before, after }) => before === "先" && isEdge(after)],
    ["de2", ({ after }) => among("病 奖 分 冠军 第一").has(after)],
    [
      "dei3",
      ({ before, after, rest, kindOf }) =>
        !isEdge(after) &&
        // 嘴甜 得 像 抹 了 蜜, 雨 下 得 跟 泼水 似的.
        after !== "像" &&
        !(after === "跟" && rest.some((word) => /^(?:似的|一样)$/.test(word))) &&
        (isEdge(before) ||
          PEOPLE.has(before) ||
          ADVERBS.has(before) ||
          // 这个 药 得 饭 前 吃, 走路 得 拄 拐杖.
          (kindOf(before) === "noun" &&
            (before === "药" || before.length > 1) &&
            /^(?:noun|verb)$/.test(kindOf(after))) ||
          DONE_WITH_A_THING.test(before) ||
          // 上 下楼 得 有 人 扶 着.
          (after === "有" && rest[1] === "人") ||
          // 气 得 把 门 一 摔.
          (!/^[气乱堆挤吵急吓]$/.test(before) &&
            !among("verb adj").has(kindOf(before)) &&
            (kindOf(after) === "verb" ||
              among("重 请 先 再 马上 多 早点 好好 替 给 把 跟 自己").has(after)))),
    ],
  ],
  地: [
    [
      "di4",
      ({ before, after, around }) =>
        after === "里" ||
        // 一 片 一 片 地 落.
        (!/(\S+ \S+) \1 _/.test(around) &&
          (isEdge(after) ||
            isEdge(before) ||
            among("多 异 把 的 在 块 片 这 那 扫 拖 擦 种 湿").has(before))),
    ],
  ],
  还: [
    ["huan2", ({ after }) => among("的 钱 书 清 了 完 车 债 款 贷款 回去 回来").has(after)],
    // 还 不 上 钱.
    [
      "huan2",
      ({ behind: [after, next = "", third = ""] }) =>
        /^[不得]$/.test(after ?? "") && /^[上起清]$/.test(next) && (isEdge(third) || third === "了"),
    ],
    // "Still" ends no sentence.
    [
      "huan2",
      ({ before, behind: [after = "", next = ""] }) =>
        (isEdge(after) && after !== "……") ||
        (/^[了吗吧]$/.test(after) && isEdge(next)) ||
        (MUST.has(before) && after === "过"),
    ],
    // 借 的 还 没 还 呢, 还 没 还 我 车.
    ["huan2", ({ before, earlier }) => /^[没不]$/.test(before) && earlier === "还"],
    [
      "huan2",
      ({ before, after, kindOf }) => among("来 去 忘 了 要 忘了").has(before) && kindOf(after) === "noun",
    ],
    ["huan2", (near) => isReturned(near) || givesBack(near.behind)],
    // 还 五百 块, 还 小林 十 块.
    ["huan2", ({ behind }) => isSum(behind) || (isPersonsName(behind[0] ?? "") && isSum(behind.slice(1)))],
  ],
  长: [
    // 多 长 个 心眼.
    ["zhang3", ({ around }) => /多 _ (?:个|点) /.test(around)],
    ["zhang3", ({ around }) => /_ [不得] [高大胖]/.test(around)],
    // 日子 还 长 着 呢.
    ["chang2", ({ around }) => /(?:日子|路|时间|夜) (?:\S+ )*_ 着 呢/.test(around)],
    [
      "zhang3",
      ({ before, after }) =>
        among(
          "回来 出来 这么 大 得 高 出 满 成 着 在 胖 长 个子 这么大 什么样 过 起 痘痘 草 虫 牙 肉 白 歪",
        ).has(after) ||
        among("会 在 刚").has(before) ||
        // 又 长 又 歪.
        (before === "又" && after !== "又"),
    ],
    ["zhang3", ({ after }) => /[痘毛虫牙斑芽霉]$|^(?:皱纹|胡子|翅膀|个儿|个头|叶子)$/.test(after)],
    // 宝宝 长 头发 了, but 那个 长 头发 的 女孩.
    ["zhang3", ({ after, behind: [, next = ""] }) => after === "头发" && next === "了"],
    // 越 长 越 像 妈妈, but 头发 越 长 越 好看.
    ["zhang3", ({ around }) => /^(?!.*(?:头发|时间|[路夜天]) ).*越 _ 越 /.test(around)],
    ["zhang3", ({ around }) => /越 _ 越 (?:像|高|大|胖|漂亮|帅)/.test(around)],
    // 长 了 毛, but 时间 长 了.
    [
      "zhang3",
      ({ behind: [after, next = ""], kindOf }) => after === "了" && (counts(next) || kindOf(next) === "noun"),
    ],
  ],
  相: [["xiang4", ({ after, follows }) => follows("照") && (isEdge(after) || after === "吗")]],
  当: [["dang4", ({ after, follows }) => among("是 成 作").has(after) || follows("把")]],
  卡: [["qia3", ({ after }) => among("在 住").has(after)]],
  哇: [["wa1", ({ before }) => isEdge(before)]],
  着: [
    [
      "zhao2",
      ({ before, earlier, after }) =>
        before === "不" ||
        (before === "得" && (isEdge(after) || among("吗 吧 呢 的").has(after))) ||
        // 抓 着 了, 才 闻 着 香味: nothing goes on there.
        (after === "了" && /^[找睡抓捉逮点猜够烧买碰见闻]$/.test(before)) ||
        (earlier === "才" && /^[闻找买见睡抓]$/.test(before)) ||
        (/^没有?$/.test(earlier) && /^[吃找买见抓赶抢猜]$/.test(before)) ||
        (before === "就" && isEdge(after)) ||
        (among("睡 找 猜 够 点 烧").has(before) && isEdge(after)),
    ],
  ],
  过: [
    // 他 说 过 两 天 就 来.
    [
      "guo4",
      ({ around }) =>
        /[说讲] _ (?:一会儿|[一两三几] (?:个 )?(?:天|年|月|星期|小时)) (?:就|再|会) /.test(around),
    ],
    [
      "guo4",
      ({ before, after, around }) =>
        isEdge(before) ||
        PEOPLE.has(before) ||
        among("们 不 要 怎么 再 又 刚 正在 快 能 可以 一起 都 也 就 才 终于 总算").has(before) ||
        /_ (?:\S+ 岁 生日|(?:\S+ )?大寿)/.test(around) ||
        among("完 年 生日 节 春节 除夕 马路 桥 河 日子 一会儿 周末 得 头").has(after),
    ],
    // 走 过 农村, but 去 过 农村.
    [
      "guo4",
      ({ before, after, kindOf }) =>
        (/^[走冲穿绕转游跑飞跳翻淹跨挤接递]$/.test(before) && kindOf(after) === "noun") ||
        (before === "坐" && after === "站"),
    ],
    // 过 了 一 天, but 吃 过 了.
    [
      "guo4",
      ({ before, after, behind: [, next = ""], kindOf }) =>
        after === "了" &&
        (counts(next) || next === "第" || kindOf(next) === "noun") &&
        kindOf(before) !== "verb",
    ],
  ],
  // 请 半天 假, 连 假 去 哪儿, but 买 了 一 个 假 包.
  假: [
    [
      "jia4",
      ({ before, after, around, kindOf }) =>
        after !== "的" &&
        (kindOf(after) !== "noun" || after === "期间" || TIMES_OF_DAY.test(after)) &&
        (/(?:^| )(?:[请放休销批准补续]|[天周月年连长寒暑病事婚产]|半天|小时|星期) (?:的 )?_/.test(around) ||
          /(?:^| )[请放休销批准续] (?:\S+ ){1,4}_/.test(around) ||
          (before === "个" && isEdge(after))),
    ],
  ],
  // 一 个 人 在 家 太 闷, but 屋 里 太 闷.
  闷: [
    [
      "men4",
      ({ around }) =>
        /(?:^| )(?:觉得|心里|无聊|解|发|一 个 人|在 家|[我你他她]们?) (?:\S+ )*_ /.test(around) &&
        !/天|屋|房|车|空气|教室|热|里面|[锅盖]/.test(around),
    ],
  ],
  // 走 过去, but 会 过去 修理 and 那 是 过去 的 事.
  过去: [["guo4 qu5", (near) => near.before !== "了" && isMoved(near)]],
  起来: [["qi5 lai5", isDirection]],
  小雨: [["Xiao3 yu3", isCalled]],
  小雪: [["Xiao3 xue3", isCalled]],
  应: [["ying4", ({ before, after }) => isEdge(after) && /^(?:人|没|没有|不|答)$/.test(before)]],
  // 倒了一杯水 is poured, 树倒了 has fallen.
  倒: [
    ["dao3", ({ before }) => /^[吹推摔撞压绊跌晕病累打拉跪醉]$/.test(before)],
    // 倒 两 趟 车.
    ["dao3", ({ around }) => /_ (?:[一两几]? ?[趟次] )?(?:地铁|公交车?|车|班) /.test(around)],
    ["dao4", ({ around }) => /(?:垃圾|水|茶|酒|汤|油|奶|咖啡) _/.test(around)],
    ["dao3", ({ behind: [after = "", next = ""] }) => among("在 下 了").has(after) && !counts(next)],
  ],
  啊: [["a1", ({ before }) => before === "" || among("。 ！ ？ “ ……").has(before)]],
  // 受 不 了 and 吃 得 了, but 他 得 了 感冒.
  了: [
    [
      "liao3",
      ({ before, earlier, kindOf }) =>
        (before === "不" && !isEdge(earlier)) || (before === "得" && kindOf(earlier) === "verb"),
    ],
  ],
  重: [
    [
      "chong2",
      ({ after }) => /^[写做来装发考选买拍办算念画填签打排洗录看配]$|^(?:开机|启动|装|设)$/.test(after),
    ],
  ],
  // 去 庙 里 拜拜, but 拜拜， 明天 见.
  拜拜: [
    [
      "bai4 bai5",
      ({ before, around }) =>
        !/说|跟 /.test(around) &&
        (/^(?:要|去|里|庙里|来|在|会|得)$/.test(before) ||
          /(?:庙|宫|初一|十五|中元|普渡|水果|供品|祖先|土地公|妈祖|节) /.test(around)),
    ],
  ],
  // 17 弄 3 号.
  弄: [["long4", ({ before, after }) => counts(before) && (counts(after) || isEdge(after))]],
  背: [
    [
      "bei1",
      ({ after, around }) =>
        among("着 包 书包 起").has(after) ||
        /把 \S+ _ (?!下来|出来|下去|到 (?:会|熟))[上下到回进出]/.test(around),
    ],
  ],
  转: [["zhuan4", ({ after }) => among("圈 来").has(after)]],
  冲: [
    // 冲 着 我 喊, 冲 我 笑.
    [
      "chong4",
      ({ after, around }) =>
        after === "着" || /_ [我你他她] (?:\S+ )?(?:笑|喊|叫|挥手|点头|发火|吼|招手)/.test(around),
    ],
  ],
  中: [
    // 中 了 五百万.
    [
      "zhong4",
      ({ after, behind: [, next = ""] }) => after === "了" && (counts(next) || /奖|[毒暑枪计]$/.test(next)),
    ],
    [
      "zhong4",
      ({ before, after }) =>
        /奖$|彩票|病毒/.test(after) || among("打 猜 说 考 选 抽 投 射 击 砸 看").has(before),
    ],
  ],
  数: [
    // 这个 数 不 对.
    ["shu4", ({ before }) => /^(?:[这那]?个|的)$/.test(before)],
    [
      "shu3",
      (near) =>
        hasObject(near) ||
        isDoneHere(near) ||
        near.before === "了" ||
        /^(?:[替帮别再重]|重新|慢慢)$/.test(near.before) ||
        among("一 了 着 过 到 来 得 不 错 对 好 一下 完 清楚 数 什么 那些 这些").has(near.after) ||
        // 数 都 数 不 清.
        (near.after === "都" && (near.behind[1] ?? "").startsWith("数")),
    ],
  ],
  空: [
    ["kong4", ({ around }) => /留 (?:\S+ )?_ (?:$|出)/.test(around)],
    ["kong4", ({ before }) => among("有 没 没有 抽 抽个 有没有").has(before)],
    // 位子 空 着, but 空 着 手.
    [
      "kong4",
      ({ after, behind: [, next = ""] }) => /^[位房]|座/.test(after) || (after === "着" && isEdge(next)),
    ],
    ["kong4", ({ after, behind: [, next = ""] }) => after === "了" && counts(next)],
    // 把 时间 空 出来.
    ["kong4", ({ after }) => /^出来?$/.test(after)],
  ],
  场: [
    [
      "chang2",
      ({ before, behind }) =>
        counts(before) && behind.some((word) => /[雨雪雾病梦战仗]$|瘟疫|战争/.test(word)),
    ],
  ],
  为: [
    // 调整 为 三 天, 费用 为 五百 元, 以 学生 为 中心.
    ["wei2", (near) => isBeing(near) && !PEOPLE.has(near.after)],
  ],
  // 需求 量, but 量 一下 体温.
  量: [
    [
      "liang4",
      (near) =>
        /^(?:noun|verb)$/.test(near.kindOf(near.before)) &&
        !hasObject(near) &&
        !/^[了着过]$|^一/.test(near.after),
    ],
  ],
  系: [["ji4", ({ after }) => among("着 上 好 紧 鞋带 安全带 领带 围巾").has(after)]],
  哪: [["na5", ({ before, after }) => before === "天" && isEdge(after)]],
  剥: [["bao1", () => true]],
  // 炸 鸡翅, 炸 香 以后, but 桥 炸 了.
  炸: [
    [
      "zha2",
      ({ after, around }) =>
        !/^(?:弹|药|桥|楼|房子|毁|死|伤|开)$/.test(after) &&
        /[锅油] |_ (?:好 |完 |的 |一下 |几 \S |到 )?(?:[香脆酥熟透]|金黄|\S*[鸡鱼虾薯排饼丸翅腿条糕卷豆])/.test(
          around,
        ),
    ],
  ],
  扎: [["za1", ({ around }) => /_ (?:紧|起来?) |头发|辫|马尾|丸子头|蝴蝶结|花束|气球/.test(around)]],
  晕: [["yun4", ({ after }) => among("车 船 机 得").has(after)]],
  调: [
    [
      "diao4",
      ({ before, after }) =>
        among("来 走 去 班 课 座位 休 岗 出 出来 离").has(after) || before === "跑" || before === "跑了",
    ],
    // 调 到 北京, but 调 到 二十六 度 and 调 到 最 大.
    [
      "diao4",
      ({ behind: [after, next = ""] }) =>
        after === "到" && !isEdge(next) && !counts(next) && !/^(?:最|静音|震动|[高中低大小]|合适)/.test(next),
    ],
  ],
  行: [
    // 去 机车 行 修车, but 骑 机车 行 吗.
    ["hang2", ({ around }) => SHOP.test(around) || BANK.test(around)],
    ["hang2", ({ before, after }) => among("本 同 改 改了 内").has(before) && !/^[吗吧不]$/.test(after)],
    [
      "hang2",
      ({ before, earlier, after }) =>
        counts(before) &&
        after !== "吗" &&
        after !== "不" &&
        // 那 行， 我 先 走.
        !(before === "那" && isEdge(earlier) && isEdge(after)),
    ],
  ],
  // 花 开 得 正 盛.
  盛: [["sheng4", ({ before, after }) => /^[正很最太更]$/.test(before) && isEdge(after)]],
  结: [["jie1", ({ around }) => /_ (?:[了满出] )(?:\S+ )*(?:\S*[果瓜桃]|葡萄|颗) /.test(around)]],
  丁: [["ding1", ({ earlier }) => /切成?$/.test(earlier)]],
  没: [["mo4", ({ around }) => COVERS.test(around)]],
  // 一 宿 没 睡.
  宿: [["xiu3", ({ before }) => counts(before)]],
  // 留 一 条 缝, but 缝 扣子.
  缝: [
    // 眼睛 眯 成 了 缝.
    ["feng4", ({ around }) => /成 (?:了 )?_ /.test(around)],
    [
      "feng4",
      ({ before, after, kindOf }) =>
        counts(before) ||
        /^[条道个小]$/.test(before) ||
        after === "里" ||
        // 妈妈 缝 了 一 件, 裤子 缝 好 了.
        (kindOf(before) === "noun" &&
          !PEOPLE.has(before) &&
          !/^(?:[了的着好在得完]|起来|上去?|补)$/.test(after) &&
          kindOf(after) !== "noun"),
    ],
  ],
  // 划 三 刀.
  划: [
    [
      "hua2",
      ({ around }) =>
        /_ (?:了 )?(?:[一两三几] )?(?:刀|下|船|火柴|口子|破)|(?:手|脸|车) 被? ?_|[不很] _ 算/.test(around),
    ],
  ],
  落: [
    // 护照 落 在 出租车 上 了.
    [
      "la4",
      ({ around }) =>
        /(?:护照|钥匙|手机|钱包|伞|包|书包|眼镜|水杯|外套|帽子|证件|身份证|行李|东西) (?:\S+ )?_ 在/.test(
          around,
        ),
    ],
    // 落 下 的 功课.
    [
      "la4",
      ({ around }) =>
        /_ 下 (?:的 |了 |不少 |很多 )*(?:功课|课|作业|东西)|(?:功课|课) (?:\S+ )*_ 下/.test(around),
    ],
    [
      "la4",
      ({ before, after, follows }) => among("在 下 了").has(after) && (before === "别" || follows("把")),
    ],
    // 不是 忘 带 水杯 就是 落 了 作业本.
    [
      "la4",
      ({ around }) => /_ (?:了 )?(?:\S+ )?(?:\S*[本书包伞机]|钥匙|钱包|水杯|作业|东西|身份证) $/.test(around),
    ],
    // 是不是 落 在 你 那儿 了.
    [
      "la4",
      ({ behind: [after, next = ""] }) =>
        after === "在" && (PEOPLE.has(next) || among("家 家里 公司 车上 车 办公室 教室 学校 店").has(next)),
    ],
  ],
  // 包子铺, but 桌子上铺着.
  铺: [
    [
      "pu4",
      ({ before, after, kindOf }) =>
        kindOf(before) === "noun" && !/^[上下里]$/.test(before) && !/^[着了上满在]$/.test(after),
    ],
  ],
  喂: [["wei4", ({ before, after }) => !isEdge(after) || !isEdge(before)]],
  // 吐 皮, otherwise somebody is ill.
  吐: [["tu4", ({ around }) => !/(?:痰|口水|口?气|舌头|皮|籽|核|骨头|泡泡?|丝|字) /.test(around)]],
  // 发 了 一 通 脾气.
  通: [["tong4", ({ before, after }) => before === "一" && after !== "电话"]],
  处: [["chu3", ({ after, before }) => /^(?:得|不|过|了|得来|朋友|对象)$/.test(after) && !counts(before)]],
  露: [["lou4", ({ around }) => /_ (?!出)(?:了 |过 |\S+ )*(?:脸|面|馅|一手) /.test(around)]],
  看: [
    [
      "kan1",
      ({ around }) =>
        /(?:[帮替]|在 家|负责) (?:\S+ )*_ (?:着 |一下 |\S+ 的 )?(?:孩子|行李|包|东西|店|门|家|摊子?|羊) (?:[吗吧呢啊行好了] |一下 |一会儿? |可以 |行不行 |好不好 )*$|_ (?:门|家) $/.test(
          around,
        ),
    ],
  ],
  // 衣服干了, but 事干了一天.
  干: [
    [
      "gan1",
      ({ before, behind: [after, next = ""], kindOf }) =>
        kindOf(before) === "noun" &&
        !among("事 活 工作").has(before) &&
        after === "了" &&
        (isEdge(next) || among("吗 吧 呢 没 没有 再 就 才 以后 之后 后 也").has(next)),
    ],
    // 摸摸 土， 干 了 再 浇.
    ["gan1", ({ around }) => /^(?:土|地|泥|油漆|墙)? ?_ 了 (?:再|就|以后|之后|后) /.test(around)],
    // 干 了 的 胶水, but 干 了 的 事.
    [
      "gan1",
      ({ behind: [after, next, thing = ""], kindOf }) =>
        after === "了" && next === "的" && kindOf(thing) === "noun" && !/[事活作]$/.test(thing),
    ],
    // 头发 还 没 干, 衣服 老是 干 不 了, 晾 了 三 天 都 不 干.
    ["gan1", ({ around }) => DRIES.test(around)],
    // 又 冷 又 干, but 又 干 了 一 天.
    ["gan1", ({ before, after }) => before === "又" && (isEdge(after) || after === "又")],
    ["gan1", ({ before }) => among("太 很 好 真 最 更 非常 特别 有点 有点儿 发").has(before)],
    ["gan1", ({ around }) => /(?:天气|空气|皮肤|嘴|嗓子) (?:怎么 )?[这那]么 _/.test(around)],
    // 干 辣椒, 干 毛巾.
    ["gan1", ({ after }) => /[椒菇耳虾粮花布巾草柴锅叶枣]$|^(?:衣服|面包|皮肤|头发)$/.test(after)],
    // 换一件干的.
    [
      "gan1",
      ({ before, behind: [after, next = ""], kindOf }) =>
        kindOf(before) === "classifier" && after === "的" && isEdge(next),
    ],
  ],
};

/** 上 after a noun is a place, unless somebody goes there: 手机 上, but 小雨 上 车. */
const GOING_UP = among(
  "了 齐 个 大学 高中 中学 小学 车 楼 山 去 来 网 船 台 班 课 学 火车 地铁 飞机 公交车 出租车 大巴 楼梯 电梯 一",
);

/** What stands behind a noun to tell the place has lost its tone: 桌子 上, 包 里. */
function placeReading(word: string, { before, after, behind: [, next = ""] }: Near, find: Find) {
  if (!/\p{Script=Han}/u.test(before) || counts(before) || among("往 从 向 朝").has(before)) return undefined;
  if (word === "里") return "li5";
  const { kind, senses: [[sense = ""] = []] = [] } = find(before) ?? {};
  const isThing = kind ? kind === "noun" : !sense.startsWith("to ");
  // 上 了 两 年 课, but 放 在 桌 上 了.
  const isGoingUp = GOING_UP.has(after) && !(after === "了" && isEdge(next));
  return word === "上" && isThing && !/^[岁年月天号点]$/.test(before) && !isGoingUp ? "shang5" : undefined;
}

/** Where the dictionary shows another reading first than texts need. New ones get a line in glosses.txt. */
const PREFERRED: Readonly<Record<string, string>> = {
  大夫: "dai4 fu5",
  当天: "dang4 tian1",
  当晚: "dang4 wan3",
  当日: "dang4 ri4",
  谈谈: "tan2 tan5",
  生意: "sheng1 yi5",
  故事: "gu4 shi5",
  人家: "ren2 jia5",
  觉: "jiao4",
  干: "gan4",
  弹: "tan2",
  倒: "dao4",
  应: "ying1",
  切: "qie1",
  调: "tiao2",
  量: "liang2",
  藏: "cang2",
  露: "lu4",
  结: "jie2",
  下载: "xia4 zai4",
  小林: "Xiao3 Lin2",
  嘀: "di1",
  欸: "ei1",
  匙: "chi2",
  盛: "cheng2",
  所长: "suo3 zhang3",
};

/** The dictionary has surnames in capitals. */
const surnameReading = (readings: readonly string[] = []) =>
  readings.find((reading) => /^[A-Z][a-z:]+\d$/.test(reading));
/** 李先生, 老张, 小林, 我姓王, 我叫小江. */
const isSurnameHere = (word: string, { earlier, before, after }: Near) =>
  (isSurname(word) &&
    (isTitle(after) || before === "姓" || (earlier === "叫" && before === "小" && isEdge(after)))) ||
  isFriendsName(before, word);

/** 五百 and 哈哈哈 stand in no dictionary. */
function readByCharacter(word: string, find: Find) {
  const readings = Array.from(word, (character) => find(character)?.readings[0]);
  return readings.includes(undefined) ? undefined : readings.join(" ");
}

/** 试试, "have a try": the second syllable loses its tone. In 长长 and 干干净净 each keeps its own. */
function doubledReading(word: string, find: Find) {
  if (/^(.)\1{2,}$/u.test(word)) return readByCharacter(word, find);
  const [, character] = /^(.)\1$/u.exec(word) ?? [];
  const { readings: [reading = ""] = [], kind } =
    find(character ?? onceIn(word, (part) => find(part)?.kind) ?? "") ?? {};
  if (!reading) return undefined;
  if (character) return `${reading} ${kind === "adj" ? reading : reading.replace(/\d/, "5")}`;
  // 散散步 and 高高兴兴.
  return reading.replace(/(\S+) (\S+)/, (_, first: string, last: string) =>
    [first, first, last, ...(word.length > 3 ? [last] : [])].join(" "),
  );
}

/** 王建国 has a capital for the surname and one for the given name. */
function nameReading(name: string, find: Find) {
  if (!mayBeName(name)) return undefined;
  const [surname, given] = partsOfName(name);
  const read = (character: string) => {
    const readings = find(character)?.readings ?? [];
    // 鹏 has only a surname's capital.
    const usual = readings.find((reading) => /^[a-z]/.test(reading)) ?? readings[0]?.toLowerCase();
    return SOUND_IN_NAMES[character] ?? usual ?? character;
  };
  const first = surnameReading(find(surname)?.readings) ?? Array.from(surname, read).join(" ");
  const last = given
    .split("·")
    .map((part) => capitalised(Array.from(part, read).join(" ")))
    .join(" · ");
  return [capitalised(first), /^(.)\1$/u.test(name) ? last.replace(/\d$/, "5") : last]
    .filter(Boolean)
    .join(" ");
}

/** Reads each word of a line; undefined where nobody knows. */
export function readLine(
  tokens: readonly Token[],
  names: NameReadings,
  { find }: Pick<WordBook, "find">,
): (string | undefined)[] {
  const words = tokens.map(({ text }) => text);
  return tokens.map(({ text, reading }, index) => {
    if (reading !== undefined) return reading;
    if (isPunctuation(text) || !/[\u3400-\u9fff]/.test(text)) return text;
    const name = names.get(text);
    if (name) return name.pinyin;
    const near = nearIn(words, index, find);
    const readings = find(text)?.readings;
    // 上 了 一 回 当 is shàng dàng.
    const split = readings && readings.length > 1 ? splitVerb(words, index, find) : undefined;
    if (split) return shownPinyin(split.known.readings[0]!.split(" ")[split.half]!);
    // 乾 is 干 in simplified characters, but nobody does anything with it.
    const canBe = (ruled = "") => !readings || readings.includes(ruled) || /5$| /.test(ruled);
    const [ruled] = RULES[text]?.find(([reading, holds]) => canBe(reading) && holds(near)) ?? [];
    if (ruled) return shownPinyin(ruled);
    const typed =
      (isSurnameHere(text, near) ? surnameReading(readings) : undefined) ??
      placeReading(text, near, find) ??
      (canBe(PREFERRED[text]) ? PREFERRED[text] : undefined) ??
      readings?.[0] ??
      (isNumber(text) || isFigure(text) || isDate(text) ? readByCharacter(text, find) : undefined) ??
      // 眼睛 红红 的, but 红红 的 书包.
      (near.after === "的" && isEdge(near.behind[1] ?? "") ? doubledReading(text, find) : undefined) ??
      nameReading(text, find) ??
      doubledReading(text, find);
    return typed && shownPinyin(isDate(text) ? typed.toLowerCase() : typed);
  });
}
