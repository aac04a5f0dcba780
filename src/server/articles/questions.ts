import { briefly, type WordBook } from "../../content/dictionary/index.ts";
import type { ChoiceQuestion, DialogueLine } from "../../content/texts.ts";

const MOST = 3;

interface Asked {
  readonly word: string;
  readonly meaning: string;
  readonly kind: string;
  readonly level: number;
  readonly groupId: string;
}

/**
 * Up to three questions about words: the hardest that readers of this level should know, one in each paragraph. Other
 * words of the text make the wrong answers.
 */
export function wordQuestions(
  lines: readonly DialogueLine[],
  hskLevel: number,
  { find, levelOf }: WordBook,
): ChoiceQuestion[] {
  const words = new Map<string, Asked>();
  for (const { groupId, words: taught } of lines) {
    for (const word of Object.keys(taught)) {
      const { senses = [], kind = "", isListed = false } = find(word) ?? {};
      const meaning = briefly(senses);
      // Words without a kind are mostly grammar, which a single meaning tells badly.
      if (isListed && kind && kind !== "particle" && meaning && !words.has(word))
        words.set(word, { word, meaning, kind, level: levelOf(word), groupId });
    }
  }
  const all = [...words.values()];
  const hardest = all
    .filter(({ level }) => level <= hskLevel)
    .toSorted((one, other) => other.level - one.level);
  const asked: ChoiceQuestion[] = [];
  for (const { word, meaning, kind, groupId } of hardest) {
    if (asked.length === MOST) break;
    if (asked.some((one) => one.groupId === groupId)) continue;
    const others = all
      .filter((other) => other.kind === kind && other.meaning !== meaning)
      .map((other) => other.meaning);
    const incorrect = [...new Set(others)].slice(0, 2);
    if (incorrect.length < 2) continue;
    asked.push({ question: `What does ${word} mean here?`, correct: meaning, incorrect, groupId });
  }
  return asked;
}
