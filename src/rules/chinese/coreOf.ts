/**
 * Tells whether a clause is right because a known one is: it has the same core, and all that stands around it goes
 * together. So 我 妹妹 每天 早上 都 喝 咖啡 is as right as 我 喝 咖啡. Whatever no row knows isn't praised.
 */
import type { Word } from "./clauses.ts";
import { frameOf } from "./frameOf.ts";
import type { KindOf } from "./partsOfSentence.ts";
import { told, untold, wordPattern } from "./wordPatterns.ts";

const words = (list: string): ReadonlySet<string> => new Set(list.split(" "));
/** One can be in the middle of them, and do them somewhere or together. */
const LASTING = words(
  "睡觉 工作 学习 吃 喝 看 听 读 写 说 画 唱 学 做 打 踢 等 找 买 洗 打扫 上课 开会 下雨 下雪 聊天儿 唱歌 跳舞 游泳 跑步 散步 做饭 吃饭 运动 锻炼 " +
    "打电话 照顾 休息 玩儿 比赛",
);
const ACTIONS = words(
  "去 来 坐 走路 用 穿 带 发 寄 送 借 给 拿 走 起床 下班 上班 下课 出发 请客 参加 付 换 开门 回家 回去 告诉 帮 教 搬 总结 申请 表演 争论 沟通 谈论 出去",
);
/** They happen to people: nobody wants them or is in the middle of them. */
const EVENTS = words("看见 听见 收到 找到 听到 感冒 发烧 迟到 停电 到达 生病 忘 堵车 增加 提高");
const STATES = words("喜欢 知道 认识 觉得 怕 支持 需要 赞同 讨厌 住 想 在 有 是 熟悉 感兴趣");

/** The longer time comes first. Words that say all by themselves stand alone. */
const TIMES =
  /^(?:(?:(?:[昨今明后前每]天|天天|(?:[这每下上]个)?(?:周末|星期[一二三四五六天日]))?(?:早上|上午|中午|下午|晚上)?(?:[一二两三四五六七八九十几\d]+点(?:半|[一二三四五十]+分)?)?)|现在|以前|以后|最近|平时|刚才|[去今明]年)$/;

/** What a clause says, for the rows below. */
function said(clause: readonly Word[], counted: ReadonlyMap<string, string>) {
  const frame = frameOf(clause, counted);
  const { core, timeFirst, timeNext, timeLast, who, what, beside } = frame;
  const isQuality = core.endsWith("/a ");
  const verb = isQuality ? "" : untold((core.match(IS) ?? core.match(VERB))?.[0] ?? "");
  const times = untold(timeFirst + timeNext + timeLast);
  const [adverb, denied, wish, end] = [frame.adverb, frame.denied, frame.wish, frame.end].map(untold) as [
    string,
    string,
    string,
    string,
  ];
  return {
    ...frame,
    times,
    adverb,
    denied,
    wish,
    end,
    lasts: LASTING.has(verb),
    isDone: LASTING.has(verb) || ACTIONS.has(verb),
    happens: EVENTS.has(verb),
    isState: STATES.has(verb),
    isThere: /^[在有]$/.test(verb),
    isQuality,
    isPast: /^(?:昨|前天|去年|刚才)/.test(times),
    isAhead: /^(?:明|后天|以后)/.test(times),
    isOften: /^(?:每|天天|平时)/.test(times) || /^(?:经?常|常常|总是)$/.test(adverb),
    /** It is over, or newly so. */
    isOver: frame.done + frame.now !== "",
    isUndone: /^没有?$/.test(denied),
    isRefused: denied === "不",
    isCounted: /(?<!\S)(?![这那哪每])\S+\/q /.test(frame.many + core),
    isAsked: /\/[wyX] |[几谁]|多少/.test(who + core + times) || frame.why !== "",
    isSeveral: /[们俩]|大家|爸妈|父母|全家|\/h |和|跟/.test(who + what),
    isTogether: /[们俩]|大家|\/h |和|跟/.test(who + beside),
  };
}
type Said = ReturnType<typeof said>;
const [VERB, IS] = [wordPattern("v|b"), wordPattern("B")];
/** Before anything else, such as 终于 or 比赛 的 规则, only the known sentence tells what may stand. */
const BEGINS = /^(?:\S+\/[vbBap] |开始\/o |很\/g \S+\/a )(?!的)/;

/** What doesn't go together, or not always. */
const ODD: readonly ((clause: Said) => unknown)[] = [
  (one) =>
    !BEGINS.test(one.core) &&
    (one.times +
      one.also +
      one.all +
      one.adverb +
      one.denied +
      one.wish +
      one.going +
      one.together +
      one.where ||
      one.isOver),

  // When: 我 八 点 喜欢 茶, 昨天 下雪, 明天 下雪 了. But 昨天 在 家 工作 needs no 了.
  ({ times }) => !TIMES.test(times),
  ({ times, isDone, happens }) => /点/.test(times) && !isDone && !happens,
  ({ times, isDone, happens, isQuality, isThere }) =>
    !(isDone || happens || isQuality || isThere) && !/^(?:以前|现在|今天)?$/.test(times),
  ({ isPast, isOver, isUndone, isQuality, isThere, where }) =>
    isPast && !(isOver || isUndone || isQuality || isThere || where),
  ({ isPast, isRefused, isThere, wish, adverb }) =>
    isPast && ((isRefused && !isThere) || wish || adverb === "一定"),
  ({ isAhead, isOver, isUndone, isQuality, going, happens, wish, isRefused }) =>
    isAhead && (isOver || isUndone || isQuality || going || (happens && !wish && !isRefused)),
  ({ isOften, isOver, isUndone, going, wish, isDone }) =>
    isOften && (isOver || isUndone || going || !isDone || /^[会能]$/.test(wish)),

  // 了 and 过: 我 没 去 了, 我 喜欢 了 茶, 在 家 工作 了. But 我 不 想 去 了 is "not any more".
  ({ isOver, denied, isRefused, isState, isThere, wish, done }) =>
    isOver && (denied || wish) && !((isRefused || isThere) && !done && (isState || wish)),
  ({ isOver, isDone, happens, denied }) => isOver && !isDone && !happens && !denied,
  ({ long, lasts, core }) => long && !lasts && !/^(?:增加|提高)/.test(core),
  ({ isOver, core }) => isOver && /\/[oy] /.test(core),
  ({ now, done, isPast, where, isCounted }) => now && (done ? !isCounted : where && !isPast),
  ({ isOver, wish, core }) => !isOver && !wish && /年|天\/m|小时|分钟/.test(core),
  ({ happens, isOver, isUndone, wish, isOften }) => happens && !(isOver || isUndone || wish || isOften),

  // 想 and 不: 我 想 感冒, 我 没 喜欢, 我 不 写 三 个 汉字.
  ({ wish, isDone, happens }) => wish && !isDone && !(happens && /^[会能]$/.test(wish)),
  ({ wish, times }) => /^(?:喜欢|爱)$/.test(wish) && !/^(?:以前|现在)?$/.test(times),
  ({ wish, who, what }) => what && !who && /^(?:想|愿意|打算|准备|喜欢|爱)$/.test(wish),
  ({ isUndone, isDone, happens, core, isCounted, wish }) =>
    isUndone && (!(isDone || happens || core.startsWith("有/")) || isCounted || wish),
  ({ isRefused, isDone, isState, wish, isCounted }) =>
    isRefused && (!(isDone || isState) || (isCounted && !wish)),
  ({ denied, isRefused, isUndone }) => denied && !isRefused && !isUndone,

  // Who is in the middle of it, with whom and where: 我 在 下班, 我 一起 去, 在 公司 下班.
  ({ going, lasts, isOver, where, wish, isRefused, isCounted }) =>
    going && (!lasts || isOver || where || wish || isRefused || isCounted),
  ({ going, times, adverb }) => going && (!/^(?:现在)?$/.test(times) || !/^还?$/.test(adverb)),
  ({ all, core, isSeveral, times }) => /都/.test(all + core) && !isSeveral && !times.startsWith("每"),
  ({ together, isTogether, isDone }) => together && !(isTogether && isDone),
  ({ beside, who, isDone }) => beside && !(who && isDone),
  ({ where, lasts }) => where && !lasts,
  ({ goes, where, going, lasts }) => goes && (where || going || !lasts),

  // Adverbs: 我 已经 去, 我 又 去, 我 经常 不 去.
  ({ adverb, isOver }) => adverb === "已经" && !isOver,
  ({ adverb, isOver, isUndone }) => adverb === "又" && !isOver && !isUndone,
  ({ adverb, timeNext, timeLast, times, isDone }) =>
    adverb === "就" && !(timeNext + timeLast && isDone && /点|^[今明昨]/.test(times)),
  ({ adverb, times, isOver }) => adverb === "才" && (isOver || !/点/.test(times)),
  ({ adverb, going, isUndone, wish }) => adverb === "还" && !(going || isUndone || wish === "想"),
  ({ adverb, wish, isOver }) => adverb === "一定" && (isOver || !/^(?:会|要|能|得)$/.test(wish)),
  ({ adverb, isQuality, isState }) => adverb === "真的" && !isQuality && !isState,
  ({ adverb, denied, wish }) => /^(?:经?常|常常|总是|就)$/.test(adverb) && (denied || wish),
];

/** At the end: 谁 去 吗, 我 去 了 吧, 你 去 呢. */
const ODD_ENDS: readonly ((clause: Said) => unknown)[] = [
  ({ end, isAsked }) => /^[吗吧]$/.test(end) && isAsked,
  ({ end, who, isDone, isOver }) => end === "吧" && who.startsWith("我/") && !(isDone && !isOver),
  ({ end, going }) => end && !/^[吗吧]$/.test(end) && !(end === "呢" && going),
];

const isFitting = (clause: Said) => ![...ODD, ...ODD_ENDS].some((isOdd) => isOdd(clause));
/** All that the rows look at is as the lesson has it. */
const isSaidAlike = (own: Said, known: Said) =>
  (
    "times all adverb denied wish going beside together where goes long done now".split(" ") as (keyof Said)[]
  ).every((part) => own[part] === known[part]) &&
  (own.isTogether || !known.isTogether || own.all + own.together === "") &&
  (own.also === known.also || own.who + own.what !== "") &&
  (own.end === known.end || !ODD_ENDS.some((isOdd) => isOdd(own)));

/** Somebody stands for everybody, a thing only for itself. Who does it may be left out. */
const isAboutTheSame = (own: Said, known: Said) =>
  own.about === known.about && (own.about !== "" || own.who === "" || known.who !== "");

/** Never right, whatever is known: 早上 早上, 两 一 碗, 不 有名, 在 过 大学. */
const NEVER =
  /(?<!\S)(?:(?!两三|三四|三五|四五|五六|六七|七八|八九)[一二两三四五六七八九]{2}|(\S+)\/\S \1|[一二两三四五六七八九十几]\/\S [一二两三四五六七八九十几]|不\/x (?:有(?!趣)|没)\S*|过\/n (?!马路|年|生日|节)\S+)\//;
export const isNeverSaid = (clause: readonly Word[]) => NEVER.test(told(clause));

/** 面包 和 牛奶: either may be the one that is known. */
const AND_MORE = [wordPattern("(?<=n)(?:和|跟)(?:qm)?n$"), wordPattern("n(?:和|跟)(?=(?:qm)?n$)")];

/** 一 位 老师 and 的 电 便宜 are no whole clauses. */
const SAYS = /^(?!的\/|(?:我\/s )?$)/;
/** `counted`: the things that the lesson counts, with their measure words. */
export function hasCoreOf(
  model: readonly Word[],
  answer: readonly Word[],
  counted: ReadonlyMap<string, string>,
) {
  const [known, own] = [said(model, counted), said(answer, counted)];
  const cores = [own.core, ...AND_MORE.map((more) => own.core.replace(more, ""))];
  // 我 饱 了, but not 我 饱.
  const isComplete =
    own.isOver || !known.isOver || (own.isDone && !own.isCounted) || own.denied !== "" || own.wish !== "";
  return (
    SAYS.test(known.core) &&
    cores.some((core) => untold(core) === untold(known.core)) &&
    isAboutTheSame(own, known) &&
    isComplete &&
    (isSaidAlike(own, known) || isFitting(own))
  );
}

const ALONE =
  "上班|下班|上课|下课|睡觉|起床|回家|吃饭|工作|学习|休息|出发|游泳|跑步|停电|下雨|生病|出去|感冒|发烧|唱歌|跳舞|做饭|运动|锻炼|走";
const PLAIN = wordPattern(`^(?:(?:v得)?很a|在 这儿|v不r|是[ns]的?|有n|${ALONE}|去|来)$`);
const NEWLY = wordPattern("^a$");
/** So short and simple that it is right, whatever it is about: 天气 很 好, 我 不 想 去. */
export function isPlain(clause: readonly Word[], kindOf: KindOf) {
  // 很 学生: whatever follows 很 looks like a quality.
  if (clause.some(({ text, part }) => part === "a" && !/^(?:adj|idiom)$/.test(kindOf(text)))) return false;
  const own = said(clause, new Map());
  const { core, now } = own;
  const isPlainly = core.search(PLAIN) >= 0 || (own.wish !== "" && /^\S+\/v $/.test(core));
  return (isPlainly && isFitting(own)) || (now !== "" && core.search(NEWLY) >= 0);
}
