/** Numbers, dates and amounts, as they are written in characters. */
const DIGITS = "零〇一二两三四五六七八九十百千万亿";
const NUMBER = new RegExp(`^第?[${DIGITS}半几]+$`);
export const isNumber = (word: string) => NUMBER.test(word);

/** 星期天, 周五 and 九月: the dictionary has some of them, as names. */
export const isDate = (word: string) =>
  /^(?:星期|周|礼拜)[一二三四五六天日]$|^[一二三四五六七八九十]+月$/.test(word);

const ONES = "一二三四五六七八九";
/** 五一 is a holiday, or 8.5 yuan and "one": only neighbours as in 三四个, and years, have digits side by side. */
const isSaid = (figure: string) => {
  const [, one, other] =
    new RegExp(`(?<![零〇${ONES}])([${ONES}])([${ONES}])(?![零〇${ONES}])`).exec(figure) ?? [];
  return !one || ONES.indexOf(other!) === ONES.indexOf(one) + 1;
};

const FIGURE = new RegExp(`^[${DIGITS}]+(?:分之[${DIGITS}]+)?$`);
/** 五百 and 三分之一. */
export const isFigure = (word: string) => FIGURE.test(word) && isSaid(word);

const COUNTED = new RegExp(
  `^([${DIGITS}]+|[几半这那哪每])([个只本条张件家位次天年块元岁度斤双杯碗瓶号楼层口把台辆座头匹间封首句页篇遍趟场套份名种道行分周点]|年级|分钟|小时|公里|星期)$`,
);
/** A number with what it counts: 两个 and 十分钟 as 两 个 and 十 分钟. */
export function countedIn(text: string) {
  const counted = COUNTED.exec(text)?.slice(1);
  return counted && isSaid(counted[0]!) ? counted : undefined;
}
