/** Numbers, measure words and what they count. */

import { ALSO_COUNTED, COUNTED, SHAPED } from "./lexicon.ts";
import { END, type Mistake, NUMBER } from "./mistakes.ts";

/** 三 路 is a bus, and 两 票 are votes. */
const withoutMeasure = ([measure, things]: (typeof COUNTED)[number]): Mistake => ({
  pattern: `(?<=(?<!家)有|L|买|看|读|借|吃|带|要)(${NUMBER})((?!路|票)(?:${things}))(?=Z|$)`,
  right: `$1${measure}$2`,
  because: "Between a number and what is counted stands a measure word: @.",
});

/** Measure words before what they count, save 个, which may stand before many: 杯 in 一 个 杯 茶. */
const measures = (between = "") =>
  [...COUNTED, ...ALSO_COUNTED]
    .filter(([measure]) => measure !== "个")
    .map(([measure, things]) => `${measure}(?=${between}(?:${things}))`)
    .join("|");

/** Measure words that nobody uses for these things. 一 张 猫 睡觉 的 照片 counts photos. */
const mismeasured = (things: string, measure: string, wrong: string): Mistake => ({
  pattern: `(q)(?:${wrong})(${things})(?!n|[^Z]*的)`,
  right: `$1${measure}$2`,
  because: `$2 is counted with ${measure}: @.`,
});

/** Many things are counted with 个 when people talk; these never are. 热狗 ends in 狗 and is none: the dictionary knows. */
const shaped = ([measure, things]: (typeof SHAPED)[number]): Mistake => ({
  pattern: `(一|${NUMBER})个((?:g?a的?)?)(?=n)(${things})(?=Z|$|[Bbdgpvx])(?![^Z]*的)`,
  right: `$1${measure}$2$3`,
  because: `$3 is counted with ${measure}: @.`,
  holds: ([, , , thing], { measuresOf }) => {
    const known = measuresOf?.(thing!) ?? [];
    return things.split("|").includes(thing!) || (known.includes(measure) && !known.includes("个"));
  },
});

export const COUNTING_MISTAKES: readonly Mistake[] = [
  ...COUNTED.map(withoutMeasure),
  {
    pattern: `(?<!第|周|初|高|大|小|老|一)二(?=个|杯|件|只|本|张|辆|碗|瓶|双|口(?=人)|把|间|棵|封|匹|条n|天L?${END})`,
    right: "两",
    because: "Two of something is 两, not 二.",
  },
  mismeasured("猫|狗|鸟|羊|鸡|兔子", "只", "本|件|张|把|位|辆|双|家|杯"),
  mismeasured("书|词典|小说|杂志", "本", "只|件|条|张|位|辆|双"),
  mismeasured("苹果|鸡蛋|西瓜|包子", "个", "本|件|张|条|位|辆|双"),
  mismeasured("衣服|衬衫|毛衣", "件", "本|条|只|张|把|辆|杯"),
  mismeasured("桌子|照片|票|床", "张", "只|辆|位|双|杯"),
  mismeasured("裤子|裙子", "条", "本|张|把|位|辆|杯"),
  mismeasured("汽车|自行车", "辆", "本|只|件|张|条|把|位"),
  mismeasured("故事|笑话", "个", "只|件|张|条|把|位|辆"),
  mismeasured("文章|作文", "篇", "只|件|张|条|把|位|辆"),
  mismeasured("电影|电视剧", "部", "只|件|条|把|位|辆"),
  ...SHAPED.map(shaped),
  {
    pattern: `(${NUMBER}(?:个|位|名)(?:a的?)*[ns])们`,
    right: "$1",
    because: "After a number people get no 们.",
  },
  {
    // 每 人 and 每 家 need none.
    pattern: "每(老师|医生|孩子|同学|朋友|~学生|~员工|工人|护士|司机)(?!q|限…)",
    right: "每个$1",
    because: "Between 每 and what is counted stands a measure word: @.",
  },
  {
    // 这 个 年 and 过 一 个 年 are the feast.
    pattern: "(?<!过|过L)((?!一|这|那|哪|每)q)个(年|天|岁|分钟|块 钱)",
    right: "$1$2",
    because: "Years, days, minutes and money are counted without 个: @.",
  },
  {
    pattern: `(?<=(?:学|学习|工作|住|认识|等|坚持|结婚)L?)一 个(年|天)(?=[LF]*${END})`,
    right: "一$1",
    because: "Years, days, minutes and money are counted without 个: @.",
  },
  {
    pattern: `(这…|那…|哪…|每…|q)个(${measures()})`,
    right: "$1$2",
    because: "One measure word is enough: @.",
  },
  {
    pattern: `(q)(${measures("的a?")})的(a?n)`,
    right: "$1$2$3",
    because: "Between a measure word and its thing stands no 的: @.",
  },
  {
    pattern: `(?<=s)(q)(?:年…|岁)老${END}`,
    right: "$1岁",
    because: "How old somebody is, is counted in 岁.",
  },
];
