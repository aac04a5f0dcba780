/** Mistakes that learners make in sentences of their own. Each is never right, whatever the sentence is meant to say. */

import { COUNTING_MISTAKES } from "./countingMistakes.ts";
import { JOINING_MISTAKES } from "./joiningMistakes.ts";
import { COUNTED, wordsThat } from "./lexicon.ts";
import { END, type Mistake, SOMEBODY, THING, WHO } from "./mistakes.ts";
import { type Vocabulary, ownWordsIn } from "./ownWords.ts";
import { VERB_MISTAKES } from "./verbMistakes.ts";
import { taggedText, untagged, wordPattern } from "./wordPatterns.ts";

const PERSON = "(我们|你们|他们|她们|我|你|他|她)";
const FUTURE = "(?:明天|后天|明年|后年|明晚)";

const SITES = "家|公司|学校|大学|医院|银行|超市|图书馆|饭馆|饭店|北京|上海|中国";
const THINGS = [wordsThat("mass"), ...COUNTED.map(([, things]) => things)].join("|");

/** Many say 跑步 了 半 个 小时. */
const isAlsoWhole = (verb: string) => /^(?:跑步|走路|游泳|散步|爬山|排队|开车)$/.test(verb);
const SPLIT = wordsThat("split").split("|");
/** 睡 了 八 个 小时 觉: how long one sleeps stands inside. */
const withInside = (verb: string): Mistake => ({
  pattern: `${verb}(了|过)(e|q+m(?:小时|月|星期)?|q+(?:小时|分钟))${END}`,
  right: `${verb[0]}$1$2${verb.slice(1)}`,
  because: `How long or how often stands inside ${verb}: @.`,
});
/** 开车 得 很 小心 is what one must do. */
const saidAgain = (verb: string): Mistake => ({
  pattern: `${verb} 得((?:很|非常|真|特别|不|不太)(?:好|快|慢|多|早|晚|远|高|漂亮|流利|不错|好听|好看|好吃))${END}`,
  right: `${verb}${verb[0]}得$1`,
  because: `Before 得 the verb of ${verb} is said again: @.`,
});

/** 见面 and its like have their object inside, so whom or what it is about stands before them. */
const withoutObject = (verb: string, object: string, right: string): Mistake => ({
  pattern: `(?:和|跟|向|给)?${verb}(?:(了)${object}|${object}(了)?)${END}`,
  right: `${right.replace("$1", "$2$3")}$1$4`,
  because: `${verb} takes no object: @.`,
});
/** 他 妈妈, 一 个 医生. */
const PARTNER = `((?:一 (?:个|位))?${SOMEBODY})`;

/** 是 不 是, 喜欢 不 喜欢 and 喜 不 喜欢 ask by themselves. */
const CHOICES = "是 会 能 想 要 去 来 吃 喝 买 看 爱 好 对 行 可以 喜欢 愿意 知道 认识 应该 同意 高兴 参加"
  .split(" ")
  .flatMap((verb) => [`${verb} 不 ${verb}`, `${verb[0]} 不 ${verb}`])
  .join("|");

const muchMore = (very: string) => `After 比 there is no ${very}. “Much” follows the word: @.`;

const MISTAKES: readonly Mistake[] = [
  ...COUNTING_MISTAKES,
  ...JOINING_MISTAKES,
  ...VERB_MISTAKES,
  {
    pattern: "(?<!所|能|何|岂|要|可|不|无)不 有(?![^Z]*(?:吗|呢|嘛))",
    right: "没有",
    because: "有 is denied with 没, never with 不.",
  },
  {
    // 有钱 and its like are words of their own. 要 不 有空 再 说 is right.
    pattern:
      "(?<!要)不 有…(钱|空|用|意思|意义|事|人|劲|耐心|礼貌|道理|经验|信心|希望|办法)(?![^Z]*(?:吗|呢|嘛))",
    right: "没有$1",
    because: "有 is denied with 没, never with 不.",
  },
  {
    pattern: "(?<!有|从来|没)没 是(?!非|没)",
    right: "不是",
    because: "是 is denied with 不, never with 没.",
  },
  {
    pattern: "(?<!还|并)没 知道(?!的|过)",
    right: "不知道",
    because: "知道 is denied with 不, never with 没.",
  },
  {
    pattern: `(?<=^|Z)也${PERSON}(?=喜欢|想|要|会|是|有|在|去|很)`,
    right: "$1也",
    because: "也 stands behind the person: @.",
  },
  {
    pattern: "(?<=我们|你们|他们|她们|大家)都 也(?=[oBbgv])",
    right: "也都",
    because: "也 stands before 都.",
  },
  {
    pattern: `(?<=^${PERSON})叫 是(?!叫)`,
    right: "叫",
    because: "叫 needs no 是.",
  },
  {
    pattern: `^${PERSON}(叫 什么 名字|叫 什么|是 谁|去 哪儿|在 哪儿|去 哪里|在 哪里|几… 岁|多… 大)吗${END}`,
    right: "$1$2",
    because: "A question with 什么, 谁, 哪儿 or 几 takes no 吗.",
  },
  {
    pattern: `(?<=^[jnst]+(?:到底|究竟)?)((?:有 没有|要 不要|${CHOICES})[^Z]*)吗${END}`,
    right: "$1",
    because: "This asks already without 吗: @.",
  },
  {
    pattern: `(?<=^[jmnqst]+)((?:是 谁 的[^Z]*|多少 钱|觉得 怎么样|(?:打算|准备)(?:怎么|如何)(?![^Z]*(?:好|行|对|可以|都))[^Z]*))吗${END}`,
    right: "$1",
    because: "A question with 谁, 多少 or 怎么 takes no 吗: @.",
  },
  {
    pattern: `(?<=^(?:谁 是|哪个 是|谁(?=[^Z]*的F)|(?:到底|究竟)[^Z]*(?:谁|什么|怎么|为什么|哪…)|[jnst]+是 哪m|[jnst]+有 几 口|现在 几)(?![^Z]*(?:知道|都))[^Z]*)吗${END}`,
    right: "",
    because: "A question with 谁, 哪 or 几 takes no 吗.",
  },
  {
    pattern: `(?<=^s[bv]n)(还是(?:[ns]|不[bv]))吗${END}`,
    right: "$1",
    because: "A question with 还是 takes no 吗.",
  },
  ...["见面", "结婚", "离婚", "吵架", "打架", "握手", "分手", "聊天", "聊天儿"].map((verb) =>
    withoutObject(verb, PARTNER, `和$1${verb}`),
  ),
  ...["见面", "结婚", "离婚", "吵架", "打架", "握手", "分手", "聊天"].map((verb): Mistake => ({
    pattern: `${verb}过${PARTNER}${END}`,
    right: `和$1${verb[0]}过${verb[1]}`,
    because: `${verb} takes no object: @.`,
  })),
  ...["发脾气", "发火"].map((verb) => withoutObject(verb, PARTNER, `对$1${verb}`)),
  ...["道歉", "求婚", "鞠躬"].map((verb) => withoutObject(verb, PARTNER, `向$1${verb}`)),
  {
    pattern: `(?<!惹|让|使)生气(了)?${PERSON}${END}`,
    right: "生$2的气$1",
    because: "生气 takes no object: @.",
  },
  {
    // 今天 请客 我 is meant to say that I pay.
    pattern: `(?<=s[^Z]*)请客 了?${WHO}`,
    right: "请$1吃饭",
    because: "请客 takes no object: @.",
  },
  withoutObject("充电", "(手机|电脑|相机)", "给$1充电"),
  withoutObject("毕业", "(~大学|中学|高中)", "从$1毕业"),
  {
    pattern: `帮忙 了?((?:一|这|那)(?:个|位)(?:n|s)|${WHO})${END}`,
    right: "帮$1",
    because: "帮忙 takes no object, 帮 does.",
  },
  {
    pattern: `对?(很|非常|特别|不|最)?感兴趣(?!极…|死…|得…|透…)对?${THING}`,
    right: "对$2$1感兴趣",
    because: "One is interested 对 something: @.",
  },
  {
    pattern: `(?:和|跟|向|给)?打电话(了)?${WHO}`,
    right: "给$2打电话$1",
    because: "One calls 给 somebody: @.",
  },
  {
    pattern: `(?<!(?:跟|和|与|同)[^Z]*)比([DjlmnqstT]+)更?(很|非常|十分|特别|比较|挺|真|太|最)(?!多)(a)L?${END}`,
    right: "比$1$3得多",
    because: muchMore("$2"),
  },
  {
    pattern: `(?<=^[^Z]*比[DjlmnqstT]+)(a)很${END}`,
    right: "$1得多",
    because: muchMore("很"),
  },
  {
    pattern: `(?<!(?:跟|和|与|同)[^Z]*)比([DjlmnqstT]+)(?:一点儿|一点|有点儿|有点)(a)${END}`,
    right: "比$1$2一点儿",
    because: "After 比 “a little” follows the word: @.",
  },
  {
    pattern: `(?<!(?:跟|和|与|同)[^Z]*)比([DjlmnqstT]+)(?:不|没有|没)(a)${END}`,
    right: "没有$1$2",
    because: "Who or what is less so is compared by 没有: @.",
  },
  {
    pattern: `从([aDjlmnqs]+)((?:g|x)*(?:远|近)[LF]*)${END}`,
    right: "离$1$2",
    because: "How far it is to a place is told with 离: @.",
  },
  {
    pattern: `(很|非常|太|不太)远离${THING}`,
    right: "离$2$1远",
    because: "离 stands, with its place, before 远: @.",
  },
  {
    pattern: `((?:g|x)*(?:满意|失望|友好|热情|好奇|熟悉|一无所知))(?:对|跟)(?:${WHO}|${THING})`,
    right: "对$2$3$1",
    because: "对 stands, with its person or thing, before what one feels or knows: @.",
  },
  {
    pattern: `(?<=^s是?)来 从(n)${END}`,
    right: "从$1来的",
    because: "Where one comes from stands before 来: @.",
  },
  {
    pattern: `(?<=^[jnstT]+[dox]*)去 在([ajlmnqs]*[ln])${END}`,
    right: "去$1",
    because: "去 needs no 在: @.",
  },
  {
    pattern: `(?<=^[jnstT]+)把([aDjmnqs]*[ns])(没|没有|别|可以|应该|必须)(?=v)(?![^Z]*的)`,
    right: "$2把$1",
    because: "$2 stands before 把: @.",
  },
  {
    pattern: `(?<=^[jnstT]+o?)把([aDjmnqs]*n)(吃|喝|看|听|读|用|翻译|忘记|买|卖|做|写|洗|开|关|修|搬|拿|放|送|寄|还|借|换|扔)${END}`,
    right: "把$1$2了",
    because: "After 把 the verb doesn't stand alone: @.",
  },
  {
    pattern: `(?<=^s是 从n)来${END}`,
    right: "来的",
    because: "是 … 的 belong together: 我是从德国来的.",
  },
  {
    pattern: "别 很(?!快|多|晚)",
    right: "别太",
    because: "Behind 别 it is 太, not 很.",
  },
  {
    pattern: "(很|非常|太)([^Z]|好)极了",
    right: "$2极了",
    because: "One of $1 and 极了 is enough.",
  },
  {
    pattern: "(又a又)(很|非常|太)(?=a)",
    right: "$1",
    because: "又 … 又 … has no $2.",
  },
  {
    pattern: "毫无(?:没有|没|不)",
    right: "毫无",
    because: "毫无 says already that there is none.",
  },
  {
    pattern: "很(提高|增加|减少|下降|改变|变化)了",
    right: "$1了很多",
    because: "很 stands before qualities. What has changed has 很多 behind it.",
  },
  {
    pattern: `(?<!越来越|越)(?:很|比较|非常|太)?((?!难得|${wordsThat("absolute")})a|好|喜欢[ns]+)很${END}`,
    right: "很$1",
    because: "很 stands right before its word: @.",
  },
  {
    pattern: `(?<!得|~得|不)很${END}`,
    right: "",
    because: "很 stands right before its word, and never at the end.",
  },
  {
    // 听 不 听 得 懂 asks.
    pattern: "(?<!v|b|r|o)不(进|出|上|下|回|过|看|听|买|吃|找|做|走|说)得…(来|去|见|懂|到|起|了|完|开)",
    right: "$1不$2",
    because: "What can't be done has 不 in the middle: @.",
  },
  {
    pattern:
      "(书|饺子|包子|馒头|桌子|椅子|裤子|裙子|杯子|盘子|筷子|房子|箱子|帽子|鞋子|盒子|瓶子|衣服|苹果|面包|鸡蛋|手机|电脑|电影|照片|汉字|字|词|书包|水果|菜|东西|问题|歌|伞|鞋)们",
    right: "$1",
    because: "Only people have 们.",
  },
  {
    pattern: `正在(v[^LZ]{0,3})(了|过)${END}`,
    right: "正在$1",
    because: "What is going on has no $2.",
  },
  {
    pattern: "很 很(?=[aov])",
    right: "很",
    because: "One 很 is enough.",
  },
  {
    pattern: "非常 很|很 非常(?!规)",
    right: "非常",
    because: "One of 很 and 非常 is enough.",
  },
  {
    pattern:
      "(?<!比[^Z]*)(很|非常|十分|特别|比较|有点儿|越来越|更|最|太)(?!\\1)(很|非常|十分|比较)(?=[aov])(?!规)",
    right: "$1",
    because: "One of $1 and $2 is enough.",
  },
  {
    pattern: "(喜欢|爱|想)(很|非常)(?=[bv])(?![^Z]*的)",
    right: "$2$1",
    because: "$2 stands before $1: @.",
  },
  {
    pattern: `(喜欢|爱)([ajmnqs]*[ns])(?:很 多|很多|非常 多)${END}`,
    right: "很$1$2",
    because: "How much one likes something stands before $1: @.",
  },
  {
    pattern: `(?<=^[jnst]+)很(喝|去|买|写|做|学|玩|睡觉|工作|学习|跑步)(?=n?${END})`,
    right: "$1",
    because: "很 stands before qualities and feelings, not before what one does.",
  },
  {
    pattern: `(很|非常|特别)(a)和(?:很|非常|特别)(a)${END}`,
    right: "又$2又$3",
    because: "和 joins people and things. Qualities are joined by 又 … 又 …: @.",
  },
  {
    // 打 伞 也 没用: whatever no dictionary has looks like a thing.
    pattern: `(?<=[bv]r*L?[aDjmq]*)(n)也((?:qm|aD?)?(?:${THINGS}))${END}`,
    right: "$1和$2",
    because: "Two things are joined by 和, not by 也: @.",
  },
  {
    pattern: "(?<=^[jnstT]+(?:去|来)n)和(?=(?:买|吃|喝|看|做|学)n)",
    right: "",
    because: "和 joins people and things, not what one does.",
  },
  {
    // 这 张 照片 是 我 shows me.
    pattern: `(?<=^[ajmq]*(?:衣服|书|杯子|手机|电脑|椅子|桌子|裤子|书包|包|伞|鞋|房子))是(s?(?!老师|朋友)s)${END}`,
    right: "是$1的",
    because: "What is somebody's has 的 behind the person: @.",
  },
  {
    pattern: `(?<=^s)(不|也|都)(${SITES})${END}`,
    right: "$1在$2",
    because: "Before the place where somebody is stands 在: @.",
  },
  {
    pattern: `(?<=^[djnostTx]*s[dotTx]*)(工作|上班|睡觉|休息)(${SITES})${END}`,
    right: "在$2$1",
    because: "Where something is done stands before the verb, with 在: @.",
  },
  {
    pattern: `(?<=^[dgjnostTx]+)(${wordsThat("whole", "weather", "mutual", "event")}|看(?:书|电影|电视|比赛)|(?:吃|喝|买|做|打|踢|听|去)n)(?:和|跟)${WHO}`,
    right: "和$2$1",
    because: "With whom one does something stands before the verb: @.",
  },
  {
    pattern: `(n)的(上|下|里|外|前|后)${END}`,
    right: "$1$2",
    because: "$2 stands right behind the thing: @.",
  },
  {
    // In 找 着 了 手机 it is what came of it.
    pattern: `(?<=[rv])了 着|(?<=(?!找|点|睡|抓|逮|猜|够|碰|摸|烧|买|见|打|接)[rv])着 了(?!火)(?=[aDjmnqs]*n${END}|qm)`,
    right: "着",
    because: "One of 了 and 着 is enough.",
  },
  {
    pattern: `(?<=^s[dotx]*vn?)(?<!时间|年龄)为(q+(?:年|天|小时|m(?:小时|月|星期)))${END}`,
    right: "$1",
    because: "How long one does something needs no 为: @.",
  },
  {
    pattern: "不(依旧|仍然|至今|始终|终于)",
    right: "$1不",
    because: "$1 stands before 不: @.",
  },
  {
    pattern: `没(n)有${END}`,
    right: "没有$1",
    because: "What one hasn't got stands behind 没有: @.",
  },
  {
    pattern: `(?<=^s)((?:很|非常)?(?:有|没有))兴趣(?:对|在)?(?!~组|~班|~课|爱好)${THING}`,
    right: "对$2$1兴趣",
    because: "One is interested 对 something: @.",
  },
  {
    pattern: `(?<=^[jnst]+g?)(是|喜欢|有|去|爱|吃|喝)(也|都)([aDjmqs]*[ns])${END}`,
    right: "$2$1$3",
    because: "$2 stands before the verb: @.",
  },
  {
    pattern: `(?<=^s)(也|都|也 都|不)(老师|~学生|医生|司机|~国人|~国 人|日本人)${END}`,
    right: "$1是$2",
    because: "Before what somebody is stands 是: @.",
  },
  {
    // 下午 一点 is an hour, and 这 一点 a point.
    pattern: `(?<=(?:^|Z)[jmnqst]+)(?<!这|那|哪|早上|上午|中午|下午|晚上|凌晨)一点…(儿…)?(?=a了?Z?$)`,
    right: "有点$1",
    because: "Before a quality it is 有点儿, after it 一点儿.",
  },
  {
    pattern: `(?<=^s(?:每天|早上|晚上)*)((?:去|回|来|看|吃|喝|买|做|写|打)n|${wordsThat("whole", "weather")})(?!(?:早上|上午|下午|晚上|[tT]+)(?:昨天|今天|明天|每天))((?:昨天|今天|明天|每天|早上|上午|下午|晚上|t(?:点|点钟)T*)+)${END}`,
    right: "$2$1",
    because: "The time stands before what one does: @.",
  },
  {
    pattern: `(?<=${FUTURE}[^BDdoZ]*)((?:p[ns]+|[bv]n)*[bv])了(?=[aDjmnqs]*n${END})`,
    right: "会$1",
    because: "了 tells what is done. What is still to come has none.",
  },
  {
    pattern: `(?<=^[jnst]+)不(看见|看到|听见|听到|找到|收到|遇见)(?![^Z]*不…)(?=L?[aDjmnqs]*${END})`,
    right: "没$1",
    because: "What didn't come about is denied with 没: @.",
  },
  {
    pattern: `(没|没有)((?!忘|丢|误|少)v)了(?=[aDjmnqs]*n${END})`,
    right: "$1$2",
    because: "After 没 there is no 了.",
  },
  {
    pattern: `(?<=^[jnstT]+)不((?!见|要|得|到|忘|丢|少|误|错)v)了(?=(?!才…)[aDjmnqs]*n${END})`,
    right: "不$1",
    because: "After 不 the verb has no 了: @.",
  },
  {
    pattern: "没(可以|应该|会)(?=[bpv])(?![^Z]*的)",
    right: "不$1",
    because: "$1 is denied with 不, never with 没.",
  },
  {
    pattern: `从来(?=(?:${wordsThat("whole", "weather")}|争论)${END})`,
    right: "从来不",
    because: "从来 alone isn’t “never”: 从来不, 从来没有.",
  },
  {
    pattern: `(?<=^[jns]+[tT]*)((?:怎么|为什么|什么 时候|几 点)(?!了|样)(?![^Z]*(?:知道|记得|明白|懂|清楚|告诉|好|行|可以|没有))[^Z]*)吗${END}`,
    right: "$1",
    because: "A question with 怎么, 为什么 or 几 takes no 吗.",
  },
  {
    pattern: "(没有|没|不) 从来(?!的)",
    right: "从来$1",
    because: "从来 stands before 不 and 没有: @.",
  },
  {
    // 他 从来 爱 争论 is right, and so is 说话 从来 算数.
    pattern: "从来(?=(?:吃|喝|去|来|看|买|穿|坐|用|学)(?!过))(?![^Z]*(?:不|没|没有|都|就))",
    right: "从来不",
    because: "从来 alone isn’t “never”: 从来不, 从来没有.",
  },
  {
    pattern: "从来 有?(?=[bv]?过)(?![^Z]*(?:不|没|没有|都|就))",
    right: "从来没有",
    because: "从来 alone isn’t “never”: 从来不, 从来没有.",
  },
  {
    pattern: `(?<=^[dgjnostTx]+)(${wordsThat("whole", "short", "event", "mutual", "weather")}|看 书|(?:买|吃|喝|看|学|学习|做|写|打|踢|听)n)在([aDjlmnqs]*(?!~线|~岗位|基层)[ln])${END}`,
    right: "在$2$1",
    because: "Where something is done stands before the verb: @.",
  },
  ...SPLIT.filter((verb) => !isAlsoWhole(verb)).map(withInside),
  ...SPLIT.map(saidAgain),
  {
    pattern: "(饿|累|困|渴|疼|忙)地([CXrvx]+)",
    right: "$1得$2",
    because: "What comes of it follows 得: @.",
  },
  {
    pattern: `(跑|说|写|唱|跳|学|考|飞|游)地((?:g|x)*(?:a|快|好|多|早|晚))${END}`,
    right: "$1得$2",
    because: "How well something is done follows 得: @.",
  },
  {
    pattern: "(悄悄|慢慢|轻轻|静静|默默|偷偷|好好)得([bv])",
    right: "$1地$2",
    because: "How something is done stands before the verb, with 地: @.",
  },
  {
    pattern: `(?<=已经)(饱|饿|累|困|冷|热|黑|晚|老)${END}`,
    right: "$1了",
    because: "已经 with an adjective ends with 了: 已经@.",
  },
  {
    pattern: `(非常|十分)特别(a)${END}`,
    right: "$1$2",
    because: "One of $1 and 特别 is enough.",
  },
  ...["干净", "高兴", "漂亮", "清楚", "安静", "舒服", "认真", "简单", "热闹", "整齐", "快乐", "开心"].map(
    ([one = "", other = ""]): Mistake => ({
      pattern: `(?:很|非常|十分|特别)(${one}${one}${other}${other})`,
      right: "$1",
      because: "$1 already says that it is very much so.",
    }),
  ),
  {
    pattern: "(常常|经常|总是|老是|时常)(?!\\1)(常常|经常|总是|老是|时常)",
    right: "$2",
    because: "One of $1 and $2 is enough.",
  },
  {
    pattern: `(?<=^s[dtT]*)(回家|回国|回来|出发)了?从([aDjmnqs]*n)${END}`,
    right: "从$2$1",
    because: "Where one comes from stands before the verb: @.",
  },
  {
    pattern: `(?<=^[jlns]+[dtT]*)((?:讨论|研究|探讨|举行|举办|召开|锻炼|参观|练习)了?(?!的)[aDjmnqs]*n)(在(?!即|[^Z]*(?:什么|哪…))[^Zv]*[ln])${END}`,
    right: "$2$1",
    because: "Where something is done stands before the verb: @.",
  },
  {
    pattern: `(?<=^s)(q+(?:年|天|分钟|m小时|m月|m星期))(等|陪|找|照顾|爱|认识)了(s)${END}`,
    right: "$2了$3$1",
    because: "How long something lasts stands behind the verb: @.",
  },
  {
    pattern: "(?<=^(?:我们|你们|他们|她们|咱们|大家)[doxtT]*)(去|来)一起(v)(?![^Z]*的)",
    right: "一起$1$2",
    because: "一起 stands before $1: @.",
  },
  {
    pattern: `^(一直|已经)${PERSON}(?=在|住|等|去|来|吃|买|学|工作|知道|认识)`,
    right: "$2$1",
    because: "$1 stands behind the person: @.",
  },
  {
    pattern: `^很${PERSON}(喜欢|想|爱|高兴|累|忙)`,
    right: "$1很$2",
    because: "很 stands right before its word: @.",
  },
  {
    pattern: `(${wordsThat("staying")})了 在([aDjmnqs]*nl?)${END}`,
    right: "$1在$2",
    because: "在 stands right behind $1: @.",
  },
  {
    pattern: "(?<=^|Z)都(我们|你们|他们|她们)(喜欢|是|想|要|会|有|很)(?![^Z]*的)",
    right: "$1都$2",
    because: "都 stands behind the people: @.",
  },
  {
    pattern: `(?<=^s)((?!觉得|感到|感觉|显得)[bv][rL]*[ajmnqs]*|aL)(突然|忽然|经常|常常)${END}`,
    right: "$2$1",
    because: "$2 stands before the verb: @.",
  },
  {
    pattern: `(?<=^[jns]+)(开始|结束|回来)了(t[tT]*)${END}`,
    right: "$2$1",
    because: "The time stands before the verb: @.",
  },
  {
    pattern: `(t号)(~月)${END}`,
    right: "$2$1",
    because: "The month comes before the day: @.",
  },
  {
    pattern: `(?<=^(?:这|那)是)(n)(s的)${END}`,
    right: "$2$1",
    because: "Whose it is comes first: @.",
  },
];

const FOUND = MISTAKES.map((mistake) => ({
  ...mistake,
  pattern: wordPattern(mistake.pattern),
  /** Looks for what words do, and not only for these words and marks. */
  needsKinds: /[A-Ya-z]/.test(mistake.pattern),
}));

/** What was found and its groups, as the learner wrote them. Behind them a replacer is told where that was. */
const writtenIn = (found: readonly unknown[]) =>
  found.map((one) => (typeof one === "string" ? untagged(one) : ""));

/** The answer without its mistakes, and a sentence for each kind of them. */
export function withoutMistakes(answer: string, vocabulary: Vocabulary) {
  let correction = answer;
  let read = taggedText(ownWordsIn(answer, vocabulary));
  const reasons = new Set<string>();
  for (const { pattern, right, because, holds } of FOUND.filter(
    (one) => vocabulary.kindOf || !one.needsKinds,
  )) {
    let reason = "";
    const corrected = read.replace(pattern, (...found: (string | undefined)[]) => {
      if (holds && !holds(writtenIn(found), vocabulary)) return found[0]!;
      const withFound = (text: string) =>
        text.replace(/\$(\d)/g, (_, group: string) => found[Number(group)] ?? "");
      const instead = withFound(right);
      reason ||= untagged(withFound(because)).replace("@", untagged(instead));
      return instead;
    });
    if (corrected === read) continue;
    reasons.add(reason);
    correction = untagged(corrected);
    read = taggedText(ownWordsIn(correction, vocabulary));
  }
  return { correction, reasons: [...reasons] };
}
