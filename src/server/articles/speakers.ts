import { briefly, type Names, readLine } from "../../content/dictionary/index.ts";
import { foldDiacritics } from "../../content/pinyin.ts";
import type { Speaker } from "../../content/texts.ts";
import { describeLine, type Language } from "./describeLine.ts";

const WOMAN = /[妈奶姨姐妹女娘婆姑娜丽芳]/;
const MAN = /[爸爷叔哥弟男伯公强刚]/;
const NONE: Names = new Map();

const capitalised = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** Who speaks in a dialogue, by the names that its author typed. Face and voice go by the gender. */
export function speakersOf(names: readonly string[], language: Language): Map<string, Speaker> {
  const { find } = language.book;
  return new Map(
    names.map((name, place) => {
      const meaning = briefly(find(name)?.senses[0] ?? []);
      const [known] = readLine([{ text: name }], NONE, language.book);
      const pinyin = meaning
        ? known!
        : describeLine(name, {}, NONE, language).tPinyin.map(capitalised).join(" ");
      const gender = WOMAN.test(name) || (!MAN.test(name) && place % 2 === 0) ? "female" : "male";
      const id = String(place + 1);
      const translation = capitalised(meaning || foldDiacritics(pinyin));
      return [name, { id, simplified: [name], pinyin: [pinyin], translation, gender }];
    }),
  );
}
