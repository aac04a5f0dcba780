import { shuffled, type Chance } from "../../../rules/chance.ts";
import type { ChoiceQuestion } from "../../../rules/texts/texts.ts";

/** The state of a question with a few answers. The page that shows it keeps it, so scrolling away loses nothing. */
export interface Choosing {
  readonly options: readonly string[];
  readonly right: number;
  readonly chosen?: number;
  readonly checked: boolean;
}

export function beginChoosing({ correct, incorrect }: ChoiceQuestion, chance: Chance): Choosing {
  // A careless author may repeat the right answer among the wrong ones.
  const wrong = [...new Set(incorrect)].filter((answer) => answer !== correct);
  const options = shuffled([correct, ...wrong], chance);
  return { options, right: options.indexOf(correct), checked: false };
}

/** A second tap on the chosen answer takes it back. */
export function choose(choosing: Choosing, option: number): Choosing {
  if (choosing.checked) return choosing;
  const { chosen, ...rest } = choosing;
  return chosen === option ? rest : { ...rest, chosen: option };
}

export const checkChoice = (choosing: Choosing): Choosing =>
  choosing.chosen === undefined ? choosing : { ...choosing, checked: true };
