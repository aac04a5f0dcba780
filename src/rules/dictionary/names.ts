/** People's names stand in no dictionary. What they are made of tells them: 王建国 is a surname with two that follow. */
const SURNAMES =
  "王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢韩唐冯于董程曹袁邓许沈曾彭吕秦田萧傅苏卢蒋蔡贾丁魏薛叶阎余潘杜戴夏钟汪任姜范方石" +
  "姚谭廖邹熊金陆郝孔白崔康毛邱江史顾侯邵孟龙万段雷钱汤尹黎易常武乔贺赖龚文耿岳纪伍陶";
/** 小林 is somebody, 小马 a foal. */
const SMALL_SURNAMES = SURNAMES.replace(/[马黄高田于白石江毛万雷汤金夏孔龙康易常段文姜钱钟熊侯史叶]/g, "");
const LONG_SURNAMES = "欧阳|司马|上官|诸葛|司徒|东方|皇甫|尉迟|公孙|慕容|令狐|夏侯";
/** Characters that parents choose. */
const GIVEN =
  "伟芳娜秀英敏静丽强磊军洋勇艳杰娟涛明超兰霞平刚桂玲红建国华志文辉玉春梅燕萍莉丹云飞龙波斌鹏宇浩轩然涵欣怡佳琪嘉俊雪雯颖婷晶倩" +
  "蕾薇蓉瑶璐琳菲莹洁慧雅思晨曦昊天博睿泽子梓一诺奕辰晓小海峰亮健康林森松柏东南北江河山川永福荣贵富祥瑞安宁世民卫家豪伦凯旋翔宏" +
  "伯仲德义仁礼智信忠孝振兴邦正清廉光耀祖庆庚鸿儒学良才成功立胜利新锋琴凤珍珠翠香莲菊花巧美淑惠贞月桃彩悦可心语彤萌甜圆星阳旭升达" +
  "通顺金银宝来喜冬夏秋培元凡帆航远征程蓝青绿紫墨岚岩石磐钧铭铮锐坤乾恒毅坚守诚实真彬昌盛茂树根生娅妮丝露莎琼瑛瑾瑜璇珊妍媛嫣娇娥" +
  "雨娴婉妙彦朋友昆仑进步跃鑫淼焱垚楠桐柳枫榕杉";
/** Whoever is called 小明 has no other name in school books. 小海 and 小山 are a small sea and a small hill. */
const SMALL_NAMES = "明红刚强芳丽军华美玲娟燕杰伟峰波涛敏静婷琳霞梅莉东勇辉鹏兰萍雯倩佳慧颖娜琴凤英健宇琪";
const PET_NAMES = "乐豆丽明强笑芳晨果点贝宝琳佳欢萌朵球毛妞多米糖蓉婷娜莉薇倩彤涵瑶娇兰莹雯玲娟燕";

const FULL_NAME = new RegExp(
  `^(?:小[${SMALL_SURNAMES}${SMALL_NAMES}]|(?:[${SURNAMES}]|${LONG_SURNAMES})[${GIVEN}]{1,2}|([${PET_NAMES}])\\1)$`,
  "u",
);
export const BEGINNINGS_OF_NAMES = `小${SURNAMES}${LONG_SURNAMES.replace(/(.).\|?/gu, "$1")}`;
const ONE_SURNAME = new RegExp(`^[${SURNAMES}]$`);
const SMALL_SURNAME = new RegExp(`^[${SMALL_SURNAMES}]$`);
const LONG_SURNAME = new RegExp(`^(?:${LONG_SURNAMES})`);

const GIVEN_NAME = new RegExp(`^[${GIVEN}]{2}$`);
/** 美琳, where nothing but a name can stand: 明月 is one as well. */
export const isGivenName = (word: string) => GIVEN_NAME.test(word);

/** 李小红, 欧阳娜娜, and among friends 小林 and 乐乐. */
export const isPersonsName = (word: string) => FULL_NAME.test(word);

export const hasCapital = (reading = "") => /^\p{Lu}/u.test(reading);
/**
 * Somebody in a text, of whom the dictionary knows nothing: 小雨 is no "light rain" there, 小林 no Kobayashi, and 王明 not
 * the politician who was called so. 黄河 stays a river.
 */
export function isSomebody(word: string, reading: string, ofDictionary: readonly string[]) {
  if (!hasCapital(reading)) return false;
  const hasGivenName = / \p{Lu}/u.test(reading) && isPersonsName(word) && !/[山河江海]$/.test(word);
  return hasGivenName || !ofDictionary.some((known) => known.normalize() === reading.normalize());
}
export const isSurname = (word: string) => ONE_SURNAME.test(word);
/** 老张 and 小林. */
export const isFriendsName = (before: string, word: string) =>
  (before === "老" && isSurname(word)) || (before === "小" && SMALL_SURNAME.test(word));

/** 欧阳娜娜 as 欧阳 and 娜娜. A pet name has no surname. */
export function partsOfName(name: string): readonly [surname: string, given: string] {
  if (/^(.)\1$/u.test(name)) return ["", name];
  const length = LONG_SURNAME.test(name) ? 2 : 1;
  return [name.slice(0, length), name.slice(length)];
}
