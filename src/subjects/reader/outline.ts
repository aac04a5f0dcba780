import type { Known } from "../../learner/knowledge.ts";
import { isAddress } from "../../rules/chinese/chineseText.ts";
import { groupBy } from "../../rules/lists.ts";
import type { ChoiceQuestion, DialogueLine, LearningText } from "../../rules/texts/texts.ts";

/** A dialogue is shown as speech bubbles, everything else as paragraphs. The second line decides. */
export type Variant = "dialogue" | "article";

/** What the reading flow knows of a text: computed once when it opens. Line 0 is the title. */
export interface Outline {
  readonly variant: Variant;
  readonly lines: readonly DialogueLine[];
  /** Lines of one group, joined to paragraphs when an article is shown as a whole. */
  readonly paragraphs: readonly (readonly number[])[];
  readonly questions: ReadonlyMap<string, readonly ChoiceQuestion[]>;
  /** For each group the lines that make a good sentence to put in order. */
  readonly linesToArrange: ReadonlyMap<string, readonly number[]>;
}

export const variantOf = (text: Pick<LearningText, "sentences">): Variant =>
  text.sentences[1]?.speaker === undefined ? "article" : "dialogue";

/** `levels`: the HSK level of each word of the text that has one. */
export function outlineOf(
  text: Pick<LearningText, "sentences" | "choiceQuestions">,
  levels: Known<ReadonlyMap<string, number>>,
  learnerLevel: number,
): Outline {
  const lines = text.sentences;
  const linesByGroup = groupBy(lines.keys(), (line) => lines[line]!.groupId);
  const fits = (line: number) => canBeArranged(lines[line]!, levels, learnerLevel);
  return {
    variant: variantOf(text),
    lines,
    paragraphs: paragraphsOf(lines),
    questions: groupBy(text.choiceQuestions ?? [], (question) => question.groupId),
    linesToArrange: new Map([...linesByGroup].map(([group, members]) => [group, members.filter(fits)])),
  };
}

function paragraphsOf(lines: readonly DialogueLine[]) {
  const paragraphs: number[][] = [];
  for (let line = 1; line < lines.length; line++) {
    const last = paragraphs.at(-1);
    if (last && lines[line]!.groupId === lines[line - 1]!.groupId) last.push(line);
    else paragraphs.push([line]);
  }
  return paragraphs;
}

/** As a Chinese keyboard writes them, or another one. */
const MARK = /[，。：；！？]|^[,.:;!?\s]*$/;

/** Three words are the least that can be out of order; a beginner sees at most eight. */
function canBeArranged(line: DialogueLine, levels: Known<ReadonlyMap<string, number>>, learnerLevel: number) {
  const words = line.tSimplified.filter((word) => !MARK.test(word));
  const most = learnerLevel >= 4 ? 11 : 8;
  const teaches = line.tSimplified.some((word) => levels?.get(word) === learnerLevel);
  // The learner puts it in order by its translation.
  return !line.failed && words.length >= 3 && words.length <= most && teaches && !words.some(isAddress);
}
