/**
 * What words are. The rules for sentences that learners write or put in order, and those for words in running text, ask
 * here and keep no lists of their own: a new word is one row.
 */

/**
 * - `lasting`: one can be in the middle of it, and do it somewhere; `short`: done on purpose, too; `event`: happens to people;
 *   `state`: nobody does it
 * - `whole`: says all without an object, as 上班 does; `mutual`: takes two; `weather`: nobody's doing
 * - `giving`: behind it 给 tells who gets it; `staying`: behind it 在 tells where somebody or something then is
 * - `uncounted`: a thing that needs no measure word, as in 三 楼; `only`: a person of whom one has one, so never 们
 * - `absolute`: a quality that is never more or less so: no 很 before it
 */
type Trait =
  | "lasting"
  | "short"
  | "event"
  | "state"
  | "whole"
  | "mutual"
  | "weather"
  | "giving"
  | "staying"
  | "uncounted"
  | "only"
  | "absolute";

const WORDS = `
睡觉 lasting whole
工作 lasting whole
学习 lasting whole
吃 lasting
喝 lasting
看 lasting
听 lasting
读 lasting
写 lasting giving staying
说 lasting giving
画 lasting staying
唱 lasting giving
学 lasting
做 lasting
打 lasting giving
踢 lasting
等 lasting
找 lasting
买 lasting giving
洗 lasting
打扫 lasting
上班 lasting whole
上课 lasting whole
开会 lasting whole
下雨 lasting whole weather
下雪 lasting whole weather
聊天儿 lasting whole mutual
唱歌 lasting whole
跳舞 lasting whole
游泳 lasting whole
跑步 lasting whole
散步 lasting whole
做饭 lasting whole
吃饭 lasting whole
运动 lasting whole
锻炼 lasting whole
打电话 lasting
照顾 lasting
休息 lasting whole
玩儿 lasting
玩 lasting
比赛 lasting mutual
看书 lasting whole
说话 lasting whole
打工 lasting whole
坚持 lasting
聊天 lasting whole mutual
画画 lasting whole
踢球 lasting
打球 lasting
逛街 lasting whole
开车 lasting whole
照料 lasting
交谈 lasting mutual
写作 lasting
巡逻 lasting
洗澡 lasting whole
加班 lasting whole
值班 lasting whole
去 short
来 short
坐 short staying
走路 short whole
用 short
穿 short staying
带 short giving
发 short giving staying
寄 short giving
送 short giving
借 short giving
给 short
拿 short giving staying
走 short whole staying
起床 short whole
下班 short whole
下课 short whole
出发 short whole
请客 short
参加 short
付 short giving
换 short
开门 short
回家 short whole
回去 short
告诉 short
帮 short
教 short giving
搬 short
总结 short
申请 short
表演 short
争论 short mutual
沟通 short mutual
谈论 short
出去 short whole
上 short
小心 short
开 short
骑 short
戴 short staying
关 short staying
问 short
试 short
办 short
交 short giving
修 short
还 short giving
放 short staying
挂 short staying
接 short
选 short
尝 short
结婚 short whole mutual
上菜 short
过去 short
拒绝 short
回答 short
打车 short whole
出门 short whole
见面 short whole mutual
道歉 short whole
坐车 short whole
帮忙 short whole
上学 short whole
放学 short whole
看见 event
听见 event
收到 event
找到 event
听到 event
感冒 event whole
发烧 event whole
迟到 event whole
停电 event whole weather
到达 event
生病 event whole
忘 event
堵车 event whole weather
增加 event
提高 event
长大 event
结束 event
丢 event
坏 event
赢 event
输 event giving
凋谢 event
到齐 event
毕业 event whole
退休 event whole
出差 event whole
放假 event whole
过年 event whole
喜欢 state
知道 state
认识 state
觉得 state
怕 state
支持 state
需要 state
赞同 state
讨厌 state
住 state staying
想 state
在 state
有 state
是 state
熟悉 state
感兴趣 state
缺 state
缺少 state
相信 state
同意 state
尊重 state
佩服 state
要 state
介绍 giving
推荐 giving
讲 giving
念 giving
卖 giving
递 giving
分 giving
传 giving
留 giving staying
让 giving
租 giving
嫁 giving
退 giving
转 giving
扔 giving
投 giving
捐 giving
站 staying
躺 staying
贴 staying
停 staying
落 staying
掉 staying
长 staying
生 staying
死 staying
睡 staying
埋 staying
藏 staying
印 staying
刻 staying
倒 staying
堆 staying
摆 staying
存 staying
锁 staying
定 staying
跑 staying
飞 staying
漂 staying
响 staying
抱 staying
握 staying
建 staying
装 staying
设 staying
排 staying
趴 staying
跪 staying
靠 staying
蹲 staying
围 staying
照 staying
安 staying
搁 staying
困 staying
出生 staying
发生 staying
出现 staying
消失 staying
生活 staying
人 uncounted
楼 uncounted
层 uncounted
班 uncounted
路 uncounted
国 uncounted
家 uncounted
床 uncounted
票 uncounted
手 uncounted
口 uncounted
头 uncounted
号 uncounted
钱 uncounted
爸爸 only
妈妈 only
爸 only
妈 only
父亲 only
母亲 only
爷爷 only
奶奶 only
外公 only
外婆 only
丈夫 only
妻子 only
老公 only
老婆 only
老伴 only
太太 only
爱人 only
女朋友 only
男朋友 only
漆黑 absolute
雪白 absolute
通红 absolute
冰凉 absolute
笔直 absolute
崭新 absolute
免费 absolute
单身 absolute
相同 absolute
唯一 absolute
男 absolute
女 absolute
主要 absolute
共同 absolute
截然不同 absolute
一模一样 absolute
一致 absolute
永久 absolute
`;

const LEXICON: ReadonlyMap<string, ReadonlySet<string>> = new Map(
  WORDS.trim()
    .split("\n")
    .map((row) => {
      const [word = "", ...traits] = row.split(" ");
      return [word, new Set(traits)];
    }),
);

export const isWordThat = (word: string, ...traits: readonly Trait[]) =>
  traits.some((trait) => LEXICON.get(word)?.has(trait));

/** All words with the first trait and none of the others, for a pattern: "上班|下班". */
export const wordsThat = (is: Trait, ...not: readonly Trait[]) =>
  [...LEXICON.keys()].filter((word) => isWordThat(word, is) && !isWordThat(word, ...not)).join("|");

/** Things that are never counted without their measure word. */
export const COUNTED = [
  ["本", "书|词典|小说|杂志"],
  ["个", "苹果|杯子|鸡蛋"],
  ["只", "猫|狗|鸟|羊|鸡"],
  ["件", "衣服|事|毛衣"],
  ["把", "椅子"],
  ["张", "桌子|纸|照片|票|床"],
  ["条", "鱼|路|裤子|裙子"],
] as const;
/** Others with theirs: 两 人 and 三 菜 are right too. */
export const ALSO_COUNTED = [
  ["个", "面包|包子|饺子|包|朋友|人|s|菜|字|汉字|问题|西瓜|蛋糕|手机|电影"],
  ["杯", "茶|咖啡|水|牛奶|酒|啤酒|果汁|奶茶|可乐|热水"],
  ["瓶", "水|牛奶|酒|啤酒|果汁|可乐"],
  ["碗", "饭|米饭|面|面条|汤|粥|水饺|饺子"],
  ["只", "小猫|小狗|小鸟"],
  ["件", "衬衫"],
  ["把", "伞"],
] as const;
