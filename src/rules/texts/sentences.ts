/** How a text that somebody typed is parted. Each sentence becomes a line. */

import { WEB_ADDRESS } from "../chinese/chineseText.ts";
import { sum } from "../lists.ts";

/** One sign, though it may be made of several: 👍🏻 and 👨‍👩‍👧. */
export const EMOJI = String.raw`[\p{Emoji_Presentation}\p{Extended_Pictographic}](?:[\u200D\uFE0F\p{Emoji_Modifier}\p{Regional_Indicator}]|(?<=\u200D)\p{Extended_Pictographic})*`;

/** A dot ends a sentence, but not 3.5, "1." before a point of a list, "Dr.", taobao.com and "...". */
const FULL_STOP = String.raw`\.(?<!(?:^|[\s.])\d*\.|\b(?:Mr|Mrs|Ms|Dr|No|[A-Z])\.)(?![.a-z]|(?<!\p{Script=Han}\.)\w)`;
const END = String.raw`(?:[。！？!?]|${FULL_STOP})`;
/** Ends with its marks, the quotation that they close, and emoji. */
const SENTENCE = new RegExp(
  String.raw`(?:${WEB_ADDRESS}|(?!${END}).)+(?:${END}+[”’」』）)"]*(?:\s*${EMOJI})*|$)|${END}+`,
  "gu",
);
export const paragraphsIn = (text: string) =>
  text
    .split(/[\r\n\u2028\u2029]+/)
    .map((paragraph) => paragraph.trim())
    .filter((paragraph) => paragraph !== "");

export const sentencesOf = (text: string) =>
  (text.match(SENTENCE) ?? [text]).map((sentence) => sentence.trim()).filter((sentence) => sentence !== "");

/** How many lines a text will have, without its title. */
export const linesFor = (text: string) => sum(paragraphsIn(text).map((one) => sentencesOf(one).length));
