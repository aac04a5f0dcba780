/**
 * 试试 ("have a try"), 长长 and 高高兴兴 stand in no dictionary: gives the word that is said twice. `kindOf` answers
 * undefined for what is no word.
 */
export function onceIn(text: string, kindOf: (word: string) => string | undefined): string | undefined {
  const [, first, last] = /^(\p{Script=Han})\1(?:(\p{Script=Han})\2)?$/u.exec(text) ?? [];
  if (!first) return undefined;
  const once = first + (last ?? "");
  // 爸爸 妈妈 are two, although there is 爸妈.
  if (last && kindOf(first + first) !== undefined && kindOf(last + last) !== undefined) return undefined;
  const kind = kindOf(once);
  return (last ? kind !== undefined : kind === "verb" || kind === "adj") ? once : undefined;
}
