/**
 * The one way in which simplified text becomes traditional, on phones and on the server: word by word, and where a
 * word has several forms, by how it is read and what stands beside it. 只 zhī is 隻, 只 zhǐ stays as it is.
 */

import { lookUpIn } from "../lists.ts";

/** The traditional form of a word, if it is known as a whole. */
export type FormOf = (word: string, pinyin: string) => string | undefined;

/** Where a word stands in a line that is cut into words. */
export interface PositionInLine {
  readonly words: readonly string[];
  readonly index: number;
}

const NUMBER = "(?:^| )(?:[一二两三四五六七八九十百千几半每这那]+|\\d+)_";
/**
 * Where the neighbours tell another form than the usual one: 一面镜子 is no noodle. The pattern reads the three words
 * before, "_" and the three behind.
 */
const BESIDE: Readonly<Record<string, readonly [form: string, beside: RegExp]>> = lookUpIn({
  里: ["里", new RegExp(NUMBER)],
  面: ["面", new RegExp(NUMBER)],
  表: ["表", /(?:[张份填列谨深]|成分|课程|时间|报名|申请|调查)(?: [好完了])*_/],
  喂: ["喂", /_(?:$|[，。！？、…])/],
  冲: ["沖", /_[了一个 ]*(?:走|垮|凉|澡|水|茶|咖啡|奶|洗|掉|杯|干净|马桶)/],
  刮: ["刮", /_[了过 ]*(?:胡[子须]|脸|痧|皮|伤|奖|掉|干净)/],
  困: ["困", /(?:^| )被_|_[在住]/],
  准: ["准", /[不只没才]_[^，。！？了的吗吧]/],
  划: ["劃", /_[了过 ]*(?:破|开|伤|过|火柴|一)/],
  折: ["摺", /_[了着 ]*(?:好|成|纸|起|衣|被子|一)/],
  签: ["籤", /[支根抽求]_/],
  制: ["制", /(?:[天年]|小时|会员)_/],
});

/** The same where nobody knows how a word is read: in titles, and in a text that nobody has cut. 这只是 is no animal. */
const UNREAD: typeof BESIDE = lookUpIn({ 只: ["隻", new RegExp(`${NUMBER}(?![是有要能会想好])`)] });

/** A text that is no word itself is put together from its characters. */
export function inTraditional(formOf: FormOf, text: string, pinyin = "", line?: PositionInLine): string {
  const [form, beside] = (line && (BESIDE[text] ?? (pinyin === "" && UNREAD[text]))) || [];
  if (form && beside!.test(neighbours(line!))) return form;
  const characters = Array.from(text);
  const syllables = pinyin.split(" ");
  const isSpelt = syllables.length === characters.length;
  const character = (one: string, index: number) =>
    isSpelt ? (formOf(one, syllables[index]!) ?? one) : unreadCharacter(formOf, characters, index);
  return (
    formOf(text, pinyin) ??
    (pinyin === "" && characters.length > 2
      ? titleInTraditional(formOf, characters)
      : characters.map(character).join(""))
  );
}

/** So long are the words that are looked for in a text. */
const LONGEST_WORD = 4;

/** Nobody has cut it: the longest words in it that are known. */
function titleInTraditional(formOf: FormOf, characters: readonly string[]) {
  let written = "";
  for (let at = 0; at < characters.length;) {
    let end = Math.min(characters.length, at + LONGEST_WORD);
    const form = () => formOf(characters.slice(at, end).join(""), "");
    while (end > at + 1 && form() === undefined) end--;
    written += end > at + 1 ? form() : unreadCharacter(formOf, characters, at);
    at = end;
  }
  return written;
}

function unreadCharacter(formOf: FormOf, words: readonly string[], index: number) {
  const one = words[index]!;
  const [form, beside] = UNREAD[one] ?? [];
  return form && beside!.test(neighbours({ words, index })) ? form : (formOf(one, "") ?? one);
}

const neighbours = ({ words, index }: PositionInLine) =>
  `${words.slice(Math.max(0, index - 3), index).join(" ")}_${words.slice(index + 1, index + 4).join(" ")}`;

/** The table that lies on phones: forms by word, or by word and reading. */
export const formIn =
  (forms: ReadonlyMap<string, string>): FormOf =>
  (word, pinyin) =>
    (pinyin && forms.get(formKey(word, pinyin))) || forms.get(word);

/** Texts have composed letters, the dictionary separate marks. */
export const formKey = (word: string, pinyin: string) => `${word} ${pinyin.normalize()}`;
