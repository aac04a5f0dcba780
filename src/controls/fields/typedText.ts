import type { ChangeEvent } from "react";

/** Soft hyphens, marks without width and control characters. What joins emoji and Persian letters is none of them. */
const UNSEEN = /(?![\t\r\n])\p{Cc}|[\xAD\u200B\u200E\u200F\u202A-\u202E\u2060\u2066-\u2069\uFEFF]/gu;
/** Word processors have ends of lines and pages of their own. */
const LINE_END = /[\v\f\x85\u2028\u2029]/g;
const FIXED_BLANK = /\xA0/g;

const withoutUnseen = (text: string, lineEnd: string) =>
  text.replace(LINE_END, lineEnd).replace(UNSEEN, "").replace(FIXED_BLANK, " ");

/**
 * What stands in a field, as a person sees it there. Copied texts also hold signs that nobody sees, and that part words:
 * no dictionary has them so.
 */
export function typedText({
  target: field,
  nativeEvent,
}: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) {
  // A keyboard that still offers characters must find its own text.
  if ((nativeEvent as InputEvent).isComposing) return field.value;
  const clean = (text: string) => withoutUnseen(text, field.type === "textarea" ? "\n" : " ");
  const text = clean(field.value);
  if (text !== field.value) {
    const { selectionStart } = field;
    const caret = selectionStart === null ? null : clean(field.value.slice(0, selectionStart)).length;
    field.value = text;
    if (caret !== null) field.setSelectionRange(caret, caret);
  }
  return text;
}
