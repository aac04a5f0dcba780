/**
 * What words are. The rules for sentences that learners write or put in order, and those for words in running text, ask
 * here and keep no lists of their own: a new word is one row.
 */

/**
 * - `lasting`: one can be in the middle of it, and do it somewhere; `short`: done on purpose, too; `event`: happens to people;
 *   `state`: nobody does it
 * - `whole`: says all without an object, as 上班 does; `mutual`: takes two; `weather`: nobody's doing
 * - `split`: a verb with its object, so 得 and how long one does it follow the verb: 睡 了 八 个 小时 觉
 * - `giving`: behind it 给 tells who gets it; `staying`: behind it 在 tells where somebody or something then is
 * - `uncounted`: a thing that needs no measure word, as in 三 楼; `only`: a person of whom one has one, so never 们;
 *   `everybodys`: never mine or yours; `mass`: one has more or less of it
 * - `felt`: done or had more or less strongly, so 很 may stand before it: 很 喜欢, 很 有 意思
 * - `absolute`: a quality that is never more or less so: no 很 before it; `personal`: only people are so, `impersonal`: only
 *   things; `unwelcome`: one doesn't like it, so 有点儿 may stand before it
 */
type Trait =
  | "lasting"
  | "short"
  | "event"
  | "state"
  | "whole"
  | "mutual"
  | "weather"
  | "split"
  | "giving"
  | "staying"
  | "uncounted"
  | "only"
  | "everybodys"
  | "mass"
  | "felt"
  | "absolute"
  | "personal"
  | "impersonal"
  | "unwelcome";

const WORDS = `
睡觉 lasting whole split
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
考试 lasting
旅游 lasting whole
旅行 lasting whole
练习 lasting
写字 lasting whole split
读书 lasting whole split
打鼓 lasting whole split
寻找 lasting
烤 lasting
切 lasting
吵架 lasting whole mutual
帮助 lasting
弹 lasting
煮 lasting
排队 lasting whole split
整理 lasting
收拾 lasting
研究 lasting
翻译 lasting
参观 lasting
讨论 lasting
求职 lasting whole
做梦 lasting whole
拍照 lasting whole
爬山 lasting whole split
购物 lasting whole
吸烟 lasting whole
抽烟 lasting whole
搬家 lasting whole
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
上课 lasting whole split
开会 lasting whole
下雨 lasting whole weather
下雪 lasting whole weather
聊天儿 lasting whole mutual split
唱歌 lasting whole split
跳舞 lasting whole split
游泳 lasting whole split
跑步 lasting whole split
散步 lasting whole split
做饭 lasting whole split
吃饭 lasting whole split
运动 lasting whole mass
锻炼 lasting whole
打电话 lasting whole
照顾 lasting
休息 lasting whole
玩儿 lasting
玩 lasting
比赛 lasting mutual
看书 lasting whole split
说话 lasting whole split
打工 lasting whole
坚持 lasting
聊天 lasting whole mutual split
画画 lasting whole split
踢球 lasting split
打球 lasting split
逛街 lasting whole
开车 lasting whole split
照料 lasting
交谈 lasting mutual
写作 lasting
巡逻 lasting
洗澡 lasting whole split
加班 lasting whole
值班 lasting whole
去 short
来 short
坐 short staying
走路 short whole split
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
小心 short whole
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
回答 short whole
打车 short whole
出门 short whole
见面 short whole mutual split
道歉 short whole
坐车 short whole
帮忙 short whole
原谅 short
选择 short
交换 short
取消 short
宣布 short
扮演 short
购买 short
继承 short
使用 short
离开 short
打开 short
请假 short whole
投票 short whole
敲门 short whole
上车 short whole
下车 short whole
出国 short whole
回国 short whole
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
受伤 event whole
失业 event whole
失眠 event whole
住院 event whole
出院 event whole
吃饱 event whole
发现 event
忘记 event
放假 event whole
过年 event whole
喜欢 state felt
知道 state
认识 state
觉得 state
怕 state felt
支持 state felt
需要 state felt
赞同 state
记得 state
明白 state
懂 state
惦记 state
讨厌 state felt
住 short state staying
想 state felt
在 state
有 state felt
是 state
熟悉 state felt
感兴趣 state felt
缺 state
缺少 state
相信 state felt
同意 state felt
尊重 state felt
佩服 state felt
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
长 staying impersonal unwelcome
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
困 staying personal unwelcome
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
小时 uncounted
星期 uncounted
钱 uncounted mass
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
天气 everybodys
外边 everybodys
外面 everybodys
里边 everybodys
国外 everybodys
外国 everybodys
北京 everybodys
上海 everybodys
中国 everybodys
东北 everybodys
南方 everybodys
这儿 everybodys
那儿 everybodys
这里 everybodys
那里 everybodys
当地 everybodys
水 mass
茶 mass
咖啡 mass
牛奶 mass
果汁 mass
酒 mass
汤 mass
饭 mass
米饭 mass
菜 mass
肉 mass
面包 mass
水果 mass
药 mass
糖 mass
盐 mass
沙子 mass
时间 mass
东西 mass
汉语 mass
中文 mass
英语 mass
汉字 mass
作业 mass
油 mass unwelcome
酱油 mass
粥 mass
事 mass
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
一无所知 absolute
永久 absolute
高兴 personal
开心 personal
难过 personal unwelcome
伤心 personal unwelcome
渴 personal unwelcome
着急 personal unwelcome
害怕 personal unwelcome
担心 personal felt unwelcome
生气 personal unwelcome
紧张 personal unwelcome
满意 personal
感动 personal
失望 personal unwelcome
害羞 personal unwelcome
得意 personal
饿 personal unwelcome
耐心 personal
大 impersonal unwelcome
贵 impersonal unwelcome
便宜 impersonal
好吃 impersonal
好喝 impersonal
好玩儿 impersonal
远 impersonal unwelcome
近 impersonal
短 impersonal unwelcome
深 impersonal unwelcome
浅 impersonal unwelcome
宽 impersonal
窄 impersonal unwelcome
新鲜 impersonal
咸 impersonal unwelcome
辣 impersonal unwelcome
甜 impersonal unwelcome
酸 impersonal unwelcome
旧 impersonal unwelcome
厚 impersonal unwelcome
薄 impersonal unwelcome
方便 impersonal
爱 felt
希望 felt
了解 felt
感谢 felt
想念 felt
羡慕 felt
欢迎 felt
会 felt
像 felt
愿意 felt
难 felt unwelcome
容易 felt
冷 unwelcome
热 unwelcome
累 unwelcome
忙 unwelcome
疼 unwelcome
吵 unwelcome
脏 unwelcome
乱 unwelcome
慢 unwelcome
晚 unwelcome
苦 unwelcome
重 unwelcome
小 unwelcome
胖 unwelcome
瘦 unwelcome
高 unwelcome
矮 unwelcome
麻烦 unwelcome
复杂 unwelcome
奇怪 unwelcome
危险 unwelcome
无聊 unwelcome
严重 unwelcome
头疼 unwelcome
黑 unwelcome
暗 unwelcome
湿 unwelcome
硬 unwelcome
不舒服 unwelcome
`;

const LEXICON = new Map<string, ReadonlySet<string>>();
for (const row of WORDS.trim().split("\n")) {
  const [word = "", ...traits] = row.split(" ");
  LEXICON.set(word, new Set([...(LEXICON.get(word) ?? []), ...traits]));
}

export const isWordThat = (word: string, ...traits: readonly Trait[]) =>
  traits.some((trait) => LEXICON.get(word)?.has(trait));

/** All words with the first trait and none of the others, for a pattern: "上班|下班". */
export const wordsThat = (is: Trait, ...not: readonly Trait[]) =>
  [...LEXICON.keys()].filter((word) => isWordThat(word, is) && !isWordThat(word, ...not)).join("|");

/** Things that end so are people, and those animals that do what people do. */
export const PERSON =
  "(?:人|[^花人卫先出]生|[员师者友兵士客民女]|[职员]工|[儿孙侄骗]子|家长|同事|同伴|邻居|孩子?|观众|警察|经理|顾问|徒弟|祖先)";
export const ANIMAL = "[猫狗牛马羊鸟]";

/** Things that are never counted without their measure word. */
export const COUNTED = [
  ["本", "书|词典|小说|杂志"],
  ["个", "苹果|杯子|鸡蛋|书包"],
  ["只", "猫|狗|鸟|羊|鸡"],
  ["件", "衣服|事|毛衣"],
  ["把", "椅子"],
  ["张", "桌子|纸|照片|票|床"],
  ["条", "鱼|路|裤子|裙子"],
] as const;
/** Others with theirs, beside those that the dictionary names: 两 人 and 三 菜 are right too. */
export const ALSO_COUNTED = [
  [
    "个",
    "面包|包子|饺子|包|朋友|人|s|菜|字|汉字|问题|西瓜|蛋糕|手机|电影|电脑|学生|词|电话|相机|笔记本|故事|消息|小区|城市|国家|地方|快递|盒子|袋子|瓶子|" +
      "箱子|柜子|抽屉|盘子|碗|篮子|口袋|要求|馒头|土豆|西红柿|梨|球|球队|队|景点|湖|厕所|厨房|房间|洗手间|公园|超市|商店|饭馆|饭店|细节|软件|订单|漏洞|" +
      "铃|零件|链接|步骤|农场|县|村子|商标|仪式|婚礼|会议|活动|节目|办法|想法|决定|机会|任务|目标|计划|秘密|梦|习惯|名字|号码|密码|地址|答案|错误|" +
      "缺点|优点|爱好|原因|理由|结果|位子|座位|礼物|玩具|伤口|声音|词典|周末|晚上|上午|下午|夏天|冬天|小时|星期|月",
  ],
  ["杯", "茶|热茶|红茶|绿茶|奶茶|咖啡|水|热水|牛奶|酸奶|豆浆|酒|啤酒|红酒|白酒|果汁|可乐"],
  ["瓶", "水|牛奶|酒|啤酒|红酒|白酒|果汁|可乐|酱油|药"],
  ["碗", "饭|米饭|面|面条|汤|粥|水饺|饺子|馄饨"],
  ["只", "小猫|小狗|小鸟|大熊猫|熊|鸭子|老鼠|老虎|猴子|兔子|手|脚|眼睛|耳朵"],
  ["条", "短信|小路|狗|规定|消息|新闻|围巾|河|船|腿"],
  ["件", "衬衫|大衣|外套|礼物|行李|小事|喜事"],
  ["把", "伞|雨伞|刀|钥匙"],
  ["张", "机票|车票|火车票|电影票|门票|地图|单子|卡|画|脸|沙发"],
  ["本", "经典|古书|相册|护照|日记|课本"],
  ["位", "女士|记者|工人|秘书|员工|警察|客人|小说家|妇女|专家"],
  ["首", "歌|曲子|诗"],
  ["份", "工作|礼物|作业|表|报纸|材料|火锅"],
  ["家", "公司|饭馆|饭店|商店|医院|银行|超市|店|工厂|厂|药店|餐馆"],
  ["辆", "车|汽车|自行车|出租车|公交车"],
  ["双", "鞋|皮鞋|袜子|筷子|手套"],
  ["项", "检查|规定|任务|工作|技术|决定|指标|实验|运动|活动|计划|研究"],
  ["场", "比赛|雨|大雨|雪|大雪|电影|音乐会|婚礼|病|球赛"],
  ["间", "卧室|房间|屋子|教室|办公室"],
  ["顿", "饭|早饭|午饭|晚饭"],
] as const;

/** Things that nobody counts with 个, however loosely they speak. "~票" is whatever ends so. */
export const SHAPED = [
  ["本", "书|字典|词典"],
  ["只", "猫|狗|鸟|羊|小猫|小狗|小鸟|兔子|猴子|蝴蝶|蜜蜂|~猫|~狗|~鸟"],
  ["头", "牛|猪"],
  ["匹", "马"],
  ["条", "裤子|裙子|项链|围巾|领带|蛇|河|~裤|~裙"],
  ["件", "衣服|毛衣|衬衫|衬衣|大衣"],
  ["张", "照片|纸|票|机票|车票|~票"],
  ["辆", "自行车|汽车"],
  ["棵", "树"],
  ["朵", "花"],
  ["封", "信"],
] as const;
