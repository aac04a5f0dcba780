/**
 * The one way in which simplified text becomes traditional, on phones and on the server: word by word, and where a
 * word has several forms, by how it is read. 只 zhī is 隻, 只 zhǐ stays as it is.
 */

/** The traditional form of a word, if it is known as a whole. */
export type FormOf = (word: string, pinyin: string) => string | undefined;

/** A text that is no word itself is put together from its characters. */
export function inTraditional(formOf: FormOf, text: string, pinyin = ""): string {
  const characters = Array.from(text);
  const syllables = pinyin.split(" ");
  const isSpelt = syllables.length === characters.length;
  const character = (one: string, place: number) => formOf(one, isSpelt ? syllables[place]! : "") ?? one;
  return formOf(text, pinyin) ?? characters.map(character).join("");
}

/** The table that lies on phones: forms by word, or by word and reading. */
export const formIn =
  (forms: ReadonlyMap<string, string>): FormOf =>
  (word, pinyin) =>
    (pinyin && forms.get(formKey(word, pinyin))) || forms.get(word);

/** Texts have composed letters, the dictionary separate marks. */
export const formKey = (word: string, pinyin: string) => `${word} ${pinyin.normalize()}`;
