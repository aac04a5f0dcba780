/** However long somebody laughs or cries in a chat, it is one word: 哈哈哈哈. */
const OUTBURST = /^([哈呵嘿嘻呜])\1{2,}$/;

/**
 * 试试 ("have a try"), 散散步, 长长 and 高高兴兴 stand in no dictionary: gives the word that is said twice. `kindOf`
 * answers undefined for what is no word.
 */
export function onceIn(text: string, kindOf: (word: string) => string | undefined): string | undefined {
  const [, sound] = OUTBURST.exec(text) ?? [];
  if (sound) return sound + sound;
  const [, first, last, again] =
    /^(\p{Script=Han})\1(?:(\p{Script=Han})(\p{Script=Han})?)?$/u.exec(text) ?? [];
  if (!first || (again && again !== last)) return undefined;
  const once = first + (last ?? "");
  // 爸爸 妈妈 are two, although there is 爸妈.
  if (again && kindOf(first + first) !== undefined && kindOf(last! + last!) !== undefined) return undefined;
  const kind = kindOf(once);
  if (last && !again) return kind === "verb" ? once : undefined;
  return (last ? kind !== undefined : kind === "verb" || kind === "adj") ? once : undefined;
}
