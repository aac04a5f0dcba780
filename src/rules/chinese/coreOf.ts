/**
 * Tells whether a clause is right because a known one is: it has the same core, and all that stands around it goes
 * together. So 我 妹妹 每天 早上 都 喝 咖啡 is as right as 我 喝 咖啡. Whatever no row knows isn't praised.
 */

import type { Word } from "./clauses.ts";
import { EVERYDAY_DEEDS } from "./everyday.ts";
import { frameOf, PLACE } from "./frameOf.ts";
import { ANIMAL, isWordThat, PERSON, wordsThat } from "./lexicon.ts";
import type { KindOf } from "./partsOfSentence.ts";
import { taggedText, untagged, wordPattern } from "./wordPatterns.ts";

const CLOCK = "[一二两三四五六七八九十几\\d]+点(?:半|[一二三四五十]+分)?";
const DAY = "[昨今明后前每]天|天天|[昨今明]晚|(?:[这每下上]个)?(?:周末|星期[一二三四五六天日])";
const OCCASION = `${wordsThat("whole")}|空闲|有空|打电话|天气[好冷热]`;
/** The longer time comes first. Words that say all by themselves stand alone. */
const TIMES = new RegExp(
  `^(?:(?:${DAY})?(?:早上|上午|中午|下午|晚上|夜里|夜晚|半夜|白天)?(?:${CLOCK})?|(?:${OCCASION})(?:的?时候|以前|以后)|(?:现在)?路上|现在|以前|以后|最近|平时|刚才|[去今明每]年|从小|[这上下每]个?(?:月|星期|礼拜)|年底|月底|[春夏秋冬]天)$`,
);

/** What a clause says, for the rows below. */
function said(clause: readonly Word[], counted: ReadonlyMap<string, string>) {
  const frame = frameOf(clause, counted);
  const { core, timeFirst, timeNext, timeLast, who, what, beside } = frame;
  const isQuality = core.endsWith("/a ");
  const verb = isQuality ? "" : untagged((core.match(IS) ?? core.match(VERB) ?? core.match(GIVE))?.[0] ?? "");
  const times = untagged(
    timeFirst + timeNext + timeLast + frame.also.replace("也/d ", "") + frame.timeWished,
  );
  const [adverb, denied, wish, end] = [frame.adverb, frame.denied, frame.wish, frame.end].map(untagged) as [
    string,
    string,
    string,
    string,
  ];
  return {
    ...frame,
    also: frame.also && "也/d ",
    times,
    adverb,
    denied,
    wish,
    end,
    lasts: isWordThat(verb, "lasting"),
    isDone: isWordThat(verb, "lasting", "short"),
    /** One goes somewhere to do it: 去 参加 考试, but not 去 下班. */
    isErrand:
      isWordThat(verb, "lasting") ||
      (isWordThat(verb, "short") && !isWordThat(verb, "whole", "staying") && !/^[去来]$/.test(verb)),
    happens: isWordThat(verb, "event"),
    isState: isWordThat(verb, "state"),
    isThere: /^[在有]$/.test(verb),
    isQuality,
    isPast: /^(?:昨|前天|去年|刚才)/.test(times),
    isAhead: /^(?:明|后天|以后)/.test(times),
    isOften: /^(?:每|天天|平时)/.test(times) || /^(?:经?常|常常|总是)$/.test(adverb),
    /** It is over, or newly so. */
    isOver: frame.done + frame.now !== "" || core.search(FIRST_DONE) >= 0,
    isUndone: /^没有?$/.test(denied),
    isRefused: denied === "不",
    isCounted:
      /(?<!\S)(?![这那哪每])\S+\/[qe] |多\/a $/.test(frame.many + frame.long + core) ||
      /^\S+\/m/.test(frame.many),
    /** How long, how far or how often, and not how many things. */
    isLong: /[年天次遍步趟]\/|小时|分钟|公里|公斤|月\/|星期\//.test(frame.many + frame.long + core),
    isForbidden: /^(?:别|不要)$/.test(denied),
    /** Nothing is said around it, save who, when and where. */
    isBare: !(frame.also + frame.all + adverb + wish + frame.going + what + end),
    isAsked: /\/[wyX] |[几谁哪]|多少/.test(taggedText(clause)) || frame.why !== "",
    isSeveral:
      /[们俩]|大家|爸妈|父母|全家|\/h |和|跟|爸爸\/s 妈妈|爷爷\/s 奶奶|(?<!\S)[两三四五六七八九十几]\/q|些\/|(?<![个位]\/m )(?<!那个\/j )人\/\w $/.test(
        who + what,
      ),
    isTogether: /[们俩]|大家|\/h |和|跟/.test(who + beside),
  };
}
type Said = ReturnType<typeof said>;
const [VERB, GIVE, IS] = [wordPattern("v|b"), wordPattern("^给"), wordPattern("B")];
const FIRST_DONE = wordPattern("^v了");
/** Before anything else, such as 终于 or 比赛 的 规则, only the known sentence tells what may stand. */
const BEGINS = /^(?:\S+\/[vbBap] |开始\/o |很\/g \S+\/a )(?!的)/;

/** Nobody does it. */
const WEATHER = new RegExp(`^(?:${wordsThat("weather")})`);
/** 我们 班 does what people do. */
const OUR_TEAM = /^[我你他她]们\/s [班队]\/n $|^[我你他她]们\/s (?:公司|学校)\/n $/;
/** Does what people do. */
const BEING = new RegExp(`(?:${PERSON}|${ANIMAL})/n $`);

/** What doesn't go together, or not always. Above each row stands what it refuses to praise. */
const ODD: readonly ((clause: Said) => unknown)[] = [
  // 我 正在 不 睡觉: what begins with 不 or 的 is no verb.
  (one) =>
    !BEGINS.test(one.core) &&
    (one.times +
      one.also +
      one.all +
      one.adverb +
      one.please +
      one.suddenly +
      one.atLast +
      one.denied +
      one.wish +
      one.going +
      one.together +
      one.where ||
      one.isOver),
  // 我 会 明天 去.
  ({ timeWished, wish }) => timeWished && !/^(?:想|打算|准备|要|愿意)$/.test(wish),
  // 我 每天 八 点 早上 去.
  ({ times }) => !TIMES.test(times),
  // 我 八 点 喜欢 茶.
  ({ times, isDone, happens }) => /点/.test(times) && !isDone && !happens,
  // 我 明天 认识 他.
  ({ times, isDone, happens, isQuality, isThere }) =>
    !(isDone || happens || isQuality || isThere) &&
    !/^(?:以前|现在|今天|最近|从小|这个?(?:月|星期))?$/.test(times),
  // 昨天 下雪, but 昨天 在 家 工作 needs no 了.
  ({ isPast, isOver, isUndone, isQuality, isThere, isDone, times, where, adverb }) =>
    isPast &&
    !(isOver || isUndone || isQuality || isThere || where || adverb === "才" || (isDone && /点/.test(times))),
  // 昨天 我 一定 去 了.
  ({ isPast, isRefused, isThere, wish, adverb }) =>
    isPast && ((isRefused && !isThere) || wish || adverb === "一定"),
  // 明天 下雪 了.
  ({ isAhead, isOver, isUndone, isQuality, thing, going, happens, wish, isRefused }) =>
    isAhead &&
    ((isOver && !isRefused) ||
      isUndone ||
      (isQuality && thing !== "天气/n ") ||
      going ||
      (happens && !wish && !isRefused)),
  // 我 每天 在 睡觉.
  ({ isOften, isOver, isUndone, going, wish, isDone, isAhead }) =>
    isOften && (isAhead || isOver || isUndone || going || !isDone || /^[会能]$/.test(wish)),
  // 我 没 去 了, but 我 不 想 去 了 is “not any more”.
  ({ isOver, denied, isRefused, isForbidden, isState, isThere, wish, done, happens }) =>
    isOver &&
    (denied || wish) &&
    !((isRefused || isThere) && !done && (isState || wish)) &&
    !isForbidden &&
    !(/^(?:会|能|可以)$/.test(wish) && !denied && !done && !happens),
  // 我 喜欢 了 茶.
  ({ isOver, isDone, happens, denied, isQuality, isThere, done, adverb }) =>
    isOver && !isDone && !happens && !denied && !(isQuality && adverb === "已经") && !(isThere && !done),
  // 我 喜欢 了 三 年.
  ({ long, lasts, core }) => long && !lasts && !/^(?:增加|提高|迟到)/.test(core),
  // 他 睡觉 可以 了.
  ({ isOver, core }) => isOver && /\/[oy] /.test(core),
  // 我 买 了 书 了.
  ({ now, done, isPast, where, isLong, isCounted, adverb, isRefused }) =>
    now && (done ? !isLong && !(isCounted && adverb === "已经") : where && !isPast && !isRefused),
  // 我 等 过 他 三 年 了.
  ({ done, now, long, core, many }) =>
    now && done.startsWith("过") && /年|天\/m|小时|分钟|月\/|星期\//.test(many + long + core),
  // 我 学 三 年.
  ({ isOver, wish, core }) => !isOver && !wish && /年|天\/m|小时|分钟/.test(core),
  // 我 迟到.
  ({ happens, isOver, isUndone, wish, isOften, please }) =>
    happens && !(isOver || isUndone || wish || isOften || please),
  // 我 想 感冒.
  ({ wish, isDone, happens }) => wish && !isDone && !(happens && /^[会能]$/.test(wish)),
  // 我 八 点 喜欢 跳舞.
  ({ wish, times, isPast, isAhead }) => /^(?:喜欢|爱)$/.test(wish) && (isPast || isAhead || /点/.test(times)),
  // 天气 想 去.
  ({ wish, who, what }) => what && !who && /^(?:想|愿意|打算|准备|喜欢|爱)$/.test(wish),
  // 我 没 喜欢 茶.
  ({ isUndone, isDone, happens, core, isCounted, wish }) =>
    isUndone && (!(isDone || happens || core.startsWith("有/")) || isCounted || wish),
  // 我 不 写 三 个 字.
  ({ isRefused, isDone, isState, happens, wish, isCounted }) =>
    isRefused && (!(isDone || isState || (happens && wish === "会")) || (isCounted && !wish)),
  // 我 太 喜欢 茶.
  ({ hardly, gladly, isRefused }) => (hardly && !isRefused) || (gladly && isRefused),
  // 我 正在 没 睡觉.
  ({ going, denied }) => going.startsWith("正在") && denied,
  // 我 想 听 不 懂.
  ({ wish, core }) => wish && core.includes("/X "),
  // 昨天 我们 晚上 家 停电 了.
  ({ who, what }) => who && what,
  // 我 下雨 了, 外边 去 下雨.
  ({ who, goes, core }) => (who || goes) && WEATHER.test(core),
  // 我 很 便宜, 书包 很 高兴.
  ({ who, what, thing, core }) => {
    const quality = /^(?:很\/g )?(\S+)\/a $/.exec(core)?.[1] ?? "";
    return what
      ? isWordThat(quality, "personal") && !BEING.test(thing)
      : who !== "" && isWordThat(quality, "impersonal") && !/^[它这]/.test(who);
  },
  // 箱子 是 我.
  ({ thing, core }) => core === "是/B 我/s " && thing && !/^[这那]\/n $/.test(thing) && !BEING.test(thing),
  // 我 毫无 去: only 不, 没 and 别 are known here.
  ({ denied, isRefused, isUndone, isForbidden }) => denied && !isRefused && !isUndone && !isForbidden,
  // 他 别 去, 别 去 了 茶.
  ({ isForbidden, isDone, isBare, who, done, times }) =>
    isForbidden &&
    !(
      isDone &&
      isBare &&
      !done &&
      /^(?:(?:你们?|您|咱们|我们|大家)\/s )?$/.test(who) &&
      !/^[昨去以]/.test(times)
    ),
  // 请 你 会 来.
  ({ please, isDone, isBare, isOver, isAsked, isRefused, isUndone }) =>
    please && (!isDone || !isBare || isOver || isAsked || isRefused || isUndone),
  // 我 终于 去.
  ({ atLast, isOver, denied, wish, isAhead, isOften, isQuality, adverb }) =>
    atLast && (!isOver || denied + wish + adverb || isAhead || isOften || isQuality),
  // 我 很 会 八 点 游泳.
  ({ gladly, wish, isDone, times, isOver, what }) =>
    gladly && wish === "会" && (!isDone || times || isOver || what),
  // 我 只 去 了.
  ({ adverb, now }) => adverb === "只" && now,
  // 你 几 点 去 了.
  ({ times, now }) => times.includes("几点") && now,
  // 上海 很 少, but 人 很 多.
  ({ core, thing }) => /^(?:很\/g )?[多少]\/a $/.test(core) && isWordThat(untagged(thing), "everybodys"),
  // 突然 去.
  ({ suddenly, isBare, what, isOver, denied }) => suddenly && !(isOver && !denied && (isBare || what)),
  // 我 在 下班.
  ({ going, lasts, isOver, where, wish, isRefused, isCounted }) =>
    going && (!lasts || isOver || where || wish || isRefused || isCounted),
  // 我 八 点 在 睡觉.
  ({ going, times, adverb }) => going && (!/^(?:现在)?$/.test(times) || !/^还?$/.test(adverb)),
  // 我 都 去.
  ({ all, core, isSeveral, times }) => /都/.test(all + core) && !isSeveral && !times.startsWith("每"),
  // 我 一起 去.
  ({ together, isTogether, isDone }) => together && !(isTogether && isDone),
  // 和 妈妈 去.
  ({ beside, who, isDone }) => beside && !(who && isDone),
  // 我 在 公司 下班.
  ({ where, lasts }) => where && !lasts,
  // 我 去 下班.
  ({ goes, where, going, isErrand }) => goes && (where || going || !isErrand),
  // 我 已经 去.
  ({ adverb, isOver }) => adverb === "已经" && !isOver,
  // 我 又 去.
  ({ adverb, isOver, isUndone }) => adverb === "又" && !isOver && !isUndone,
  // 我 就 去.
  ({ adverb, timeNext, timeLast, times, isDone, core }) =>
    adverb === "就" &&
    !core.startsWith("在/b ") &&
    !(timeNext + timeLast && isDone && /点|^[今明昨]|从小/.test(times)),
  // 我 才 去 了.
  ({ adverb, times, isOver, denied }) => adverb === "才" && (isOver || denied || !/点/.test(times)),
  // 我 还 睡觉.
  ({ adverb, going, isUndone, wish }) => adverb === "还" && !(going || isUndone || /^[想会要]$/.test(wish)),
  // 我 一定 去 了.
  ({ adverb, wish, isOver, isRefused }) =>
    adverb === "一定" && ((isOver && !isRefused) || !/^(?:会|要|能|得)$/.test(wish)),
  // 我 真的 睡觉.
  ({ adverb, isQuality, isState }) => adverb === "真的" && !isQuality && !isState,
  // 我 先 感冒.
  ({ adverb, isDone, denied, isQuality, isState }) =>
    /^[只先]$/.test(adverb) && (denied || isQuality || !(isDone || isState)),
  // 我 每天 常常 去.
  ({ adverb, times }) => /^(?:经?常|常常)$/.test(adverb) && /点|每|天天|今天/.test(times),
  // 请 我 来.
  ({ please, who }) => please.startsWith("请") && /^(?:我|他|她|它|咱)/.test(who),
  // 我 常常 想 去.
  ({ adverb, denied, wish }) => /^(?:经?常|常常|总是|就|先)$/.test(adverb) && (denied || wish),
];

const ODD_ENDS: readonly ((clause: Said) => unknown)[] = [
  // 谁 去 吗, but 你 知道 他 在 哪儿 吗 asks whether one knows.
  ({ end, isAsked, who, core }) =>
    /^[吗吧]$/.test(end) && isAsked && !(/^[你您他她]/.test(who) && /^(?:知道|记得)\/v /.test(core)),
  // 我 喜欢 茶 吧.
  ({ end, who, isDone, isOver }) => end === "吧" && /^(?:我|咱)/.test(who) && !(isDone && !isOver),
  // 你 去 呢.
  ({ end, going, now, denied }) =>
    end && !/^[吗吧啊呀]$/.test(end) && !(end === "呢" && going) && !(end === "没有" && now && !denied),
];

const isFitting = (clause: Said) => ![...ODD, ...ODD_ENDS].some((isOdd) => isOdd(clause));
/** 十 年 is as right as 三 年, 二 年 isn't. */
const anyNumber = (text: string) =>
  text.replace(/(?<!\S)(?!二\/)(?:[一二两三四五六七八九十百千\d]+|几|多少)\/q /g, "几/q ");
/** All that the rows look at is as the lesson has it. */
const isSaidAlike = (own: Said, known: Said) =>
  (
    "times timeWished hardly gladly please suddenly atLast all adverb denied wish going beside together where goes long done now".split(
      " ",
    ) as (keyof Said)[]
  ).every((part) => anyNumber(`${own[part]}`) === anyNumber(`${known[part]}`)) &&
  (own.isTogether || !known.isTogether || own.all + own.together === "") &&
  (own.also === known.also || own.who + own.what !== "") &&
  (own.end === known.end || !ODD_ENDS.some((isOdd) => isOdd(own)));

/**
 * Somebody stands for everybody, a thing only for itself, whosever it is: 我 的 茶, 奶奶 家 的 茶. 它 may be anything. Who does
 * it may be left out.
 */
const isAboutTheSame = (own: Said, known: Said) =>
  own.what === ""
    ? known.about === "" && (own.who === "" || known.who !== "")
    : own.about === known.about ||
      own.thing === known.thing ||
      (own.thing.endsWith("/l ") && known.thing.endsWith("/l ")) ||
      (OPEN.test(own.thing) && OPEN.test(known.thing)) ||
      known.who.startsWith("它") ||
      (known.who !== "" && !own.isQuality && (BEING.test(own.thing) || OUR_TEAM.test(own.what)));

/** Never right, whatever is known: 早上 早上, 两 一 碗, 不 有名, 在 过 大学, 放 张 了 照片. */
const NEVER = new RegExp(
  [
    "(?!两三|三四|五六|六七|七八|八九)[一二两三四五六七八九]{2}",
    "一十",
    "(\\S+)/\\S \\1",
    "[一二两三四五六七八九十几]/\\S (?:[一二两三四五六七八九十几]|[这那每哪]个?|第\\S*)",
    `[一两三四五六七八九十]/q (?!(?:${wordsThat("uncounted")})/)\\S+(?=/[an])`,
    "在/b (?:旁边|[上下前后里外][面边])/\\S 的",
    "的/D [我你您他她]们?/s \\S+(?=/[ns])",
    "不/x (?:有(?!趣)|没)\\S*",
    "没有/x 有",
    "过/n (?!马路|年|生日|节)\\S+",
    "\\S+/n [这那][个些]",
    "的/D [新旧大小]/n [是很]",
    "比/\\S [了过的]",
    "忘/v 了/L \\S+/v 了",
    "离/p \\S+/n [我你您他她]们?(?=/s)",
    "[个张本件只条辆杯碗瓶位封块双把]/\\S 了/L \\S+(?=/n)",
    "\\S*(?:大学|学校|公司|医院|家)/\\S 上(?=/l)",
    "\\S*(?:[京国]|上海)/\\S 上(?=/l $)",
  ]
    .map((said) => `(?<!\\S)(?:${said})/`)
    .join("|"),
);
export const isNeverSaid = (clause: readonly Word[]) => NEVER.test(taggedText(clause));

/** What the lesson shows of its verb: who is 在 家 照料 孙女 can be in the middle of it, and 想 照料 is done on purpose. */
function asKnown(own: Said, known: Said): Said {
  if (own.isState || own.isQuality) return own;
  const lasts = own.lasts || known.where !== "" || known.going !== "";
  return {
    ...own,
    lasts,
    isDone:
      own.isDone ||
      lasts ||
      /^(?:想|要|打算|准备|愿意|应该)$/.test(known.wish) ||
      (/^[会能]$/.test(known.wish) && known.who !== "" && !own.happens),
    happens: own.happens || known.done !== "",
  };
}

const IN_MOUTHS = wordPattern(`^(?:${EVERYDAY_DEEDS})$`);
const TWO_THINGS_DONE =
  /^(.*(?<!\S)(\S+\/[vbB] )(?:\S+\/[^vb] )*?)(\S+\/n )(?:和|跟)\/\S ((?:\S+\/q \S+\/m )?(\S+\/n ))$/;
/** 吃 面包 和 鸡蛋: either may be the one that is known, if people eat the other every day. */
function withOneThing(core: string): string[] {
  const [, before = "", verb = "", one = "", more = "", other = ""] = TWO_THINGS_DONE.exec(core) ?? [];
  // 他 的 兴趣 是 历史 和 音乐.
  const deed = verb === "是/B " ? "喜欢/v " : verb;
  const isDone = (thing: string) => `${deed}${thing}`.search(IN_MOUTHS) >= 0;
  return [...(isDone(other) ? [before + one] : []), ...(isDone(one) ? [before + more] : [])];
}
/** 你 喝 茶 还是 咖啡 asks by itself. */
const OR = /(?<!\S)还是\/h /;

/** 一 位 老师 and 的 电 便宜 are no whole clauses. */
const SAYS = /^(?!的\/|(?:我\/s )?$)/;
/** Places that have something without 上 or 里. */
const HAS = /(?:[家国京海店馆校院站台里边面班室园楼]|公司|银行)\/\S $/;
/** Where people go: 银行 九 点 开门 is as right as 超市 九 点 开门. */
const OPEN = /(?:[店馆校院站园]|超市|银行|公司)\/\S $/;
/** 树 有 只 猫 lacks its 上, and 很 一模一样 says it twice. */
const isUnfinished = ({ core, what, thing }: Said) =>
  /^很\/g \S{4,}\/a /.test(core) ||
  (core.startsWith("有/") && what !== "" && !BEING.test(thing) && !HAS.test(thing) && !thing.endsWith("/l "));

/** 书包 床 is no thing, save where the lesson has it. */
const TWO_THINGS = /(?<!\S)(?!中国|北京|上海|中文|英文|汉语|英语)\S+\/n \S+\/n /;
/** `counted`: the things that the lesson counts, with their measure words. */
export function hasCoreOf(
  model: readonly Word[],
  answer: readonly Word[],
  counted: ReadonlyMap<string, string>,
) {
  const known = said(model, counted);
  const own = asKnown(said(answer, counted), known);
  const core = /^[你您]/.test(own.who) && own.end === "" ? own.core.replace(OR, "和/h ") : own.core;
  const cores = [core, ...withOneThing(core)];
  // 我 饱 了, but not 我 饱.
  const isComplete =
    own.isOver ||
    !known.isOver ||
    (own.isDone && !own.isCounted) ||
    own.denied + own.wish + own.please !== "";
  const [pair = ""] = TWO_THINGS.exec(taggedText(answer)) ?? [];
  return (
    taggedText(model).includes(pair) &&
    SAYS.test(known.core) &&
    cores.some((one) => untagged(anyNumber(one)) === untagged(anyNumber(known.core))) &&
    isAboutTheSame(own, known) &&
    isComplete &&
    (isSaidAlike(own, known) || isFitting(own))
  );
}

const ALONE = wordsThat("whole", "mutual");
const ERRANDS = wordsThat("whole", "short", "event", "mutual", "weather");
const PLAIN = wordPattern(
  `^(?:(?:(?!${wordsThat("split")})v得)?很a|越来越(?!多|少)a|在 这儿|v不r|是s的?|是(?:~色|银|金)的|是(?!(?:~色|银|金)$)n|有n|离 很?(?:远|近)|给 我(?:茶|咖啡|水|牛奶)|是s(?:买|做|写|洗|画|送|拍|选|打扫)的|怎么(?:写|读|说|走|做|用|去)|谢谢s?|等s一下|睡不着|只有n|喜欢(?!颜色)~色 的)$`,
);
/** 她 跳舞 跳 得 很 好, 说 汉语 说 得 很 好. */
const HOW_WELL = /^(?:(\S)\S\/v \1|(\S)\/v \S+\/n \2)\/v 得\/E 很\/g \S+\/a $/;
/** 天气 好 吗 needs no 很. */
const ASKED_HOW = wordPattern("^a$");
/** 我 想 买 and 我 不 认识, but nobody says 我 想 扮演 without what. */
function isEnough(core: string) {
  const [, verb = ""] = /^(?!给)(\S+)\/v $/.exec(core) ?? [];
  return verb.length === 1 || isWordThat(verb, "whole", "mutual", "state", "weather");
}
const GIVE_ME = wordPattern("^给 我n$");
/** Done by people only. */
const DEEDS = wordPattern(
  `^(?:${ALONE}|去(?:${ERRANDS}|(?!去|有|要|不要|喜欢|坐)(?:${EVERYDAY_DEEDS}))?|来|${EVERYDAY_DEEDS}|要|想|很?喜欢|对n(?:很 感兴趣|一无所知)|住在${PLACE}|(?:看见|找到|丢)[sn]|听见n|向s道歉|给s打电话|忘 了(?:${EVERYDAY_DEEDS}))$`,
);
const [NEWLY, HAPPENED] = [
  wordPattern("^a$"),
  wordPattern("^(?:丢|输|赢|坏|肿|醒|结束|看见|听见|收到|找到)$"),
];
const ALL_COMPARED = "大|小|好|忙|累|快|慢|漂亮|干净|安静|热闹|聪明|重要";
/** 他 比 我 高, 今天 比 昨天 冷, 山 里 比 城 里 凉快: each with its like. */
const COMPARED = {
  who: wordPattern(`^比(?:s的)?s(?:${ALL_COMPARED}|高|矮|胖|瘦|年轻|努力|认真|高兴|着急)$`),
  times: wordPattern(`^比tT*(?:冷|热|凉快|暖和|好|忙|累)$`),
  what: wordPattern(
    `^比(?:(?:[Djs]*n)+l*|tT*)(?:${ALL_COMPARED}|冷|热|凉快|暖和|贵|便宜|远|近|高|长|短|新|旧|难|容易|好吃|好喝|好看)$`,
  ),
} as const;
const isCompared = ({ core, who, what, times }: Said) =>
  core.search(who ? COMPARED.who : what ? COMPARED.what : COMPARED.times) >= 0 && who + what + times !== "";

/** 茶 很 好喝, but no 茶杯. */
function isTasty({ core, thing }: Said) {
  const [, how] = /(?<!\S)好([吃喝])\/a $/.exec(core) ?? [];
  return !how || thing === "" || `${how}/v ${thing}`.search(IN_MOUTHS) >= 0;
}

/** So short and simple that it is right, whatever it is about: 天气 很 好, 我 不 想 去, 他 在 看 电视. */
export function isPlain(clause: readonly Word[], kindOf: KindOf) {
  // 很 学生: whatever follows 很 looks like a quality.
  const isMisread = ({ text, part }: Word) =>
    part === "a"
      ? !/^(?:adj|idiom)$/.test(kindOf(text)) && !isWordThat(text, "personal", "impersonal")
      : part === "n" && /^(?:verb|adv)$/.test(kindOf(text));
  if (clause.some(isMisread) || TWO_THINGS.test(taggedText(clause))) return false;
  const own = said(clause, new Map());
  const { core, now, what, thing } = own;
  if (isUnfinished(own) || !isTasty(own)) return false;
  // 老师 打电话 的 时候 begins a sentence.
  if (core === "")
    return (
      own.isBare && own.denied + now === "" && /(?:时候|以前|以后)$/.test(own.times) && TIMES.test(own.times)
    );
  const isDeed = core.search(DEEDS) >= 0 && (what === "" || BEING.test(thing) || WEATHER.test(core));
  const isPlainly =
    isDeed ||
    core.search(PLAIN) >= 0 ||
    core.search(HAPPENED) >= 0 ||
    (HOW_WELL.test(core) && (what === "" || BEING.test(thing))) ||
    (own.many !== "" && what === "" && core.search(GIVE_ME) >= 0) ||
    (own.end === "吗" && now === "" && core.search(ASKED_HOW) >= 0) ||
    isCompared(own) ||
    ((own.wish + own.goes !== "" || (own.denied !== "" && (what === "" || BEING.test(thing)))) &&
      isEnough(core)) ||
    (own.long !== "" && own.lasts && /^(?!给)\S+\/v $/.test(core));
  const isNewly =
    now !== "" &&
    core.search(NEWLY) >= 0 &&
    /^(?:已经|都|也)?$/.test(own.adverb) &&
    own.wish + own.going + own.together + own.where === "" &&
    !own.isAhead &&
    !own.isOften;
  return (isNewly && (what !== "" || !/^[多少]/.test(core))) || (isPlainly && isFitting(own));
}
