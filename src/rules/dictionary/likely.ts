/**
 * What small words mostly mean in such company: 快 is "soon" in 快 到 家 了. Good enough where nobody has translated the
 * line; a translation may know better. Where only a thing nearby tells, a row in besideThings.ts is enough.
 */

import { lookUpIn } from "../lists.ts";
import { BESIDE_THINGS } from "./besideThings.ts";
import { IN_NOTICES } from "./inNotices.ts";
import { isSurname } from "./names.ts";
import {
  among,
  counts,
  isBehindVerb,
  isDirection,
  isDoneHere,
  isEdge,
  isMoved,
  type Likely,
  type Near,
  nearIn,
  NO_WAY,
  PEOPLE,
} from "./near.ts";
import { splitMeaning } from "./splitVerbs.ts";
import type { KnownWord, WordBook } from "./wordBook.ts";

const NUMBER = "(?:[一两二三四五六七八九十百千万几半每]+|\\d+)";
const MEASURED = new RegExp(`(?:^| )${NUMBER} _ \\S`);
const MEASURED_BEHIND = new RegExp(`_ ${NUMBER} \\S`);
const isBeforeVerb = ({ after, kindOf }: Pick<Near, "after" | "kindOf">) =>
  kindOf(after) === "verb" || /^(?:工作|考试|运动|学习|休息)$/.test(after);
const isBeforeAdjective = ({ after, kindOf }: Near) => kindOf(after) === "adj";
/** 快 八点 了, 要 下雨 了. */
const IS_NEW = "\\S+ (?:了|啦) (?:[吗吧呢啊呀] )?$";
const DEGREE = "(?:很|太|真|更|最|得|这么|那么|非常|特别|比较|越|够|挺|有点儿?|不|又)";
const RESULT = "(?:[到见完了着动开起下上出好懂清住掉成会够进]|[下上出进回过起][来去]|明白|清楚)";
const RESULTS = new RegExp(`_ ${RESULT} `);
const BEHIND_DEGREE = new RegExp(`${DEGREE} _`);
const ENDS_NEW = new RegExp(IS_NEW);
const VEHICLE = "(?:\\S*车|电梯|飞机|地铁|船|高铁|公交|大巴)";
/** 认识 不 到 半 年 is less than half a year. */
const REACHED = new RegExp(`到 ${NUMBER} (?:个 )?(?:[年月天周岁块元米]|星期|小时|分钟|公[里斤]) `);
/** 追 不 上: with "cannot" all is said. */
const isResult = ({ before, earlier, kindOf }: Near) => /^[不得]$/.test(before) && kindOf(earlier) === "verb";
const SWITCHED = /(?:\S*灯|空调|电视机?|电脑|手机|煤气|暖气|音乐|收音机|机器|电源|火|风扇|声音) /;
/** 饿 坏 了, 笑 死 了. */
const isExtreme = ({ before, kindOf }: Near) =>
  kindOf(before) === "adj" || /^[气笑吓困吵乐急憋]$/.test(before);
const INSTALLED = "(?:空调|软件|系统|电脑|灯|门|窗|电话)";
const STUDIED_AT = /_ (?:[了过] )?(?:\S+ )?(?:大学|小学|中学|高中|初中) /;
const CAN_DO =
  "(?:念 (?![我你他她] )|[说写读做用画讲打弹骑踢唱修煮炒]|走路 了|喝酒|抽烟|做饭|开车|游泳|唱歌|跳舞|滑冰|滑雪|下棋|说话|画画|骑马|骑车|打鼓|弹琴|打字|修车|\\S+[语文])";

/** Nobody says them in English: 两 笔 钱 is two sums of money, and 一 部 剧 one series. */
const MEASURES = among(
  "部 笔 门 根 顶 幅 场 道 台 座 名 朵 颗 粒 棵 匹 把 支 枝 首 届 间 顿 盏 阵 架 艘 栋 幢 件 只 条 张 位 辆 本 封 项 所 扇",
);
/** 我 好 想 你, but 给 我， 我 好 交上去. */
const MINDS = /^(?:想|喜欢|爱|怕|羡慕|担心|讨厌|后悔|感动|希望|难过|生气|想念|害怕|期待|佩服|心疼)$/;
/** 看 了 场 电影, 送 根 葱. */
const WITHOUT_NUMBER = among(
  "支 座 棵 朵 台 匹 场 道 根 件 封 首 顿 部 幅 只 条 间 双 台 辆 把 瓶 位 家 份 篇 束 套 碗 杯",
);
const SUM = `_ (?:了 )?${NUMBER} `;

const IN_A_WHILE = new RegExp(`_ (?:一会儿|${NUMBER} (?:个 )?(?:[天年周]|月|小时|分钟|星期)) \\S`);
/** 安静 下来, 醒 过来, 留 下来. */
const isBecome = ({ before, earlier, kindOf }: Near) => {
  // 静 了 下来.
  const done = before === "了" ? earlier : before;
  return (kindOf(done) === "adj" && !NO_WAY.has(done)) || /^[醒活留停剩闲背]$/.test(done);
};
/** Behind another verb only the way is left of "to come in". */
const onTheWay = (way: string): readonly Likely[] => [
  ["", isBecome],
  ["through", /穿 _/],
  [way, isMoved],
];
const PREPARED = /^(?:准备|整理|收拾|安排|打扫|布置|商量|计划|检查|修理)$/;
const FASTENED = /[系戴锁关收放抓扶拿排带穿] _/;
/** 还 热 着 呢. */
const STILL = /_ .*(?:[着呢]|一样) $/;
const FAMILY =
  "(?:\\S*[爸妈哥姐弟妹友]|爷爷|奶奶|孩子|儿子|女儿|老[公婆师]|先生|太太|师傅|同学|学生|司机|大家|[我你他她]们?)";
/** 送 到 门口, but 买 到 票. */
const MOVES =
  /^[长涨送寄走搬跑带放写飞开坐骑爬游传推拉转调改换挂贴移赶追跟逃躲掉落滚扔丢派升降涨分排冲倒装塞伸退陪接运发拿]$/;
const HAPPENS =
  "(?:[涨降变停]|开始|结束|举行|关门|放假|开学|毕业|迟到|过期|到期|晚点|涨价|降价|降温|结婚|出发|起飞|开车)";
const REACHES = new RegExp(SUM);

/** 跟 我 妈 作对, 在 家, 把 门 关上: with them begins what is done. */
const BEFORE_VERB = /^(?:[跟和把被在给对往向朝拿用为替帮让不没]|这么|那么)$/;
const isBeforeDoing = (near: Near) => isBeforeVerb(near) || BEFORE_VERB.test(near.after);
/** Nothing is cut or poured before them: 倒 睡 得 香, but 倒 出来. */
const RESULT_ONLY = new RegExp(`^(?:${RESULT}|[在给好来去过着了光满入完不得]|掉)$`);

const MADE =
  /_ (?:[了过的好点] |一 \S+ )*(?:\S+ ){0,2}?(?:早饭|午饭|晚饭|早餐|晚餐|饭|\S*菜|蛋糕|饺子|包子|面条?|\S+[利炒拉]面|汤|饼干|点心|咖啡|软件|视频|玩具) /;

const LIKELY: Readonly<Record<string, readonly Likely[]>> = lookUpIn({
  上来: onTheWay("up"),
  上去: onTheWay("up"),
  下来: [
    ["to come out", /(?:名单|结果|通知|批文|工资|成绩|签证|文件) (?:\S+ )?_ /],
    // 半年 下来, 一 个 学期 下来.
    ["after", new RegExp(`^${NUMBER} (?:个 )?(?:多 )?(?:年|天|月|周|星期|学期|圈|顿|趟|堂课|节课) _ `)],
    ...onTheWay("down"),
  ],
  进来: onTheWay("in"),
  进去: onTheWay("in"),
  出来: [["", /[认看听尝闻想猜分记] [不得] _/], ["out", /(?:说|收拾|腾|打扫) (?:了 )?_/], ...onTheWay("out")],
  出去: [["out", /说 (?:了 )?_/], ...onTheWay("out")],
  回来: onTheWay("back"),
  回去: onTheWay("back"),
  // 活 太 多， 忙 不 过来.
  过来: [["", /[不得] _ /], ...onTheWay("over")],
  冲: [
    ["blunt", /(?:讲话|说话|语气|口气|脾气) (?:\S+ )?_ $/],
    ["at", /_ (?:着 )?[我你他她]们? (?!来|去)\S/],
    ["because of", /就 _ [这那着]/],
    ["at", /_ [我你他她] (?:\S+ )?(?:笑|喊|叫|挥手|点头|发火|吼|招手)/],
    ["at", /_ 着 /],
    ["to rinse", /水 _|_ .*(?:碗|手|干净|马桶)/],
  ],
  再说: [["and then see", ({ before, after }) => !isEdge(before) && (isEdge(after) || after === "吧")]],
  觉: [["", /睡 .*_/]],
  表: [
    ["to express", /_ (?:歉意|谢意|感谢|遗憾|同情|欢迎|支持) /],
    ["form", /[张份] _|填|写 在 _/],
    ["list", /(?:生词|单词|名字|时间|课程|成绩|价格|价目) _/],
  ],
  习惯: [["to be used to", /_ 了|_ .*了 $|(?:[都不很]|已经|还) (?:\S+ )?_/]],
  说: [
    ["to scold", /^我 _ 他 他 就|_ [我你他她]们? 两 句 /],
    ["to persuade", /把 \S+ _ 动 /],
    ["to scold", /(?:老师|妈妈?|爸爸?|老板|经理) (?:又 )?_ [我你他她]们? 了 $/],
    ["to scold", /被 \S+ _ (?:了 )?$|_ 了 (?:[我你他她] )?一 顿/],
    ["", /对 .*来 _/],
  ],
  气: [
    ["anger", /什么 _ [都也] /],
    ["angry", /^_ 什么 /],
    ["angry", /越 _ /],
    ["to annoy", /_ 不 气 人|不 _ 人/],
    ["anger", /的 _ (?:\S+ )*消|消 (?:了 )?_|[出撒] (?:\S+ )?_ $/],
    ["angry", /_ 到 /],
    ["angry", /(?:很|真|特别|太|好|正) _ (?:了 )?$/],
    ["angry", /_ [得死坏]/],
  ],
  掉: [
    ["off", /[洗擦刷撕甩脱] [不得] _/],
    ["", ({ before, kindOf }) => kindOf(before) === "adj" || /^[糊化断碎死]$/.test(before)],
    ["off", (near) => isBehindVerb(near) && near.before.length === 1],
  ],
  楼: [["floor", new RegExp(`${NUMBER} _`)]],
  管: [["to mind", /(?:[别不]|不用) _/]],
  看: [
    ["to read", /_ (?:[完了过到] )*(?:[这那第一两三几] )+[本篇章页] /],
    ["to think", /怎么 _ (?:的 |呢 )?$/],
    [
      "to think",
      /^我 _ (?:[他她它你]们?|这|这个|那个|还是|[今明]天) .*(?:会|是|像|应该|可能|不 行|得|该|要) /,
    ],
    ["to look at", /_ (?:人家|大家|别人) /],
    [
      "to watch",
      ({ after, follows }) =>
        /^[了到]$/.test(after) && ["比赛", "电影", "电视剧", "剧", "节目", "球赛", "直播"].some(follows),
    ],
    // 看 一下 店 几 点 关门.
    ["to check", /_ 一下 (?:\S+ )+?(?:几|多少|什么|怎么|哪儿|哪里|谁|有 没有|(\S+) (?:不|没) \1) /],
    ["to take a fancy", /_ 对 (?:了 )?眼/],
    ["to watch", /_ (?:\S+ ){0,2}(?:卡通|动画|直播|影集|电影|球|表演) /],
    ["to depend on", /^(?:就 |全 |都 )?_ [你我他她]们? [了的] $/],
    ["to watch", /_ \S+ (?:们 )?(?:跳舞|唱歌|表演|打球|玩|比赛) /],
    ["to think", /^[你您我] _ (?:呢|行|可以|不行|没 问题|还是|怎么办|算了|就|得|该|应该) /],
    // 您 看 行 不 行？
    ["to think", /(?:^|[你您] )_ .*(?:(\S+) 不 \1|行 吗|怎么样|如何|好不好|可以 吗|合适 吗) $/],
    [
      "to visit",
      /(?<!(?:不|没) )_ (?:[了过] )?(?:[我你他她] )?(?:爷爷|奶奶|外公|外婆|姥姥|姥爷|爸妈|父母|老人|亲戚|朋友) (?:[去了吧] )?$/,
    ],
    ["to visit", /(?:^| )[来去] _ (?:[我你他她您]|\S*[爷奶爸妈]) (?!的)/],
  ],
  补: [
    ["to make up for", /_ 一 个 /],
    ["to fill", /牙 .*_/],
    ["to make up for", /_ 上 /],
    ["to make up for", /(?:作业|课|考试) .*_|_ .*(?:作业|课) /],
    ["to make up for", ({ after }) => isEdge(after)],
  ],
  信: [
    ["to believe", /^谁 _ /],
    ["to believe", /^(?:[我你他她]们? |谁 )(?:[不都也就才] )?_ (?:[吗不了吧] )?$/],
    ["to believe", /[不别才] _|_ 不 信|^我 _ |_ [我你他她]/],
  ],
  亲: [
    ["to kiss", /_ 一 个 /],
    ["to kiss", /_ (?:了 )?(?:[我你他她]|一下|脸)/],
  ],
  眼: [
    ["glance", /一 _ 就/],
    ["glance", /[看瞪望瞄] .*一 _/],
  ],
  齐: [["all there", /[到来带交] _/]],
  节: [["", /[上下] _ 课/]],
  滑: [
    ["slippery", /_ 得 (?!很 快)/],
    ["to scroll", /_ (?:着 |了 )?手机/],
    ["slippery", new RegExp(`${DEGREE} _`)],
    ["slippery", /(?:^| )[路地] _/],
  ],
  现: [["on the spot", /_ (\S+) 现|现 \S+ _/]],
  垫: [
    ["to have a bite", /_ (?:一下 )?肚子/],
    ["to pay for now", /先 _|_ .*钱/],
  ],
  乱: [["at random", isBeforeVerb]],
  画: [["picture", /(?:[像幅张这那]|[你我他她]的|的) _ (?!的)/]],
  全: [
    ["all", /_ 被 /],
    ["all", /_ [是都对错满湿黑]/],
    ["completely", ({ before, after, kindOf }) => !isEdge(before) && /^(?:verb|adj)$/.test(kindOf(after))],
  ],
  该: [
    ["could", /^_ 不 会 /],
    ["to be the turn of", /_ (?:[我你他她]们?|谁) 了 /],
    ["this", ({ before, after, kindOf }) => isEdge(before) && kindOf(after) === "noun"],
    ["this", ({ before, after, kindOf }) => /^[请对由向在于]$/.test(before) && kindOf(after) === "noun"],
  ],
  准: [
    ["surely", /_ (?:能|会|挨骂|挨|没|是|行)/],
    ["surely", /_ (?:得|会|能|是|没|行) /],
    ["to be allowed", /不 _ \S/],
  ],
  分: [
    ["point", /[高低多少] 了 \S+ _ |查 的 _ $/],
    // 考 了 四十二 分, but 八 点 四十二 分.
    [
      "point",
      ({ before, earlier, after }) =>
        /^(?:\S*[十百]\S*|\d\d+)$/.test(before) && !/^[点时差过钟]$/.test(earlier) && isEdge(after),
    ],
    ["to share", new RegExp(`_ [我你他她]们? (?:一半|一点儿?|点儿?|${NUMBER}) `)],
    ["to share", /_ (?:着|一半)/],
    ["point", /(?:打|得|扣) \S+ _/],
    ["point", /(?:[六七八九]十\S*|一百) _ /],
    ["minute", /差 \S+ _ \S+ 点 /],
    ["to share", /把 (?:\S+ )+_ (?:了|给|成|一下) /],
    ["cent", /_ 钱 /],
    ["to split up", new RegExp(`_ (?:成 )?${NUMBER} (?:[次组批步]|部分) `)],
    ["tenth", /_ 糖 /],
    ["point", /(?:[差得考扣加赢输满]|成绩|比赛|平均) .*_/],
  ],
  留: [
    ["to leave", /名字 [都也] 没 _/],
    [
      "to keep",
      /_ (?:了 )?(?:[个一两几] )?(?:\S )?(?:位子?|座位?|一半|饭|菜|票|房间?|着 (?!.*(?:胡|头发|辫)))|_ 到 /,
    ],
    ["to keep", /不 _ $/],
    ["to leave", /给 .*_|_ (?:了 (?!下来)|[个一] |言|话|电话)/],
  ],
  出: [
    ["to pay", new RegExp(`_ (?:一半|${NUMBER} (?:多 )?[块元]) `)],
    ["to come out", /(?:结果|成绩|名单|新款|通知|报告|新歌|新片|新书) (?:\S+ )*_ (?:[了吗没的] )*$/],
    ["", /_ (?:了 )?名/],
    ["to pay", /(?:肯|愿意|谁|全部?|都) _ (?:[吗呢吧] )?$/],
    ["to pay", /(?:钱|费|饭|票) (?:\S+ ){0,2}_ $/],
    [
      "out",
      ({ before, after, kindOf }) =>
        before.length === 1 &&
        (kindOf(before) === "verb" || before === "售") &&
        !/^(?:门|国|差|院|发|锅|事|汗|血|问题)$/.test(after) &&
        !/^[能会要来去]$/.test(before),
    ],
    ["to happen", /_ (?:[了过] )?(?:点 |个 )?(?:[小大] )?(?:什么 )?(?:车祸|事故|问题|事儿?|毛病) /],
  ],
  灰: [["dust", /_ 太|(?:(?:^| )[是有层满落擦]|很多) (?:了 )?_/]],
  省: [
    ["to save", /别 _ |_ (?:\S+ )?(?:费|钱|电|水|时间) /],
    ["to save", /能 _ |_ 了 /],
    ["to save", /_ (?:[着下了]|一?点儿?|一些) /],
    ["thrifty", /(?:太|很|别|真|最|这么|那么) _ $/],
  ],
  班: [
    ["", /(?:坐|等|赶|搭) (?:\S+ )*[这那] _/],
    ["", /_ (?:\S*车|飞机|船|地铁)|(?:车|船|飞机|地铁|分钟|小时|首|末|开) (?:\S+ )*_/],
  ],
  末: [
    ["last", /_ [一两二三四五] [码位] /],
    ["last", /_ 班/],
  ],
  轻: [["quiet", /(?:^|[请再说]|说话|声音) ?_ (?:一?点儿?|一些) $/]],
  要不: [["how about", ({ before }) => isEdge(before)]],
  次: [["", /_ (?:列车|航班)/]],
  整: [["exactly", /[点分元块岁] _/]],
  停: [
    ["to park", /_ (?:得 )?(?:[远近]|那么 远|里面|外面|前面|后面) /],
    ["to park", /_ (?:在 )?(?:路边|门口|楼下|车库) /],
    ["to park", /没 地方 _/],
    ["to park", /车 (?:请 |别 |不要 |不能 )?_ (?:在|到|好|哪儿)|_ (?:好 |个 )?车 /],
  ],
  精神: [
    ["lively", /[还很真更多都] _ (?:[了啊] )?$/],
    ["energy", /(?:没|没有|有|一点儿?) _|_ (?:都|不好|不太好)/],
  ],
  满: [
    [
      "quite",
      ({ before, after, kindOf }) => (isEdge(before) || /^[还也]$/.test(before)) && kindOf(after) === "adj",
    ],
    ["to reach", new RegExp(`_ (?:了 )?${NUMBER} `)],
  ],
  均: [["all", /_ [可为不已需有]/]],
  饭: [
    ["cooked rice", /_ (?:\S+ )?[硬软糊] /],
    ["cooked rice", /(?:[碗加盛添]) (?:了 )?_/],
  ],
  特: [["very", isBeforeAdjective]],
  尾: [["the end", /从头 .*_/]],
  座: [["", /有 _ \S/]],
  化: [["to melt", /_ [了掉]/]],
  提: [
    [
      "to mention",
      /(?:都 没|别|不要|^一|\S 一|总|老) _ (?!(?:着|动|水|东西|包|箱子|行李) )|_ (?:以前|[这那][个件]?|\S*事) /,
    ],
    ["to rise", /(?:速度|成绩|效率) (?:\S+ )?_ /],
    ["to mention", /_ 过 [我你他她]/],
    ["to mention", /[别不] _|_ (?:起|到)/],
  ],
  不见: [["not to see", /久 _|_ [^了 ]/]],
  收: [
    ["to charge", new RegExp(`_ (?:了 )?[我你他她]们? ${NUMBER} $`)],
    ["to charge", /_ (?:了 )?[我你他她]们? (?:\S*[十百千万]|\d+) (?:多 )?[块元]/],
    ["to tidy up", /这 就 _ /],
    ["to charge", /_ (?:多少|几) (?:钱|块)|也 _ 钱 /],
    ["to put away", /_ (?:了 )?(?:起|起来|好) /],
    ["to bring", /_ (?:进|回|进来|回来|起来|进去|回去) /],
    ["to tidy up", /再 不 _/],
    ["to take", /[不别能肯敢] _ |_ (?:了 )?(?:[我你他她] (?:的 )?)?(?:钱|现金) /],
    ["to put away", /(?:伞|桌子|玩具|书|东西) _ (?:了|一下|好)/],
  ],
  烧: [
    ["to burn", /_ [坏糊焦着] /],
    ["to have a fever", /(?:^|[我你他她] )还 在 _ $/],
    ["to burn", /(?:房子?|信|纸|森林|树|手|衣服|头发) _ (?:了|掉|起来|着)|把 (?:信|纸|书|衣服) _|别 _/],
    ["to have a fever", /_ 得 (?:很 |太 )?(?:厉害|高|难受)|(?:孩子|宝宝|[我你他她]) (?:还 )?在 _/],
    ["to burn", /火 (?:\S+ )*_|_ (?:[掉毁死]|起来) /],
  ],
  本: [
    ["originally", /(?:^|[我你他她]们? )_ (?:想|打算|来|该|是|以为) /],
    ["capital", /连 _ [都也]|(?:亏|赔|够|回) _/],
    ["", /[借带买看写读送拿找挑选翻] _ \S/],
    ["notebook", /(?:作业|练习|笔记|日记|生词) _/],
  ],
  谁: [["anybody", /_ [也都] /]],
  多少: [
    ["how much", /(?:给|红包 包|工资|薪水) _ /],
    ["much", /(?:没|没有|不 了) (?:\S+ )?_ $/],
    ["how much", /(?:挣|赚|花|付|赔|欠|省|亏|涨) (?:了 )?_ $/],
    ["what", /(?:密码|号码|电话|手机号|微信号) 是 _ /],
    ["how much", /_ 钱/],
  ],
  吵: [
    ["to quarrel", /_ (?:了 )?起来 /],
    ["noisy", /(?:[好太]|外面|楼上|隔壁|里面) _ (?:[啊了喔] )?$/],
    ["to clamour", /_ 着 要/],
    ["to disturb", /_ 到 \S/],
    ["to quarrel", /_ 得 (?:不可开交|很 凶|厉害)/],
    ["to quarrel", /(?:[我你他她]们|两 个 人|俩) (?:又 |总 |老 )?_ /],
    ["noisy", new RegExp(`${DEGREE} _|_ 得 `)],
  ],
  而: [["but", /_ 是 /]],
  可以: [["all right", /还 _ (?:吧 )?$/]],
  集: [["episode", ({ before }) => counts(before)]],
  千万: [["whatever happens", /_ (?:[别要]|不要|不能|记住|记得|小心) /]],
  连: [
    ["to connect", /_ [不得] 上网? |_ (?:一下 |个 |上 )(?:wifi|Wi-?Fi|WIFI|网|蓝牙) /],
    ["long", /_ 假 (?!的 )/],
    ["in a row", new RegExp(`_ \\S ${NUMBER} (?!.*[都也] )`)],
    ["in a row", /_ 着 /],
  ],
  熟: [
    ["ripe", /(?:[瓜果桃梨莓蕉橘枣]|葡萄|番茄|西红柿|柿子) (?:\S+ ){0,3}_ /],
    ["ripe", /[挑选买] (?:\S+ )*_/],
    ["cooked", /(?:就|全|没) _ /],
    ["ripe", /(?:果|桃|瓜|葡萄|西红柿|香蕉|麦子|稻子)\S* (?:\S+ )*_/],
    ["cooked", /(?:[饭菜肉蛋面煮烧烤炒蒸]|饺子) (?:\S+ )*_/],
    ["familiar", /_ (?!的 \S)/],
  ],
  层: [
    ["layer", /(?:里面|外面|最 [上下里外]面?) (?:\S+ )*_/],
    ["shelf", /(?:冰箱|书架|柜子|架子) (?:里 |的 |最 )*(?:第 )?\S+ _/],
    ["layer", /_ .*[冰雪灰土皮纸油霜] /],
  ],
  借: [
    ["to lend", /(?:[不没肯]|愿意) _ (?:了 )?$/],
    ["to lend", /_ (?:给|[我你他她您] (?!的))/],
  ],
  怎么样: [["great", /不 _/]],
  低: [["to lower", /_ [着下了] .*头/]],
  盖: [["to build", /_ .*(?:楼|房子?|厂|学校|屋|医院|桥) /]],
  下去: [
    ["to go on", /(?:这么|那么|这样|继续) _/],
    ["to go down", /(?:[要想能会快]|可以) _/],
    ["down", /[走跑掉跳放坐落滑滚倒沉摔丢扔喝咽吞吃签拿搬带] (?:[不得了] )?_/],
    [
      "to go on",
      ({ before, earlier, kindOf }) => kindOf(/^[不得]$/.test(before) ? earlier : before) === "verb",
    ],
  ],
  拍: [
    ["to pat", /_ (?:\S+ )*?(?:土|灰|灰尘|身上) /],
    ["to take", /_ (?:了 )?(?:[一两几] )?张 /],
    ["to slap", /(?:桌子?|桌 上|往 \S+ 上) (?:一 )?_|_ 桌/],
    ["to take", /照|相|片|视频|电影|什么/],
    ["to pat", /_ (?:\S+ )*(?:\S*[肩背头手腿胸]\S*|桌子|[我你他她]) /],
  ],
  打: [
    ["to play", /_ (?:\S+ )?(?:半|全) 场 /],
    ["to call", /^(?:我 )?(?:这 )?(?:就|马上|现在) _ $/],
    ["to call", ({ around, follows }) => follows("电话") && /_ 了 .*(?:遍|次|个) (?:了 )?$/.test(around)],
    ["to call", /_ (?:[了过个] |一 个 )*(?:视频|语音) /],
    ["to call", new RegExp(`给 \\S+ _ (?:[了过] )?${NUMBER} 个 (?!.*(?:针|结|折|蛋|补丁))`)],
    ["to play", /_ (?:完 |了 )?(?:[这那] )?[一两三几] [局盘] /],
    ["to play", /_ (?:\S+ )*(?:电动|手游|王者) $/],
    ["to fight", /(?:两 个 人|[我你他她]们|俩) (?:又 )?_ (?:了 )?起来 /],
    ["to call", /_ (?:[我你他她] )?(?:的 )?手机 $/],
    ["to whip", /(?:蛋白|奶油) _/],
    ["to call", /_ \d/],
    ["to knit", /毛衣|毛线|一 针/],
    ["to call", /(?<!来 )_ (?:去|来) \S/],
    ["to hit", /被 (?:\S+ )*_/],
    ["to take", /_ 的 (?:[去回来到]|过去)/],
    ["to call", /_ 不 (?:进[来去]|通) /],
    ["to give", new RegExp(`_ ${NUMBER} 折`)],
    ["to call", /电话|_ (?:过[来去]|回[来去]|[给来]) /],
  ],
  折: [
    ["to fold", /_ (?:起来|成|好) /],
    ["to fold", /(?:自己|亲手) _ 的 |_ (?:了 )?(?:\S+ ){0,2}(?:盒子|纸飞机|纸鹤|星星|被子) /],
    ["to turn back", /_ (?:回|返)/],
    ["discount", /打 .*_/],
  ],
  长: [
    ["to grow", /(?:没|没有|自己|又) _ (?:腿|脚|嘴|眼睛|手|耳朵|脑子|牙) /],
    ["to look", /_ 得 (?:(\S)\1(?:(\S)\2|的) |(?:不算|不错|一般|普通|斯文|秀气|清秀|白|黑|老|年轻|显老) )/],
    ["to look", /_ 得 (?:\S+ )?(?:像|普通|清秀|高大) /],
    ["to grow", /多 _ (?:个|点)/],
    ["to grow", /_ (?:哪儿|哪里|在) /],
    ["to grow", /_ (?:回来|出来) /],
    [
      "to look",
      /_ (?:什么样|怎么样)|越 _ 越 (?:像|好看|漂亮|帅|可爱|丑|美) |_ 得 .*(?:像|一样|好看|漂亮|帅|可爱|美|丑|难看|什么样|怎么样)/,
    ],
    ["to grow", /_ 得 /],
  ],
  了: [["", isResult]],
  修: [["to build", /_ .*(?:[桥路楼坝墙线]|地铁|房子) /]],
  细: [["delicate", /_ 活/]],
  活: [
    ["lively", /得 (?:很 |挺 |真 )_ (?:的 )?$/],
    ["work", /_ (?:\S+ )*干 /],
    ["work", /[脏粗] _/],
    ["work", /[细重累] _/],
    ["work", /(?:[干个点]|体力|什么) _/],
  ],
  生: [
    ["out of practice", /手 _ /],
    ["to be born", /(?:在 \S+|[年月日号]) _ 的 $/],
    ["raw", /_ 的 (?!是)|[吃喝] _ /],
  ],
  生活: [["to live", /在 \S+ (?:里 )?_|一起 _|_ [了得在过] /]],
  约: [
    ["to arrange to meet", /_ (?:在|到|了|过|不) /],
    ["to arrange", /_ (?:[个好] )?(?:时间|日子) /],
    ["to ask out", /_ (?:了 )?(?:人家|女生|男生|女孩|姑娘) /],
    ["to arrange to meet", /(?:就|那|先|再) _ \S+ 点/],
    ["appointment", /[改有预] _/],
    ["to arrange to meet", /(?:周末|明天|今晚|改天) _/],
    [
      "to arrange to meet",
      /_ (?:[了好我你他她]|人|朋友|同学|同事|\S*(?:天|点|周末)) |[没先跟和再] (?:\S+ )?_ /,
    ],
  ],
  厉害: [["badly", /得 (?:很 |特别 |更 )?_/]],
  直: [
    ["constantly", /_ (?:长|冒|掉|流|摇|抖|发抖|哭|笑|夸) /],
    ["constantly", (near) => isBeforeVerb(near) && !/^[走去到飞开达说接]/.test(near.after)],
  ],
  路: [["line", new RegExp(`${NUMBER} _ (?:\\S*车 )?`)]],
  装: [
    ["to install", /(?:链子|轮子|车) (?:\S+ )*_ 好/],
    ["to install", /(?:窗户|窗帘|灯|门|空调|电话|网|机) _|_ 网 /],
    ["clothes", /(?:[春夏秋冬男女童]) _/],
    ["to install", new RegExp(`_ .*${INSTALLED} |${INSTALLED} _ 好 `)],
    ["to pretend", /_ (?:[病睡死傻不没成作]|作|听不见|看不见|不 \S+) /],
    ["to hold", /[里中] _ [着的]/],
    ["to pretend", /别 _ 了 /],
    ["to install", /(?:来|去|帮 \S+) _ $/],
    [
      "to install",
      new RegExp(
        `_ (?:了 )?(?:${NUMBER} )?(?:个 )?(?:新 )?(?:窗帘|扶手|电池|摄像头|门锁|锁|玻璃|栏杆|热水器|洗衣机|书架|架子) `,
      ),
    ],
  ],
  可: [
    ["really", /_ (?:得|不 客气) /],
    [
      "can",
      /_ (?:在线|线上|现场|凭|免费|全额|随时|分期|单独|一次|直接|正常|按|于|先|另|再|同时|享受|获|得到) (?!了|啊)/,
    ],
    ["can", /_ 不 可以 /],
    ["really", /_ 真 /],
    ["can", (near) => isEdge(near.before) && isBeforeVerb(near) && near.after.length > 1],
    ["can", /[均皆] _|_ (?:选|加|退|换|用|免费|外带|打包|自行|随时|在|提前|参加) /],
    // 会计算， 可 不 会 做饭, but 可 不 能 迟到.
    ["but", /^_ (?!(?:别|得|要|不要|不 能) |(?:不|没|没有) \S+ 啊 )(?:\S+ )+/],
    ["really", (near) => isBeforeAdjective(near) || /_ (?:[不没别得]|没有|要|不要) /.test(near.around)],
    ["but", ({ before }) => isEdge(before)],
  ],
  什么: [
    ["anything", /有 _ (?:好 )?\S+ 的 吗 $/],
    ["anything", /(?:^| )(?:没|没有) (?!是|知道)\S (?:过 )?_ $/],
    ["something", /(?:觉得|感觉) 少 了 _/],
    ["something", /点儿? _ (?:\S+ )?吗 $/],
    [
      "something",
      ({ around, isAsked }) => !isAsked && /(?:好像|似乎|仿佛|总 觉得) .*_|点儿? _ /.test(around),
    ],
    // 连 他 叫 什么 都 不 知道.
    ["anything", /(?<!(?:^| )[叫姓是] )_ [也都] /],
    ["any", /(?:没|没有) _ \S/],
  ],
  意思: [["fun", /(?:没|没有|有) (?:什么 |点儿? )?_/]],
  钟: [
    ["", /分 (?:多 )?_/],
    ["", /点 _/],
  ],
  比: [
    ["to compare", /^_ 谁 /],
    ["to compare", /[跟和] \S+ _ $|(?:^| )_ 一 比/],
    ["to", /零 _|_ 零/],
    ["to", new RegExp(`${NUMBER} _ ${NUMBER} `)],
  ],
  升: [["to rise", /_ (?:[起到了高]|起来) /]],
  大: [
    ["older than", new RegExp(`_ [我你他她]们? ${NUMBER} 岁 `)],
    ["", /[关调开拧] _ (?:一?点儿?|了|一些|声|$)/],
    ["big", /(?:尺寸|尺码|房间|房子|屋子) (?:\S+ )*_/],
    ["older", /比 (?:[我你他她]|\S*[哥弟姐妹]) _ $/],
    ["grown up", /孩子 (?:都 |已经 )?_ 了/],
    ["loudly", /_ [叫喊哭笑吵]/],
    ["big", /(?:进步|变化|影响|压力|困难|作用|区别|帮助) (?:\S+ )*_/],
    ["older", /_ (?:女儿|儿子|孩子) /],
    ["old", /多 _ (?:了 |年纪 )?$/],
    ["older", new RegExp(`_ ${NUMBER} (?:岁|年|个 月) `)],
  ],
  小: [
    ["younger than", new RegExp(`_ [我你他她]们? ${NUMBER} 岁 `)],
    ["young", /(?:年纪|年龄|岁数) (?:\S+ )?_ /],
    ["low", /音量 (?:\S+ )?_ /],
    ["", /[关调开拧] _ (?:一?点儿?|了|一些|声|$)/],
    ["younger", /比 (?:[我你他她]|\S*[哥弟姐妹]) _ $/],
    ["young", /^(?:[我你他她]|孩子|弟弟|妹妹) (?:还 |太 |年纪 )_ $/],
    ["younger", new RegExp(`_ (?:女儿|儿子|${NUMBER} (?:岁|年|个 月)) `)],
  ],
  黑: [
    ["dark", /(?:里|外面|路上|楼道) (?:很 |特别 |太 |好 )?_/],
    ["dark", /天 (?:都 |已经 |快 |就 |还 没 )?_/],
    ["dark", /^天 .*_ |点 (?:多 )?就 _ 了 /],
  ],
  认识: [["to meet", /高兴 _|是 .*_ 的 $/]],
  中国: [["Chinese", /_ (?:菜|人|朋友|同学|老师|学生|文化|历史|电影|音乐|歌|茶|画|饭馆) /]],
  家: [
    ["family", /们 一 _ (?:都 |去 |人 )?|一 _ [二三四五六几] 口 /],
    ["", /了 _ (?!人 |里 |$)\S/],
    ["", /多 _ (?!人)\S/],
    ["", /[开找换] (?:了 )?_ \S*(?:店|馆|公司|厅|吧) /],
    ["family", /一 _ 人 /],
  ],
  早点: [["a bit earlier", isBeforeVerb]],
  型: [["type", /\S _/]],
  菜: [
    ["vegetables", /[爱多少不] 吃 (?:点儿? )?_ $/],
    ["lousy", /(?:也 )?(?:太|这么|那么|真) _ (?:了|啊|吧|$)/],
    ["vegetables", /[买种切洗] (?:[了点] |点儿 |一些 )?_/],
  ],
  做: [
    ["to make", /_ (?:[了过点] |一 \S+ )*(?:红烧\S+|糖醋\S+|\S{2,}[鱼鸡虾饼粥糕]) /],
    ["to make", /_ (?:[点了些个] |点儿 )*(?:好吃|吃) 的 /],
    ["to make", /自己 _ 的 /],
    ["to be", /_ [我你他她] (?:的 )?(?:[男女]朋友|老[婆公师]|徒弟|朋友) /],
    ["to make", /_ (?:了 )?(?:[一两几] )?[条件只张把顶盒] |_ 个 (?:风筝|盒子|灯笼|玩具|雪人|小\S+) /],
    ["to make", /是 \S+ _ 的/],
    ["to make", MADE],
    ["to perform", /(?:\S*医生|大夫|\S*科) (?:\S+ )*_ (?:\S+ )*(?:手术|检查) |给 (?:\S+ )+_ (?:\S+ )*手术 /],
    ["to be", /_ (?:[过了个] |一 个 |\S+ 年 )*(?:\S*[员师长友手人]|医生|经理|司机|模特|妈妈|爸爸) /],
  ],
  当: [
    ["to be", /已经 _ \S*(?:爸|妈|爸爸|妈妈|爷爷|奶奶|外公|外婆|舅舅|阿姨) /],
    [
      "to regard as",
      ({ before, after, kindOf }) =>
        before === "就" && (kindOf(after) === "verb" || /^(?:是|没|我|自己|没有)$/.test(after)),
    ],
    ["to take for", /_ (?:自己|我) 是/],
    ["when", /^_ .*(?:时候|时) $/],
    ["to become", /要 _ \S*(?:爸|妈|爸爸|妈妈|爷爷|奶奶|外公|外婆) /],
    ["to become", new RegExp(`_ 了 (?!${NUMBER} )(?!.*${NUMBER} [年天])\\S`)],
  ],
  怪: [
    ["rather", /_ (?:想|舍不得|不 放心|心疼) /],
    ["to blame", /(?:别|都|不要|不能) _ (?!的)\S/],
    ["quite", /_ (?:不 )?\S+ 的 $/],
    ["to blame", ({ after }) => PEOPLE.has(after) || after === "自己"],
  ],
  码: [
    ["digit", /[前后末] \S+ _/],
    ["size", new RegExp(`${NUMBER} _ `)],
  ],
  接: [
    ["to answer", /(?:手机|电话) (?:\S+ )*[不没] _ /],
    ["to take up", /_ (?:我 的 |他 的 )?话 /],
    ["to answer", /怎么 (?:还 )?[不没] _/],
    ["to answer", /(?:快|没 人) _ (?:啊 )?$/],
    ["to take", /_ 过/],
    ["to pick up", ({ after, behind }) => (PEOPLE.has(after) || after === "孩子") && behind[1] !== "的"],
  ],
  放: [
    ["to let go", /_ [我你他她它]们 (?:走|出|回)/],
    ["to let go", /_ 了 [我你他她] /],
    ["to have", /_ (?:台风|病|连|国庆|春节|端午)?假 |_ 台风 假 /],
    ["to play", /在 _ (?:什么|\S*(?:赛|剧|电影|歌|音乐|新闻|节目|动画片)) /],
    ["to play", /(?:电视|电影院|收音机|喇叭|店) (?:里 )?(?:正 )?在 _/],
    ["to let go", /_ [我你他她它] (?:走|出|回)|把 (?:\S*[鸟鱼人]|[他她它]) _ (?:了|走) /],
    ["to let go", /不 _ (?:手 )?$/],
    ["to add", /_ .*(?:[盐糖油醋酱葱蒜姜辣椒粉料]|香菜)/],
    ["to herd", /_ [羊牛马鸭]/],
  ],
  挂: [
    ["to hang up", /^就 _ 了 $/],
    ["to fail", /(?:数学|英语|英文|物理|化学|历史|语文|考试) (?:要|会|肯定|可能|差点儿?) _ (?:了 )?$/],
    [
      "to fail",
      /(?:数学|英语|英文|物理|化学|历史|语文|考试|[两三几一] 科|[两三几一] 门) (?:又 |都 |也 |全 )?_ 了/,
    ],
    ["to hang up", /^_ 了 $/],
    ["to hang up", /别 _ $/],
    ["to hang up", /_ 掉 /],
    ["to hang up", /电话|(?:[我得先要该]|那) _ 了 $/],
  ],
  赶上: [["to catch", new RegExp(`_ (?:\\S+ ){0,3}${VEHICLE} `)]],
  热: [["to heat", /_ (?:一下|好) /]],
  老: [
    ["always", /_ (?:疼|痛|咳|咳嗽|酸|麻|响|卡|停电) /],
    ["very", /_ [长高厚多] 的 /],
    [
      "old",
      ({ after, behind: [, next = ""] }) =>
        isSurname(after) && !/^[不得了着过]$/.test(next) && !/^(?:来|连|成|于|常)$/.test(after),
    ],
    ["very", /得 _ (?:长|远|高|大|厚) |_ 远 /],
    ["tough", /(?:[肉蛋菜鱼虾]) (?:\S+ )*变 _/],
    ["always", /_ [这那]样/],
    ["always", /怎么 _ [^了]/],
    [
      "always",
      (near) =>
        isBeforeDoing(near) ||
        (near.kindOf(near.before) === "noun" &&
          !isEdge(near.after) &&
          near.kindOf(near.after) === "" &&
          !isSurname(near.after)),
    ],
  ],
  白: [["in vain", isBeforeVerb]],
  内: [["within", /(?:[天年月日]|小时|分钟) _/]],
  火: [
    ["popular", /(?:[条首]|视频|歌|书|剧) _ 了 /],
    ["popular", /(?:歌|剧|电影|视频|店|节目|书|[他她]) (?:\S+ )?_ (?:了|起来|过)/],
    ["heat", /[用开转改关] [大小中] _|[大小中] _ [煮炒炖蒸煎熬]/],
    ["popular", /[很最太] _/],
  ],
  头: [
    ["end", /一 _ [大小高低宽窄粗细长短] /],
    ["side", /两 _ (?:受气|讨好|不|为难)/],
    ["end", /(?:电话|线|绳子|桥|街|路|床|地球) [这那] _/],
    ["", /点 [了一] 点 _/],
    ["end", /两 _ (?:都|跑) /],
    ["first", new RegExp(`_ (?:${NUMBER} (?:次|天|年|个)|班|班车) `)],
  ],
  回: [
    ["", /(?:这么|怎么|那么) _ 事/],
    ["to turn", /头 也 [不没] _/],
    ["to reply", /(?:消息|信息|讯息|短信|微信|邮件) (?:\S+ ){0,2}_ (?:[了吧啊] )?$|_ (?:了 )?一 句 /],
    ["to return/to reply", /(?:[不没连]|没有|懒得) _ (?:[了的啊] |$)/],
    ["to reply to", /(?:没|不) _ [我你他她] /],
    ["to reply", /_ (?:慢|晚) 了 /],
    ["to reply", /_ 了 [我你他她] /],
    ["to reply to", /_ [我你他她] (?:$|一 )/],
    ["back", /往 _ /],
    ["time", ({ before, earlier }) => counts(before) && earlier !== "来"],
    ["back", (near) => isBehindVerb(near) && near.before.length === 1 && !NO_WAY.has(near.before)],
  ],
  进: [
    ["to score", /连 _ /],
    ["to enter", /欢迎 _/],
    ["", ({ before }) => before === "进"],
    ["into", isBehindVerb],
    ["to score", /_ (?:了 )?(?:\S+ )*球 /],
  ],
  起: [
    ["", /[排堆] _/],
    ["to afford", /[吃穿买住用喝租付看玩坐养请] [不得] _/],
    ["to give", /_ (?:了 |个 |什么 |\S+ )*(?:名字|名|外号|英文名|中文名) /],
    ["and up", /[元块] _ $/],
    ["to begin", /下 _/],
    ["to begin", /下 _ 棋/],
    ["on", /从 .*_ /],
    ["up", /[盖建搭拿举抬提捡抱端站] _ /],
    [
      "to begin",
      (near) => isBehindVerb(near) && near.rest.includes("来") && !/[拿举抬提捡抱端站] _/.test(near.around),
    ],
    ["from", /(?:[天月日年号]|周\S|星期\S|现在|今后) _ /],
    ["up", isBehindVerb],
  ],
  住: [
    ["", /[困吓] _ (?!在)/],
    ["", /[冻堵卡粘绑捂盖留拦挡抓扣锁围拉按捏憋忍记停站接挂叫吸握] _ (?!在)/],
    ["", isResult],
    ["", (near) => isBehindVerb(near) && near.before.length === 1 && near.after !== "在"],
  ],
  着: [["", isResult]],
  起来: [
    ["", /(?:突然|又) 下 _/],
    ["", /[大尖] 叫 _/],
    ["up", /[站坐拿举跳爬抬扶] (?:了 )?_/],
    ["", isDirection],
  ],
  过去: [
    ["to pass", /(?:劲|日子|事|这 阵子?|风头) (?:\S+ )*_ /],
    ["to be over", /(?:事情?|都|已经) _ (?:这么|那么|很|了|$)/],
    ["the past", /_ 的 |[是在] _/],
    ["in the past", /_ 是 /],
    ["in the past", /^_ (?!吧|看|一下|了|问|拿)\S/],
    ...onTheWay("over"),
  ],
  在: [
    ["", /_ (?:干嘛|干吗|干什么) /],
    ["", /_ 一起 /],
    ["in", new RegExp(`_ ${NUMBER} (?:个 )?(?:分钟|小时|天|月|年|星期|周) (?:之?[内后]|以内|以后) `)],
  ],
  笑话: [["to laugh at", ({ after }) => PEOPLE.has(after)]],
  到底: [["to the very end", isBehindVerb]],
  靠: [
    ["to rely on", /_ (?:卖|打工|借|写|教|种)/],
    ["next to", /_ (?:\S*窗|[门墙海河湖路]|边)/],
  ],
  叫: [
    ["to call", /被 (?:\S+ )+_ 起来 /],
    ["to cry", /_ 了 (?:一 |整)?(?:夜|晚|晚上) /],
    ["to order", /_ 了 (?:\S+ )?(?:便当|饮料|奶茶|炸鸡|火锅|酒|\S+[饭面餐]) /],
    ["to wake", /把 \S+ _ 起来/],
    ["to call", /_ [我你他她]们? 的 声音|别 _ [我你他她]/],
    ["to cry", /(?:鸭子|青蛙|乌鸦|公鸡|母鸡) _ /],
    ["to bark", /狗 (?:\S+ )*_ 到 /],
    ["to cry", /(?:它|猫|狗|鸟|宝宝)\S* (?:\S+ )?_ 得 /],
    ["to call", /_ [他她它]们? (?:也 |都 )*(?:不|没)/],
    ["to call", /_ (?:了 )?(?:个 )?暂停/],
    ["to call", /_ 得 [我你他她]/],
    ["to shout", /在 (?!狗|猫)\S+ (?:\S+ )?_ (?:了 |着 )?$/],
    ["to call", /_ (?:了 |过 )?(?:计程车|出租车|的士|\S*车|救护车) /],
    ["to bark", /[狗] .*_ $/],
    ["to make", /_ 人 (?:\S{4}|生气|担心|难受|害怕|心疼|放心|讨厌|头疼|佩服) /],
    ["to wake", /_ [不得] 醒 /],
    ["to beep", /(?:它|闹钟|机器|微波炉) (?:(?:会|就|又|一直) )+_ /],
    ["to call", /_ (?:\S+ ){1,2}(?:吃饭|起床|下楼) |_ [你我他她] 呢 /],
    ["to tell", /_ [我你他她]们? (?:小声|大声|快|慢|安静|早|晚|别|少|多)/],
    ["to bark", /狗 (?:\S+ ){0,2}_ (?:$|了|着|个|得)/],
    ["to cry", /(?:[猫鸟鸡羊牛虫蛙]|孩子|直|乱|大声|不停|疼 得) (?:\S+ ){0,2}_ (?:$|了|着|个)/],
    ["to call", /_ 出/],
    ["to call", /怎么 _ [都也]/],
    ["to call", /_ (?:住|醒|来|到|过来|回来) |_ (?:了 )?\S+ 一 声 /],
    ["to shout", /_ (?:个 不停|了 半天|了 一 声)|别 _ 了 $|大 _ $/],
    ["to call", /_ (?:了 )?个 (?:快递|救护车|\S*车|师傅|人) /],
    ["to order", /_ (?:了 )?(?:[一两几] )?(?:个 |份 )?(?:外卖|披萨|夜宵|宵夜|菜|酒|饭|咖啡|奶茶) /],
    [
      "to tell",
      (near) =>
        new RegExp(`_ (?:[我你他她] )?${FAMILY} \\S`).test(near.around) &&
        !/_ (?:\S+ ){1,2}(?:吃饭|起床|[出下过回]来|下楼|来) /.test(near.around) &&
        near.rest.slice(1).some((word) => near.kindOf(word) === "verb"),
    ],
    ["to call", /_ (?:个 )?(?:快递|救护车|\S*车|警察|保安|师傅) /],
    ["to call", /_ (?:[你我他她] )?(?:\S*[爸妈哥姐弟妹]|爷爷|奶奶|孩子) \S/],
    ["to call", /_ [我他她你] $/],
    ["to call", /_ (?:\S+ 一 声|人|到|醒|出租车|外卖|车) /],
    ["to call", new RegExp(`_ (?:了 )?(?:${NUMBER} )?[辆个台] (?:\\S+ )*(?:${VEHICLE}|人|救护车|师傅) `)],
    ["to order", new RegExp(`_ (?:了 )?(?:${NUMBER} )?[个份杯瓶碗] \\S`)],
    ["to shout", /_ (?:(?:了 )?起来|个 不停|着 )|大 _/],
  ],
  光: [
    ["just", /^_ \S+ 就 /],
    ["just", /^(?:\S+ )*_ (?:[我你他她]|这|那|一)/],
    ["glory", /脸 上 有 _/],
    ["bare", /_ (?:着 )?(?:[脚头腿]|身子|上身|膀子|屁股) /],
    ["all gone", isBehindVerb],
    ["just", isBeforeVerb],
  ],
  就是: [
    ["just", /\S _ (?:很|特别) /],
    ["it's just that", /^_ (?:突然|忽然|觉得) /],
    ["it's just that", /^_ (?:晚上|早上|有时|有时候|偶尔|老|总|总是|老是|价格|离|人) \S/],
    ["for", /一 \S+ _ (?:大?半天|一整|好几)/],
    ["it's just that", /^_ (?:\S+ )+了 (?:一?点儿?|些) $/],
    ["to be", /_ 个 /],
    ["just", (near) => !isEdge(near.before) && isBeforeAdjective(near) && isEdge(near.behind[1] ?? "")],
    ["just", /(?:其实|明明|反正) (?:\S+ )?_/],
    ["or", /(?:^| )不 是 .*_/],
    ["to be", /(?:天|周\S|星期\S|礼拜|月|号) _ \S+ (?:了 )?$/],
    ["just", /_ (?:没有?|不) \S/],
    ["", /_ 了 $/],
    ["or", ({ before, said }) => before === "，" && /(?:^| )不 是 /.test(said)],
    [
      "it's just that",
      ({ before, rest, kindOf }) => isEdge(before) && rest.length === 2 && kindOf(rest[1]!) === "adj",
    ],
    ["for", new RegExp(`一 \\S+ _ (?:${NUMBER}|整) `)],
    ["it's just that", /^_ (?:\S+ )+(?:有点儿?|太) \S/],
    ["just", /\S _ (?:[不没想]|没有) (?!.*的 )/],
    ["even if", /^_ .*也 /],
    ["it's just that", /^_ (?:\S+ )+得 |^_ (?:\S+ )?(?:有点儿?|太|不|没|还) |^_ (?:\S+ )+点儿? $/],
    // 人 不错， 就是 爱 迟到.
    ["it's just that", (near) => isEdge(near.before) && (isBeforeVerb(near) || isBeforeAdjective(near))],
  ],
  一: [
    ["", /_ \S+ 就是 /],
    ["as soon as", /^\S+ _ \S [出起过下进回]来 $/],
    ["as soon as", /^(?:\S+ )?_ (?:听|看到|听到|看见|听见|见) \S/],
    ["", /_ 脸 /],
    ["", /(?:[进出回过]去|回头|抬头|起来|醒来|过来|仔细) _ [看想听问] /],
    ["", /_ 开始 /],
    // 鼻子 一 酸, 把 门 一 摔.
    ["", /(?:鼻子|心里|心头|眼前|眼[圈眶]|嘴|门|脸色?|腿|脚下?|手|身子|头|腰|眼睛?|把 \S+|往 \S+) _ \S+ $/],
    ["", /(?:这么|那么) _ \S/],
    // 夏天 一 到，蚊子 就 来 了.
    [
      "as soon as",
      (near) =>
        // 吓 我 一 跳, 前 一 晚.
        (near.kindOf(near.before) === "noun" ||
          (PEOPLE.has(near.before) && near.kindOf(near.earlier) !== "verb")) &&
        near.before !== "前" &&
        (isEdge(near.behind[1] ?? "")
          ? isBeforeVerb(near) || isBeforeAdjective(near)
          : isBeforeVerb(near) && isEdge(near.behind[2] ?? "") && near.kindOf(near.behind[1]!) === "noun"),
    ],
    [
      "as soon as",
      (near) =>
        near.rest.includes("就") &&
        near.before !== near.after &&
        (isBeforeVerb(near) || (isBeforeAdjective(near) && near.behind[1] === "就")),
    ],
  ],
  一点: [
    ["one o'clock", /快 _ 了 /],
    ["point", /[这那] _/],
  ],
  上: [
    ["to be in", /_ [一二三四五六几] ?年级/],
    ["to be in", /_ (?:大[一二三四]|高[一二三]|初[一二三]) /],
    ["to go to", /_ 不 上[课班学] /],
    ["to start up", /_ 了 .*(?:生产线|项目|设备)/],
    ["up to", /_ [百千万] \S/],
    ["at", /在 会 _ /],
    ["to go up", /_ [不得] 去 /],
    ["at", /^会 _ /],
    [
      "to go to",
      /_ 哪(?:儿|里)? |_ \S*(?:补习|兴趣|训练|学习)班 |_ (?:了 |过 )(?:\S+ ){0,3}(?:大学|中学|小学|高中) /,
    ],
    ["to go up", /_ 楼梯 /],
    ["up", /[朝往向] _ /],
    ["to work", /_ (?:[早中晚白夜]|\S)班 /],
    ["to go up to", new RegExp(`_ (?:了 )?${NUMBER} [楼层] `)],
    ["last", /_ [节堂趟期届集轮] /],
    ["to have", /课 (?:\S+ )?_ (?:到|完|了)/],
    ["to get on", /下 后 _/],
    ["on", /[拌撒涂抹盖铺换戴穿贴写系] _ (?!\S*车 )\S/],
    ["", isResult],
    ["last", /_ 一 (?:[站个次页题位节班句年代]|首) /],
    ["to serve", /菜 .*_/],
    ["shut", /[关合闭锁] _ (?!灯|电)/],
    ["to get on", new RegExp(`_ (?:了 )?${VEHICLE} `)],
    ["to go to", /_ (?:\S+ ){1,4}课 /],
    ["to go to", /_ (?:[几的了过] )?\S*(?:大学|中学|小学|高中|初中|幼儿园|年级) /],
    // 住 上 几 个 月.
    ["", (near) => isBehindVerb(near) && MEASURED_BEHIND.test(near.around)],
  ],
  下: [
    ["to put in", new RegExp(`能 _ ${NUMBER} 个 `)],
    ["to play", /_ (?:完 |了 )?[这一两] 盘 /],
    ["a moment", /(?:^| )等 _ (?:$|[我你他她再就去给还] )/],
    ["to cook", /_ (?:了 )?(?:一?点儿? |些 )(?:\S+ )?\S*(?:饺子|面条?|馄饨|汤圆) /],
    ["a bit", /帮 \S+ (?:拿|看|问|买|弄|开|关|盯|查|拍|签|取) _ /],
    ["to get off", /^(?!.*[雨雪课班]).*(?:赶紧|赶快|马上|先|刚|该) _ (?:了 )?$/],
    ["a bit", /(?:等|帮) [我你他她] _ $/],
    ["to download", /_ (?:[个了过完] |一 个 )+(?:软件|微信|支付宝|[aA][pP][pP]) /],
    ["to fall", /突然 _ 起来 /],
    ["to spend", /_ (?:了 )?血本/],
    ["to get down", /_ [不得] [来去] /],
    ["to cook", /_ (?:了 )?(?:一 )?[碗锅] (?:\S+ )?\S*(?:面|面条|饺子|馄饨) /],
    ["to be let off", /台阶 _ /],
    ["now", /^(?:\S+ )*这 _ (?:[傻完糟惨]|可|好)/],
    ["to get off", /_ (?:了 )?(?:扶梯|电梯|高速)|站 (?:\S+ )?_ (?:了 )?$/],
    ["to get off", /坐 .*站 (?:\S+ )?_ /],
    ["to go to", /_ (?:[了过] )?(?:河|水|乡|地|海|井|田|厨房|乡下) /],
    ["to fall", /(?:^| )(?:雨|雪|大雨|大雪) (?:\S+ )*_ /],
    ["to get off", /在 (?:\S+ )*(?:路口|前面|门口|站) _ /],
    ["now", /^(?:\S+ )?这 _ (?:能|可|好|要|就|子|完)/],
    ["to get off", /在 (?:这|那|哪)\S* _ /],
    ["to play", /_ 起 棋 /],
    ["to get off", ({ before, after }) => isEdge(after) && /[站车]$/.test(before)],
    ["to put in", /^_ \S*[酱肉菜葱蒜料面] /],
    ["to give birth to", /_ (?:了 )?(?:\S+ )*(?:窝|崽|小[猫狗猪羊牛马]) /],
    ["times", /(?:^| )[几两三好] _ (?:[^个一]|$)/],
    ["to get off", /先 _ 后/],
    ["next", /_ 一 (?:[站个次步页题位节班句年代]|首) /],
    ["a bit", /[开等看问试发关改弄] _ \S/],
    ["next", /(?:^|[到在] )_ (?:一 )?个 /],
    ["to get off", new RegExp(`_ (?:了 )?${VEHICLE} `)],
    ["to play", /_ \S*棋 /],
    ["to put in", /(?:饺子|面条?|菜) _ 进|_ (?:饺子|面条?) /],
    ["to go down", /_ [楼山] /],
  ],
  // 看 不 懂, but 会 不 会.
  不: [
    ["cannot", /忙 _ 过来 /],
    ["cannot", /(?:^| )[回进出过上下] _ [来去] /],
    [
      "cannot",
      (near) =>
        near.kindOf(near.before) === "verb" &&
        !/^(?:[该能要想敢肯得]|应该|可以|可能|愿意)$/.test(near.before) &&
        !near.after.startsWith(near.before) &&
        RESULTS.test(near.around) &&
        !REACHED.test(near.around),
    ],
  ],
  中: [
    ["to win", new RegExp(`${SUM}|_ (?:了 )?\\S*奖 `)],
    ["in the middle of", (near) => isBehindVerb(near) && isEdge(near.after)],
    ["middle", /_ 小学/],
    ["medium", /_ [号杯份火]/],
  ],
  从来: [["ever", /_/]],
  会: [
    ["will", /_ [站坐躺] 在 /],
    ["will", /_ (?![说讲] \S*[文语话] )\S.*的 [嘛啦呀哦啊呢] $/],
    ["can", /(?:宝宝|孩子|儿子|女儿|弟弟|妹妹) (?:\S+ )?_ (?:叫|说|走|爬|坐|站|笑|自己)\S* (?:\S+ )?了 $/],
    ["meeting", /有 (?:个 )?_ $/],
    ["will", /真的 _ \S/],
    ["to be so", /^不 _ [啊啦呀喔哦] $/],
    ["will", /_ 越/],
    ["meeting", /(?:在|开|散) _ 上? /],
    ["meeting", /(?:时候|已经|等) _ (?:都 |已经 )?(?:开|散)|^_ 已经/],
    ["will", /_ (?:吧|的|吗) $/],
    ["will", /_ (?:小声|大声|安静|早|晚|多|少|快|慢|好)/],
    ["meeting", /^_ (?:还 |都 |已经 )?(?:没 )?(?:散|开 完|开 了|结束)/],
    ["can", new RegExp(`_ 不 会 ${CAN_DO} |会 不 _ ${CAN_DO} `)],
    ["to be good at", /(?:很|真|最|特别) _ \S/],
    ["will", /(?:应该|可能|一定|大概|也许) (?:不 )?_ $/],
    ["meeting", /^_ (?:[上后前中开]|太 \S+ 了) |[个这的] _ $/],
    ["will", /_ (?![说讲] \S*[文语话] ).*(?<!是 \S+ )的 $/],
    ["will", (near) => isBeforeAdjective(near)],
    ["meeting", /开 .*_|的 _ |_ (?:都 )?开 (?:完 了|得 (?:[太很] )?[多久长]) /],
    ["can", (near) => isBeforeVerb(near) && /[你您们] _ (?![来去回])(?:\S+ ){1,2}吗 $/.test(near.around)],
    ["can", new RegExp(`(?<!(?:可能|(?<!不 )怎么|一定|就) )_ ${CAN_DO} `)],
    ["will", ({ after, kindOf }) => /^[下上有是在到]$/.test(after) || kindOf(after) === "adv"],
    [
      "will",
      (near) =>
        isBeforeVerb(near) ||
        /(?<!不 )怎么 _|_ (?:[不也很都把被在给越更再]|没有|突然|马上) /.test(near.around),
    ],
  ],
  先生: [
    ["sir", /^_ $/],
    ["husband", /(?:^| )[我你您她] (?:的 )?_/],
    ["gentleman", /(?:^|[位老] )_/],
  ],
  关: [
    ["to turn off", /^(?!.*[门窗]).*(?:就|我|先|不|别|快|没) _ (?:了 )?$/],
    ["to concern", /不 _ [我你他她]|_ [我你他她]们? (?:的 |什么 )事/],
    ["to turn down", /_ 小 /],
    ["to lock", /_ (?:在|进) /],
    ["to turn down", /_ 小 /],
    ["to turn", /_ [大小] /],
    ["to turn off", SWITCHED],
  ],
  再: [
    ["then", /_ 给 [我你他她]们? (?:买|带|做|发|寄|打) $/],
    ["again", /^_ [跟和] \S+ (.)\1 吧 $/],
    ["then", /(?:看看|想想|问问|试试|商量|考虑) _ /],
    ["again", /从头 _ /],
    ["more", /_ [往向] \S+ \S+ (?:一?点儿?|一些|一下) /],
    ["then", /(?:小时|分钟) 后 _/],
    [
      "then",
      ({ around, said }) =>
        /(?:打开|关上|做 完|放 好|洗 好) _/.test(around) || (said !== "" && /^_ (?:准备|把) /.test(around)),
    ],
    ["again", /_ 看 一 眼/],
    ["more", /_ 多 \S+ $|_ 往前 \S+ (?:一?点儿?|几) /],
    // 穿 上 袜子 再 睡.
    [
      "then",
      ({ before, around, after, kindOf }) =>
        kindOf(before) === "noun" &&
        kindOf(after) === "verb" &&
        kindOf(around.split(" ")[0]!) === "verb" &&
        !/_ \S+ (?:一|[两几]) /.test(around),
    ],
    ["again", /(?:下 次|改天|欢迎) _ \S/],
    ["then", ({ follows, around }) => follows("先") || /(?:^| )等 .*_/.test(around)],
    ["again", new RegExp(`_ (\\S+) 一 \\1 |_ \\S+ ${NUMBER} [遍次回] `)],
    // 晚上 再 喝 两 杯, but 煮 到 浮 起来 再 加 半 碗 水.
    ["more", new RegExp(`(?:^|(?:[我你他她还要想能请给天]|[早晚]上|可以) )_ \\S+ ${NUMBER} [碗杯瓶份] `)],
    [
      "then",
      /(?:起来|熟|开|[水汤]) _ |(?:天|年|[天年月] 后|上|午|现在|以后|一会儿|[了完好]|干净|清楚) _|\S (?<!(?:[会想要还不别能]|欢迎|可以) )_ [去来] /,
    ],
    // 写 完 作业 再 玩, 换 双 鞋 再 走.
    ["then", /(?:完|换|吃|喝|洗|加|放|倒|休息|准备|一下) (?:\S+ )*(?<!(?:[想还要能会不没]|准备|可以) )_ \S/],
    ["then", (near) => near.before === "，" && /_ \S+ (?:一?点儿?|一些) (?:\S+ )*\S+ $/.test(near.around)],
    ["more", /_ \S+ (?:一?点儿?|一些|一?会儿) /],
    ["more", new RegExp(`_ (?:[往向] \\S+ |给 [我你他她] |多 )?\\S* ?(?:${NUMBER}|[碗杯瓶份]) `)],
    // 折叠， 再 用 胶水 粘 好.
    ["then", (near) => near.before === "，" && near.after !== "不" && isBeforeDoing(near)],
    [
      "even more",
      ({ before, after, kindOf }) =>
        kindOf(after) === "adj" &&
        !/^(?:先|别)$/.test(before) &&
        !/^(?:早|晚|多|少|努力|认真|仔细)$/.test(after),
    ],
  ],
  几: [
    // 能 不 能 多 做 几 瓶？
    ["a few", /_ (?![点号岁月楼路] ).*吗 $|(\S+) 不 \1 .*_ (?![点号岁月] )/],
    ["-odd", /[十百千万] _/],
    ["a few", ({ isAsked, after }) => !isAsked && !/^[点号岁月]$/.test(after)],
  ],
  出口: [
    ["to say out loud", /说 [不得] _/],
    ["export", /_ (?:增长|下降|额|量)|进口/],
  ],
  刻: [["to carve", ({ before }) => !counts(before)]],
  前: [
    ["before", /^挂 (?:电话 )?_ /],
    // 离开 办公室 前, but 站 在 门 前.
    [
      "before",
      /(?:^|\s)(?:离开|进入|购买|使用|出发|到达|参加|提交|打开|上车|下车|入住|登机|服用|填写|签署|操作|开始|结束|出门|[进出吃喝买用交填付寄签]) (?!.*(?:[在到往向天月年周]|小时|分钟) _?)(?:\S+ ){1,3}_ /,
    ],
    ["before", /\S月 底 _|[初旬] _ /],
    // 今年 前 三 季度.
    ["first", new RegExp(`_ ${NUMBER} (?:季度?|学期|轮) `)],
    [
      "first",
      new RegExp(
        `(?<!(?:[天年月周点日饭课节]|小时|分钟|睡觉|考试) )_ (?!一 )${NUMBER} (?:季度|季|周|名|位|件|局|排) `,
      ),
    ],
    ["before", /(?:出 锅|出 门|出 国|睡|走|临 \S+) _ /],
    [
      "before",
      new RegExp(
        `(?:[点日号]|周\\S|星期\\S|月底) _|\\S\\S _ ${NUMBER} (?:个 )?(?:[天周月年]|分钟|小时|星期) `,
      ),
    ],
    ["previous", /(?:^|[^一天年月周时钟] )_ 一 [^名]/],
    [
      "first",
      new RegExp(
        `(?<!(?:[天年月周点日饭课节]|小时|分钟|睡觉|考试) )_ (?!几 [天年])${NUMBER} (?:[名位个天次页章课]|[分小]\\S) `,
      ),
    ],
    ["the past", /_ 几 [天年]/],
    ["before", /(?:饭|课|节|睡觉|考试) _/],
    ["before", (near) => isBehindVerb(near) && near.before.length > 1 && !counts(near.after)],
  ],
  包: [
    ["guaranteed", /(?:^|\s)_ (?:甜|熟|会|退|换|好吃|教 会) /],
    ["packet", /(?:[了掉买吃抽] )[一两三四五几] _ $/],
    ["to give", /_ (?:了 )?(?:个 |一 个 )?(?:大 )?红包/],
    ["to leave to", /_ 在 \S+ 身上/],
    ["to give", /红包 .*_ /],
    ["packet", new RegExp(`${NUMBER} _ (?:\\S*[烟糖面药]|纸巾|饼干|薯片|零食|瓜子|种子) `)],
    [
      "to cover",
      ({ before, behind: [after, next = ""] }) => !isEdge(before) && after === "了" && isEdge(next),
    ],
    ["to wrap", /_ [紧严]/],
    ["to include", /_ (?:吃|住|水电|邮|早餐|午餐|教|会|车费) /],
    ["to make", /一边 _/],
    ["to make", /_ .*(?:饺|粽|馄饨|包子)/],
    ["to wrap", /_ (?:起来|[好上着住]) /],
  ],
  半天: [
    ["half a day", /不 到 _/],
    ["half a day", /上 _ 班/],
    ["a long time", /[了好这你我他] _/],
  ],
  又: [
    ["after all", /^(?:[我你他她]们? |这 )?_ (?:不 (?:是|傻|会|用|贵|远)|没 人) /],
    ["but", /^[我他她] _ (?:不好意思|舍不得|不 敢|不 忍心) /],
    ["again", /^(?:[我你他她] )?_ 不 想 .*了 $/],
    [
      "and",
      (near) =>
        near.kindOf(near.before) === "adj" &&
        (isBeforeAdjective(near) || (near.after === "不" && near.kindOf(near.behind[1] ?? "") === "adj")),
    ],
    ["but", /^_ (?:不 (?:敢|想|舍得|好意思|忍心)|怕|舍不得|不好意思) /],
    [
      "also",
      ({ before, said, around, kindOf }) =>
        said !== "" && kindOf(before) === "noun" && /^\S+ _ (?:没|没有|不) /.test(around),
    ],
    // 房租 贵， 人 又 多.
    [
      "also",
      (near) =>
        near.kindOf(near.before) === "noun" && isBeforeAdjective(near) && isEdge(near.behind[1] ?? ""),
    ],
    ["but", /想 .*_ [怕不没舍]/],
    ["both", /_ \S+ (?:\S+ )?又 /],
    ["and", /又 .*_/],
  ],
  号: [
    [
      "day of the month",
      new RegExp(
        `(?:月|每月|这 个 月|下 个 月|[在到从]|^)? ?${NUMBER} _ (?:前|之前|以前|以后|之后|早上|晚上|[上下中]午|截止|开始|当天|那天) `,
      ),
    ],
    ["size", /(?:[SMLX]+|[大中小加]) _/],
    ["number", /(?:抽|拿|排|叫) 到 .*_/],
    ["number", /(?:号码|弄|巷|门牌) .*_/],
    ["number", /弄 \S+ _/],
    ["number", /_ (?:柜|车|桌|窗|馆|门|机|床)/],
    ["number", /(?:街|路|楼|院|车厢|房间|这里 是|那里 是|住) (?:\S+ )?_|(?:^| )[我你他]们? 是 \S+ _ $/],
    ["size", /半 _/],
    ["size", /[大小] (?:了 )?一 _/],
    ["number", ({ before }) => !counts(before)],
    ["", /_ (?:\S*口|线|门|桌)/],
    ["day of the month", /几 _/],
  ],
  口: [
    ["sip", /喝 _/],
    ["bite", /[吃尝咬] _/],
    ["", /[叹喘吸松] (?:了 )?(?:一 )?_ 气/],
    ["sip", /喝 (?:了 )?一 _/],
    ["bite", /[吃咬尝] (?:了 )?一 _/],
    ["exit", /号 _/],
    ["entrance", /(?:[站铁路楼巷]|巷子|胡同|地铁|商场|^[村门]) _/],
  ],
  回头: [
    ["later", /_ (?:又|就|还|让|带|把|你|有)/],
    ["later", /_ (?:再说|[再见聊说给找发打请我咱]|我们|咱们|告诉|联系) /],
  ],
  坏: [
    ["broken", /快 _ (?:了 )?$/],
    ["gone off", /别 放 _ 了 /],
    [
      "oh no",
      ({ before, behind: [after, next = ""] }) => isEdge(before) && after === "了" && /^[，,！!]$/.test(next),
    ],
    ["gone off", /_ 了 的 (?:[菜饭肉鱼]|水果|牛奶|东西)/],
    ["gone off", /(?:牛奶|[肉鱼菜饭虾]|水果|苹果|\S*蛋糕|面包|\S*蛋|豆腐|豆浆|汤) (?:\S+ ){0,2}_ /],
    ["extremely", (near) => isExtreme(near) && near.after === "了"],
    ["broken", /_ (?:了|掉) /],
    ["broken", /(?:车|手机|电脑|机|电视|空调|电梯|灯|锁) _ [过在]/],
  ],
  多: [
    ["more", /比 \S+ _ $/],
    ["more", new RegExp(`(?:^|(?<!(?:[很太好]|这么|那么|\\S*[个十百千万]) ))_ (?:了 )?${NUMBER} `)],
    // 眼睛 多 亮, 多 漂亮 的 花.
    [
      "how",
      ({ before, rest, kindOf }) =>
        kindOf(before) === "noun" &&
        kindOf(rest[0] ?? "") === "adj" &&
        /^[啊呀]?$/.test(rest.slice(1).join("")),
    ],
    ["how", (near) => isBeforeAdjective(near) && /^_ \S+ 的 \S+ (?:[啊呀] )?$/.test(near.around)],
    ["much", /(?:吃|喝|说|睡|玩|想|花|买) (?:得 )?太 _ /],
    ["more", /(?<!么 )_ (\S)\1/],
    ["more", /[给为] \S+ _ /],
    ["more", new RegExp(`^(?:[又还] )?_ 了 ${NUMBER} `)],
    ["too much", /想 _ 了 $|^点 _ 了 /],
    [
      "how",
      (near) =>
        isEdge(near.before) && isBeforeAdjective(near) && near.after.length > 1 && near.rest.length < 3,
    ],
    ["more", /_ 长 (?:个|点)/],
    ["much", /收敛 _ 了 $/],
    ["", /没 _ 大/],
    ["more", /(?:要|得|会|想) _ [花带买付等睡吃]/],
    // 别 提 多 舒服 了, 多 好 啊.
    ["how", /(?:提|不管|无论|不论) _|(?:^| )有 _ \S+ $|(?<!(?:[这那]么|很|太) )_ \S+ 啊 $/],
    ["much", ({ before, after }) => before === "得" && isEdge(after)],
    ["too much", (near) => isBehindVerb(near) && near.after === "了"],
    ["much", ({ before, after, kindOf }) => kindOf(before) === "adj" && after === "了"],
  ],
  天: [
    ["", /[吵闹] 翻 了 _/],
    ["sky", /_ (?:\S+ )?塌/],
    ["heavens", /^_ [啊哪呐呀] $/],
    ["weather", /^_ (?:\S+ )?[冷热凉暖]/],
    ["", /聊聊 _/],
    ["sky", /[蓝黑晴] (?:的 )?_|_ (?:\S+ )?[黑亮晴蓝阴] /],
  ],
  好: [
    ["quite", /_ (?:一会儿|一阵|半天) /],
    ["very", /_ (?:痛|疼|痒|晕|饿|渴|吵|累) (?:[啊哦喔呀了] )?$/],
    [
      "ready",
      ({ around, said }) => /^[我你他她]们? _ 了 (?:[没吗] )?$/.test(around) && !/医生|大夫|病/.test(said),
    ],
    ["better", /(?:腿|手|脚|嗓子|牙|眼睛|咳嗽|腰) 还 没 _ $/],
    ["easy to", /^_ (?:找|走|写|学|用|做|停|记|拿|开|搬|洗|养|带) [吗不] /],
    ["good", /超 _/],
    ["good", /_ 到 (?!\S+ [楼层站])\S/],
    ["quite", /_ 一阵子?/],
    ["better", /_ (?:一?点儿?|一些|些) (?:了|没|没有|吗) /],
    ["better", /(?:天气?|情况) (?:会 |慢慢 )*(?:转|变) _/],
    ["quite", /_ 半天/],
    ["very", /得 _ (?![吗了吧呢啊])\S+ $/],
    ["well", /(?:睡|过|说|做|写|学|考|玩|唱|跳|打|踢|画|弹|相处|准备) 得 (?:\S+ )?_ (?:[吗了吧] )?$/],
    ["ready", /(?:饭|菜|汤|面|咖啡|茶|水) _ 了/],
    [
      "better",
      /(?:病|感冒|伤|身体|腿|牙|嗓子|肚子|眼睛) (?:(?:全|都|快|还|没|已经) )*_ (?:了|点|多|得 差不多)|(?:病|感冒|伤) 还 没 _ $/,
    ],
    ["luckily", /^还 _ (?:[没有我你他她]|没有|[我你他她]们) /],
    // 这 条 路 好 走, but 发 个 地址， 好 找 你.
    [
      "so that",
      (near) =>
        near.before === "，" && isBeforeVerb(near) && !MINDS.test(near.after) && !/^[像在]$/.test(near.after),
    ],
    [
      "easy to",
      (near) =>
        isBeforeVerb(near) &&
        (near.after.length === 1 || near.after === "相处") &&
        !MINDS.test(near.after) &&
        (/^(?:很|不|真|最|太|挺|更|特别|非常)$/.test(near.before) || near.kindOf(near.before) === "noun"),
    ],
    ["agreed", /说 _ [的了] /],
    ["properly", /(?<!没 )[坐站躺] _ /],
    [
      "so that",
      ({ before, after, kindOf }) => PEOPLE.has(before) && kindOf(after) === "verb" && !MINDS.test(after),
    ],
    ["very", ({ before, after }) => (PEOPLE.has(before) || isEdge(before)) && MINDS.test(after)],
    ["ready", /(?:马上|很快|一会儿|分钟) (?:就 )?_ (?:了 )?$/],
    ["well", /(?:看管|保管|管|照看|打理) _|[带做] _ (?:\S+ 的 )?(?:准备|\S+ \S*[物品李]) /],
    ["done", /[改写做洗修弄] _ (?:给|再|就|放|送|交) /],
    // 想 好 is "to decide".
    ["", /[想约] _/],
    ["better", /_ 多 了 /],
    [
      "well",
      (near) =>
        /(?:[睡考玩]|休息|照顾|保护|利用) (?:[不得] )?_/.test(near.around) ||
        (FASTENED.test(near.around) && near.kindOf(near.after) === "noun"),
    ],
    [
      "done",
      (near) =>
        isBehindVerb(near) &&
        (near.before.length === 1 || PREPARED.test(near.before)) &&
        /^(?:了|的|以后|之后|后|再|就)?$/.test(isEdge(near.after) ? "" : near.after),
    ],
    ["quite", /_ 几/],
    ["very", (near) => isBeforeAdjective(near) && !BEHIND_DEGREE.test(near.around)],
    // 安排 好 路线.
    ["well", /(?:保留|保管|安排|收拾|整理|打扫|照顾|保护|利用|控制|配合|管理) _/],
    ["done", (near) => isBehindVerb(near) && /^[写做洗修改弄煮烧炒缝画织取填订买付]$/.test(near.before)],
  ],
  对: [
    ["by the way", /^_ 了 [你我他她]们? \S/],
    [
      "by the way",
      ({ before, behind: [after, next = ""] }) => isEdge(before) && after === "了" && /^[，,]$/.test(next),
    ],
    ["to", /_ 一 (?:个|位) /],
    ["pair", /(?:^| )[买送戴生要] (?:了 )?_ \S/],
    ["by the way", ({ before, behind: [after, next] }) => isEdge(before) && after === "了" && next === "，"],
    ["to", /_ 本 /],
    ["pair", ({ before }) => counts(before)],
    ["facing", /_ 着 /],
    ["to", /^_ \S+ (?:[也都很不没]|越来越|非常|有|没有) /],
    [
      "to",
      ({ before, after, kindOf }) =>
        before !== "不" &&
        !counts(before) &&
        !isEdge(after) &&
        !/^[不吗了吧啊呢的]$/.test(after) &&
        (PEOPLE.has(after) || /^(?:noun|pron|det)?$/.test(kindOf(after))),
    ],
  ],
  少: [
    ["to be missing", /(?:^|[还就] )_ [一两三几] [双个把张本件位条只] /],
    ["stop it", /^[你您]? ?_ 来 /],
    ["to be missing", /_ 了 [一两几个双本件张条把只位] /],
    ["to be missing", /_ 了 (?:点 )?(?:什么|谁) /],
    ["to be missing", new RegExp(`还 _ ${NUMBER} `)],
    ["less", /比 .*_ 了/],
    ["too little", (near) => isBehindVerb(near) && near.after === "了"],
    ["missing", new RegExp(`[没不] _ (?:了 )?$|_ 了 ${NUMBER} `)],
    ["less", new RegExp(`(?<!${DEGREE} )_ [^了的一时 ]`)],
  ],
  差: [
    ["to be short of", new RegExp(`_ 个 ${NUMBER} `)],
    ["to be short of", /不 _ [这那我你他她] /],
    ["difference", /没 _ $/],
    ["to be missing", /(?:就|只|还) _ (?:\S+ )?(?:一 个|两 个|几 个|[你我他她] )/],
    ["to be short of", /_ (?:十分|五 分|一 刻)/],
    ["to differ", /_ (?:很 多|不 多|不少|太 多|一点) /],
    ["to be short of", new RegExp(`还 _|_ ${NUMBER} `)],
  ],
  并: [["at all", /_ (?:[不没非未]|没有|不是) /]],
  开: [
    ["to set", new RegExp(`_ (?:到 )?(?:\\S+) 度 `)],
    ["to drive", /(?:教练|司机|师傅|[我你他她]) (?:\S+ )?_ 得 (?:\S+ )?(?:不错|好|稳|真好|快|慢|太) /],
    ["to drive", /_ (?:快|慢)点/],
    ["to turn", /_ [大小] (?:一?点儿?|了|一些|声) /],
    ["to drive", /(?:^| )(?:往|往前|向前|往后|朝) (?:\S+ )?_/],
    ["to have", /_ 了 .*(?:天|小时|分钟|上午|下午|晚上) (?:的 )?会 $/],
    ["to drive", /[慢快] (?:点 )?_ $|^_ 回/],
    ["to start", /会 (?:几 点|什么 时候) _ /],
    ["to drive", /车子? (?:\S+ )?_ [到去进回]/],
    ["to drive", new RegExp(`_ 了 ${NUMBER} (?:个 )?(?:多 )?(?:小时|公里) `)],
    ["to boil", /[汤水] _ 了/],
    ["to hold", /_ (?:[个了过] )?(?:\S+ )?(?:派对|晚会|会议) /],
    ["to go", /会 _ 得 (?:\S+ )*(?:顺利|好|成功) /],
    ["to drive", /_ (?:[不得] )?[进出过回上下][来去] |_ 着 车 /],
    ["to run", new RegExp(`_ (?:[了着过] )?(?:${NUMBER} \\S )?(?:\\S+ )?\\S*(?:店|饭馆|餐厅|厂|公司) `)],
    ["to drive", /_ (?:得 )?(?:[很太] )?[快慢] /],
    [
      "to hold",
      /_ (?:[了过完个] |一 个 ){0,2}(?:\S*会|派对|会议) |会 (?:都 )?_ (?:完 了|得 (?:[太很] )?[多久长]) /,
    ],
    ["to boil", /水 .*_ (?:了 )?$|水 _ (?:了|后|以后) /],
    ["to prescribe", /_ .*药 /],
    ["to leave", /(?:车|飞机|船|高铁|地铁) .*_ (?:了 |的 时候 )?$/],
    ["to turn on", SWITCHED],
    ["to drive", /_ (?:[了过着] )?(?:\S+ ){0,3}\S*车 /],
    ["to drive", /着 _ $/],
  ],
  快: [
    // 急 得 快 疯 了.
    ["almost", /得 (?:[我他她] |人 )?_ (?!多 |一?点)\S+ 了 $/],
    ["almost", /_ (?:[饿累困冷热疼笑气吓渴忙烦]死|(?:[疯哭忘吐晕]|睡着|没 \S+) (?:\S+ )?了) /],
    ["fast", /_ 多 了 /],
    ["almost", new RegExp(`(?<!${DEGREE} )_ ${NUMBER} (?:个 )?(?:岁|年|月|天|小时|分钟|点|块|公里|斤|米) `)],
    ["almost", new RegExp(`^_ ${NUMBER} `)],
    ["almost", new RegExp(`[了过] _ (?:${NUMBER}|一半) `)],
    ["almost", new RegExp(`(?<!${DEGREE} )_ \\S+ (?:\\S+ )?(?:的 时候|时|前|之前) `)],
    ["soon", new RegExp(`(?<!${DEGREE} )_ ${IS_NEW.replace("\\S+", "(?:\\S+ )*\\S+")}`)],
    ["quickly", /_ [把给] /],
    ["quickly", (near) => isBeforeVerb(near) && !BEHIND_DEGREE.test(near.around)],
  ],
  怎么: [
    ["why", /_ \S+ 才 /],
    ["how", /_ (?:\S+ )?\S+ 的 $/],
    ["why", /_ \S+ 了 \S/],
    ["why", /_ \S+ 不 \S+ (?:了 )?$/],
    ["very", /不 _ \S/],
    ["however", ({ around, isAsked }) => !isAsked && /_ (?:\S+ )?[也都] /.test(around)],
    ["why", /_ .*得 (?:这么|那么) /],
    [
      "why",
      new RegExp(
        `_ (?:(?:[不没还又也都会是才]|在 (?:[这那]\\S*|家|\\S+ $)|这么|那么|没有|不是|突然|总是?|老是?) |(?:\\S+ )*${IS_NEW})`,
      ),
    ],
  ],
  排: [
    ["to queue", /_ (?:很|好|太|这么|那么) (?:久|长)/],
    ["to rank", /(?:产量|成绩|分数|业绩) (?:\S+ )*_ (?:到|在)/],
    [
      "to queue",
      new RegExp(
        `_ (?:[了着] )?(?:${NUMBER}|好几|很 多) .*(?:位|人|桌|号|队) |_ 起 (?:了 )?(?:长龙|长队|队) `,
      ),
    ],
    ["to queue", /_ (?:到 [你我他她]|第 |不 [上到]|得 上)/],
    ["to queue", new RegExp(`_ (?:了 |过 )?(?:半天|${NUMBER} (?:个 )?(?:半 )?(?:小时|分钟|钟头)) `)],
    ["to queue", /排队 .*_/],
    ["to queue", /(?:重新|后面|一起|先|慢慢) _/],
  ],
  最后: [
    ["the end", /[在到] _ (?!一 )\S/],
    ["last", /_ (?:\S+ )?(?:时间|机会|期限) /],
    ["last", new RegExp(`_ (?:${NUMBER} |的 \\S)`)],
  ],
  有: [
    ["to have", /^_ $/],
    ["there is", /^(?:\S+ )?_ 没有 /],
    ["", /_ 在 /],
    ["there is", /(?:[上里外边面中]|[这那哪]儿|附近|从前|以前|门口|世界|全国) _|^_/],
  ],
  来: [
    ["or so", /十 _ (?:个|分钟|天|年|岁|块|人|斤|公里|米|次) /],
    ["to bring", /^(?:那 |就 |再 |先 )?_ 个 (?!人)\S+ (?:吧 |呗 )?$/],
    ["", /看得出 _/],
    ["", /(?:^| )[进出回过上下] [不得] _/],
    ["to bring", /^(?:先|再|就|那就|那) _ [瓶杯碗份盘] /],
    ["to bring", /^_ (?:[一两三几半] )?(?:条|斤|只|块|盒|包|瓶|串|根|把) (?:\S+ )?(?:吧 )?$/],
    ["to bring", new RegExp(`给 [我你他她]们? _ ${NUMBER} `)],
    ["to do it", /自己 _ (?:吧 |就 好 |就 行 )?$/],
    ["to bring", /给 [我你他她]们? _ (?:[一两三几点个份]|点儿) /],
    ["to do it", /^我 _ (?:吧 )?$/],
    ["", /^(?:[我你]们?|谁) _ (?:开门|关门|关灯|开灯|接电话|洗碗|倒水|做饭|喂|尝|拍|唱|带|抬|扶|找|猜) /],
    ["", /(?:大家|[我你]们) _ 想 /],
    // 走 来 走 去.
    ["back and forth", /(\S+) _ \1 去 /],
    ["to bring", new RegExp(`^_ (?:${NUMBER} )?[个份碗杯瓶] (?!人 )`)],
    [
      "",
      /(?:[我你咱他她]们?|谁|您) _ (?:付|做|开|拿|帮|承担|解决|决定|分|念|读|唱|背|算|教|讲|擦|扫|扮|演|猜|挑|选|照顾|倒|端|炒|煮|提|背|抱|换|修|定|介绍|说|写|洗|点|切|炒|弄|搬|请|买单|做饭|回答|试试?|联系|订|准备|安排|打扫|收拾|处理|负责|通知) /,
    ],
    ["", /对 .*_ 说/],
    ["", ({ before, after, kindOf }) => kindOf(before) === "verb" && before.length === 1 && counts(after)],
    ["", /\S _ 着 $/],
    ["", /板起脸 _|[^从] 起 \S+ _ |[天年月] _ 的 /],
    ["to bring", new RegExp(`_ (?:点儿?|${NUMBER} [碗杯瓶份盘斤壶串张]) `)],
  ],
  根本: [["at all", /_ (?:[不没]|没有)/]],
  死: [
    ["deeply", /睡 _ /],
    ["no matter what", /_ [都也] [不没]/],
    ["extremely", /想 _ [我你他她] /],
    ["fixed", /话 说 _/],
    ["extremely", isExtreme],
  ],
  // 没有 学 不 会 的 东西: it is the thing that isn't there.
  没有: [
    ["or not", ({ before }) => before === "有"],
    ["no", /^_ $/],
    ["there is no", /(?:就|里|上|世界|[这那]儿) _ (?:\S+ )+的 \S+ $/],
    ["not", isBeforeVerb],
    ["not", /了 _ $/],
    ["not", ({ before, after, isAsked, kindOf }) => isAsked && isEdge(after) && kindOf(before) === "verb"],
    // 没有 我 做 的 好吃.
    [
      "not as",
      ({ after, rest, kindOf }) =>
        (PEOPLE.has(after) || /^(?:[今昨明]天|以前|[这那])$/.test(after)) &&
        rest.length > 1 &&
        kindOf(rest.at(-1)!) === "adj",
    ],
    ["not", ({ after, behind: [, next = ""], kindOf }) => kindOf(after) === "adj" && isEdge(next)],
  ],
  点: [
    ["a little", new RegExp(`^(?:\\S+ )?[多少] _ (?!${NUMBER} |个 |菜|外卖)\\S`)],
    ["to set fire to", /(?:把|差点) (?!火)(?:\S+ )+_ 着 /],
    ["a little", /(?:^| )[慢快轻小] _ /],
    ["a little", /(?:^| )[种养] _ (?:花|菜|葱|草|树|多肉) /],
    ["to order", /^(?:那 |还是 )?(?:[我你他她]们?|谁) (?:先 |来 )?_ (?:吧|呗|嘛) /],
    ["to order", /(?<!给 )(?:^| )(?:[我你他她]们?|谁|大家) _ (?:什么|啥|(?:多|少|错|够|齐|好) 了) /],
    ["to order", /^_ (?:多|少|错|够|齐) 了 /],
    ["to click", /_ (?:进[去来]|不 开|不 进去) /],
    // 种 点 花, 说 点 什么.,
    [
      "a little",
      (near) =>
        isBehindVerb(near) &&
        near.before.length === 1 &&
        !/^(?:帮|替|给|请|记|忘|到|差|点|用|试|说好)$/.test(near.before) &&
        !isEdge(near.after) &&
        !counts(near.after) &&
        !/^(?:[了着过的头火灯个完好不得开]|一下|进去|起来)$/.test(near.after),
    ],
    ["to order", /(?:记得|要不|那就|可以|帮 我) _ (?!开|一下|火|头)/],
    ["a little", /着 _ /],
    ["to click", /_ (?:了 )?(?:半天|好几 下|几 下|几 次|两 下|好几 次) /],
    [
      "a little",
      /(?:^|\s)[包回送带找装搬挑垫补铺学教写画帮干整搞添存借换抹擦涂淋洒挤抓剪折] _ (?:什么|别的|\p{Script=Han}{2,}|[钱水菜肉米油盐糖酒茶药书花汤饭面]) /u,
    ],
    // 点 个 外卖, but 点 个 头.
    ["to order", ({ before, around }) => !counts(before) && /_ (?:了 )?个 (?!头|赞|火|灯|烟)\S/.test(around)],
    ["to light", /_ (?:[了上着] )?(?:\S+ )?(?:蜡烛|香|火把) /],
    ["to order", /给 [我你他她]们? _ (?:个|份|杯|碗|了) /],
    ["to order", /(?:^| )(?:别|没|先|想|不想|随便|多|少) _ (?!头|火|灯|着)|^[我你他她]们? _ 的 /],
    ["point", /^[这那] _ [我你他她]/],
    [
      "a little",
      ({ before, after }) => PEOPLE.has(before) && !isEdge(after) && !counts(after) && after !== "了",
    ],
    [
      "to light",
      /(?:^|(?:^| )[我你他她把先再去] )_ (?:[了上着] )?(?:[一几两] )?(?:[根支盏个] )?(?:蜡烛|烟|灯|火|香) /,
    ],
    ["point", new RegExp(`${NUMBER} _ (?:要 说|意见|建议|要求|原因|不同) `)],
    ["to nod", /点 [了一] _ 头 /],
    ["point", /[这那] _ (?:很|最|非常|我|不 |特别|要)/],
    // 三 点 五 公里, but 三 点 五 分.
    [
      "point",
      ({ before, after, behind: [, next = ""] }) =>
        counts(before) && /^[零三四五六七八九]$/.test(after) && !/^[分刻]$/.test(next),
    ],
    ["to tap", /_ (?:[这那](?:里|儿|个)|\S+[角边]|链接|下载|确定|发送|保存|关注) /],
    ["to light", /火 _ 着/],
    ["a little", /[买喝吃来做拿加带倒有弄炒煮放切盛剩留穿拌撒] _ \S/],
    ["to order", new RegExp(`(?<!${NUMBER} )_ [杯碗份瓶] `)],
    [
      "to order",
      new RegExp(
        `(?<!${NUMBER} )_ (?:了 )?(?:[一几两三] [杯碗盘瓶道] |(?:\\S+ )?(?:\\S*菜|餐|\\S*咖啡|奶茶|饮料) )`,
      ),
    ],
    ["to tap", ({ before, after }) => !counts(before) && /^(?:[开击]|一下)$/.test(after)],
    [
      "to order",
      /(?:随便|[都想要现]) _|[我你他她们] _ 的 |(?:^|[^\d一二三四五六七八九十] )_ (?:了 )?(?:菜|外卖|什么|[一几两] [个份])/,
    ],
    ["a little", /[这那] _ \S/],
    // 出 了 点 事故.
    ["a little", ({ before, after }) => before === "了" && !isEdge(after) && after !== "头"],
    // 贵 了 点, 慢 点.
    [
      "a little",
      ({ before, earlier, kindOf }) => kindOf(/^[了得]$/.test(before) ? earlier : before) === "adj",
    ],
    ["to order", ({ before, after }) => !counts(before) && /^[完好了]$/.test(after)],
    ["to order", /(?:[再先来你我]|自己|随便|现在|慢慢) _ $/],
    ["a little", ({ before, after }) => isEdge(after) && !counts(before) && !isEdge(before)],
  ],
  照: [
    ["photo", /(?:旅游|结婚|生活|毕业|证件|工作|自拍) _ /],
    [
      "according to",
      /_ (?:表|规定|计划|顺序|原样|老规矩|[我你他她您]们? ?(?:说|教|写|讲|给|的 (?:意思|话|方法|办法)))/,
    ],
    ["to shine", /(?:阳光|太阳|月[光亮]|灯光?) (?:\S+ )*_/],
    ["to follow", /_ 着 \S|_ (?:\S+ ){1,3}(?:做|说|写|念|画|办|抄|来|唱) $/],
    ["to shine", /_ [在进着] /],
  ],
  片: [
    ["area", /一 大 _ /],
    ["tablet", new RegExp(`药 |次 ${NUMBER} _`)],
    ["a wave of", /一 _ \S*(?:叫|声|笑|哭|欢呼|混乱) /],
    ["", MEASURED],
  ],
  病: [["to be ill", /_ [了倒得]/]],
  章: [["chapter", new RegExp(`${NUMBER} _`)]],
  站: [
    ["to stand", /_ (?:累|这儿|那儿|这里|那里|这边|那边|中间|门口) /],
    ["to stand", /(?:[往向] \S+|靠边|这边|那边|这儿|那儿) _ /],
    [
      "to stand",
      new RegExp(`(?:^| )(?:[要得想能会别]|一直) _ |_ (?:了 )?${NUMBER} (?:个 )?(?:多 )?(?:小时|分钟|天) `),
    ],
    ["standing", /_ 票/],
    ["stop", /(?:[过到下上几错]|这|那) _/],
    ["to stand", /(?<!到 )_ (?:[着在了起住好直得成满不]|起来|过[去来]) /],
  ],
  背: [
    ["to carry on one's back", /书包 (?:\S+ )?_ |_ (?:着 |了 |个 |上 )*(?:\S*包|孩子|吉他|筐) /],
    ["unlucky", /(?:手气|运气|最近) (?:\S+ )*_ $/],
    ["to learn by heart", /_ 不 (?:出|下来|完|会|住|熟|了)/],
    ["to learn by heart", /_ 了 .*才 背/],
    ["to learn by heart", /_ .*(?:单词|课文|诗|生词) |(?:单词|课文|诗|生词) .*_/],
    ["to recite", /_ (?:成|得|不 出|完|一 遍)/],
  ],
  花: [
    ["to spend", /(?:[月天周年次钱我你他她]|今天) _ 得 /],
    ["to spend", /(?:^| )(?:别|不|要|乱|少) _ (?!的|店)\S|_ (?:多少|那么|这么|太) /],
    ["spotted", /只 _ 的/],
    ["to spend", /_ [不得] (?:了|起|完)/],
    ["spotted", /^_ 的 $|_ (?:猫|狗|小猫|小狗|母鸡) /],
    ["to spend", /(?<!的 )_ (?:[这那]个?|太 多|很 多|不少) 钱 /],
    ["blurred", /眼睛? (?:\S+ )?_ /],
    ["to spend", /够 _|钱 (?:\S+ ){0,3}_ (?:在|[了完光] )/],
    ["to spend", /(?<!的 )_ (?:[了过] )(?:\S+ ){0,3}(?:钱|时间) /],
    ["to cost", new RegExp(`(?<!的 )_ (?:了 )?[我你他她] (?:整整 |快 )?${NUMBER} `)],
    ["to spend", new RegExp(`(?<!的 )_ (?:了 )?(?:${NUMBER}|钱|时间|光|掉) `)],
  ],
  要: [
    ["to be about to", /^_ \S+ 的 时候 /],
    [
      "will",
      /(?<!(?:^| )(?:[我你他她]|[我你他她]们) )_ (?:[今明后]天|周\S|星期\S|下周|\S+ 点|下 个 \S+) (?:\S+ )?才 /,
    ],
    // 比 平时 要 低 三 成.
    ["to be", /比 .*_ (?:\S*[高低多少快慢大小长短贵早晚好]) |(?:几率|人数|价格|温度|费用) _ (?:[高低多少]) /],
    ["must", /_ 一 (\S+) 一 \1 \S/],
    // 饭 要 凉 了.
    [
      "to be about to",
      ({ before, around, kindOf }) =>
        kindOf(before) === "noun" &&
        !new RegExp(`^${FAMILY}$`).test(before) &&
        /_ (?:\S+ ){1,3}了 $/.test(around),
    ],
    ["to have to", /(?:天|周\S|星期\S|[早晚]上|[上下]午) _ (?:考试|上课|上班|开会|加班|值班) /],
    ["will", /(?<!(?:^| )(?:[我你您他她]|[我你他她]们) )_ (?:减少|增加|延长|取消|推迟) /],
    ["will", new RegExp(`_ ${HAPPENS} `)],
    ["to take", /_ 多 (?:久|长 时间) /],
    ["will", /(?:估计|可能|大概|恐怕|看来|看样子) (?:[还又] )?_ /],
    ["will", /_ (?:下[雨雪]|刮风|降温|变) /],
    ["to be about to", (near) => isBeforeVerb(near) && ENDS_NEW.test(near.around)],
    ["to be about to", /[刚正] _ \S/],
    ["to need to", /_ [花背画] /],
    ["to cost", new RegExp(`_ (?:多少 钱|${NUMBER} (?:多 )?[块元]|\\S*[十百千万]\\S* (?:多 )?$)`)],
    ["to take", new RegExp(`_ ${NUMBER} (?:个 )?(?:[多半] )?(?:小时|分钟|[天年]|月|星期|礼拜) `)],
    ["to have to", /_ 自己 \S/],
    [
      "want to/have to",
      ({ after, behind: [, next], kindOf }) =>
        !isEdge(after) && !counts(after) && /^(?:verb|adv|adp|adj)?$/.test(kindOf(after)) && next !== "的",
    ],
  ],
  想: [
    ["to think", /^我 _ 也 是 /],
    ["to miss", /好 _ [你我他她] /],
    ["to think", /^我 _ 是|_ (?:太 )?多 了 /],
    ["to miss", /_ [你我他她] 了 吗 $/],
    ["to think", /_ 来 想 去/],
    [
      "to think",
      /^我 _ (?:[他她它这那]|[他她它]们|这个|那个|\S+ \S+) (?:不 会|会|可能|应该|大概|一定|也许|是|肯定|不是) /,
    ],
    ["to think", /(?:别|不要) _ (?:[得那这]|那么|这么|太|多)|_ 太 多 |想 _ 看 |_ 想 看 /],
    ["to miss", /好 _ (?:[你他她我]|\S*[爷奶爸妈]|家|[你他她]们) $/],
    ["to miss", /_ 死 [我你他她] |_ (?:\S*[爷奶爸妈]|家|家人|孩子) (?:了|啦) /],
    ["to think of", /_ (?:个 )?办法 /],
    ["to decide", /_ 好 /],
    ["to think", /[^现] 在 _|_ 什么 (?:[呢啊] )?$/],
    ["to think", /_ (?:[了过着一到通起得]|出来|起来|明白|清楚)/],
    ["to miss", /_ (?:[你我他她家]|妈妈|爸爸|你们|老家) (?:了 |的 时候 )?$/],
    ["to think", /\S _ $/],
  ],
  坐: [
    ["to take", /(?:地铁|公交|飞机|高铁|火车|\S车) (?:\S+ )?_ (?:反|错|过) /],
    ["to take", new RegExp(`_ ${NUMBER} 号 线 `)],
    ["to seat", new RegExp(`(?:能|可以|够) _ (?:下 )?${NUMBER} `)],
    ["to take", new RegExp(`_ (?![在着下到])(?:\\S+ ){0,4}(?:${VEHICLE}|站) `)],
  ],
  请: [
    ["to ask", /_ (?:[他她]们?|(?!大家)\S*[学师友生妈爸哥姐弟妹]) (?:\S+ )*\S/],
    ["to treat", /_ (?:了 )?(?:[我你他她]们?|人家|大家|\S*[友学事娘妈爸]) (?:\S+ )*(?:吃|喝|看 电影) (?!药)/],
    ["to invite", /_ (?:亲戚|朋友|同事|同学|邻居) (?:们 )?(?:来|去|到) /],
    ["to hire", /_ (?:了 )?(?:个 |一 个 |一 位 |位 )(?:师傅|阿姨|保姆|律师|家教|教练|护工) /],
    ["to invite", /_ 大家 (?:来|去|到) (?:家里|我 家|玩|做客) /],
    ["to treat", /_ .*下馆子/],
    ["to ask", /_ (?:[我你他她]们?|\S*[哥姐弟妹爸妈友]) (?:当|做|去|来|帮) /],
    ["please", /_ (?:不要|别|勿|先|在|将|把|于) /],
    ["to treat", /_ (?:[我你他她]们?|大家) (?:吃饭|吃|喝|看 电影|吃 \S+|撮) /],
    ["to treat", /的 _ [吃喝]/],
    ["to treat", /(?:\S _ \S+|(?:^| )_ (?:[他她]们?|朋友|同事|客人)) (?:\S+ )?[吃喝看] /],
    ["to treat", /[我你他她] _ (?:的 |吧 |了 )?$/],
    ["to invite", ({ before, after }) => !isEdge(before) && PEOPLE.has(after)],
  ],
  走: [
    ["to go", /^_ $/],
    ["to leave", /(?:肯|愿意|舍得|舍不得|还 不) _ (?:[了啊吗] )?$/],
    ["to leave", /^[我你他她]们? (?:先 )?_ 了 (?:[啊哦呀哈] )?$/],
    ["to leave", /[^走 ] 一 _ $/],
    ["to leave", /临 _/],
    ["to leave", /(?:才 能|可以|能) _ (?:[吗了] )?$/],
    ["to leave", /_ 时 /],
    ["to go", /^_ (?:吧|啊|啦) /],
    ["to leave", /_ 光 /],
    ["to run", /[表钟] (?:\S+ )?_|_ 的 [表钟]/],
    ["to leave", /(?:几 点|时候|周\S|星期\S) _ (?:[的呢啊] )?$/],
    ["to leave", /(?:就|该|得|想|要|不|别|刚|早|天|现在|[早晚]上|[上下]午|马上) _ (?:[吧了啦吗] )?$/],
    ["to leave", /先 _ (?:了 |吧 )?$/],
    ["away", /(?:[飞冲拿带搬偷跑抢开送吹接借取赶骑抱租卖买拉推叫]) _/],
    ["to leave", /再 _ (?:吧 )?$/],
    ["to leave", /_ (?:之前|以后|之后|前|后|的 时候) /],
    ["to leave", /\S _ (?:了|啦) (?:[吗吧] )?$/],
    ["away", (near) => isBehindVerb(near) && near.before.length === 1 && !NO_WAY.has(near.before)],
  ],
  车: [["bike", /骑 _/]],
  送: [
    ["to see off", /_ [我你他她]们? (?:走|上车|离开) /],
    ["to bring", /_ (?:[把个点些份] )?\S+ (?:的 )?过来 /],
    [
      "to see off",
      /^我 (?:[来去] )?_ [你您] (?:吧 )?$|去 _ (?:一下 )?(?:[我你他她] (?:的 )?)?(?:朋友|客人|同学|同事|\S*[爸妈]) $/,
    ],
    ["to see off", /_ 完 (?:[他她]们|客人|爸妈|朋友)/],
    ["to give", /买 .*_ (?:[一二两三]|\d) ?/],
    ["to take", /_ 完 (?:[我你他她]|孩子|\S*[子女]) /],
    ["to bring", /_ 了? ?(?:过来|来) /],
    ["to take", /开车 _/],
    ["to deliver", /(?:几 点|时候|今天|明天) _ 到/],
    ["to bring", /_ (?:[上进过出]来|[上进出]去) /],
    ["to deliver", /_ 错/],
    ["to see off", /(?:不用|别) _ (?:了 )?$/],
    ["to deliver", /(?:快递|外卖|包裹|货|餐|蛋糕) (?:\S+ )?_/],
    ["to deliver", /_ (?:来|过来|上门) /],
    ["to take", /_ (?:\S+ )?(?:[到去回进往上]|上学|上班|回家|医院|机场|车站|学校|幼儿园) /],
  ],
  过: [
    ["to go over", /_ (?:了 )?[一两几] 遍 /],
    ["after", new RegExp(`^_ 了 (?:\\S*节|中秋|年|冬天|夏天|${NUMBER} 岁?) `)],
    ["past", new RegExp(`刚 _ (?:了 )?${NUMBER} (?:点|岁)`)],
    ["to pass", new RegExp(`_ 了 ${NUMBER} 站 `)],
    ["to pass", /考 [不得] _/],
    [
      "to pass",
      ({ around, said }) =>
        /考|面试|审核|体检|科目/.test(said) && /(?:没|没有|终于|都) _ (?:了 )?$/.test(around),
    ],
    ["to pass", /(?:考试|面试|驾照|审核|体检|[四六]级|签证|答辩) (?:\S+ )?_ (?:了 )?(?:[吗没吧] )?$/],
    ["to pass", /让 [我你他她]们? _ (?:一下 )?$/],
    ["to live", /(?:一 个 人|自己) _ [也都就] /],
    ["to pass", ({ follows, after }) => after === "得" && follows("时间")],
    ["to live", /(?:一 个 人|自己) _ (?:[的了呢] )?$/],
    ["after", new RegExp(`^_ 了 ${NUMBER} (?:个 )?(?:天|年|月|周|小时|分钟|星期|会儿) `)],
    ["in", /^_ (?:[一两三几] (?:天|年|周)|一会儿|会儿|一阵子?) /],
    ["to celebrate", /_ (?:\S+ )?大寿/],
    ["after", /^_ 了 (?:一会儿|[一两三几半] \S)/],
    ["to pass", /时间 _ 得|从 \S+ _ $/],
    ["to spend", /(?:周末|假期|[寒暑]假|生日|日子) (?:怎么 )_ /],
    ["past", new RegExp(`_ 了 ${NUMBER} 点 |[走跑开飞] _ (?!了|没|吗|很|几)\\S`)],
    // 他 说 过 两 天 就 来.
    ["in", /[说讲] _ (?:一会儿|[一两三几] (?:个 )?(?:天|年|月|星期|小时)) (?:就|再|会) /],
    ["to cross", /(?<![去来到走见看逛] )_ .*(?:马路|桥|河|街) /],
    ["round", /[转回扭] (?:[不得] )?_ [头身]/],
    ["past", /坐 _ 站/],
    // 过 两 天 来, but 住 过 几 年.
    ["in", (near) => !isBehindVerb(near) && near.before !== "没" && IN_A_WHILE.test(near.around)],
    ["", /[接递] _ \S/],
    ["to celebrate", /_ (?:\S*节|年|(?:\S+ 岁 )?生日|除夕|圣诞) /],
    ["to pass", /(?:时间|日子) _ (?!得)\S/],
    ["to live", /_ 得 /],
    ["to spend", /_ (?:周末|假期|日子|暑假|寒假|一生) /],
  ],
  还是: [
    ["", /\S _ [我你他她]们? \S+ 的 $/],
    ["still", /(?:最后|怎么|结果) _/],
    // 喝 茶 还是 喝 咖啡, 你 去 还是 我 去.
    ["or", /(?:^| )(\S+) (?:\S+ )?_ \1 |(\S+) _ \S+ \2 /],
    ["still", /_ (?:原来|老样子|以前|那样)/],
    ["had better", /_ .*吧 $|_ (?!.*最 ).*(?:比较好|[好快]|方便) $/],
    [
      "or",
      (near) =>
        /无论|不管|不论/.test(near.around) ||
        (near.kindOf(near.before) === "noun" && near.kindOf(near.after) === "noun"),
    ],
    ["still", ({ isAsked }) => !isAsked],
  ],
  还: [
    ["", /_ 真的 /],
    ["still", /_ [愣站坐躺呆睡等] 着 /],
    ["", /_ (?:挺|蛮) /],
    ["also", /_ (?:要|想|想要|需要|有) (?:\S+ )?(?:别的|其他|什么) /],
    ["also", /_ (?!剩|差|少|欠|是|没|忘|算|到|过|好)\S{1,2} 了 (?!吗|吧|啊|呢)\S+ /],
    ["also", new RegExp(`[我你他她] _ 会 ${CAN_DO} `)],
    ["even", /(?:半夜|下雨|生病|周末) _ \S/],
    [
      "also",
      ({ follows, around, rest, kindOf }) =>
        follows("除了") ||
        (/^\S+ _ (?:[给帮替]|送|请) (?:了 )?(?:我|你|他|她|大家|[我你他她]们) /.test(around) &&
          rest.slice(2).some((word) => kindOf(word) !== "adj" && !/^[了的吧吗]$/.test(word))),
    ],
    // 还 好 没 下雨.
    ["", /^_ 好 (?:[没有我你他她]|没有|[我你他她]们) /],
    ["even", /时候 (?:\S+ )?_ [塞送给帮请]/],
    ["quite", /_ 算 \S/],
    ["", /_ 真 /],
    ["also", /^(?:[早晚]上|中午|[上下]午|后来|周末|昨[天晚]) _ (?:[请买送给帮带去做吃]|有) /],
    [
      "also",
      ({ before, after, around, isAsked }) =>
        before === "，" && !isAsked && !/^(?:[没不在早小是老]|没有|记得)$/.test(after) && !STILL.test(around),
    ],
    ["quite", /_ (?:不错|可以|行|好) (?:吧 |啦 )?$/],
    ["even", /比 .*_ \S/],
  ],
  还有: [
    ["there is still", /^(?:[我你他她]们? )?_ (?:时间|空位|位子|位置|票|机会|希望) /],
    ["there is also", /^_ 人 /],
    ["there is still", new RegExp(`_ ${NUMBER} (?:个 )?(?:多 )?(?:[天年月站]|分钟|小时|星期|公里) `)],
    ["there is still", /\S _ \S/],
  ],
  经过: [
    ["after", /^_ (?:\S+ )*(?:努力|学习|讨论|商量|考虑|治疗|练习|训练|[天年月]) /],
    ["course", /的 _ /],
  ],
  都: [
    ["even", /[我你他她] _ (?:不 睡|没 (?:看|理|问|说|回|碰|动)) |^这 种 \S+ _ /],
    ["even", /活 _ \S 不 /],
    ["even", /_ (?:没用|不 管用|白费) /],
    ["even", /(?:^| )(?:[腿手脚嗓眼脸]|嗓子|眼睛|衣服) _ \S+ (?:皱|破|哑|肿|红|麻|酸|软|疼|断|湿) 了 $/],
    ["even", /(?:走路|说话|上楼|喝水|睡觉|翻身) _ (?:得|费劲|困难|喘|疼) /],
    ["even", /(?:^| )连 .*_/],
    [
      "even",
      /(?:^| )(?:饭|话|水|觉|鞋|脸|牙|名字|招呼|手机|钥匙|厕所|钱包) _ (?:忘|顾不上|(?:没|没有)(?! 电)|不 (?:想|洗|说|吃|喝|让|敢|会)) /,
    ],
    ["even", /(?:^| )[我你他她] _ (?:没|没有) (?:听见|听到|听清|注意|发现|察觉|想到|反应|来得及|认出|看清)/],
    ["even", /^[我你他她] _ 不 (?:知道|敢|记得|好意思|相信|认得) /],
    ["already", /(?:[饭菜面汤粥肉]|冰|雪糕|冰淇淋) _ (?:坨|化|馊|臭|烂|软|硬) 了 /],
    ["even", /(?:窗户|门|灯|电话) _ 不 敢 /],
    ["even", new RegExp(`我 _ (?:\\S+ )了 ${NUMBER} \\S+ $`)],
    ["even", /(?:回家|\S天|吃饭|睡觉|上课|出门|见面|说话) _ (?:不 敢|不想|没 \S+) /],
    // 锅 都 刷 不 干净, but 我们 都 看 不 懂.
    [
      "even",
      ({ before, around, kindOf }) =>
        kindOf(before) === "noun" &&
        !/[们人家些]$/.test(before) &&
        /^(?!.*[和跟与] ).*_ \S 不 \S+ (?:了 )?$/.test(around),
    ],
    ["even", /得 [我你他她]们? _ /],
    ["even", /[害搞弄] [我你他她]们? _ /],
    ["even", /^\S+ _ (?:没|不) \S+ 就/],
    ["already", /^_ (?:快 )?(?:\S*月|\S+ [点岁]|\S*年级) /],
    ["already", new RegExp(`^_ ${NUMBER} .*了`)],
    // 我 自己 都 忘 了, 看 都 不 看, 动 都 动 不 了.
    ["even", /自己 _|(?:^| )(\S+) _ (?:\S+ )?\1 /],
    ["already", /(?:[饭菜天水面汤茶]|咖啡) _ (?:\S+ )?[凉冷黑亮糊干开] 了 /],
    ["even", /(?:^| )(?:声音|嗓子|脸|眼睛|整个 人|[腿手脚心头嘴汗]|肚子) _ \S+ 了 $/],
    ["already", /[我你他她] _ \S+ [好完到] 了 /],
    ["already", /天 _ (?:快 )?[黑亮暗] |_ (?:\S+ )?(?:这么|那么) \S+ 了 $/],
    ["all", /(?:[今昨]天|这|整整) 一 [天夜年] _/],
    // 关 了 灯 都 找 不 着, 司机 都 快 睡着 了.
    [
      "even",
      (near) =>
        /^\S+ 了 \S+ _ (?:\S+ )?[不没] /.test(near.around) &&
        near.kindOf(near.around.split(" ")[0]!) === "verb",
    ],
    ["even", /[员师长人生机友手妈爸哥姐弟妹] _ 快 .*[了啦] /],
    ["even", /(?:一点儿?|一句|一次|(?:^| )一 \S+) (?:\S+ )?_ (?:\S )?(?:[没不]|没有)/],
    ["already", /[我你他她您] _ 快 .*[了啦] /],
    ["already", new RegExp(`(?:(?:^|[你他她您] )_ (?!别)|_ .*${NUMBER} ).*${IS_NEW}`)],
  ],
  高: [
    ["drunk", /喝 _ 了/],
    ["high", /(?:气温|温度|度数|价格?|房价|山|楼|水平|血压|成绩|工资|分数|要求|质量|声音|墙|[跳飞爬] 得) /],
  ],
  到: [
    [
      "",
      ({ before, after, kindOf }) =>
        /^[气笑哭累饿热忙困吓痛疼急美帅好多贵]$/.test(before) &&
        /^(?:verb|adj)$/.test(kindOf(after)) &&
        !/^(?:天[亮黑]|晚)$/.test(after),
    ],
    ["to", /[寄送运发] (?!不 )(?:\S+ ){1,3}_ \S/],
    ["until", /只 _ \S|(?<!每 )_ (?:月底|年底|周末|年初|下周|下 个 月|星期\S|周\S) $/],
    ["", /(?:了解|感受|意识|注意|考虑|体会|观察|联系|接触|感觉|预料|回忆|联想) _ /],
    ["to be present", /(?:^| )[应实] _ /],
    ["to arrive", new RegExp(`[晚早] _ (?:了 )?${NUMBER} `)],
    ["to arrive", /新 _ /],
    [
      "to",
      ({ before, behind: [place = "", next = ""], kindOf }) =>
        /^(?:[我你他她请再先都]|[我你他她]们|明天|一起|)$/.test(before) &&
        kindOf(place) === "noun" &&
        place !== "家" &&
        /^(?:verb|adv)$/.test(kindOf(next)) &&
        !/^(?:发现|看见|是|有)$/.test(next),
    ],
    ["", (near) => isResult(near) && !REACHED.test(near.around.replace("_", "到"))],
    ["to", /(?:推迟|提前|延长|改|拖|调) _ \S/],
    ["to", /第 ?\S+ \S+ _ 第/],
    ["until", /截止 _/],
    ["to", /从 .*_ \S/],
    // 机场 到 市中心 四十 分钟.
    ["to", /\S[站场店校园馆京海州] _ \S.*(?:分钟|小时|公里|多 [远长久]|远|近) /],
    ["to", new RegExp(`(?:[点分月日号]|(?:周|星期)\\S) _ (?:${NUMBER} [点月日号]|(?:周|星期)\\S) `)],
    ["until", new RegExp(`(?<!不 )_ (?:(?:早上|[上中下]午|晚上|凌晨|夜里) )?${NUMBER} 点 `)],
    [
      "to get to",
      new RegExp(`(?<![不走跑爬搬换改] )_ ${NUMBER} (?:号 \\S*[口厅线站门楼室间厢桌窗]|[楼层]) `),
    ],
    ["until", /\S _ (?:半夜|深夜|很晚|现在|天亮|天黑|最后) /],
    ["to reach", (near) => near.before === "不" || (!isBehindVerb(near) && REACHES.test(near.around))],
    ["to", /(?:[点分月日号年]|\S[上天]) _ (?:\S*[上下中]午|\S+[上天]|\S*[年月]|周\S|星期\S) /],
    // 红 到 耳根, but 快 到 了.
    [
      "to",
      ({ before, after, kindOf }) =>
        kindOf(before) === "adj" && !/^(?:[快早晚]|差不多)$/.test(before) && !isEdge(after) && after !== "了",
    ],
    ["to", new RegExp(`_ ${NUMBER} 度 `)],
    ["to", ({ before, after }) => MOVES.test(before) && !isEdge(after) && !/^[了的过]$/.test(after)],
    [
      "until",
      ({ before, after }) =>
        before.length === 1 && /^(?:中午|[早晚]上|半夜|深夜|天亮|最后|现在|[今明后]天)$/.test(after),
    ],
    ["to", /^_ (?:\S+[上下里外边面口旁]|\S+[楼站院店馆场]) (?!再|就|给)\S/],
    ["", /[按碰踩] _/],
  ],
  读: [["to study at", STUDIED_AT]],
  念: [
    ["to nag", /(?:会|爱|一直|老|又) _ (?:[了啊] )?$/],
    ["to nag", /被 (?:\S+ )*_/],
    ["to nag", /_ 了 [我你他她] /],
    ["to nag", /别 (?:再 )?_ 了/],
    ["to study", /_ 完 了? ?书|_ (?:大学|小学|中学|高中|书|中专|大专|研究生|研|\S*年级) /],
    ["to nag", /_ (?:个 不停|叨|[我你他她] )/],
    ["to study at", STUDIED_AT],
  ],
  哪儿: [
    ["how", /_ \S+ 得 |_ (?:能|会|敢|有) /],
    ["anywhere", /_ [也都] /],
  ],
  块: [
    [
      "piece",
      ({ around, said }) =>
        /_ (?:\S+ ){1,3}的 (?!钱)\S/.test(around) ||
        (around.endsWith("_ ") && /(?:烤|红薯|蛋糕|西瓜|饼|巧克力|面包|豆腐|布|石头) /.test(said + around)),
    ],
    ["piece", /[这那] _ (?:地|石头|布|表|蛋糕|肉|木头|手表|空地) /],
    ["piece", /一 _ [都也] .*(?:吃|尝)/],
    ["piece", /(?:姜|\S*[肉糖布姜饼糕皂]|豆腐|石头) \S+ _ |_ \S*[肉糖布姜饼糕皂] /],
    ["", /[青紫红黑白] 一 _/],
    ["piece", /(?:肉|蛋糕|豆腐|糖|饼干|西瓜|鱼|面包) .*_ (?:了 )?$/],
    ["piece", new RegExp(`${NUMBER} _ (?:漆|泥|皮|木头|石头|玻璃|云|疤|糕) `)],
    ["piece", new RegExp(`${NUMBER} _ (?:地|布|肉|糖|冰|铁|玉|表) `)],
    [
      "",
      ({ before, after, kindOf }) =>
        counts(before) && kindOf(after) === "" && after.length > 1 && !/^块?钱/.test(after) && !isEdge(after),
    ],
    ["yuan", /多 _ $/],
    ["piece", new RegExp(`${NUMBER} _ (?:新|大|小|红|蓝|白|黑|干净)\\S* `)],
  ],
  就: [
    ["then", /后来 \S+ _ 在一起|后来 \S+ _ 在 一起/],
    ["only", /^_ 我 (?:一 个 人 )?在 /],
    ["just", new RegExp(`^_ \\S+ 了 (?:个|${NUMBER}) `)],
    ["only", /_ (?:等|差|缺|剩) (?!会儿|一会儿|一下|完|到)\S/],
    ["only", /^_ [我你他她] (?:一 个 人 |还 )?(?:没|没有|不) /],
    ["only", /_ 为 [这那]/],
    // 下雨 就 在 家.
    [
      "then",
      ({ before, after, kindOf }) =>
        after === "在" && /^(?:verb|adj)$/.test(kindOf(before)) && before !== "住",
    ],
    ["only", /_ (?:[我你他她]们? |\S+ )(?:一 个 人|自己|俩) /],
    [
      "only",
      ({ after, rest, kindOf }) =>
        PEOPLE.has(after) && !rest.some((word) => /^(?:verb|adj)$/.test(kindOf(word)) || word === "的"),
    ],
    ["just", ({ after, kindOf }) => /^(.)\1$/u.test(after) && kindOf(after[0]!) === "verb"],
    ["with", /_ 着 \S/],
    ["only", /_ \S+ (?:一 个 人|自己|俩) $/],
    ["right", /(?:[边面口旁]|附近|楼下|楼上|前面|这里|那里) _ [是有] /],
    // 就 在 楼下, but 就 在 家 休息.
    [
      "right",
      /(?<!(?:起|时候|以后|以前|[后年月岁天]) )(?<!^(?:否则|不然|要不是|如果) .*)_ 在 (?!家 \S|\S+ (?:的 时候|时) )/,
    ],
    ["only", new RegExp(`_ ${NUMBER} \\S+ (?:\\S+ )?$`)],
    ["just", /_ (?:是 |要 )?(?:一 |[这那] |[这那]\S+ |差 |剩 )/],
    // 一 下班 就 想 睡觉.
    ["just", /(?<!(?:^| )(?:一|\S*[完了]) .*)_ 想 /],
  ],
  哪: [
    // 报告 放 哪.
    ["where", /(?:[放停住坐站躲丢掉摆藏挂睡搬跑去到在]|^[这那] 是) (?:了 )?_ (?:[了呢啊呀去] )*$/],
    ["where", /_ (?:疼|痛|痒|不 舒服|难受) /],
    ["where", /[往去到从] _ \S/],
    // 我 哪 懂 这些.
    ["how", ({ after, isAsked, kindOf }) => !isAsked && (after === "是" || kindOf(after) === "verb")],
    ["where", /(?:^| )[在去到从住] _ (?:[呢啊了] )?$/],
    ["how", /_ (?:有|能|会|敢|知道|行) /],
  ],
  久: [["long", /多 _/]],
  点儿: [["time", /这个 _/]],
  原来: [["original", /_ 的 \S|是 _ /]],
  问题: [
    ["question", /(?:^| )(?:问|回答|提) .*_/],
    [
      "problem",
      /(?:^| )(?:有|出|解决|发现|遇到|身体|手机|电脑) (?:了 |什么 |点儿? |大 )*_|_ (?:不大|不 大|很 大|解决|严重|出 在)/,
    ],
    [
      "problem",
      /(?:没|没有|[出大小]|解决|遇到|发现|质量|安全|健康) (?:了 )?(?:什么 |任何 )?(?:[大小] )?(?:的 )?_/,
    ],
  ],
  丝: [["shreds", /切 (?:成 )?_/]],
  面: [
    ["face", /当着 .*的 _/],
    ["dough", /[揉发醒擀] (?:\S+ )*_|和 [好了] _|_ (?:\S+ )*[揉擀]/],
  ],
  盛: [["to dish up", /_ (?:出来|出|好|到|进|入) /]],
  师傅: [["sir", ({ before, after }) => isEdge(before) && isEdge(after)]],
  // 才 来 了 三 个 人, but 直到 八 点 才 来 了 三 个 人.
  才: [
    [
      "certainly",
      ({ before, rest, kindOf }) => PEOPLE.has(before) && rest.length === 1 && kindOf(rest[0]!) === "adj",
    ],
    ["only just", /^[我你他她]们? _ (?:到|下|进|回) \S+ $/],
    ["only", /(?:[昨今前]天|刚|上周|上 个 月|去年) _ \S+ 的/],
    ["certainly", /^[我你他她]们? _ (?:不|不要|没有) /],
    // 我 才 到.
    ["only just", /^(?:[我你他她]们? )?_ (?:刚|\S+ $)/],
    [
      "only",
      ({ around, follows }) =>
        !follows("直到") &&
        new RegExp(`(?<!(?:点|后|时候|以后|之后) )_ \\S+ (?:了 |过 )?(?:${NUMBER} |一半 |刚)`).test(around),
    ],
  ],
  将: [
    [
      "",
      ({ before, after, kindOf }) =>
        !isEdge(after) &&
        !/^(?:即|必)$/.test(before) &&
        (PEOPLE.has(after) || /^(?:noun|det|pron)$/.test(kindOf(after))),
    ],
  ],
  一边: [
    ["aside", /[在到往] _ /],
    ["aside", /[放站扔坐推] (?:在 |到 )?_ /],
  ],
  加入: [["to add", /_ .*[盐糖油醋酱葱蒜姜椒水奶蛋粉肉菜] /]],
  米: [["rice", ({ before }) => !counts(before) && !/[多高长深宽]$/.test(before)]],
  堆: [["pile", /(?:^| )[一几大小两] _/]],
  笔: [["stroke", /[写少多画] (?:了 )?(?:\S+ )?一 _ $/]],
  小号: [["small size", /_ 的|[有换穿要买试] (?:\S+ )?_/]],
  大号: [["large size", /_ 的|[有换穿要买试] (?:\S+ )?_/]],
  不要: [
    ["not to want", /(?:[我他她]们?|死活|都|也|什么) _ $/],
    ["not to want", /_ (?:辣|冰|糖|甜|葱|香菜|蒜|太 \S+|这么 \S+) $/],
    [
      "not to want",
      ({ before, after, kindOf }) =>
        !isEdge(after) && kindOf(after) === "noun" && !isBeforeVerb({ after, kindOf }) && before !== "请",
    ],
  ],
  空: [
    ["empty", /_ (?:着|荡)/],
    ["space", /留 (?:\S+ )?_ (?:$|出)/],
    ["empty", /_ (?:地方|瓶子?|盒子|碗|箱子|肚子)/],
    ["empty", new RegExp(`_ 了 ${NUMBER} `)],
    ["to keep free", /_ 出来? /],
  ],
  推: [["to postpone", /_ (?:到|迟到?) (?:[下明后]|周|星期|\S+[月号点])/]],
  总: [
    ["total", /_ (?:金额|人数|价|面积|字数) /],
    ["director", ({ before }) => isSurname(before)],
  ],
  滴: [["drop", ({ before }) => counts(before)]],
  拖: [
    ["to delay", /_ (?:工资|房租|作业|欠) /],
    [
      "to put off",
      new RegExp(`_ (?:着 (?:不 |没 |$)|到 |了 (?:${NUMBER} [天年个周] |很 久 |$))|别 _ (?!地)`),
    ],
  ],
  后: [["last", new RegExp(`(?:^|[^天年月周时钟点后] )_ ${NUMBER} (?:位|排|名|页|码) `)]],
  顾: [
    ["to think of", /光 _ 着/],
    ["to get round to", /_ (?:得 )?上 /],
  ],
  初: [
    ["beginning", /\S[月年] _ (?![一二三四五六七八九十])/],
    ["(lunar) day", new RegExp(`_ ${NUMBER} `)],
  ],
  如: [["if", /^_ |_ [有遇需无]/]],
  若: [["if", /_/]],
  糊: [
    ["blurred", /拍 .*_|(?:照片|屏幕|字) (?:\S+ )?_ /],
    ["paste", /成 _/],
  ],
  抓紧: [["to hold on to", /_ (?:\S+ )?(?:扶手|\S*[绳把杆]) /]],
  逗: [["funny", /(?:很|特别|真|太|挺) _/]],
  撑: [
    ["full", /_ 着 呢 /],
    ["full", /(?:吃 到|好|很|太|有点儿?) _ /],
    ["to hold out", /_ (?:[不得] )?(?:住|下去|到|过) /],
    ["full", /_ [得死]|吃 _/],
  ],
  钻: [["to slip", /往 .*_|_ (?:进|到|出)/]],
  算: [
    ["to charge", /_ (?:[我你]们? )?便宜 (?:点儿?|一点儿?|一些|些) /],
    ["to be considered", /也 _ /],
    ["", /还 _ \S/],
  ],
  通知: [["notice", ({ before, after }) => isEdge(after) && !/^(?:再|会|没|已经|另行|请|来)$/.test(before)]],
  神: [["amazing", /(?:真|太|很|这么) _ (?:了 )?$/]],
  不行: [
    ["terribly", /到 _/],
    ["extremely", /(?:^| )得 _/],
  ],
  配: [
    ["with", /_ 着 /],
    ["to provide", /给 .*_ |_ [有备] /],
  ],
  // 他 倒 睡 得 香, but 倒 一 杯 水.
  倒: [
    ["to pour", /_ (?:了 )?(?:[一两几半] )?[杯碗壶] /],
    ["to throw out", /(?:剩菜|剩饭|垃圾|饭|菜|汤) (?:\S+ )*_ (?:了|掉)? ?$/],
    ["to collapse", /说 _ 就|说 倒 就 _/],
    ["to pour", /^_ [多满了]/],
    ["but", /^(?:[我你他她]|这|那) _ [不没]/],
    ["upside down", /_ (?:[扣挂立贴]|过来)/],
    [
      "but",
      (near) =>
        !RESULT_ONLY.test(near.after) &&
        (isBeforeVerb(near) ||
          isBeforeAdjective(near) ||
          /^(?:是|也|很|挺|还|没|没有|觉得|不 \S+)$/.test(near.after)),
    ],
  ],
  窝: [["litter", /下 (?:了 )?(?:\S+ )?_ |_ \S*[猫狗崽猪] /]],
  声: [["", /[说讲喊叫问打应哭吼] (?:一 )?_/]],
  让: [
    ["to make way", /(?:^|麻烦 |请 )_ (?:一下|开) /],
    // 杯子 让 我 打碎 了.
    [
      "by",
      ({ before, rest, kindOf }) =>
        kindOf(before) === "noun" &&
        !new RegExp(`^${FAMILY}$`).test(before) &&
        rest.length === 3 &&
        rest[2] === "了" &&
        kindOf(rest[1]!) === "verb" &&
        !MINDS.test(rest[1]!),
    ],
    ["by", /_ \S+ 给 /],
  ],
  给: [
    ["to give", /_ (?:多少|什么) /],
    ["for", /_ [我你他她]们? (?:下|做|煮|倒|弄|买|留|盛|泡|切|叫|订|挑|选|讲|唱) /],
    ["", /_ (?:忘|丢|弄丢|弄坏|弄脏|摔|吵醒|撕|打碎|删|卖|扔|淋) (?:\S+ )?了 $/],
    ["to give", /^_ [我你他她]们? (?:钱|红包|礼物|吃的|零食) /],
    ["", /(?:就|又|都|全) _ (?:忘|丢|扔|弄|吃|喝|摔|打|卖|删|漏|错过|搞|气|吓)/],
    // 给 你们 包 饺子.
    ["for", /_ \S+ 包 (?:点儿? |些 |了 |个 )?(?:饺子|粽子|馄饨|包子|红包|礼物) /],
    [
      "to give",
      (near) =>
        near.kindOf(near.after) === "noun" &&
        (isEdge(near.behind[1] ?? "") || /[钱费票物包]$/.test(near.behind[1]!)) &&
        !new RegExp(`^${FAMILY}$`).test(near.after) &&
        !/(?:verb|[送还寄交])/.test(near.kindOf(near.before) + near.before),
    ],
    // 明天 再 给, 给 他 双 份 的 钱.
    [
      "to give",
      ({ before, after, rest, kindOf }) =>
        !/(?:verb|[送还寄交])/.test(kindOf(before) + before) &&
        (isEdge(after) ||
          (PEOPLE.has(after) &&
            rest.length > 1 &&
            !rest.slice(1).some((word) => /^(?:verb|adj)$/.test(kindOf(word)) || /^[了的]$/.test(word)))),
    ],
    ["to give", /(?:^|谁 |[我你他她] )_ [你我他她] 的 $|_ 点儿? /],
    ["to", /(?:写信|打电话|发短信|寄信|发邮件|[讲说唱读念演]) _ /],
    ["to", /(?:电话|信息|短信|微信|邮件|消息) _ [我你他她您] |写 .*信 _ /],
    ["", (near) => isBeforeVerb(near) && /[让叫被把] .*_/.test(near.around)],
    [
      "",
      (near) =>
        isBeforeVerb(near) &&
        near.kindOf(near.before) === "noun" &&
        !new RegExp(`^${FAMILY}$`).test(near.before),
    ],
  ],
  找: [
    ["to find", /(?:没|没有|终于|总算) _ 着 |_ [不得] 着 |_ 着 了 /],
    ["to give change", /不用 _ 了/],
    ["to give change", new RegExp(`_ (?:[你您我他] ${NUMBER}|(?:[你您我他] )?(?:零|零钱|钱) )`)],
  ],
  新: [["newly", ({ after, kindOf }) => kindOf(after) === "verb"]],
  礼拜: [["week", new RegExp(`(?:[这下上个每]|${NUMBER}) _`)]],
  不管: [["to not care", ({ after }) => isEdge(after) || after === "了"]],
  结果: [
    ["to bear fruit", /(?:树|秋天|葡萄) (?:会 |才 )?_ $/],
    ["in the end", ({ before, after }) => isEdge(before) && !isEdge(after) && after !== "是"],
  ],
  表示: [["to say", /(?:[局方人部会院长师者司他她]|专家|记者|警方) _/]],
  大火: [["high heat", /(?:[开用转改]|改用) _|_ (?:\S+ )?(?:\S*[炒煮烧蒸炖煎]|收汁|烧开) /]],
  网: [
    ["net", /(?:鱼|球|撒|织|蚊子?) /],
    ["internet", /_/],
  ],
  今: [["today", /_ 明 /]],
  明: [["tomorrow", /今 _ /]],
  只要: [
    [
      "only need to",
      ({ before, after }) => !isEdge(before) && (counts(after) || /^(?:半|[花付交等坐带走])$/.test(after)),
    ],
  ],
  带: [
    ["to train", /(?:手把手|师傅) (?:\S+ )?_ [我你他她]/],
    ["to gloss over", /(?:这么|一 句) _ 过/],
    ["to close", /门 _ 上/],
    ["to bring", /_ (?:\S+ ){1,3}来 /],
    ["with", /^_ (?:\S+ ){1,2}的 \S+ $/],
    ["to look after", /孩子 (?:\S+ )?_ $/],
    ["with", /_ 着 (?:笑|微笑|泪|眼泪|哭腔|口音) /],
    // 一 套 带 电梯 的 房子.
    [
      "with",
      ({ before, around, kindOf }) => kindOf(before) === "classifier" && /_ (?:\S+ ){1,2}的 \S/.test(around),
    ],
    ["to take", /_ (?:\S+ ){1,3}[去到] /],
  ],
  领: [
    ["to lead", /_ (?:着|路|队|头|[我你他她]们?|大家|孩子) /],
    ["to collect", /_/],
  ],
  跟: [
    ["to follow", /_ 紧 /],
    ["to come along", /要 不 要 _ $/],
    // 带 防蚊液 跟 一 件 外套.
    [
      "and",
      ({ before, behind: [after = ""], rest, kindOf }) =>
        /^(?:noun|)$/.test(kindOf(before)) &&
        !PEOPLE.has(before) &&
        !isEdge(before) &&
        !new RegExp(`^${FAMILY}$|[人友学师]$`).test(before) &&
        counts(after) &&
        !rest.slice(2).some((word) => kindOf(word) === "verb"),
    ],
    // 爸爸 跟 妈妈 都 来 了.
    [
      "and",
      ({ before, behind: [after = "", next = ""], kindOf }) =>
        kindOf(before) === "noun" && kindOf(after) === "noun" && (isEdge(next) || /^[都也是]$/.test(next)),
    ],
  ],
  跑: [
    ["to go", new RegExp(`_ (?:到 )?(?:哪儿|哪里|哪) |_ (?:[了过] )?(?:好几|${NUMBER}) (?:家|趟|个 地方) `)],
    ["to run away", /(?:小偷|贼|\S*犯|猫|狗|鸟|兔子) _ (?:了|掉|出去)/],
  ],
  穿: [["to put on", /_ [好上] |把 \S+ _/]],
  电: [["battery", /没 _ 了 /]],
  早: [
    ["morning", /从 _ /],
    ["earlier", /(?:^|[你我他她不] )_ (?:知道 就|(?:说|告诉) (?!.*了 $))/],
    ["long ago", /_ 不 .*了 $/],
    ["good morning", ({ before, after }) => before === "" && /^[，,！!]$/.test(after)],
    ["long ago", /_ (?:给|把|被|跟) .*了 /],
    ["good morning", /^_ [啊呀] |^(?:\S*[师姐哥叔姨们]|大家|[你您]) _ $/],
    ["long ago", /_ \S+ (?:\S+ )?了 /],
  ],
  错: [
    ["mistake", /找 (?:出 )?_/],
    ["mistake", /(?:的|个|(?:^| )[有认犯]) _ $/],
  ],
  红: [
    [
      "popular",
      /(?:很|最|超|太|正|爆) _ (?:的 )?(?:\S+ )?(?:\S*[电影歌剧书店星]|歌手|餐厅|演员|综艺|游戏|明星) /,
    ],
    ["popular", /(?:^| )(?:[他她]|明星|歌|演员|歌手) (?:\S+ )?_ (?:了 )?$/],
  ],
  困: [["to trap", /被 _|_ 在/]],
  麻烦: [
    ["please", /^(?:那 )?_ (?:[你您]|下 次|下次|帮|直接|再) /],
    ["to trouble", /(?:好意思|不想|老|总|别|怕) _ [你我您他她]/],
    [
      "please",
      ({ before, after }) =>
        isEdge(before) && /^(?:尽快|再|先|快|你们|大家|把|给|帮|让|转告|稍等|下次|以后|请)$/.test(after),
    ],
    [
      "please",
      ({ before, after }) =>
        isEdge(before) &&
        /(?:老师|师傅|先生|小姐|阿姨|叔叔|大哥|大姐|医生|护士|同学|大家|各位|司机|店员)$/.test(after),
    ],
    ["please", (near) => isEdge(near.before) && (isBeforeDoing(near) || /^[你您妳帮]$/.test(near.after))],
    ["troublesome", /(?:太|很|真|有点儿?|特别|挺|更|最|多) _/],
  ],
  行: [["line", /第 \S+ _|_ 字 /]],
  成: [
    ["all right", /^_ $/],
    ["to succeed", /(?:才|没|没有) [来去做办买走] _ $/],
  ],
  别: [["other", /_ [家处] /]],
  一直: [["straight", /_ (?:[往向朝走]|往前)/]],
  扫: [["to scan", /_ 一下 $/]],
  那: [
    ["then", /^_ 麻烦 /],
    ["that", /(?:从|到|在) _ /],
  ],
  非: [["to insist on", /_ (?:[让要说去叫给]|得) \S/]],
  一般: [["so-so", ({ before, after }) => isEdge(after) || /^(?:很|太|挺)$/.test(before)]],
  便宜: [
    ["advantage", /得 了 _/],
    ["advantage", /(?:占|讨|捡|贪) (?:\S+ )*_/],
  ],
  闹: [
    ["noisy", /(?:[好很太]|外面) _ (?:[啊了喔] )?$/],
    ["to come", /_ 到 这/],
    ["to have", /_ (?:了 |点 |个 )+(?:误会|矛盾)/],
    ["to blow up", /_ 大 /],
  ],
  位: [["seat", /有 _ (?:吗 |了 )?$/]],
  边: [
    // 边 吃 边 等.
    ["while", /(?:^| )边 .*_|_ .* 边 /],
  ],
  不准: [["inaccurate", ({ after }) => isEdge(after)]],
  也: [
    ["even", /(?:一点儿?|(?:^| )一 \S+)(?: \S+)? _ (?:不|没|没有) /],
    ["", /(?:谁|怎么|什么|哪儿|哪里) (?:\S+ )?_/],
  ],
  万一: [["in case", /_/]],
  净: [["only", isBeforeVerb]],
  开始: [["at first", /(?:^| )一 _ /]],
  按: [
    ["to press", /_ [着了] /],
    ["to press", /_ 在 (?:\S+ )*[上下里]/],
    ["to press", /怎么 _|_ (?:了 )?$/],
  ],
  抓: [
    ["to scratch", /猫 (?:\S+ )?_ (?:$|了|[伤破花坏]|[我你他她]|沙发)/],
    ["to hold on to", /_ 着 /],
  ],
  差不多: [
    ["about the same", /(?:[两俩] 个|[俩都]|长 得|味道|价格|年纪) _ $/],
    ["much the same", /[跟和] .*_/],
  ],
  翻: [
    ["to dig out", /_ 出 /],
    ["to come across", /_ [到出] (?:了 )?(?:一 [张本封个]|[我你他她]|以前|小时候|大学|旧|老) ?\S/],
    ["to look through", /_ (?:了 )?(?:半天|好久|个 遍|遍) /],
    ["to double", /_ (?:了 )?(?:一|几|两) (?:番|倍) /],
    ["to raise hell", /[吵闹] _ 了 天/],
    ["", /笑 _/],
  ],
  不如: [
    ["how about", /_ .*吧 $/],
    ["better to", isBeforeVerb],
  ],
  泡泡: [["to soak", /_ (?:脚|澡|手|温泉)/]],
  干吗: [
    ["why", /_ (?!呢|去 $|啊|用|了)\S/],
    ["to do what", /_/],
  ],
  对了: [["by the way", ({ before, after }) => isEdge(before) && after === "，"]],
  丢: [
    ["to throw", /拿 \S+ _ [我你他她] /],
    ["to leave behind", /(?:手机|钱包|钥匙|伞|身份证|包) _ 在 /],
    ["to throw", /_ (?:了 )?(?:\S+ ){1,4}(?:给|到|进|过来|过去) /],
    ["to throw", /_ 过来|_ 过去/],
  ],
  考: [
    ["to quiz", /_ (?:了 )?[我你他她]们? /],
    ["to get", /_ 了 第/],
  ],
  记: [
    ["to remember", /_ 在 (?:\S+ )?(?:心|脑)/],
    ["to write down", /_ 一下 (?:\S+ )?(?:电话|号码|地址|时间|名字|账) /],
    ["to write down", /_ 下来 |_ 在 |_ 到 /],
  ],
  费: [["to use a lot of", /_ (?:了 )?(?:很 大 |不少 |好 大 )?(?:力气|劲|工夫|时间|心思) /]],
  响: [["loud", /声音 (?:很 |太 |真 )?_/]],
  够: [
    ["to reach", /(?:还 没|能|去) _ (?:下来|到|着) /],
    ["to reach", /_ [不得] [着到] /],
  ],
  挤: [
    ["to wink", /_ 挤眼/],
    ["to squeeze", new RegExp(`_ ${NUMBER} `)],
    ["crowded", /太 _ 了/],
    ["to squeeze", /别 _ |_ [不得]/],
  ],
  摆摆: [["to wave", /_ 手/]],
  沉: [
    ["soundly", /睡 得 (?:\S+ )?_ /],
    ["heavy", new RegExp(`(?:${DEGREE}|嫌 \\S+) _ $`)],
  ],
  图: [
    ["to want", /(?:不|从不|只|就) _ /],
    ["to want", /_ (?:省事|便宜|方便|什么|个 \S+|快)/],
  ],
  松: [
    ["to sigh with relief", /_ (?:了 )?(?:一 )?(?:大 )?(?:口气|口 气)/],
    ["to sigh with relief", /_ (?:了 )?(?:一 )?口 气/],
  ],
  加: [["to add", /(?:^|的 )_ [我你他她] |[次再先] _ $/]],
  突: [["suddenly", /_ [降发遇]/]],
  归: [["", /(\S+) _ \1 /]],
  批: [["scolding", /挨 .*_/]],
  挨: [["to get", /_ (?:了 )?(?:一 )?(?:顿|骂|打|批|揍)/]],
  隔: [
    ["through", /_ 着 /],
    ["after", new RegExp(`_ 了 ${NUMBER} `)],
    ["every", new RegExp(`_ ${NUMBER} (?:[天周年]|分钟|小时|个 (?:星期|小时|月)) `)],
  ],
  平常: [["usually", ({ after, kindOf }) => !isEdge(after) && after !== "的" && kindOf(after) !== "noun"]],
  偏: [
    ["just", /_ (?:不|要|没)/],
    ["a bit too", ({ after, kindOf }) => kindOf(after) === "adj"],
  ],
  抵: [["to be worth", new RegExp(`_ ${NUMBER} `)]],
  时: [
    ["when", ({ before, kindOf }) => kindOf(before) === "verb"],
    ["when", ({ before, after }) => !isEdge(before) && !counts(before) && !isEdge(after)],
    ["when", /岁 _ /],
  ],
  亮: [
    ["to be on", /灯 (?:\S+ )?_ 着 /],
    ["to show", /_ 出/],
    ["to light up", /(?:屏幕|手机|灯) _ 了/],
    ["to go on", /灯 (?:突然 |全 |都 |一 )*_ [了着]/],
  ],
  晒: [
    ["sunny", /(?:[很好太真]|有点儿?) _ (?:[啊了喔] )?$/],
    ["sunny", new RegExp(`(?:${DEGREE}) _ (?:了 )?$`)],
  ],
  为: [["to be", /(?:编号|时间|价格|人数|地点|日期) _ /]],
  漏: [["to leave out", /_ (?:了 )?[一两几] /]],
  去: [
    ["", /(?:^| )[进出回过上下] [不得] _/],
    ["", /(\S+) 来 \1 _ /],
    ["off", /[剪切除擦] _ /],
    ["to remove", /_ [皮核骨壳] /],
    ["without", /_ 冰 /],
  ],
  晚: [
    ["night", /从 早 .*到 _/],
    ["evening", /(?:周\S|星期\S|礼拜\S) _ (?:$|在|去|有)/],
    ["evening", /(?:周\S|星期\S|礼拜\S|当天|每) _ \S+ (?:点|时)/],
    ["evening", /日 _/],
    ["night", ({ before }) => counts(before)],
  ],
  等: [["to wait", /(?:在|到) (?:\S+ ){1,3}_ $/]],
  张: [["", /[买拿写给要拍订换取了] _ (?:\S+ )?\S*(?:票|纸|表|照片|卡|桌子?|床|图|画) /]],
  接着: [["to go on", /_ [说讲念读做写干睡看吃玩聊唱听走学练] /]],
  往后: [["back", /_ (?:推|退|站|靠|坐|走|看|挪|移|倒|拖) /]],
  好些: [["better", /_ (?:了|没|吗)/]],
  干: [
    ["to drink up", /_ (?:了 )?[这一] ?杯/],
    ["dry", /(?:口|嘴|嘴唇|皮肤|眼睛|嗓子) (?:很 |太 |有点儿? |特别 )?_/],
  ],
  超: [
    ["super", /_ (?:像|帅|累|想|多|怕|喜欢|好|大|久|远|贵|便宜|方便|厉害)/],
    ["super", /_ (?:机车|扯|瞎|雷|废|赞|猛|狂|夸张) /],
    [
      "super",
      (near) =>
        isBeforeAdjective(near) ||
        MINDS.test(near.after) ||
        /^(?:好|有|会|爱|想|不|没|难|讨)/.test(near.after),
    ],
  ],
  不得了: [["extremely", /得 _/]],
  没: [
    [
      "or not",
      ({ before, after, isAsked }) =>
        isAsked &&
        isEdge(after) &&
        !isEdge(before) &&
        !PEOPLE.has(before) &&
        !/^(?:还|也|都|就|又|从来|有)$/.test(before),
    ],
    // 没 你 高, 没 以前 忙.,
    [
      "not as",
      ({ after, rest, kindOf }) =>
        (PEOPLE.has(after) || /^(?:[今昨]天|以前|去年|上次)$/.test(after)) &&
        rest.length === 2 &&
        kindOf(rest[1]!) === "adj",
    ],
    ["gone", /\S _ 了 (?:再|就|也|可以|还)/],
    ["gone", /\S _ 了 (?:吗 |吧 |呢 )?$/],
    ["to cover", /(?:水|汤|油|雪|草) _ 过 \S/],
  ],
  急: [
    ["angry", /跟 [我你他她]们? _ /],
    ["anxious", /_ 死/],
    ["anxious", /_ 得 |[别不] _ $|干 _|心里 (?:\S+ )?_/],
  ],
  凑: [["to move close", /_ (?:到|近|过[来去]|上[来去]|在) /]],
  硬: [["stubbornly", (near) => !BEHIND_DEGREE.test(near.around) && isBeforeDoing(near)]],
  爬: [["to crawl", /(?:孩子|宝宝|弟弟|妹妹|虫|蚂蚁|乌龟|蛇)\S* (?:\S+ )*_/]],
  醒: [["to rest", /面 ?团? .*_|_ (?:发|面) /]],
  苦: [["hardship", /什么 _|[受吃] (?:[了过] )?(?:很 多 |不少 |太 多 |点 )?_|_ .*吃 过/]],
  片子: [["X-ray", /[拍照] (?:个|张) _|医生 .*_/]],
  洒: [["to spill", /_ (?:了 )?(?:一 地|一 身|半|出来|了|得)/]],
  客运: [["coach", /[搭坐] _/]],
  开单: [["to be fined", /被 _/]],
  吐: [["to spit", /_ (?:掉|出来|口水|痰|在) /]],
  混: [["to get on", /_ (?:得|不 下去|日子|饭)/]],
  铺: [["shop", /(?:修车|包子|早点|药|肉|水果|当|铁匠|裁缝) _/]],
  就要: [["to want", /_ (?:\S*[十百千万]|\d+|\S+ [块元])/]],
  砍: [
    ["to cut", /_ (?:掉 )?(?:\S+ )*(?:\S*组|部门|项目|预算|人|功能|戏|单子) /],
    ["to bargain", /_ (?:到|掉|下)/],
  ],
  辈: [["generation", /[这那] _/]],
  打包: [["to pack", /光 _|_ 到|行李|快递/]],
  青: [["blue", /_ 一 块/]],
  截: [["", ({ before }) => counts(before)]],
  逢: [["to meet", /_ 人/]],
  等等: [
    // 等等 请 你 吃 鸡排.
    ["in a moment", /^_ (?:[再就要请去吃见还会下记有先]|一起|记得|下课|下班|我们? [要会去再先帮请拿打] )/],
    ["to wait", /(?:^|[再先你您请别我] )_|_ [我你他她]/],
  ],
  猫: [["to bend", /_ 着 腰/]],
  摔: [["to slam down", /把 (?:鼠标|书|本子|筷子) _ 了/]],
  提到: [
    ["to rise", /心 (?:\S+ )?_/],
    ["to rise", /心 _/],
  ],
  遍: [
    ["all over", /[看走跑找问吃玩逛试读听传] _ /],
    ["all over", /了 个 _/],
  ],
  把: [
    ["handful", new RegExp(`(?:\\S*[葱菜塔叶草豆蒜椒米]|花生) ${NUMBER} _ `)],
    ["handful", new RegExp(`${NUMBER} _ (?:\\S*[葱米菜塔叶草豆]|花生|瓜子|糖|沙子|泥土|九层塔) `)],
  ],
  反应: [["to complain", /[跟向和] \S+ _/]],
  登: [["to log in", /_ (?:不|得) (?:进去|上去|上)|_ 进/]],
  千金: [["daughter", /府 _|的 _ |_ 小姐/]],
  淡水: [["Tamsui", /[到去在] _ /]],
  机车: [["annoying", /(?:超|很|真|好|有够) _/]],
  格子: [["parking space", /停 .*_/]],
  趴: [["party", /(?:圣诞|生日|睡衣|烤肉|跨年) _/]],
  弄: [["alley", new RegExp(`${NUMBER} _ ${NUMBER} 号`)]],
  炸: [["to deep-fry", /_ (?:得|好|的|了|成|个|完) |油 _|_ \S*(?:鸡|鱼|虾|丸子|薯条|排骨|豆腐|油条|春卷) /]],
  酸: [["sore", /(?:嘴|手|腿|腰|背|脖子|肩膀|胳膊|眼睛|脚) (?:\S+ )*_/]],
  要求: [["requirement", /_ (?:很|太|特别|非常|真|不|比较|越来越) \S/]],
  气象: [["weather forecast", /_ (?:说|报|预报)/]],
  饭店: [
    ["hotel", /_ 的 早餐|(?:阿里山|度假|温泉|海边|出差|旅行|旅游) .*_/],
    ["hotel", /(?:住|订|退|在) .*_ (?:$|忘|睡|休息|办)|(?:护照|行李|房间|旅行) .*_/],
  ],
  打鼓: [["to feel nervous", /心里? .*_/]],
  发: [
    [
      "to hand out",
      /给 (?:每 个 人|大家|[我你他她]们) _ (?:了 )?(?:\S+ ){0,2}(?:苹果|糖|礼物|奖品|水果|书|水|面包|衣服|口罩) /,
    ],
  ],
  饭碗: [["job", /(?:保|丢|砸|抢|铁|找) .*_|_ (?:\S+ )?(?:保|丢|砸|没)/]],
  投机: [["to get on well", /(?:聊|谈|说) (?:\S+ )*_/]],
  爆: [
    ["extremely", /[累气热冷忙辣酷丑好美] _ /],
    ["the extreme", /到 _ /],
    ["to burst", /(?:水管|轮胎|车胎|气球) _/],
  ],
  人称: [["known as", /_ \S/]],
  开刀: [["to make an example of", /拿 .*_/]],
  顶: [
    ["to head", /_ 进 /],
    ["", /戴 (?:了 )?_ /],
    ["braving", /_ 着 (?:\S+ )*(?:太阳|\S*雨|\S*风|\S*雪|压力)/],
    ["with", /_ 着 /],
    ["to talk back to", /_ (?:了 )?\S+ (?:[一几两] )句|_ (?:了 )?[我你他她]们? 嘴|_ 回去/],
  ],
  锅: [["blame", /(?:甩|背|扔) (?:\S+ )?_ $|_ (?:\S+ )*(?:甩|背) /]],
  甩: [
    ["to dump", /被 (?:\S+ )?_ 了 |_ 了 [我你他她] /],
    ["to shift", /锅 (?:\S+ )?_/],
  ],
  搓: [["to have", /_ (?:了 )?一? ?顿/]],
  夹: [["to be caught", /_ 在 (?:\S+ )*(?:中间|之间) /]],
  台阶: [["way out", /给 .*_ |找 .*_ 下|顺着? _ 下/]],
  赔: [["to lose", /_ (?:了 )?(?:进去|光|掉|本|不少|了 钱)/]],
  架子: [["airs", /(?:放下|摆|端|没|没有) (?:\S+ )?_ $|_ (?:很 |真 |太 )?大 /]],
  拨: [["group", new RegExp(`${NUMBER} _`)]],
  渣: [["scum", /(?:男|男人|人) _|是 (?:个 )?_ $/]],
  电动: [["video games", /(?:打|玩) (?:\S+ )*_ $/]],
  泡: [
    ["blister", /起 (?:了 )?(?:[个一两几] )*(?:大 )?_ $/],
    ["to make", /_ (?:了 )?(?:[一几两] )?[壶杯碗] /],
    ["to spend one's time", /_ 在 (?:图书馆|实验室|网吧|网咖|办公室|教室|厨房|健身房|酒吧|家里)/],
  ],
  磨: [["to wear out", /被 (?:\S+ )*_ 得/]],
  单: [
    ["deal", /一 _ [都也]/],
    ["deal", /(?:[这那两三几大]|这 一) _ (?!\S*(?:人|身|衣|程|亲|位|独|手))/],
  ],
  绝: [["amazing", /\S _ 了 $/]],
  套: [
    ["cover", ({ before, after, kindOf }) => kindOf(before) === "noun" && isEdge(after)],
    ["to put on", /_ (?:上|[个件] )/],
    ["tricks", /吃 .*[这那] (?:一 )?_ $/],
    ["tricks", /(?:来|吃) .*这 (?:一 )?_ $/],
  ],
  吃: [
    ["to fall for", /_ .*[这那] (?:一 )?套 $/],
    ["to fall for", /不 _ .*这 (?:一 )?套 $/],
  ],
  欸: [["", ({ before }) => !isEdge(before)]],
  蛤: [["huh", ({ before }) => isEdge(before)]],
  不下: [["cannot", ({ before, kindOf }) => before.length === 1 && kindOf(before) === "verb"]],
  动: [
    ["to use", /_ (?:了 )?刀/],
    ["", /把 \S+ 说 _ /],
  ],
  口气: [
    ["anger", /(?:咽|忍) .*_|_ (?:\S+ )*(?:咽|忍)/],
    ["breath", /[松叹喘吸] .*_/],
  ],
  堵: [["to feel heavy", /(?:心里?|胸口) (?:\S+ )*_ /]],
  茬: [["matter", /这 _/]],
  撇: [["to curl", /嘴 .*_/]],
  优化: [["to lay off", /被 (?:\S+ )?_ 了/]],
  疙瘩: [["bad feeling", /心里 .*_|_ (?:\S+ )*解/]],
  风声: [["rumours", /_ (?:\S+ )?紧|[有听走] (?:\S+ )*_/]],
  分量: [["weight", /(?:说话|话) .*_|有 _/]],
  处: [["to get on with", /[能好难] _ (?:$|的)/]],
  捅: [
    ["to stab", /_ .*刀/],
    ["to cause", /_ .*(?:篓子|娄子)/],
  ],
  篓子: [["trouble", /[捅出] .*_/]],
  底: [
    ["end", /\S[月年季] _/],
    ["true situation", /(?:摸|探|露|交) .*_|_ (?:\S+ )?摸/],
  ],
  栽: [["to come to grief", /_ 在 .*手[里上]/]],
  滋味: [["feeling", /心里|不 是 _/]],
  打气: [["to cheer up", /(?:给|为|替) .*_/]],
  服: [["to admire", /_ (?:了 )?(?:[我你他她]们? |谁|气)/]],
  调: [
    ["to swap", /_ (?:一 天|[一两] 班) /],
    ["to transfer", /(?:被|把 \S+) _ [到去]/],
    ["to call up", /_ 出/],
  ],
  过不去: [
    ["to be embarrassing", /(?:面子|心里) .*_/],
    ["to be hard on", /跟 .*_/],
  ],
  黏: [["to stick", /_ 在 /]],
  慌: [
    ["to be at a loss", /_ 了 手脚/],
    ["terribly", /[堵闷闲累憋饿挤热渴] 得 _/],
  ],
  一手: [
    ["with one hand", /_ 端 /],
    ["with one hand", /_ (?:[拉拿抱牵拎提抓扶撑]) /],
  ],
  沿: [["edge", /(?:锅|碗|床|帽|井) _/]],
  实在: [["honest", /(?:很|人|觉得 \S+|挺|特别) _ $/]],
  腻: [["to cling together", /_ 在 一/]],
  晾: [["to leave out in the cold", /[我你他她]们? _ 在 /]],
  扛: [["to cope", /_ [不得] 住/]],
  架: [["to set up", /_ (?:个 |了 |起 )*(?:网站|梯子|锅|桥|帐篷)/]],
  拉: [["to pick up", /_ (?:了 |过 )?(?:个 |一 个 |几 个 )?(?:客人|乘客|客|活儿?) /]],
  报: [["reward", /好 _ /]],
  不好意思: [
    ["embarrassed", (near) => !isEdge(near.before) && isBeforeVerb(near)],
    [
      "embarrassed",
      (near) => !isEdge(near.before) && /^(?:要|问|说|拒绝|开口|催|麻烦|去|拿)$/.test(near.after),
    ],
    ["embarrassed", /怪 _|觉得 .*_|(?:很|挺|有点儿?) _/],
  ],
  出头: [
    ["to make one's way", /孩子|终于 .*_|_ 了|_ 天/],
    ["to stand up", /[替为帮给] .*_/],
  ],
  凶: [["wildly", /越 _ $|得 .*_ $/]],
  手脚: [["", /慌 了 _/]],
  押: [["to march", /_ (?:\S+ )?(?:去|到|回|送) /]],
  烟: [["cigarette", /[扔戒买借递点掐] (?:\S+ )?_|把 _ /]],
  吹: [
    ["to break up", /(?:[俩]|[我你他她]们|对象|男朋友|女朋友|男友|女友) (?:又 |早就 |已经 )?_ (?:了 )?$/],
    ["to boast", /(?:逢 人 就|就 会|爱|瞎) _ $|_ 自己/],
  ],
  起泡: [["to get blisters", /(?:嘴|脚|手) (?:\S+ )*_/]],
  香: [["with appetite", /吃 [不得] (?:很 |真 |特别 )?_ /]],
  破: [["to pass", /_ (?:了 )?\S*[十百千万亿] /]],
  犯: [
    // 老毛病 又 犯 了.
    ["to come back", /(?:病|又|就|一 \S+) _ (?:了 )?$/],
  ],
  害: [
    // 害 我 都 不 想 回去 了.
    ["to make", /_ (?:得 )?(?:[我你他她]们?|人家) (?:\S+ )*\S/],
  ],
  看看: [
    ["to look at", /_ (?:人家|大家|别人)/],
    // 试吃 看看.
    ["and see", /(?:试|试[吃穿用喝戴听玩]|[问穿吃喝用戴做找玩尝写比查数猜摸]) _ $/],
  ],
  干嘛: [
    ["why", /_ (?!呢|去 $|啊|用|了)\S/],
    ["to do what", /_/],
  ],
  摸鱼: [["to catch fish", /[河水溪塘湖海] (?:里 |边 )?_/]],
  喜: [["happy event", /之 _/]],
  旬: [["ten years of age", new RegExp(`${NUMBER} _ (?:老|长者|妇|男|翁|婆)`)]],
  地: [["place", /(?:^|\s)[多各两三异] _/]],
  拆: [["to remove", /(?:吊牌|标签|线|绷带|石膏) (?:\S+ )?_|_ (?:了 |掉 )?(?:吊牌|标签|线|绷带|石膏) /]],
  好看: [
    ["good", ({ follows }) => ["电影", "书", "小说", "节目", "剧", "电视剧", "片子", "连续剧"].some(follows)],
  ],
  没劲儿: [["without strength", /(?:浑身|全身|身上|手|腿|身体) (?:\S+ )?_/]],
  没劲: [["without strength", /(?:浑身|全身|身上|手|腿|身体) (?:\S+ )?_/]],
  卡: [
    ["to get stuck", /被 (?:\S+ )*_ /],
    ["tight", /(?:脚|鞋|肩|肩膀|腰|领子|袖子) (?:\S+ )*_ (?:[了脚] )?$/],
    ["slow", /(?:有点儿?|太|很|好|特别|越来越) _ (?:了 )?$/],
  ],
  皮: [["leather", /^_ 的 |(?:真|是|买|双|件) _ 的/]],
  仗: [["to rely on", /_ 着/]],
  理: [["to take notice of", /(?:没|没有) 人 _ /]],
  代表: [["to represent", /\S _ (?:[我你他她]|着|了|公司|全|大家|学校|国家|什么)/]],
  保: [["guaranteed", /_ (?:熟|甜|鲜) /]],
  身: [
    ["outfit", /(?:换|买) _ \S/],
    ["outfit", /(?:穿|换|买) (?:了 )?[这那一] _/],
  ],
  烂: [["soft", /(?:炖|煮|蒸|焖|烧) (?:得 )?(?:\S+ )?_/]],
  一眼: [["at a glance", /_ 就/]],
  局: [["game", /(?:[这那一两三几]|第 \S+) _ (?!长)/]],
  扯: [
    ["to talk nonsense", /别 _ /],
    ["absurd", /(?:太|好) _ (?:了 )?(?:吧 )?$/],
  ],
  卫生: [["clean", /(?:不|很|挺|太) _ $/]],
  最好: [["had better", /^(?:您|你)们? _ \S/]],
  缝: [["slit", /成 (?:了 )?_ /]],
  拿: [
    ["to get", /_ (?:[了过到] )?(?:第\S*|\S*奖|冠军|金牌|满分|\S*[十百]\S* 分) /],
    ["with", /_ (?:火腿肠|零食|棍子|话|糖|玩具) (?:逗|打|哄|堵|骗) /],
    [
      "with",
      /_ (?:\S*筷子|勺子|叉子|手|热?水|\S*笔|手机|布|毛巾|抹布|纸|刀|剪刀|袋子|现金|相机) (?:吃|洗|写|擦|拍|切|夹|装|包|画|付|冲|记) /,
    ],
  ],
  样: [["look", /[你他她] 那 (?:\S+ )?_ $/]],
  正好: [
    [
      "to happen to",
      (near) =>
        (isBeforeVerb(near) && near.after !== "是") ||
        /^(?:没事|有空|有|要|想|在|没|没有|站|路过|顺路|轮|赶上|碰上)$/.test(near.after),
    ],
  ],
  没事: [["to be free", /(?:正好|周末|今天|明天|晚上|下午|反正) (?:[我你他她也]们? )?_ (?!的|了|吧|啦)/]],
  人: [["somebody", /(?:找|叫|派) _ (?:来|去|帮|帮忙|修|做|看|问|换|搬) /]],
  得: [
    ["well", /^_ $/],
    ["must", /可 _ [来去] /],
  ],
  淡: [["bland", /^_ 了 (?:一?点儿?|些) /]],
  工作: [["job", /(?:^| )(?:新|份|换|找|找到|丢|辞) (?:了 )?(?:新 |份 )?_ /]],
  得了: [["and that's that", ({ before, after }) => !isEdge(before) && isEdge(after)]],
  潮: [["damp", /(?:有点儿?|很|太|还|真|特别) _ /]],
  暖暖: [["to warm", /_ (?:手|脚|身子|身体|胃) /]],
  门: [["subject", new RegExp(`(?:考|课|挂|学) .*${NUMBER} _ $`)]],
  散: [["to break up", /(?:才|就) _ (?:了 )?$/]],
  刺: [
    ["fishbone", ({ around, said }) => /鱼/.test(said + around) && /_ (?:太|很|真|特别|好) 多 /.test(around)],
  ],
  瞎: [["groundlessly", isBeforeVerb]],
  尽管: [["to feel free to", /_ (?:说|问|吃|拿|用|来|开口|吩咐|提|放心|找 我) (?:吧 |就 )?/]],
  抠: [["stingy", /(?:太|很|真|这么|那么|挺) _ /]],
  眯: [["to take a nap", /_ (?:一会儿|会儿|一下) /]],
  股: [["", /有 (?:一 )?_ /]],
  味儿: [["smell", /股 _ /]],
  笑: [["to smile", /_ 着 /]],
  声音: [["voice", /(?:(?:^| )[我你他她您]们?|[爸妈哥姐弟妹奶爷婆公师]|[男女]人|孩子) 的 _/]],
  大概: [["about", new RegExp(`_ (?:${NUMBER}|多少) `)]],
  运动: [["to do sport", /(?:[我你他她多爱常没]|每天|天天|认真|努力|坚持|经常|一起|开始) _ (?:[了吧] )?$/]],
  随便: [["just like that", /(?:别|不要|不能) _ \S/]],
  以后: [
    ["later", /^_ 再说/],
    ["in future", /^(?:[我你他她]们? )?_ (?!的)\S/],
  ],
  以前: [["in the past", /^(?:[我你他她]们? )?_ (?!的)\S/]],
  刚好: [["just right", /(?:大小|长度|温度|时间|高度|[这那] \S) _ $/]],
  讨厌: [["annoying", /[真很好最太超] _ (?:[啊了的] )?$/]],
  换: [
    // 现在 换 我 照顾 她.
    ["to be the turn of", /_ [我你他她]们? (?!的 )/],
  ],
  人家: [["family", /[户家] _/]],
  足: [
    ["plenty", /[很太真不挺可够更] _ /],
    ["fully", /_ 有 /],
  ],
  悬: [["risky", /(?:^|[太真很] |有点儿? )_ (?:[啊了] )?$/]],
  段: [["period", /_ (?:时间|日子|时期|感情) /]],
  味道: [
    ["smell", /(?:闻|股|难闻|香水|烧焦) .*_|_ (?:很 |好 )?(?:难闻|刺鼻) /],
    ["taste", ({ around, said }) => /(?:[汤饭菜饼肉茶酒面]|饺子|尝|吃) /.test(said + around)],
  ],
  糖: [
    ["sweets", /牛奶 _/],
    ["sugar", ({ around, said }) => /(?:[放加盐醋]|咖啡) /.test(said + around)],
    ["sweets", /[颗吃] (?:了 )?_/],
  ],
  冒: [["braving", /_ 着 (?:大 )?(?:\S*[雨雪风]|危险) /]],
  招: [
    ["trick", ({ before, after }) => counts(before) && isEdge(after)],
    ["to annoy", /_ [我你他她] /],
  ],
  冰: [["ice-cold", /(?:手|脚|脸|水|床|被子) (?:都 |很 |好 )?_ (?:[了的] )?$/]],
  猛: [["hard", isBeforeVerb]],
  辛苦: [["thanks for your hard work", /^_ 了 $/]],
  锁: [["lock", /^_ (?:还|都|也|坏|在|被|很|太) /]],
  结: [["to bear fruit", /_ 得 (?:很 |特别 |真 )?(?:多|好|少) /]],
});

/** 地铁 卡 了, 房东 锁 了 门: what is a thing elsewhere is done there. In 下 雪 了 it is a thing, and so is 这个 决定. */
function byPlace(
  word: string,
  near: Near,
  { kind, readings = [], senses: [[gloss = ""] = []] = [] }: Partial<KnownWord> = {},
) {
  const { before, earlier, after, kindOf } = near;
  const meanings = gloss.split("; ");
  // 饺子 里 包 了 一 枚 硬币, 箱子 堆 得 到处 都 是.
  const isDoneToSomething =
    word.length === 1 &&
    !counts(before) &&
    ((after === "了" && counts(near.behind[1] ?? "")) ||
      (kind === "noun" && /^[得成]$/.test(after) && kindOf(before) === "noun") ||
      // 把 牙齿 包 在 纸 里.
      /(?:^| )把 (?:\S+ ){1,4}_ (?:在|进|到|成|起来|一下) /.test(near.around));
  const isDone =
    readings.length === 1 &&
    word.length < 3 &&
    !/^[上下]$/.test(word) &&
    !gloss.startsWith("to ") &&
    ((/^(?:noun|classifier|verb|)$/.test(kind ?? "") &&
      (word.length === 1 || /^(?:noun|verb)$/.test(kind ?? "")) &&
      (isDoneHere(near) || isDoneToSomething)) ||
      (kind === "noun" &&
        /^[了着过]$/.test(after) &&
        kindOf(before) === "noun" &&
        kindOf(earlier) !== "verb"));
  if (isDone) return meanings.find((meaning) => meaning.startsWith("to "));
  const isThing =
    word.length > 1 &&
    /^(?:[做有是个的新]|[这那]个|什么)$/.test(before) &&
    (isEdge(after) || /^[很太不都是吗呢]$/.test(after));
  return isThing && gloss.startsWith("to ")
    ? meanings.find((meaning) => !meaning.startsWith("to "))
    : undefined;
}

/** Undefined where the neighbours say nothing about it. */
export function likelyMeaning(
  words: readonly string[],
  index: number,
  find: WordBook["find"],
): string | undefined {
  const split = splitMeaning(words, index, find);
  if (split !== undefined) return split;
  const word = words[index]!;
  if (word === words[index - 2] && words[index - 1] === "来" && words[index + 1] === "去") return "";
  const besideThings = BESIDE_THINGS.get(word) ?? [];
  const possible = [...(IN_NOTICES[word] ?? []), ...(LIKELY[word] ?? []), ...besideThings];
  const near = nearIn(words, index, find);
  // 一 座 座 高楼.
  const isFirst = word !== near.before;
  if (
    MEASURES.has(word) &&
    (counts(isFirst ? near.before : near.earlier) ||
      (WITHOUT_NUMBER.has(word) &&
        (near.before === "了" ||
          isBehindVerb(near) ||
          (near.before === "有" && /^(?:noun|adj)$/.test(near.kindOf(near.after)))))) &&
    (near.after === word || /^(?:noun|adj)?$/.test(near.kindOf(near.after))) &&
    !isEdge(near.after)
  )
    return "";
  const found =
    possible.find(([, holds]) => (typeof holds === "function" ? holds(near) : holds.test(near.around))) ??
    // 密码 太 长， 我 输 了 三 遍: what it is done with was said before the comma.
    (near.rest.some((other) => near.kindOf(other) === "noun")
      ? undefined
      : besideThings.find(([meaning, things]) => meaning.startsWith("to ") && things.test(near.said)));
  // 我 想 换 一 台.
  const isCounted =
    MEASURES.has(word) && counts(near.before) && /^(?:[了吧呢啊的])?$/.test(near.rest.join(""));
  return found?.[0] ?? (isCounted ? "" : byPlace(word, near, find(word)));
}
