import "./chinese.css";
import { hasHan, isBlank } from "../../rules/chinese/chineseText.ts";

/**
 * Blanks between words. A wide one, as Chinese keyboards write it, would take its room also where a line ends or begins:
 * it is drawn as an ordinary one, and so is a single blank that stands for a comma.
 */
export function Gap({ blanks, isPause }: { blanks: string; isPause: boolean }) {
  const isWide = isPause && (blanks.length === 1 || !blanks.includes(" "));
  return <span className={isWide ? "gap wide" : "gap"}>{blanks.replace(/[^ ]/g, " ")}</span>;
}

/** A Chinese text such as a title, which stands straight also where it takes two lines. */
export function SpacedText({ text }: { text: string }) {
  const parts = text.split(/(\s+)/);
  const isChinese = (index: number) => hasHan(parts[index] ?? "");
  return parts.map((part, index) =>
    isBlank(part) ? (
      <Gap key={index} blanks={part} isPause={isChinese(index - 1) && isChinese(index + 1)} />
    ) : (
      part
    ),
  );
}
