import { escaped } from "../../../rules/escaped.ts";

/** A stretch of a translation; `isGloss` where it says what a word of the sentence means. */
interface Piece {
  readonly text: string;
  readonly isGloss: boolean;
}

/** Finds the meanings of the words in a translation: as words first, then also inside of others. */
export function markGlosses(translation: string, glosses: readonly string[]): Piece[] {
  let pieces: readonly Piece[] = [{ text: translation, isGloss: false }];
  const mark = (gloss: string, isWhole: boolean) => {
    const plain = escaped(gloss);
    const pattern = new RegExp(isWhole ? `(?<!\\w)(${plain})(?!\\w)` : `(${plain})`, "i");
    const before = pieces.length;
    pieces = pieces.flatMap((piece) => {
      if (piece.isGloss) return [piece];
      // What a pattern in brackets parts stands at the odd places.
      const parts = piece.text.split(new RegExp(pattern, "gi"));
      return parts.map((text, index): Piece => ({ text, isGloss: index % 2 === 1 }));
    });
    return pieces.length > before;
  };
  const different = [...new Set(glosses.map((gloss) => gloss.toLowerCase()))].filter((gloss) => gloss !== "");
  const left = different.filter((gloss) => !mark(gloss, true));
  for (const gloss of left) mark(gloss, false);
  return pieces.map((piece) => ({ ...piece, text: piece.text.trim() })).filter(({ text }) => text !== "");
}
