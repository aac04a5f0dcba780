import { looksForeign } from "./foreignNames.ts";

/** People's names stand in no dictionary. What they are made of tells them: 王建国 is a surname with two that follow. */
const SURNAMES =
  "王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗梁宋郑谢韩唐冯于董程曹袁邓许沈曾彭吕秦田萧傅苏卢蒋蔡贾丁魏薛叶阎余潘杜戴夏钟汪任姜范方石" +
  "姚谭廖邹熊金陆郝孔白崔康毛邱江史顾侯邵孟龙万段雷钱汤尹黎易常武乔贺赖龚文耿岳纪伍陶洪柯詹施游翁庄简卓阮蓝涂巫骆童凌甘温柳倪欧葛舒阙佟" +
  "尤裴苗翟霍樊覃饶梅甄颜庞聂章鲁殷邢申焦俞符毕季辛靳鲍喻祁蒲滕屈牟穆缪项褚娄窦戚岑晏瞿臧闵邬卞栾隋严古";
/** 小林 is somebody, 小马 a foal. */
const SMALL_SURNAMES = SURNAMES.replace(
  /[马黄高田于白石江毛万雷汤金夏孔龙康易常段文姜钱钟熊侯史叶庄简蓝童温柳舒梅石游苗章鲁季古辛焦项符]/g,
  "",
);
const LONG_SURNAMES = "欧阳|司马|上官|诸葛|司徒|东方|皇甫|尉迟|公孙|慕容|令狐|夏侯|张简|范姜";
/** Characters that parents choose. */
const GIVEN =
  "伟芳娜秀英敏静丽强磊军洋勇艳杰娟涛明超兰霞平刚桂玲红建国华志文辉玉春梅燕萍莉丹云飞龙波斌鹏宇浩轩然涵欣怡佳琪嘉俊雪雯颖婷晶倩蕾薇蓉瑶璐琳菲莹洁慧雅思晨曦昊天博睿泽子梓一诺奕辰晓海峰亮健康林森松柏东南北" +
  "江河山川永福荣贵富祥瑞安宁世民卫家豪伦凯旋翔宏伯仲德义仁礼智信忠孝振兴邦正清廉光耀祖庆庚鸿儒学良才成功立胜利新锋琴凤珍珠翠香莲菊花巧美淑惠贞月桃彩悦可心语彤萌甜圆星阳旭升达通顺金银宝喜冬夏秋培元凡帆航" +
  "远征程蓝青绿紫墨岚岩石磐钧铭铮锐坤乾恒毅坚守诚实真彬昌盛茂树根生娅妮丝露莎琼瑛瑾瑜璇珊妍媛嫣娇娥雨娴婉妙彦朋友昆仑步跃鑫淼焱垚楠桐柳枫榕杉宗翰冠承诗品妤宥廷佩筱郁哲芬宜萱铃素卿碧枝锦缎毓馨薰伶俐玟盈芷" +
  "苡沛恩羽予昀芯苓筠筑葳岑臻亭仪霈绮姵嬿沁映竹咏卉柔希亚菁惟韵蓁婕婧姿瑄瑀琬湘滢淳淇潇潼宪雄仕财寿铨玮育圣皓昱旻晟晏景政士侑佑祐闳隆谦谨谚誉谅威源渊添汉洲泰泓瀚炳煌灿琮璋璿瓒笙纮纬维贤宾腾骏骐骅霖震靖韦" +
  "颉显群舜聪启尚展峻弘彰楷桦权钦武羿丞秉竣勋基堂城垣尧克勤介伊吟喻嵩崇劭锡镇铠镕宸宽寅容岱嵘屏敦敬斐旺晖晋晗晴暄暐曜朗杏桓棋棠椿歆沂沐泉浚润淞滨炜炎烨焕煊煜熙玥珂珈琛琰璟璨甫甯祯祺禄禧禹穆竞童绍绪绣继缘" +
  "翊翎翘翼聿肇舒舟芊芙芮芸茗茜茵茹荷菱葵蔚蕙蕊薪虹融衡裕襄诣谊谕赫迪迅珮嬅凌俞侨俪叡妘姗姝娉娣媞嫒孜宛寰屹崴帼弈彪徽恺恬惇慈慕懿昕昭昶晔晞曼栩桢棣楚槿樱樵汝沄沣洵洛洺渲湄漪澄澔澜濠灏灵煦燊燿珀珏珞珣珺琤" +
  "琦瑗瑰甄畅瞳硕祎禾穗絮纶绫缇翌翚耘胤艾芃芝茉荞莞菡萤葭蒨蓓衍诠谟轶辕逵遥邺钏铉闵隽霏韫顗颀飏骞骥麒麟君冰逸默庭京昇唯峥渤";
/** Whoever is called 小明 has no other name in school books. 小海 and 小山 are a small sea and a small hill. */
const SMALL_NAMES =
  "明红刚强芳丽军华美玲娟燕杰伟峰波涛敏静婷琳霞梅莉东勇辉鹏兰萍雯倩佳慧颖娜琴凤英健宇琪君惠珊怡芬菁萱凯翔涵翰芸妤昕欣豪";
const PET_NAMES = "乐豆丽明强笑芳晨果点贝宝琳佳欢萌朵球毛妞多米糖蓉婷娜莉薇倩彤涵瑶娇兰莹雯玲娟燕";

/** Words that only begin or end the names of two characters: 少芬, 婉如. */
const [EARLY, LATE] = ["来进小千万少乃令之至守念依如于士氏经怀立", "如均中标言音天水"];
const SURNAME = `(?:[${SURNAMES}]|${LONG_SURNAMES})`;

/** Soup is ladled (汤盛起来) far more often than a Mr Tang is called so. */
const FULL_NAME = new RegExp(
  `^(?!汤盛$)(?:小[${SMALL_SURNAMES}${SMALL_NAMES}]|阿[${SMALL_NAMES}德国文雄昌财旺珠志]|${SURNAME}(?!家$)(?:[${GIVEN}]{1,2}|[${EARLY}][${GIVEN}]|[${GIVEN}][${LATE}])|([${PET_NAMES}])\\1)$`,
  "u",
);
/** 我 孙子 喔 calls nobody. */
const PARTICLES = "了过着的吗吧呢啊呀啦嘛喔哦耶欸哟唷们";
const RARE_NAME = new RegExp(
  `^(?!.*[${PARTICLES}])(?!.[婶姨叔伯嫂哥姐妈奶爷])${SURNAME}(?:[${GIVEN}${EARLY}](.)|(.)[${GIVEN}]|(.)\\3)$`,
  "u",
);
/** Parents find other characters, too: the one in 潘粤明 that no other name has. */
export const oddInName = (word: string) => RARE_NAME.exec(word)?.slice(1).find(Boolean);

export const BEGINNINGS_OF_NAMES = `小老阿${SURNAMES}${LONG_SURNAMES.replace(/(.).\|?/gu, "$1")}`;
const ONE_SURNAME = new RegExp(`^[${SURNAMES}]$`);
const SMALL_SURNAME = new RegExp(`^[${SMALL_SURNAMES}]$`);
const LONG_SURNAME = new RegExp(`^(?:${LONG_SURNAMES})`);
const ONLY_LONG_SURNAME = new RegExp(`^(?:${LONG_SURNAMES})$`);
/** 张简, where 老师 follows. */
export const isLongSurname = (word: string) => ONLY_LONG_SURNAME.test(word);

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
  // 阿明 is a friend, and no Al-Amin.
  if (word.startsWith("阿") && word.length === 2 && isPersonsName(word)) return true;
  const hasGivenName = / \p{Lu}/u.test(reading) && isPersonsName(word) && !/[山河江海]$/.test(word);
  return hasGivenName || !ofDictionary.some((known) => known.normalize() === reading.normalize());
}
export const isSurname = (word: string) => ONE_SURNAME.test(word);
const TITLES = new Set(
  "先生 太太 夫人 同学 秘书 记者 主席 总统 书记 部长 市长 省长 科长 班长 工程师 司机 导演 女士 小姐 老师 师傅 奶奶 爷爷 叔叔 阿姨 大夫 医生 经理 将军 老板 教授 校长 大爷 大妈 厂长 队长 律师 同志 主任 局长 院长 警官 博士 护士 教练 总 医师 护理师 护士长 导师 店长 房东 总监 董事长 设计师 府 里长 村长 组长 主管 法官 学长 学姐 师父 班主任 新郎 新娘 联系人 联络人 婶 嫂 叔 伯 姨 哥 姐".split(
    " ",
  ),
);
/** 李先生, 王小姐. */
export const isTitle = (word: string) => TITLES.has(word);

/** 老张 and 小林. */
export const isFriendsName = (before: string, word: string) =>
  (before === "老" && isSurname(word)) || (before === "小" && SMALL_SURNAME.test(word));

/** Somebody whom no dictionary knows: also a given name by itself, and one with a character that few parents choose. */
export const mayBeName = (word: string) =>
  [isPersonsName, isGivenName, isLongSurname].some((is) => is(word)) ||
  RARE_NAME.test(word) ||
  looksForeign(word);

/** Characters that sound in names as they mostly don't elsewhere. */
export const SOUND_IN_NAMES: Readonly<Record<string, string>> = {
  子: "zi3",
  冠: "guan4",
  少: "shao4",
  勒: "le4",
  塞: "sai4",
  什: "shi2",
  撒: "sa1",
};

/** 欧阳娜娜 as 欧阳 and 娜娜. Pet names have no surname, nor has 怡君. */
export function partsOfName(name: string): readonly [surname: string, given: string] {
  if (/^(.)\1$/u.test(name) || !(isPersonsName(name) || isLongSurname(name) || RARE_NAME.test(name)))
    return ["", name];
  const length = LONG_SURNAME.test(name) ? 2 : 1;
  return [name.slice(0, length), name.slice(length)];
}

/** "Wáng Zhì míng" as it is written: Wáng Zhìmíng. */
export function writtenName(name: string, reading: string): string {
  const syllables = reading.split(" ");
  const length =
    syllables.length === Array.from(name).length && !/^阿|[村镇乡寺庙桥]$/.test(name)
      ? partsOfName(name)[0].length
      : 0;
  const join = (parts: readonly string[]) =>
    parts
      .map((part, index) => (index > 0 ? part.toLowerCase().replace(/^(?=[aeoāáǎàēéěèōóǒò])/, "'") : part))
      .join("");
  return [join(syllables.slice(0, length)), join(syllables.slice(length))].filter(Boolean).join(" ");
}
