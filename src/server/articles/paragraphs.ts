/** A sentence of a text as somebody typed it. */
export interface TypedLine {
  readonly text: string;
  /** Which paragraph it stands in, from 1. What one person says is a paragraph too. */
  readonly paragraph: number;
  /** Who says it, as it stands before the colon. */
  readonly speaker?: string;
}

/** Ends with its marks, and the quotation that they close. */
const SENTENCE = /[^。！？!?]+(?:[。！？!?]+[”’」』）)"]*|$)|[。！？!?]+/gu;
/** 小王：你好！ */
const SAID = /^\s*([^\s：:，,。！？!?“”"「《（(]{1,8})\s*[：:]\s*(?=\S)/u;

const sentencesOf = (text: string) =>
  (text.match(SENTENCE) ?? [text]).map((sentence) => sentence.trim()).filter((sentence) => sentence !== "");

/** Without names two people speak in turn. */
const IN_TURN = ["A", "B"];

/**
 * Parts a text into paragraphs and sentences. Where each paragraph names somebody, it is a dialogue, whatever the
 * author says.
 */
export function typedLines(text: string, asDialogue: boolean): TypedLine[] {
  const paragraphs = text
    .split(/[\r\n\u2028\u2029]+/)
    .map((paragraph) => paragraph.trim())
    .filter((paragraph) => paragraph !== "");
  const named = paragraphs.filter((paragraph) => SAID.test(paragraph)).length;
  const isDialogue = asDialogue || (named > 1 && named === paragraphs.length);
  let speaker: string | undefined;
  return paragraphs.flatMap((paragraph, place) => {
    const said = isDialogue ? SAID.exec(paragraph) : null;
    // Who was named last goes on speaking.
    if (isDialogue) speaker = named === 0 ? IN_TURN[place % 2] : (said?.[1] ?? speaker ?? IN_TURN[0]);
    const words = said ? paragraph.slice(said[0].length) : paragraph.replace(/^[—–-]+\s*/, "");
    return sentencesOf(words).map((sentence): TypedLine => ({
      text: sentence,
      paragraph: place + 1,
      ...(speaker !== undefined && { speaker }),
    }));
  });
}
