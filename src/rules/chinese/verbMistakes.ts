/** What a verb has around it: 了, 过 and 着, 不 and 没, 得 and 地, what comes of it, 把 and 被. */

import { wordsThat } from "./lexicon.ts";
import { END, type Mistake, SOMEBODY, SOMETHING, TOLD } from "./mistakes.ts";

const ANYTHING = `(?:${SOMETHING}|${SOMEBODY})`;
const LONG = "(?:q+(?:年|天|小时|分钟)|qm(?:小时|月|星期))";

/** How one does something, and hardly ever what leads to something: 高兴 得 跳 起来, but 认真 地 写. */
const MANNER =
  "认真|仔细|耐心|积极|努力|勤劳|刻苦|勇敢|主动|细心|迅速|坚决|热烈|热情|详细|礼貌|慎重|专心|辛勤|勤奋|大胆|虚心|自觉|诚恳|急忙";
/** 认真 得 忘 了 吃饭. */
const LED_TO =
  "忘…|让|令|使|叫|像|如|哭|笑|吓…|出…|累…|病…|生病|流|掉|睡…|不|没|没有|连|感动|有|要|想|过…|超…|可…|发…|冒…|起…";
/** Nobody does them to anything: 他 走 的 很 慢 can't be what he walked. */
const WITHOUT_OBJECT = "走|跑|飞|游|睡|过|工作|休息|生活|发展|进步|恢复|成长|增长|表现|打扮|变化";
const SPOKEN = "说|写|唱|跳|打|弹|画|学|做|开|踢|学习";
/** 工作 的 很 多 are many people. */
const VERY_WELL = "g(?:(?!多|少)a|好|快|慢|早|晚)";

const HOW = "How something is done follows 得: @.";
const HOW_BEFORE = "How something is done stands before the verb, with 地: @.";
const NOT_ALONE = "After 把 the verb doesn't stand alone: @.";
const CANNOT = "What can't be done has 不 right behind the verb: @.";
const UNDONE = "What didn't come about is denied with 没: @.";
const AGAIN = "What is done again and again has no 了: @.";
const EXPERIENCED = "What one has done some time has 过: @.";

export const VERB_MISTAKES: readonly Mistake[] = [
  // 了, 过 and 着.
  {
    pattern: `(没|没有)((?:v|去|来)r*过)了(${SOMETHING})${END}`,
    right: "$1$2$3",
    because: "After 没 there is no 了: @.",
  },
  {
    pattern: `(没|没有)(v)(s)过${END}`,
    right: "$1$2过$3",
    because: "过 stands right behind the verb: @.",
  },
  {
    pattern: `(从来)(没|没有)((?:v|去|来)r*过)了${END}`,
    right: "$1$2$3",
    because: "After 没 there is no 了: @.",
  },
  {
    pattern: `(没|没有)(去|来)了(${SOMETHING})${END}`,
    right: "$1$2$3",
    because: "After 没 there is no 了: @.",
  },
  {
    pattern: `((?:v|去|来)过)了(${SOMETHING})(q+(?:次|遍))${END}`,
    right: "$1$2$3",
    because: "How often one has done something goes with 过 alone: @.",
  },
  {
    pattern: `(住|学|学习|工作|当|做|等)过(${LONG})了${END}`,
    right: "$1过$2",
    because: "How long one has done something goes with 过 alone: @.",
  },
  {
    pattern: `(?<=^s是t)(v|来|去)了 的${END}`,
    right: "$1的",
    because: "Between 是 and 的 there is no 了: @.",
  },
  {
    pattern: "(希望|打算)了(?=[bptv])(?![^Z]*的)",
    right: "$1",
    because: "What one only wishes or plans isn't done yet, so $1 has no 了.",
  },
  {
    pattern: "(认为|觉得)了(?=[sn])",
    right: "$1",
    because: "What one thinks goes on, so $1 has no 了.",
  },
  {
    pattern: `(?<=^s)想 了(?=(?:买|去|学|吃|看|喝|做)(?![^Z]*的)[^Z]*n${END})`,
    right: "想",
    because: "What one only wishes isn't done yet, so 想 has no 了.",
  },
  {
    pattern: `(?<=^[jnst]+)(很|非常)(喜欢|爱)了(?=${ANYTHING}${END})`,
    right: "$1$2",
    because: "$2 is no deed that gets done, so it has no 了.",
  },
  {
    pattern: `(?<=^s)喜欢 了((?!的|们)[aDjn]*n)${END}`,
    right: "喜欢$1",
    because: "喜欢 is no deed that gets done, so it has no 了.",
  },
  {
    pattern: `(?<=^[tT]*s[tT]*)(常常|经常|总是|时常)((?:去|来|${wordsThat("lasting", "staying")}|模仿|锻炼|参加))了(${ANYTHING}|比赛|考试|活动)${END}`,
    right: "$1$2$3",
    because: AGAIN,
  },
  {
    // 昨天 他 没 抽烟 了 is "no longer".
    pattern: `(?<=^(?:s?(?:昨天|昨晚|前天|今天)s?))没((?:看|买|做|写|学|听|打|踢|洗|带)n|吃(?:早饭|午饭|晚饭))了${END}`,
    right: "没$1",
    because: "What one didn't do has no 了: @.",
  },
  {
    pattern: `正在(v)了(n)${END}`,
    right: "正在$1$2",
    because: "What is going on has no 了: @.",
  },
  {
    pattern: `(当|做|学|教)着(${SOMETHING})(${LONG})${END}`,
    right: "$1了$3$2",
    because: "How long it lasted stands behind 了: @.",
  },
  {
    // 当着 大家 的 面 is one word.
    pattern: `当着((?!面)[ns])(${LONG})${END}`,
    right: "当了$2$1",
    because: "How long it lasted stands behind 了: @.",
  },
  {
    pattern: `曾经(去|来|买|学习|参加|参观)着(n)${END}`,
    right: "曾经$1过$2",
    because: EXPERIENCED,
  },
  {
    pattern: `曾经 当着((?!面)[ns])${END}`,
    right: "曾经当过$1",
    because: EXPERIENCED,
  },
  {
    pattern: `(结婚|离婚|毕业|迟到)着${END}`,
    right: "$1了",
    because: "着 is for what goes on, 了 for what has happened: @.",
  },

  // 不 and 没.
  {
    pattern: `不(吃|喝|看|去|来|学|坐|听|做|用|玩|参加|参观)过((?!生日|节日)${ANYTHING})${END}`,
    right: "没$1过$2",
    because: "What one has never done is denied with 没: @.",
  },
  {
    pattern: `不见 过(${ANYTHING})${END}`,
    right: "没见过$1",
    because: "What one has never done is denied with 没: @.",
  },
  {
    pattern: "(?<=^[jnst]+)没(?=愿意(?![^Z]*过))",
    right: "不",
    because: "愿意 is denied with 不, never with 没.",
  },
  {
    pattern: `(从来)不((?:v|去|来)过)${END}`,
    right: "$1没$2",
    because: "What one has never done is denied with 没: @.",
  },
  {
    // 我 没 喜欢 他 can be an answer.
    pattern: "(一直|一向|向来)没(喜欢)(?!上)(?![^Z]*过)",
    right: "$1不$2",
    because: "What one never likes is denied with 不: @.",
  },
  {
    pattern: `(?<=^(?!你|您)s)还 不(v完|~完)(?=(?:${SOMETHING})?${TOLD})`,
    right: "还没$1",
    because: "What isn't finished yet is denied with 没: @.",
  },
  {
    pattern: `(?<=(?:^|Z|[ln])(?:我|他|她|我们|他们))不((?:看|听)(?:清楚|清|懂|见)|听懂|看懂|记住|听见|看见)(?![^Z]*不…)(?=${ANYTHING}?${TOLD})`,
    right: "没$1",
    because: UNDONE,
  },

  // What comes of it.
  {
    pattern: `(v)(?:得 不|不得)(动|完|起|到|下|住|懂)(?=(?:(?!的)[aDjs]*n)?${END})`,
    right: "$1不$2",
    because: CANNOT,
  },
  {
    pattern: `(放|装|搬|走|跑|拿|塞|爬|开|带|挤|飞|游|坐|送|抬|推|拉|跳|穿)(进|出|上|下|回|过)不(去|来)${END}`,
    right: "$1不$2$3",
    because: CANNOT,
  },
  ...["找到", "看到", "听到", "买到", "收到", "看见", "听见", "听懂", "看懂"].map((verb): Mistake => ({
    pattern: `${verb} 不(?=${SOMETHING}${END})`,
    right: `${verb[0]}不${verb[1]}`,
    because: CANNOT,
  })),
  {
    pattern: `(v)(完|到|懂|见|清楚|干净)不([ajD]*n)${END}`,
    right: "$1不$2$3",
    because: CANNOT,
  },
  {
    pattern: "(买|找|看|听|吃|学|拿|收)不 得到",
    right: "$1不到",
    because: CANNOT,
  },
  {
    pattern: "(听|看|找)得 不见",
    right: "$1不见",
    because: CANNOT,
  },
  {
    pattern: "记得 不 住",
    right: "记不住",
    because: CANNOT,
  },
  {
    pattern: `(?<=^s)听(s v的|${SOMETHING})不 懂${END}`,
    right: "听不懂$1",
    because: CANNOT,
  },
  {
    pattern: "(a)得 很(v了)",
    right: "$1得$2",
    because: "What comes of it follows 得 without 很: @.",
  },
  {
    pattern: `(${SPOKEN})得(g(?:流利|好|快|努力|漂亮|认真|清楚|不错))(${SOMETHING})${END}`,
    right: "$1$3$1得$2",
    because: "What one does stands first, and then its verb again with 得: @.",
  },
  {
    // 学 汉语 得 很 努力 is what one must do.
    pattern: `(${SPOKEN})(n)得(g(?:好|流利|漂亮|好听|好看|清楚)|不错)${END}`,
    right: "$1$2$1得$3",
    because: "Before 得 the verb is said again: @.",
  },

  // 得, 地 and 的.
  {
    pattern: `(${MANNER})得((?!${LED_TO})v(?!X))`,
    right: "$1地$2",
    because: HOW_BEFORE,
  },
  {
    pattern: "(愉快|顺利|平安|成功|幸福|快乐)得(度过|完成|通过|到达|解决|结束|生活)",
    right: "$1地$2",
    because: HOW_BEFORE,
  },
  {
    pattern: `(?<=^[aDjmnqs]+[tT]*)((?!~不)v|过)(?=G)地(${VERY_WELL})${END}`,
    right: "$1得$2",
    because: HOW,
  },
  {
    pattern: `(?<=^[jns]+)(${WITHOUT_OBJECT})的(${VERY_WELL}|快|慢)${END}`,
    right: "$1得$2",
    because: HOW,
  },
  {
    pattern: `(?<=雨|雪|风)(下|刮)的(${VERY_WELL})${END}`,
    right: "$1得$2",
    because: HOW,
  },
  {
    pattern: `(说|讲)的(g流利)${END}`,
    right: "$1得$2",
    because: HOW,
  },
  {
    // 他 说 汉语 说 的 很 好.
    pattern: `(${SPOKEN})(n)\\1(?:的|地)(${VERY_WELL})${END}`,
    right: "$1$2$1得$3",
    because: HOW,
  },
  ...wordsThat("split")
    .split("|")
    .map((verb): Mistake => ({
      pattern: `${verb} ${verb[0]} 的(${VERY_WELL}|快|慢)${END}`,
      right: `${verb}${verb[0]}得$1`,
      because: HOW,
    })),
  {
    pattern: `(a)地 很${END}`,
    right: "$1得很",
    because: "How much so follows 得: @.",
  },
  {
    // 他 拒绝 了 坚决 地, but 他 来 到 开阔 地.
    pattern: `(?<=^[jmnqst]+[dtTxo]*)([bv][^Z]*)(${MANNER}|${wordsThat("personal")}|慢慢|轻轻|悄悄|默默|偷偷|大声|小声|热情|坚定|愉快|安静|严厉|严肃|严格|清楚|激动|热心|友好|客气|轻松|平静|流利|准确|突然|简单|顺利|成功|熟练)地${END}`,
    right: "$2地$1",
    because: HOW_BEFORE,
  },
  {
    pattern: `(qm(?:很|非常|十分)(?!规|时期)a)(n)${END}`,
    right: "$1的$2",
    because: "Between a quality with 很 and its thing stands 的: @.",
  },
  {
    pattern: `(?<=(?:^|Z)(?:这|那)是)(s最 喜欢)(n)${END}`,
    right: "$1的$2",
    because: "What describes a thing has 的 behind it: @.",
  },
  {
    pattern: `(?<=^s[tT]*)买(n)((?:很|非常|真)(?:漂亮|好看|好吃|好喝|新鲜))${END}`,
    right: "买的$1$2",
    because: "What describes a thing has 的 behind it: @.",
  },

  // 把 and 被.
  {
    pattern: `(?<=^(?:请|麻烦)s?)把(${SOMETHING})(关|放|收|整理|打扫|收拾|准备|修改|写|洗|修|做)${END}`,
    right: "把$1$2好",
    because: NOT_ALONE,
  },
  {
    pattern: `(?<=^(?:请|麻烦)s?)把(${SOMETHING})开${END}`,
    right: "把$1打开",
    because: NOT_ALONE,
  },
  {
    pattern: `(?<=^[jnstT]+o?)把(${ANYTHING})(知道|喜欢|爱|需要|认识|懂|明白|离开|相信|同意|学习|参观)(了|过)?${END}`,
    right: "$2$1$3",
    because: "把 is only for what changes a thing or moves it: @.",
  },
  {
    pattern: `(?<=^s)把(${ANYTHING})((?:很|不)(?:相信|喜欢|爱|知道|认识|明白|同意))${END}`,
    right: "$2$1",
    because: "把 is only for what changes a thing or moves it: @.",
  },
  {
    pattern: `被(?=(?:感冒|生病|着火|发烧|受伤|失眠|哭|高兴|开心|难过|着急)L?${END})`,
    right: "",
    because: "What happens by itself has no 被.",
  },
  {
    pattern: `被((?:很|非常|十分|特别)(?!多)a)${END}`,
    right: "$1",
    because: "被 tells what is done to somebody or something, not how they are.",
  },
  {
    pattern: `被(${ANYTHING})(没|没有)(vr*)(?![^Z]*的)`,
    right: "$2被$1$3",
    because: "$2 stands before 被: @.",
  },
  {
    pattern: `被(${ANYTHING})(受到|得到|遭到)([nv]+)${END}`,
    right: "$2$1的$3",
    because: "$2 already says what 被 says: @.",
  },
  {
    pattern: `([bv]r*)了 被(${ANYTHING})${END}`,
    right: "被$2$1了",
    because: "By whom it was done stands before the verb: @.",
  },
  {
    pattern: `被(${ANYTHING})(很|非常)(喜欢|欢迎|尊重|尊敬)${END}`,
    right: "$2受$1$3",
    because: "被 is for what is done once, 受 for what people feel: @.",
  },
  {
    pattern: `(?<=^s)被((?:得到|收到|获得)了?${SOMETHING})${END}`,
    right: "$1",
    because: "Who gets something does it, so there is no 被: @.",
  },
  {
    pattern: `(?<=^[aDjlmnqs]+)被((?!人)${ANYTHING})(骑|拿|喝|借|用|卖|买|穿|扔|撕|关|开)${END}`,
    right: "被$1$2了",
    because: "After 被 the verb doesn't stand alone: @.",
  },

  // 比.
  {
    pattern: `比(${ANYTHING}|这个|那个|(?:这|那)m)一样((?:a|好)?)${END}`,
    right: "跟$1一样$2",
    because: "What is alike is compared with 跟: @.",
  },
  {
    pattern: `(?<=比${SOMEBODY})(跑|走|说|写|学|吃)(快|慢|好)${END}`,
    right: "$1得$2",
    because: HOW,
  },
  {
    pattern: `(?<=比${SOMEBODY})(v)得(?:很|非常|特别|十分)(a|快|好|慢)${END}`,
    right: "$1得$2得多",
    because: "After 比 there is no 很. “Much” follows the word: @.",
  },
];
