/** Where English says "and", "is" or nothing at all, and Chinese says something else. */

import { wordsThat } from "./lexicon.ts";
import { END, type Mistake, SOMEBODY, SOMETHING, TOLD } from "./mistakes.ts";

const AND = "和 joins people and things, not sentences: here a comma is enough.";
/** 他 来 了 和 没 来 一样: here two things are compared. */
const NOT_COMPARED = "(?![^Z]*(?:一样|一个样|差不多|两样|回事|区别|差别|分别|不同|关系|有关|无关|矛盾|的))";
/** One is so together with somebody: 他 来 了 和 我 很 熟. */
const MUTUAL =
  "熟|熟悉|像|好|亲|亲近|亲密|近|客气|友好|一致|相似|合得来|幸福|开心|快乐|恩爱|甜蜜|和睦|融洽|默契|投缘";
/** What two people do, each in a sentence of their own: 我 喜欢 茶， 他 喜欢 牛奶. */
const BOTH_DO = "是|喜欢|爱|想|要|去|在|学|学习|吃|喝|买|看|做|住|会|当|骑|穿|打|姓|叫";

/** 他 的 优点 是 聪明 and 这个 字 是 好: a quality can be what they are. */
const BEING_A_QUALITY =
  "~点|~象|~觉|~价|~法|~见|~格|~因|~案|~果|~标|~态|~情|~处|~势|~求|~应|~质|~义|~想|~由|~键|~色|~话|~音|~声|~词|~字|~准|脾气|语气|口气|运气|~望|~诀|~思|~号|名字|东西|方面|方式|条件|第一|爱|爱情|幸福|生活|人生|人|他人";
const SUBJECT = `(?:${SOMEBODY}|[Djlmnqst]*(?!${BEING_A_QUALITY})[nst])`;
/** Only what is told, not admitted: 我 是 胖, 他 是 傻. */
const QUALITIES = `忙|累|高|漂亮|聪明|好看|可爱|热|冷|凉快|暖和|热闹|安静|干净|难|容易|简单|复杂|重要|有名|有意思|有趣|美|美丽|帅|快|慢|重|轻|长|热情|友好|认真|努力|活泼|幽默|善良|优秀|严格|严重|激烈|危险|舒服|流利|清楚|丰富|厉害|大|贵|便宜|好吃|好喝|远|近|新鲜|方便`;

export const JOINING_MISTAKES: readonly Mistake[] = [
  {
    pattern: `(?<=^${SOMEBODY}[dtTx]*)((${BOTH_DO})(?:(?!的|和)[^Z])*[nsv])和(${SOMEBODY}[dx]*\\2[adjlmnqstTvD]*[nsv])${END}`,
    right: "$1，$3",
    because: AND,
  },
  {
    // 我 洗 了 衣服 和 做 了 饭， 他 打开 门 和 走 了 进去.
    pattern: `(?<=^[jnstT]+[du]*)([bv][rL]*(?!的)[aDjmnqs]*n|vr+)和(?=vr*了|(?:去|来|被)v)${NOT_COMPARED}`,
    right: "$1，",
    because: AND,
  },
  {
    // 他 辞职 了 和 开始 创业.
    pattern: `(?<=^[jnstT]+[du]*[bv][aDjmnqs]*)了 和(?=(?:没|没有|开始|马上|又|就)[^Z]*${END})${NOT_COMPARED}`,
    right: "了，",
    because: AND,
  },
  {
    // 话筒 坏 了 和 主持人 很 尴尬， 公司 倒闭 了 和 他 失业 了.
    pattern: `了 和(?=[Dns]*[ns](?:都|也)?(?:(?:很|非常|特别)(?!${MUTUAL})(?:a|着急|担心|失望)|(?:${wordsThat("event", "weather", "mutual")})了)${END})`,
    right: "了，",
    because: AND,
  },
  {
    pattern: "(?<=^sg)(a)和(?=[xd]?(?:想|要)v|没有n)",
    right: "$1，",
    because: AND,
  },
  {
    // 房间 大 和 漂亮, but 环境 安静 和 舒适 is written.
    pattern: `(?<=^[Djmnqs]+)(?:很|非常)?(a)和(a)${END}`,
    right: "又$1又$2",
    because: "和 joins people and things, not qualities: @.",
    holds: ([, one]) => one!.length === 1,
  },
  {
    // 她 活泼 和 很 幽默.
    pattern: `(?<=[jns])(a)和(很|非常|特别)(a)${END}`,
    right: "$1，也$2$3",
    because: "和 joins people and things, not qualities: @.",
  },
  {
    pattern: `(?<=^${SUBJECT})是(很|非常|十分|特别)((?!多)a)${TOLD}`,
    right: "$1$2",
    because: "Before a quality there is no 是: @.",
  },
  {
    pattern: `(?<=^${SUBJECT})是(${QUALITIES})${TOLD}`,
    right: "很$1",
    because: "Before a quality stands 很, not 是: @.",
  },
  {
    // 这 部 影片 让 很 感动.
    pattern: `(让|使|令)((?:很|非常|十分|特别)[av])${END}`,
    right: "$1人$2",
    because: "Behind $1 stands who feels so: @.",
  },
  {
    pattern: `(使|令)(${wordsThat("personal")})${END}`,
    right: "$1人$2",
    because: "Behind $1 stands who feels so: @.",
  },
  {
    // 连 他 没 看 过 的 书 都 有 is about other books.
    pattern: `连([aDdjmnqs]*n)(没|没有|不)([bov])(?![^Z]*(?:都|也|的))`,
    right: "连$1也$2$3",
    because: "连 goes with 也 or 都: @.",
  },
  {
    pattern: "(?<=^只有[^Z]*v(?:(?!才)[^Z])*Zs?)(能|会|可以)",
    right: "才$1",
    because: "The second half of such a sentence has 才: @.",
  },
  {
    pattern: `(?<=^s[dx]*)对(${SOMETHING}|运动|学习|工作)兴趣${END}`,
    right: "对$1感兴趣",
    because: "兴趣 needs a verb: @.",
  },
  {
    pattern: `(坐|骑)(~车|地铁|飞机|高铁|船)(医院|学校|公司|机场|~店|~馆|~园|超市|银行|北京|上海|中国)${END}`,
    right: "$1$2去$3",
    because: "Before the place where one goes stands 去: @.",
  },
  {
    // 我 妈妈 老师 may also be her teacher.
    pattern: `(?<=^(?:我|你|他|她)的?(?:爸爸|妈妈|哥哥|姐姐|弟弟|妹妹|爷爷|奶奶|丈夫|妻子))(医生|护士|警察|律师|司机|~学生|工程师|记者|演员)${TOLD}`,
    right: "是$1",
    because: "Before what somebody is stands 是: @.",
  },
  // 不管 你 怎么 想， 我 爱 你 is right.
  ...(
    [
      ["无论|不管|不论", "(?:怎么样|多a|什么)[^Z]*", "都"],
      ["即使|就算", "", "也"],
    ] as const
  ).map(([opening, open, needed]): Mistake => ({
    pattern: `(?<=^(?:${opening})[^Z]*${open}Z(?!我|你)s)((?:去|来|p|(?!${wordsThat("state")}|${wordsThat("felt")})v)[^ZdoFxL]+)${END}`,
    right: `${needed}$1`,
    because: `The second half of such a sentence has ${needed}: @.`,
  })),
];
