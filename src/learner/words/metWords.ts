import { when } from "mobx";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import type { LearningText } from "../../rules/texts/texts.ts";
import { SECOND, within } from "../../rules/time.ts";
import { detailsHere } from "../../rules/words/detailsHere.ts";
import { mostly, wordIn } from "../../rules/words/wordHere.ts";
import { isStudied } from "../../rules/words/wordProgress.ts";
import type { WordDetails } from "../../rules/words/words.ts";
import type { Learner } from "../learner.ts";
import type { LearnerStore } from "../surroundings.ts";
import { textRepository } from "../texts/textRepository.ts";
import { textWordLists } from "../texts/textWordLists.ts";
import { wordRepository, type WordRepository } from "./wordRepository.ts";
import { writingStore } from "./writingStore.ts";

/** Nobody waits longer to be asked for another reading. */
const READING_TIMEOUT = SECOND;
/** So many words that come back next keep their reading in a tunnel. */
const AHEAD = 300;

/**
 * Words as the learner practised them last: `learner.use(metWords).asMet(details)`. Records know characters alone, but
 * whoever learned 长 with a text about children, zhǎng, isn't asked for cháng, "long".
 */
class MetWords implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #learner: Learner;
  readonly #levels = new Map<number, Promise<void>>();
  readonly #texts = new Map<string, Promise<LearningText | undefined>>();

  constructor(learner: Learner) {
    this.#learner = learner;
  }

  readonly asMet = async (details: WordDetails): Promise<WordDetails> => {
    const { word } = details;
    const isTraditional = this.#isTraditional;
    const textId = this.#isOneWord(details) ? undefined : await this.#textWith(word);
    const text = textId === undefined ? undefined : await within(this.#read(textId), READING_TIMEOUT);
    const traditionalOf = await this.#learner.use(writingStore).arrived();
    const here = text ? wordIn(text.sentences, word, traditionalOf) : mostly(word);
    return detailsHere(details, here, isTraditional);
  };

  /** Only their texts tell how words were met, and this phone may never have opened them. */
  async fetchAhead(repository: Pick<WordRepository, "briefDetails"> = this.#learner.use(wordRepository)) {
    const { wordProgress: words, textProgress: practised, surroundings } = this.#learner;
    const [texts, lists] = [this.#learner.use(textRepository), this.#learner.use(textWordLists)];
    // On a new phone all of them are still on their way.
    await when(() => words.all !== undefined && practised.all !== undefined);
    const levels = new Set(Array.from(practised.all!.values(), ({ hskLevel }) => hskLevel));
    for (const level of levels) lists.follow(level);
    await when(() => [...levels].every((level) => lists.knows(level)));
    const next = [...words.all!.values()]
      .filter((word) => isStudied(word) || word.saved)
      .toSorted((one, other) => one.nextTraining - other.nextTraining)
      .slice(0, AHEAD);
    const allDetails = await surroundings.ask(() =>
      repository.briefDetails(next.map(({ simplified }) => simplified)),
    );
    const textIds = new Set<string>();
    for (const details of allDetails) {
      const textId = this.#isOneWord(details) ? undefined : await this.#textWith(details.word);
      if (textId !== undefined) textIds.add(textId);
    }
    for (const textId of textIds)
      if (!(await texts.findKept(textId))) await surroundings.ask(() => texts.find(textId));
  }

  close() {}

  get #isTraditional() {
    return this.#learner.settings.value.charSelection === "traditional";
  }

  /** Nobody has to choose between its readings or, in traditional characters, its forms. */
  #isOneWord({ readings }: WordDetails) {
    const all = Object.values(readings);
    return all.length < 2 && !(this.#isTraditional && all.some(({ forms }) => forms));
  }

  /** The one that was practised last. */
  async #textWith(word: string) {
    const lists = this.#learner.use(textWordLists);
    const texts = [...(this.#learner.textProgress.all?.values() ?? [])].filter(({ textId }) =>
      /lesson|private/.test(typeOfTextId(textId)),
    );
    await Promise.all(texts.map(({ hskLevel }) => this.#listsOf(hskLevel)));
    return texts
      .filter(({ textId, words }) => words.includes(word) || lists.of(textId)?.includes(word))
      .toSorted((one, other) => other.nextTraining - one.nextTraining)[0]?.textId;
  }

  #listsOf(level: number) {
    const lists = this.#learner.use(textWordLists);
    lists.follow(level);
    const loading =
      this.#levels.get(level) ??
      within(
        when(() => lists.knows(level)),
        READING_TIMEOUT,
      );
    this.#levels.set(level, loading);
    return loading;
  }

  #read(textId: string) {
    const cached = this.#texts.get(textId);
    if (cached) return cached;
    const texts = this.#learner.use(textRepository);
    const find = async () => {
      const text = (await texts.findKept(textId)) ?? (await texts.find(textId));
      return typeof text === "object" ? text : undefined;
    };
    const found = find().catch(() => void this.#texts.delete(textId));
    this.#texts.set(textId, found);
    return found;
  }
}

export const metWords = (learner: Learner) => new MetWords(learner);
