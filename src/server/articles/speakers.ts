import { hasHan, withoutMarks } from "../../rules/chinese/chineseText.ts";
import { foldDiacritics } from "../../rules/chinese/pinyin.ts";
import { briefly, isGivenName, type NameReadings, piecesOf, readLine } from "../../rules/dictionary/index.ts";
import type { Speaker } from "../../rules/texts/texts.ts";
import { capitalised } from "../../rules/wording.ts";
import { describeLine, type Language } from "./describeLine.ts";

const WOMAN =
  /[妈母奶姨姐妹姊女娘婆姑婶嬷嫂太娜丽芳玲婷雯怡君惠萍娟淑芬美雅珊琳琪倩莉颖慧静燕霞秀兰凤珍珠翠莲菊梅香琴瑶薇蓉蕾璐菲莹婉媛嫣娇娥妮娅妤妍萱涵彤筱佩姿芷蓁卿贞花茹芸茜馨婕莎欣洁红艳]/;
const MAN =
  /[爸父爷叔哥弟男伯公舅丈夫强刚德豪杰伟志国建宏雄翰冠宇承柏翔彦廷宪军勇波超磊浩鹏飞龙峰振辉勋福财旺昌凯哲毅昊坤涛斌彬健荣贵祥威卫克明]/;
const [LADY, GENTLEMAN] = [/公主|夫人|皇后/, /先生|王子|师傅/];

/** 国珍 is a woman, and 君豪 a man: the last character that tells something decides. */
function genderOf(name: string): Speaker["gender"] | undefined {
  if (LADY.test(name) || GENTLEMAN.test(name)) return LADY.test(name) ? "female" : "male";
  const telling = Array.from(name).findLast((character) => WOMAN.test(character) || MAN.test(character));
  return telling && (WOMAN.test(telling) ? "female" : "male");
}

const NONE: NameReadings = new Map();

/** What people are called by who they are, and not by their name. */
const ROLE = new RegExp(
  "(?:^[男女]|^(?:大家|全班|众人|旁白)|[员师者客]|[男女病客主老行路商军工证]人|[男女医学先]生|[男女]孩|" +
    "([爸妈哥姐弟妹爷奶叔姑舅伯婆公婶])\\1|[父母]亲|阿姨|大[爷妈叔姐哥]|[外]?[公婆]|姥[姥爷]|丈夫|妻子|老[公婆板]|儿子|女儿|孙[子女]|孩子|" +
    "[伯叔舅姑姨婶][妈母]|[表堂学][哥姐弟妹长]|[姐妹姑]夫|[姑姨]丈|[大二三]嫂|阿[公嬷伯姑]|侄[子女儿]|外甥女?|" +
    "主持人|经纪人|负责人|小姐|[男女护博]士|太太|夫人|[校院班店队厂船市]长|经理|主任|司机|[法警军]官|警察|保安|秘书|总裁|教[授练]|大夫|" +
    "同[学事桌]|[朋室网]友|朋友|邻居|顾问|房东|中介|客服|导[游演]|翻译|[作画专]家|记者)$",
  "u",
);

/** 时间 and 宫保鸡丁 say nothing; 妈妈, 小雨 and B do. */
export function isThingLabel(
  label: string,
  { dictionary, book }: Pick<Language, "dictionary" | "book">,
): boolean {
  const words = piecesOf(dictionary, withoutMarks(label));
  const last = words.at(-1) ?? "";
  if (ROLE.test(label) || Array.from(withoutMarks(label)).length < 2) return false;
  return book.find(last)?.isListed === true || (last.length > 2 && book.find(last) !== undefined);
}

/** 小李、小王, and 妈妈和爸爸. */
const TOGETHER = /([、，,&＆]|(?<=[\p{Script=Han}a-z]{2})和(?=[\p{Script=Han}A-Z]{2}))/u;

const GRANDPARENT =
  /(?:爷爷|奶奶|[阿外]公|[阿外]婆|阿嬷|外嬷|姥[姥爷]|祖[父母]|老(?:爷爷|奶奶|太太|先生|伯|大爷|大妈))$/;
/** The id is also the face: those of old people in `drawSpeaker`. */
const OLD: Readonly<Record<string, readonly string[]>> = { female: ["8"], male: ["9", "35"] };
const isOld = (id: string) => Object.values(OLD).some((ids) => ids.includes(id));

/**
 * Who speaks in a dialogue, by the names that its author typed. Face and voice go by the gender, and grandparents are old.
 * `takenIds` are ids that others have.
 */
export function speakersOf(
  names: readonly string[],
  language: Language,
  takenIds: readonly string[] = [],
): Map<string, Speaker> {
  const usedIds = new Set(takenIds);
  const next = () => {
    let id = Math.max(0, ...[...usedIds].filter((one) => !isOld(one)).map(Number)) + 1;
    while (isOld(String(id))) id++;
    return String(id);
  };
  return new Map(
    names.map((name, index) => {
      const gender = genderOf(name) ?? (index % 2 === 0 ? "female" : "male");
      const grandparentId = GRANDPARENT.test(name)
        ? OLD[gender]?.find((one) => !usedIds.has(one))
        : undefined;
      const id = grandparentId ?? next();
      usedIds.add(id);
      const parts = name.split(TOGETHER);
      const simplified = parts.every(Boolean) ? parts : [name];
      const introductions = simplified.map((part) => introduced(part, language));
      const people = introductions
        .filter((_, at) => at % 2 === 0)
        .map(({ translation }) => capitalised(translation));
      return [
        name,
        {
          id,
          simplified,
          pinyin: introductions.map(({ pinyin }) => pinyin),
          translation: people.join(" and "),
          gender,
        },
      ];
    }),
  );
}

/** 服务员 is a waiter and 王老师 Teacher Wang, but 王 is somebody, and no king. */
function introduced(name: string, language: Language) {
  const roleOf = (word: string) =>
    ROLE.test(word) ? briefly(language.book.find(word)?.senses[0] ?? []) : "";
  const role = roleOf(name);
  if (role) return { pinyin: readLine([{ text: name }], NONE, language.book)[0]!, translation: role };
  if (!hasHan(name)) return { pinyin: name, translation: name };
  if (name === "和") return { pinyin: "hé", translation: "and" };
  if (name === "我") return { pinyin: "wǒ", translation: "me" };
  const { tSimplified, tPinyin } = describeLine(name, {}, NONE, language);
  const [first = ""] = tPinyin;
  const title = roleOf(tSimplified.findLast((word) => word !== "们") ?? "");
  if (title) {
    const surname = /^\p{Lu}/u.test(first) ? ` ${foldDiacritics(first)}` : "";
    return { pinyin: tPinyin.join(" "), translation: capitalised(title) + surname };
  }
  const pinyin = tPinyin.map(capitalised).join(" ");
  return { pinyin, translation: foldDiacritics(pinyin).replace(/ (?=[a-z])/g, "") };
}

/** Whom a letter greets in its first line: 美琳：. */
export function greetedName(line: string, language: Language): NameReadings {
  const [, name = ""] = /^(?:亲爱的)?(\p{Script=Han}{2})[：:]$/u.exec(line) ?? [];
  if (!isGivenName(name) || language.book.find(name)) return NONE;
  const { tPinyin } = describeLine(name, {}, NONE, language);
  return new Map([[name, { pinyin: capitalised(tPinyin.join(" ").toLowerCase()) }]]);
}

/** They stay whole where others speak of them. "A" parts no sentence, and 老师 and 李老师 are words to learn. */
export const spokenNames = (speakers: Iterable<Speaker>): NameReadings =>
  new Map(
    [...speakers].flatMap(({ simplified, pinyin }) =>
      simplified.flatMap((name, index) => {
        const isName = /^\p{Script=Han}{2,}$/u.test(name) && !ROLE.test(name);
        return isName ? [[name, { pinyin: pinyin[index]! }] as const] : [];
      }),
    ),
  );
