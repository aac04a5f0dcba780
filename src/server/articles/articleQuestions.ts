import { briefly, meaningsIn, type WordBook } from "../../rules/dictionary/index.ts";
import { type Data, list, type ReportFault } from "../../rules/records/kinds.ts";
import {
  type ChoiceQuestion,
  choiceQuestion,
  type DialogueLine,
  meaningsOfWord,
} from "../../rules/texts/texts.ts";

interface Asked {
  readonly word: string;
  readonly meaning: string;
  readonly kind: string;
  readonly level: number;
  readonly groupId: string;
}

/** Characters of these levels stand alone in every text. */
const EASY = 2;

const isWordQuestion = ({ question }: ChoiceQuestion) => /^What does \S+ mean here\?$/.test(question);

/**
 * Questions about words, one in each paragraph, and the hardest that readers of this level should know first. Other
 * words of the text make the wrong answers.
 */
function wordQuestions(
  lines: readonly DialogueLine[],
  hskLevel: number,
  { find, levelOf }: WordBook,
): ChoiceQuestion[] {
  const words = new Map<string, Asked>();
  /** 个人 may be 个 and 人, where 留个人 was written. */
  const mayBeSeveral = (word: string) =>
    word.length > 1 &&
    Array.from(word).every((character) => find(character)?.isListed === true && levelOf(character) <= EASY);
  for (const line of lines) {
    // Without a translation the meanings of the words stand in its place, and nobody asks for what is written above.
    for (const word of line.failed ? [] : Object.keys(line.words)) {
      const { kind = "", isListed = false } = find(word) ?? {};
      const [found, another] = meaningsOfWord(line, word);
      const meaning = found && !another ? briefly([found.english]) : "";
      // Words without a kind are mostly grammar, which a single meaning tells badly.
      const canBeAsked = isListed && kind && kind !== "particle" && !mayBeSeveral(word);
      if (canBeAsked && meaning && !words.has(word))
        words.set(word, { word, meaning, kind, level: levelOf(word), groupId: line.groupId });
    }
  }
  const all = [...words.values()];
  const canMean = (word: string, meaning: string) =>
    find(word)?.senses.some((senses) => senses.some((sense) => sense.split(/[;,] /).includes(meaning)));
  /** Who "lost touch" has no 联系, and that makes 联系 no "touch". */
  const isUsual = ({ word, meaning }: Asked) =>
    find(word)?.senses.some((senses) =>
      meaningsIn(senses.slice(0, 2)).some((sense) => briefly([sense]) === meaning),
    );
  const hardest = all
    .filter((asked) => asked.level <= hskLevel && isUsual(asked))
    .toSorted((one, other) => other.level - one.level);
  const questions: ChoiceQuestion[] = [];
  for (const { word, meaning, kind, groupId } of hardest) {
    if (questions.some((one) => one.groupId === groupId)) continue;
    const others = all
      .filter((other) => other.kind === kind && other.meaning !== meaning)
      // 产品 and 商品 are both "goods".
      .filter((other) => !canMean(word, other.meaning) && !canMean(other.word, meaning))
      .map((other) => other.meaning);
    const incorrect = [...new Set(others)].slice(0, 2);
    if (incorrect.length < 2) continue;
    questions.push({ question: `What does ${word} mean here?`, correct: meaning, incorrect, groupId });
  }
  return questions;
}

/** So many do a text good. */
const MOST_QUESTIONS = 3;

interface ChangedText {
  readonly sentences: readonly DialogueLine[];
  /** Paragraphs in which a line was done again. */
  readonly changedGroups: ReadonlySet<string>;
  readonly hsk: number;
}

/**
 * The questions of a text, as they are stored. What somebody wrote stays; ours about lines that changed are asked anew,
 * and come as soon as there are translations to ask from.
 */
export function questionsOf(
  document: Data,
  { sentences, changedGroups, hsk }: ChangedText,
  book: WordBook,
  report: ReportFault,
): Data[] {
  const before = list(choiceQuestion).read(document.choice_questions, "cloud", report) ?? [];
  const keptQuestions = before.filter(
    (question) => !isWordQuestion(question) || !changedGroups.has(question.groupId),
  );
  const most = before.every(isWordQuestion) ? MOST_QUESTIONS : before.length;
  const fresh = wordQuestions(sentences.slice(1), hsk, book).filter(
    ({ groupId }) => !keptQuestions.some((question) => question.groupId === groupId),
  );
  return [...keptQuestions, ...fresh.slice(0, Math.max(0, most - keptQuestions.length))].map(
    choiceQuestion.toCloud,
  );
}
