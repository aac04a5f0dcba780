import { FOREIGN_LETTER } from "../../rules/chinese/chineseText.ts";
import { paragraphsIn, sentencesOf } from "../../rules/texts/sentences.ts";

/** A sentence of a text as somebody typed it. */
export interface TypedLine {
  readonly text: string;
  /** Which paragraph it stands in, from 1. What one person says is a paragraph too. */
  readonly paragraph: number;
  /** Who says it, as it stands before the colon. */
  readonly speaker?: string;
}

const LETTER = String.raw`(?:${FOREIGN_LETTER}|['’.-])`;
/** 小雨, Li Ming and Ana de la Cruz. */
const NAME = String.raw`(?:(?!\d)${FOREIGN_LETTER}${LETTER}*(?: ${LETTER}+){0,3}|[^\s：:，,。！？!?“”"「《（(]{1,8})`;
/** 小王：你好！ and 妈妈（笑着）：你好！, but neither 8:30 nor an address. */
const SAID = new RegExp(
  String.raw`^\s*(?!\d+[：:]\d)(${NAME})\s*(（[^）]+）|\([^)]+\))?\s*[：:]\s*(?!\/\/)(?=\S)`,
  "u",
);

/** Who says it, and what. A remark stays with the words. */
export function speechIn(paragraph: string) {
  const [label, name = "", remark = ""] = SAID.exec(paragraph) ?? [];
  return label === undefined ? undefined : { name, words: remark + paragraph.slice(label.length) };
}

/** Without names two people speak in turn. */
export const IN_TURN = ["A", "B"];

const PRICE = /^[¥￥$＄]?\s*[\d.零一二两兩三四五六七八九十百千]+\s*(?:[元圆圓块塊毛]|$)/;
/**
 * 时间：八点, 地点：学校: in a notice most labels are things. Each stands once, unless it is a menu; mouse and fridge of a
 * story speak more often.
 */
const isNotice = (
  speeches: readonly { readonly name: string; readonly words: string }[],
  isThing: (label: string) => boolean,
) =>
  2 * speeches.filter(({ name }) => isThing(name)).length > speeches.length &&
  (new Set(speeches.map(({ name }) => name)).size === speeches.length ||
    speeches.some(({ words }) => PRICE.test(words)));

/**
 * Parts a text into paragraphs and sentences. Where each paragraph names somebody, it is a dialogue, whatever the
 * author says.
 */
export function typedLines(
  text: string,
  asDialogue: boolean,
  isThing: (label: string) => boolean = () => false,
): TypedLine[] {
  const paragraphs = paragraphsIn(text);
  const labelled = paragraphs.flatMap((paragraph) => speechIn(paragraph) ?? []);
  const names = labelled.map(({ name }) => name);
  const isDialogue =
    asDialogue || (names.length > 1 && names.length === paragraphs.length && !isNotice(labelled, isThing));
  let speaker: string | undefined;
  return paragraphs.flatMap((paragraph, index) => {
    const speech = isDialogue ? speechIn(paragraph) : undefined;
    // Who was named last goes on speaking.
    if (isDialogue)
      speaker = names.length === 0 ? IN_TURN[index % 2] : (speech?.name ?? speaker ?? IN_TURN[0]);
    // Some begin what is said with a dash.
    const words = speech?.words ?? (isDialogue ? paragraph.replace(/^[—–-]+\s*/, "") : paragraph);
    return sentencesOf(words).map((sentence): TypedLine => ({
      text: sentence,
      paragraph: index + 1,
      ...(speaker !== undefined && { speaker }),
    }));
  });
}
