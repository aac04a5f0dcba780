/** Small words mean many things, and their neighbours tell which: 上 is "last" in 上次 and "on" in 桌子上. */

import { isWordThat, wordsThat } from "../chinese/lexicon.ts";
import { lookUpIn } from "../lists.ts";
import { among, counts, isBehindVerb, isEdge, type Near, nearIn, PEOPLE, TIMES_OF_DAY } from "./near.ts";
import { unitOf } from "./numbers.ts";
import type { WordBook } from "./wordBook.ts";

/** 在 before a verb: no English word stands for it. */
export const GOING_ON = "(says that it is going on: …-ing)";
/** As measure words do in English. */
const SAYS_NOTHING: readonly string[] = [];

const TIMES = among("节 堂 趟 次 回 周 月 年 期 届 星期 周六 周日 周末 学期 世纪 季度 礼拜 半年 个月");
const isTimeWord = (word: string) => TIMES.has(word) || /^(?:周|星期|礼拜)./.test(word);
const isTime = ([after = "", next = ""]: readonly string[]) =>
  isTimeWord(after) || (/^[个一]$/.test(after) && isTimeWord(next));

const isPlace = (word: string) => /^[上下里中外前后内]$/.test(word);
/** Nouns that are also done: 在 工作, but 在 工作 中. */
const DONE = among("工作 考试 运动 比赛 学习 体育 变化 休息 锻炼 包");
/** What may stand before the verb: 在 跟 他 说话, 在 努力 地 学. */
const BEFORE_VERB = among("跟 向 给 往 对 为 替 帮 朝 不停 不断 努力 认真 到处 一边");
const isGoingOn = ({ before, after, behind: [, next = ""], kindOf }: Near) =>
  before === "正" ||
  (!isPlace(next) &&
    (DONE.has(after) ||
      BEFORE_VERB.has(after) ||
      kindOf(after === "一起" ? next : after) === "verb" ||
      next === "地"));

/** 送 给 他 is "to him", 给 他 买 "for him". */
const GIVING = new RegExp(`(?:${wordsThat("giving")})$`);
const isGiven = ({ after, behind: [, next = "", third = ""], kindOf }: Near) =>
  /^[了的]$/.test(after) ||
  /^[一二两三四五六七八九十几\d]/.test(after) ||
  (PEOPLE.has(after) &&
    (isEdge(next) || /^[就吧了]$/.test(next) || counts(next) || (kindOf(next) === "noun" && isEdge(third))));

const isCounted = ({ before }: Near) => counts(before);
/** 三 头 牛 are three cows. */
const isMeasure = ({ before, after, kindOf }: Near) => counts(before) && kindOf(after) === "noun";
/** 狮子山 上: the dictionary has such names without a kind. */
const isThing = (word: string, kind: string) =>
  kind === "noun" || (kind === "" && /.[山楼桥路街河湖江海岛广场]$|^[桌床窗墙树]$/.test(word));
const isBehindThing = ({ before, kindOf }: Near) => isThing(before, kindOf(before)) || PEOPLE.has(before);
/** 登机牌 上, but 你们 上 错 了. */
const isOnThing = ({ before, kindOf }: Near) =>
  isThing(before, kindOf(before)) ||
  (kindOf(before) === "" &&
    before.length > 1 &&
    !isEdge(before) &&
    !/[天年月午夜]$|^(?:以后|之后)$/.test(before));
const isBeforeVerb = ({ after, kindOf }: Near) => DONE.has(after) || kindOf(after) === "verb";
/** Wherever it stands in the same part of the sentence. */
const isBeside = (words: RegExp, { before, earlier, rest }: Near) =>
  [before, earlier, ...rest].some((word) => words.test(word));

const FALLS = /^(?:.*[雨雪雾霜]|冰雹)$/;
const isPointedAt = ({ after, behind: [, next = ""], kindOf }: Near) =>
  counts(after) ||
  kindOf(after) === "classifier" ||
  (after !== "" && unitOf(after) === after) ||
  next === "的" ||
  /^(?:[时晚边]|就?是)$/.test(after);
const always = () => true;

/** 你 妈 叫 你 早点儿 回家. */
const BEFORE_TASK =
  /^(?:早点儿?|快点?儿?|别|赶紧|赶快|马上|先|再|也|不要|[今明]天|一起|少|多|每天|好好|赶快|去)$/;

type Role = readonly [meanings: readonly string[], holds: (near: Near) => boolean];
type Roles = Readonly<Record<string, readonly Role[]>>;
/** The first whose rule holds; without one a word means what the dictionary says. */
const ROLES: Roles = lookUpIn({
  一: [[["one; a"], always]],
  上: [
    [["last"], ({ behind }) => isTime(behind)],
    [["on; in; at"], isOnThing],
    [["up; on"], isBehindVerb],
    [["to get on; to go to; to go up"], ({ after }) => !isEdge(after)],
  ],
  下: [
    [["next"], ({ before, behind }) => isTime(behind) && !counts(before)],
    [["to fall"], (near) => !isPlace(near.after) && isBeside(FALLS, near)],
    [["under; below"], isBehindThing],
    [["down"], isBehindVerb],
  ],
  不: [
    [["no"], ({ before, after }) => isEdge(before) && isEdge(after)],
    [["not"], always],
  ],
  分: [[["to share; to divide"], ({ after }) => /^(?:[给成开清出]|一下)$/.test(after)]],
  前: [
    [["ago"], ({ before }) => /[天年月周]$|小时|分钟|星期/.test(before)],
    [["in front of; before"], isBehindThing],
  ],
  // 读 到, 找 到.
  到: [
    [["to; until"], ({ before, after }) => counts(before) && /^[\d一二三四五六七八九十]/.test(after)],
    [SAYS_NOTHING, (near) => near.before.length === 1 && isBehindVerb(near)],
  ],
  叫: [
    [
      ["to tell; to ask"],
      ({ after, behind: [, next = "", third = ""], kindOf }) =>
        PEOPLE.has(after) &&
        [next, BEFORE_TASK.test(next) ? third : ""].some((word) => kindOf(word) === "verb"),
    ],
  ],
  号: [[SAYS_NOTHING, isMeasure]],
  // 这 封 信, however well the letter was sealed.
  封: [[SAYS_NOTHING, isMeasure]],
  在: [
    [[GOING_ON], isGoingOn],
    [
      ["to be here; to be there"],
      ({ behind: [after = "", next = ""] }) => isEdge(after) || (/^[吗了]$/.test(after) && isEdge(next)),
    ],
    [["at; in; on"], always],
  ],
  块: [
    [SAYS_NOTHING, (near) => isMeasure(near) && near.after !== "钱"],
    [["yuan"], isCounted],
    [["piece"], always],
  ],
  多: [
    [
      ["over; more than"],
      ({ before, earlier }) => counts(before) || (unitOf(before) === before && counts(earlier)),
    ],
    [["how"], ({ after }) => /^[大久长高远重]$/.test(after)],
    [["more"], (near) => isBeforeVerb(near) || /^[向跟和给]$/.test(near.after)],
  ],
  头: [
    [SAYS_NOTHING, isMeasure],
    // 点 了 点 头.
    [["head"], ({ before }) => /[点摇低抬回扭磕]$/.test(before)],
  ],
  面: [
    [SAYS_NOTHING, isMeasure],
    // 湖 面 上.
    [["surface"], ({ before, after, kindOf }) => kindOf(before) === "noun" && /^[上下]$/.test(after)],
  ],
  次: [[["time"], always]],
  // 上 回 借 的 伞, whatever else was returned.
  回: [[["time"], ({ before }) => counts(before) || /^[上下]$/.test(before)]],
  拿: [[["to take; to hold; to get; to bring"], always]],
  如何: [[["how"], always]],
  家: [
    [SAYS_NOTHING, isCounted],
    // "My" says 我 already.
    [["home; house; family"], ({ before }) => before in PRONOUNS],
  ],
  听: [
    [["can"], isMeasure],
    [["to listen; to hear; to understand; to obey"], always],
  ],
  去: [[["to go; to leave"], isBeforeVerb]],
  盛: [[["to ladle; to serve; to fill"], ({ after }) => /^[了饭汤]$/.test(after) || counts(after)]],
  才: [[["only"], ({ after }) => counts(after)]],
  起: [[SAYS_NOTHING, isMeasure]],
  支: [[SAYS_NOTHING, ({ after }) => /^(?:[笔歌烟舞箭]|队伍|铅笔|钢笔)$/.test(after)]],
  本: [
    [SAYS_NOTHING, isCounted],
    [["this; our"], ({ after }) => !isEdge(after)],
  ],
  日: [[["day of the month"], isCounted]],
  点: [
    [["o'clock"], isCounted],
    [
      ["a little; some; a bit"],
      (near) => isBehindVerb(near) || /^(?:有|adj)$/.test(near.kindOf(near.before)),
    ],
  ],
  等: [
    [
      ["and so on"],
      // 苹果 、 梨 等, 苹果 等 水果, but 在 对面 等.
      // 站 在 走廊 等 雨 停.
      ({ before, after, around, kindOf, follows }) =>
        kindOf(before) === "noun" &&
        ((isEdge(after) && follows("、")) ||
          (kindOf(after) === "noun" && !/(?:^| )[在去来到] (?:\S+ )*_/.test(around))),
    ],
  ],
  给: [
    [["to"], ({ before }) => GIVING.test(before)],
    [["to give"], isGiven],
    [["for; to"], always],
  ],
  跟: [
    [["to follow"], ({ after }) => /^[着上在来]$/.test(after)],
    [["with"], ({ rest }) => rest.some((word) => /^(?:没?有关|没?有关系|一样|没关系)$/.test(word))],
    [["with; and; to; from"], isBehindThing],
    [["with; to; from"], always],
  ],
  那: [
    [["that; those"], isPointedAt],
    // 他 那 桌: "then" begins what is said.
    [
      ["that; those"],
      ({ before, after }) => !isEdge(before) && !isEdge(after) && !/^(?:说|问|答|道|啊|哎|好)$/.test(before),
    ],
    [["that; those; then"], ({ after, kindOf }) => kindOf(after) === "noun" && !TIMES_OF_DAY.test(after)],
    [["then; so; that; those"], always],
  ],
  都: [[["even"], ({ follows }) => follows("连")]],
});

/** Who does it, to whom, and whose. */
export const PRONOUNS: Readonly<Record<string, readonly [subject: string, object: string, owner: string]>> =
  lookUpIn({
    我: ["I", "me", "my"],
    你: ["you", "you", "your"],
    您: ["you", "you", "your"],
    他: ["he", "him", "his"],
    她: ["she", "her", "her"],
    它: ["it", "it", "its"],
    我们: ["we", "us", "our"],
    咱们: ["we", "us", "our"],
    你们: ["you", "you", "your"],
    他们: ["they", "them", "their"],
    她们: ["they", "them", "their"],
    它们: ["they", "them", "their"],
  });
const BEFORE_OBJECT = /^(?:给|跟|把|被|对|让|叫|请|等|帮|向|比|和|替|为|借|离|冲)$/;
/** Nouns, and done with what follows: 让 我们 背 课文. */
const DONE_WITH = /^[背画锁包]$/;
/** What somebody says or thinks is a sentence of its own: 我 觉得 他 不 会 来. */
const BEFORE_SENTENCE =
  /^(?:[说怕想猜看]|知道|觉得|听说|希望|以为|认为|记得|相信|担心|发现|忘了|忘记|听见|看见|感觉|难道|只要|因为|如果|虽然)$/;
const FAMILY =
  /^(?:爸|妈|爸妈|爷爷|奶奶|姥[姥爷]|阿[嬷公姨嫲妈爸婆]|[哥姐弟妹叔舅姑姨]|老[公婆]|同[桌屋]|室友|女儿|儿子|孙[子女]|外[公婆])$/;
/** Nouns by their list, but somebody is so: 我 病 了, 我 头疼. */
const SAID_OF_PEOPLE = /^(?:病|气|全都|大家|俩|本人|工作|运动|学习|考试|比赛|休息|决心|一辈子|一生)$/;

/** 我 is "my" before a thing and "me" behind a verb. */
function pronounCase(words: readonly string[], index: number, { after, behind, kindOf }: Near): 0 | 1 | 2 {
  if (/^(?:[前后上下里外对]面|旁边|身[上边]|中间)$/.test(after)) return 1;
  const last = words[index - 1] ?? "";
  const [, next = ""] = behind;
  // 还 我 雨伞: "still" has nobody behind it.
  if (last === "还") return 1;
  // 洗 了 我 就 吃, 今年 过年 我 不 回家.
  if (/^[就也都才]$/.test(after) || last === "礼拜" || isWordThat(last, "whole")) return 0;
  // 到 了 我 叫 你.
  if (
    /^[了完好]$/.test(last) &&
    /^(?:叫|告诉|通知|打|发|找|联系|给|请|帮|陪|带|教|送)$/.test(after) &&
    (PEOPLE.has(next) || next === "给")
  )
    return 0;
  // 喝 完 我 叫 代驾.
  if (last === "完" && kindOf(after) === "verb") return 0;
  // 给 他 钱.
  if (last === "给" && /^(?:钱|红包|礼物|零食)$/.test(after)) return 1;
  // 讲 他 小时候 的 事.
  if (/^(?:小时候|当年|以前)$/.test(after)) return 0;
  // 从 今天 开始 我 要 早 起.
  if (last === "开始" && after !== "的") return 0;
  // 这 回 他 不 去, 这 把 我 带 你们.
  if (/^[回次把局]$/.test(last) && counts(words[index - 2] ?? "")) return 0;
  // 借 给 我 伞, but 送 给 我 朋友.
  if (
    last === "给" &&
    kindOf(after) === "noun" &&
    isEdge(next) &&
    !FAMILY.test(after) &&
    !/[人师友学事妈爸]$/.test(after)
  )
    return 1;
  // 借 给 我 的 书.
  if (after === "的" && (last === "给" || (isEdge(next) && GIVING.test(last)))) return 1;
  // 你 昨天 发 我 的 视频.
  if (
    after === "的" &&
    /^(?:发|送|寄|传|教|欠|借|告诉|推荐|介绍)$/.test(last) &&
    words.slice(Math.max(0, index - 5), index - 1).some((word) => PEOPLE.has(word) && word !== "谁")
  )
    return 1;
  // 等 我 发 了 工资, but 别 等 我 吃饭.
  if (
    last === "等" &&
    !/^(?:别|不用|不要)$/.test(words[index - 2] ?? "") &&
    kindOf(after) === "verb" &&
    behind.some((word) => /^(?:[了完好再就后]|以后|之后)$/.test(word))
  )
    return 0;
  // 同学 会 笑话 我 的, 挺 适合 你 的.
  if (
    after === "的" &&
    isEdge(next) &&
    kindOf(last) === "verb" &&
    words.slice(Math.max(0, index - 4), index - 1).some((word) => /^[会挺蛮]$/.test(word))
  )
    return 1;
  // 今天 是 我 第一 天.
  if (last === "是" && (after.startsWith("第") || after === "最")) return 2;
  // 我 脸上, 你 那儿.
  const isOwned =
    kindOf(after) === "noun" &&
    // 我 病 了, but 寄 到 你 信箱 了.
    (!/^[着过了]$/.test(next) || /^[到在进往]$/.test(last)) &&
    !(
      DONE_WITH.test(after) &&
      ((kindOf(next) === "noun" && next !== "里") || counts(next) || /^(?:起来|[上好下个])$/.test(next))
    ) &&
    !TIMES_OF_DAY.test(after) &&
    (next === "的" || !SAID_OF_PEOPLE.test(after));
  if (
    /^(?:的|[这那](?:儿|里|边)|[脸手心嘴头][上里])$/.test(after) ||
    FAMILY.test(after) ||
    (after === "自己" && next === "的") ||
    isOwned
  )
    return 2;
  // 你 那 本 小说, but 给 我 那 本 书.
  if (
    /^[这那]$/.test(after) &&
    /^[本件条双张把台辆套]$/.test(next) &&
    !BEFORE_OBJECT.test(last) &&
    kindOf(last) !== "verb"
  )
    return 2;
  // 看 着 我, 告诉 了 他.
  const verb = words[index - (/^[了着过]$/.test(last) ? 2 : 1)] ?? "";
  // 是 我 开 的 and 是 您 在 课 上 教 的, but 是 我.
  if (verb === "是" && !isEdge(after) && after !== "吗")
    return kindOf(next) === "noun" && !/^(?:verb|adp)$/.test(kindOf(after)) ? 2 : 0;
  if (
    BEFORE_SENTENCE.test(verb) &&
    !(verb === "看" && last !== "看") &&
    !isEdge(after) &&
    !(isEdge(next) && /^[了吗吧]$/.test(after))
  )
    return 0;
  return kindOf(verb) === "verb" || BEFORE_OBJECT.test(verb) ? 1 : 0;
}

/** What is left of a word's meanings between its neighbours; undefined where they say nothing about it. */
export const roleOf = (words: readonly string[], index: number, find: WordBook["find"]) =>
  PRONOUNS[words[index]!]
    ? [PRONOUNS[words[index]!]![pronounCase(words, index, nearIn(words, index, find))]]
    : meaningIn(ROLES, words, index, find);

function meaningIn(roles: Roles, words: readonly string[], index: number, find: WordBook["find"]) {
  const possible = roles[words[index]!];
  const near = possible && nearIn(words, index, find);
  return possible?.find(([, holds]) => holds(near!))?.[0];
}
