/** What is no letter: emoji, but also the bracket in "Anna (Mama)". */
const SIGNS = /[^\p{L}\p{N}\s]/gu;

/** "Anna Maria López" gives "AL"; a Chinese name its family name alone, "王 小明" gives "王". */
export function initialsOf(name: string): string {
  const words = name.replace(SIGNS, "").split(/\s+/).filter(Boolean);
  const first = firstSign(words[0]);
  if (words.length < 2 || /\p{Script=Han}/u.test(first)) return first;
  return first + firstSign(words.at(-1));
}

/** Letters beyond U+FFFF stay whole. */
const firstSign = (word = "") => Array.from(word)[0]?.toUpperCase() ?? "";
