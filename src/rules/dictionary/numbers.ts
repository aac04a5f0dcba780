/** Numbers, dates and amounts, as they are written in characters. */
const DIGITS = "零〇一二两三四五六七八九十百千万亿";
const NUMBER = new RegExp(`^第?[${DIGITS}半几]+$`);
export const isNumber = (word: string) => NUMBER.test(word);

/** 星期天, 周五 and 九月: the dictionary has some of them, as names. */
export const isDate = (word: string) =>
  /^(?:星期|周|礼拜)[一二三四五六天日]$|^(?:[一二三四五六七八九]|十[一二]?)月$/.test(word);

/** Of numbers, dates and what is counted. */
export const BEGINNINGS_OF_NUMBERS = `${DIGITS}半几这那哪每星周礼`;

const ONES = "一二三四五六七八九";
/** 五一 is a holiday, or 8.5 yuan and "one": only neighbours as in 三四个, and years, have digits side by side. */
const isSaid = (figure: string) => {
  const [, one, other] =
    new RegExp(`(?<![零〇${ONES}])([${ONES}])([${ONES}])(?![零〇${ONES}])`).exec(figure) ?? [];
  return !one || ONES.indexOf(other!) === ONES.indexOf(one) + 1;
};

const FIGURE = new RegExp(`^(?:[${DIGITS}]+(?:分之[${DIGITS}]+)?|百分之[${DIGITS}]+点[零〇${ONES}]+)$`);
/** 五百, 三分之一 and 百分之五点一. */
export const isFigure = (word: string) => FIGURE.test(word) && isSaid(word.split("点")[0]!);

const UNITS =
  "年级|年代|分钟|小时|公里|星期|[个只本条张件家位次天年块元岁度斤双杯碗瓶号楼层口把台辆座头匹间封首句页篇遍趟场套份名种道行分周点]";
const COUNTED = new RegExp(`^([${DIGITS}]+|[几半这那哪每])(${UNITS})$`);
const BEGINS_WITH_UNIT = new RegExp(`^(?:${UNITS})`);
/** A number with what it counts: 两个 and 十分钟 as 两 个 and 十 分钟. */
export function countedIn(text: string) {
  const counted = COUNTED.exec(text)?.slice(1);
  return counted && isSaid(counted[0]!) ? counted : undefined;
}

/** What figures count in the text behind them: 45 分 开门, not 45 分开. */
export const unitOf = (text: string) => BEGINS_WITH_UNIT.exec(text)?.[0] ?? "";

const PLACES: Readonly<Record<string, number>> = { 十: 10, 百: 100, 千: 1000, 万: 1e4, 亿: 1e8 };
const digitOf = (sign: string) => (sign === "两" ? 2 : `零${ONES}`.indexOf(sign.replace("〇", "零")));

/** 七千八 is 7,800, 二十一 21, 二〇二六 2026 and 三分之一 1/3; undefined for what is no exact number, like 三四百. */
export function figureOf(word: string): string | undefined {
  const [whole = "", part] = word.split("分之");
  const [ones = "", decimals = ""] = (part ?? "").split("点");
  if (decimals) return `${figureOf(ones)}.${Array.from(decimals, digitOf).join("")}%`;
  if (part && whole === "百") return `${figureOf(part)}%`;
  if (part) return [part, whole].map(figureOf).join("/");
  if (/^[零〇一二三四五六七八九]{3,}$/.test(word)) return Array.from(word, digitOf).join("");
  // 亿万 is a lot.
  if (!FIGURE.test(word) || /^[万亿]/.test(word) || /[一二两三四五六七八九]{2}/.test(word)) return undefined;
  let [all, below, digit, last] = [0, 0, 0, 1];
  for (const sign of word) {
    const unit = PLACES[sign];
    if (unit === undefined) digit = digitOf(sign);
    else if (unit < 1e4) below += (digit || 1) * unit;
    else if (unit === 1e4) all += (below + digit) * unit;
    else all = (all + below + digit) * unit;
    if (unit) digit = 0;
    if (unit && unit >= 1e4) below = 0;
    // The last digit of 七千八 counts hundreds, that of 七千零八 ones.
    last = unit ?? (sign === "零" ? 10 : last);
  }
  return (all + below + digit * Math.max(1, last / 10)).toLocaleString("en");
}
