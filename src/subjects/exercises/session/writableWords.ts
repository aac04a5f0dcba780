import { patienceWith } from "../../../learner/cloud/phoneIsOffline.ts";
import type { Learner } from "../../../learner/learner.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { writingStore } from "../../../learner/words/writingStore.ts";
import { within } from "../../../rules/time.ts";
import type { WordDetails } from "../../../rules/words/words.ts";

/** Nobody looks at an opening page for longer. */
const STROKES_TIMEOUT = 4_000;

/**
 * Fetches how the words are written. They join `words` as their strokes arrive, so that a tunnel spoils nothing.
 * `soon`: false when some are still to come. `first`: one can be written, or none ever will.
 */
export function fetchStrokes(learner: Learner, candidates: readonly WordDetails[], words: Set<string>) {
  const repository = learner.use(wordRepository);
  const { traditionalOf } = learner.use(writingStore).value;
  let arrived = () => {};
  const first = new Promise<void>((resolve) => (arrived = resolve));
  const fetched = candidates.map(async (details) => {
    const { word } = details;
    const characters = Array.from(traditionalOf ? details.traditional : word);
    const strokes = await Promise.all(
      characters.map((character) => learner.surroundings.ask(() => repository.strokes(character))),
    );
    if (!strokes.every(Boolean)) return;
    words.add(word);
    arrived();
  });
  const all = Promise.all(fetched);
  void all.then(arrived, arrived);
  return { first, soon: within(all, patienceWith(STROKES_TIMEOUT)).then((known) => known !== undefined) };
}
