/** What foreign names are written with: 布鲁诺, 伊莎贝拉, 马克·吐温. */
const FOREIGN =
  "斯尔克特德姆罗阿马里西拉利莱杰亚诺尼林乔布哈伯伦雷弗夫卡蒂顿伊贝曼格埃约比科兰霍奥托多普翰希达法汀瓦塔提波维米洛艾赫巴詹威密勒史莉妮莎娜恩汤沃索逊泰" +
  "珀瑞森蒙勃基狄佩奎摩查玛戈齐迈杜隆伽凯古贾兹登廉娅莫丽培朗琳芭伍穆瑟撒奇萨温麦锡鲍茜唐塞帕皮库坦佐柯韦茨鲁菲沙费福劳丹迪迦吉加纳南内夏谢辛休雅尤珍朱珊" +
  "东彼富汉华欧彭琼什舍思苏图万吐芬列安卫文戴热可盖黛本宾伏尤梅歇默桑厄亨惠逊胥凡儒缪凯恺爱";
const BEGINNING = new RegExp(`^[${FOREIGN}]{2}$`);
export const mayBeginForeignName = (pair: string) => BEGINNING.test(pair);
/** Longer ones are rare without a dot: 伊莎贝拉. */
export const LONGEST_FOREIGN_NAME = 6;
/** 哈哈哈 is nobody. */
const FOREIGN_NAME = new RegExp(`^(?!(.)\\1+$)[${FOREIGN}·]{3,}$`);
export const looksForeign = (word: string) => FOREIGN_NAME.test(word);
/** Without a dot in it a name needs characters that are no words: 汤里多加 begins 汤里多加点盐. */
export const isForeignName = (word: string, isWord: (character: string) => boolean) =>
  looksForeign(word) &&
  !/[爱可热盖]/.test(word) &&
  Array.from(word).filter((character) => !isWord(character)).length > 1;
/** Each country has its own dot. */
export const DOT_IN_NAME = new RegExp(`(?<=[${FOREIGN}])[‧・•．](?=[${FOREIGN}])`, "g");
export const NAME_WITH_DOT = `[${FOREIGN}]{1,8}(?:·[${FOREIGN}]{1,8})+`;
