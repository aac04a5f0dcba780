import { briefly, type Names, piecesOf, readLine } from "../../content/dictionary/index.ts";
import { hasHan, withoutMarks } from "../../content/chineseText.ts";
import { foldDiacritics } from "../../content/pinyin.ts";
import type { Speaker } from "../../content/texts.ts";
import { capitalised } from "../../content/wording.ts";
import { describeLine, type Language } from "./describeLine.ts";

const WOMAN = /[妈奶姨姐妹女娘婆姑娜丽芳]/;
const MAN = /[爸爷叔哥弟男伯公强刚]/;
const NONE: Names = new Map();

/** What people are called by who they are, and not by their name. */
const ROLE = new RegExp(
  "(?:[员师者客]|[男女病客主老行路商军工证]人|[男女医学先]生|[男女]孩|" +
    "([爸妈哥姐弟妹爷奶叔姑舅伯婆公])\\1|[父母]亲|阿姨|大[爷妈叔姐哥]|[外]?[公婆]|姥[姥爷]|丈夫|妻子|老[公婆板]|儿子|女儿|孙[子女]|孩子|" +
    "主持人|经纪人|负责人|小姐|[男女护博]士|太太|夫人|[校院班店队厂船市]长|经理|主任|司机|[法警军]官|警察|保安|秘书|总裁|教[授练]|大夫|" +
    "同[学事桌]|[朋室网]友|朋友|邻居|顾问|房东|中介|客服|导[游演]|翻译|[作画专]家|记者)$",
  "u",
);

/** 时间 and 宫保鸡丁 say nothing; 妈妈, 小雨 and B do. */
export function isThing(label: string, { dictionary, book }: Pick<Language, "dictionary" | "book">): boolean {
  const words = piecesOf(dictionary, withoutMarks(label));
  const last = words.at(-1) ?? "";
  if (ROLE.test(label) || Array.from(withoutMarks(label)).length < 2) return false;
  return book.find(last)?.isListed === true || (last.length > 2 && book.find(last) !== undefined);
}

/** Who speaks in a dialogue, by the names that its author typed. Face and voice go by the gender. */
export function speakersOf(names: readonly string[], language: Language): Map<string, Speaker> {
  const { find } = language.book;
  return new Map(
    names.map((name, place) => {
      // 王 is somebody, and no king.
      const meaning = ROLE.test(name) ? briefly(find(name)?.senses[0] ?? []) : "";
      const [known] = readLine([{ text: name }], NONE, language.book);
      const pinyin = meaning ? known! : hasHan(name) ? nameReading(name, language) : name;
      const gender = WOMAN.test(name) || (!MAN.test(name) && place % 2 === 0) ? "female" : "male";
      const id = String(place + 1);
      const translation = capitalised(meaning || foldDiacritics(pinyin));
      return [name, { id, simplified: [name], pinyin: [pinyin], translation, gender }];
    }),
  );
}

const nameReading = (name: string, language: Language) =>
  describeLine(name, {}, NONE, language).tPinyin.map(capitalised).join(" ");
