import { makeAutoObservable, observableRef, runInAction } from "mobx";
import type { NewWrite } from "../../cloud/documents.ts";
import { journeys } from "../../journeys/journeys.ts";
import { untilAnswered } from "../../journeys/untilAnswered.ts";
import type { Learner } from "../../learner/learner.ts";
import { textRepository } from "../../learner/texts/textRepository.ts";
import { wordRepository } from "../../learner/words/wordRepository.ts";
import { chosenPictures, wordDetails } from "../../rules/words/words.ts";
import { findDrawings, loadDrawings, type IconDrawing } from "./drawings.ts";

/** HSK 1 to 6, the band 7-9, and words outside HSK. */
const LEVELS = 8;
const WORDS_AT_ONCE = 40;

/** The word that gets a picture, and the meaning for which it stands. */
interface Selection {
  readonly word: string;
  readonly definition: string;
  readonly pinyin: string;
}

/** Where administrators give words their pictures. */
export class IconTool {
  drawings: ReadonlyMap<string, IconDrawing> = new Map();
  /** The words of the text from which somebody came. */
  given: readonly string[] = [];
  givenOnly = false;
  levels: readonly boolean[] = Array.from({ length: LEVELS }, () => true);
  wordQuery = "";
  /** What the dictionary has for the query, also outside HSK. */
  found: readonly string[] = [];
  drawn = WORDS_AT_ONCE;
  selection: Selection | undefined;
  picked: IconDrawing | undefined;
  drawingQuery = "";
  saving = false;
  /** How often the server has taken a change of a word. */
  taken: Readonly<Record<string, number>> = {};

  #builtIn: Readonly<Record<string, string>> = {};
  #finishing: Promise<boolean> | undefined;
  readonly #learner: Learner;
  readonly #load: typeof loadDrawings;

  constructor(learner: Learner, load = loadDrawings) {
    this.#learner = learner;
    this.#load = load;
    makeAutoObservable(
      this,
      {
        drawings: observableRef,
        given: observableRef,
        found: observableRef,
        levels: observableRef,
        selection: observableRef,
        picked: observableRef,
      },
      { autoBind: true },
    );
  }

  /** Rejects when something can't be had now. */
  async start(textId: string): Promise<void> {
    const [drawings, text, builtIn] = await Promise.all([
      this.#load(this.#learner.cloud),
      this.#learner.use(textRepository).find(textId),
      this.#learner.use(wordRepository).pictures.builtIn(),
    ]);
    const keys = new Map([...drawings.values()].map(({ key, svg }) => [svg, key]));
    runInAction(() => {
      this.drawings = drawings;
      this.#builtIn = Object.fromEntries([...builtIn].map(([word, svg]) => [word, keys.get(svg) ?? ""]));
      this.given = typeof text === "object" ? [...new Set(text.words)] : [];
      this.givenOnly = this.given.length > 0;
    });
  }

  get words(): readonly string[] {
    const { levels } = this.#learner.use(wordRepository);
    const all = this.givenOnly
      ? this.given
      : new Set([...this.given, ...(levels?.keys() ?? []), ...Object.keys(this.#pictures), ...this.found]);
    const wanted = this.wordQuery.trim().toLowerCase();
    const words = [...all].filter(
      (word) => this.levels[(levels?.get(word) || LEVELS) - 1] && word.toLowerCase().includes(wanted),
    );
    return wanted ? words.toSorted((one, other) => one.length - other.length) : words;
  }

  get matches(): readonly IconDrawing[] {
    return findDrawings(this.drawings.values(), this.drawingQuery);
  }

  /** How many words have each drawing. */
  get uses(): ReadonlyMap<string, number> {
    const uses = new Map<string, number>();
    for (const key of Object.values(this.#pictures)) {
      if (typeof key === "string") uses.set(key, (uses.get(key) ?? 0) + 1);
    }
    return uses;
  }

  /** Changes with the word's picture, and once more when the server has it: in a tunnel only an old copy can be had. */
  versionOf(word: string) {
    return `${String(this.#learner.use(wordRepository).pictures.chosen[word])} ${this.taken[word] ?? 0}`;
  }

  filter(changes: Partial<Pick<IconTool, "givenOnly" | "levels" | "wordQuery">>) {
    Object.assign(this, changes, { drawn: WORDS_AT_ONCE });
    if (changes.wordQuery !== undefined) void this.#find(changes.wordQuery);
  }

  drawMore() {
    this.drawn += WORDS_AT_ONCE;
  }

  searchDrawings(query: string) {
    this.drawingQuery = query;
  }

  /** A second tap on the same meaning takes it back. A picture that was picked for another one is saved first. */
  async select(newSelection: Selection) {
    const { selection } = this;
    const isSame = selection?.word === newSelection.word && selection.definition === newSelection.definition;
    if (isSame) this.picked = undefined;
    if (await this.finish()) runInAction(() => (this.selection = isSame ? undefined : newSelection));
  }

  pick(drawing: IconDrawing) {
    this.picked = this.picked?.key === drawing.key ? undefined : drawing;
  }

  /**
   * Leaves the word. A picture that was picked for it is saved first; false when that failed. Whoever asks again
   * meanwhile hears of the same.
   */
  finish(): Promise<boolean> {
    this.#finishing ??= this.#finish().finally(() => (this.#finishing = undefined));
    return this.#finishing;
  }

  async #finish(): Promise<boolean> {
    const { selection, picked } = this;
    if (selection && picked && !(await this.#save(selection, picked))) return false;
    runInAction(() => {
      this.selection = undefined;
      this.picked = undefined;
      this.drawingQuery = "";
    });
    return true;
  }

  /** False when the server did not take it: the picture stays. */
  remove(word: string): Promise<boolean> {
    return this.#change(
      word,
      { do: "merge", path: wordDetails.at(word), changes: [wordDetails.change("icon", "delete")] },
      // Empty, since the picture that comes with the app is not wanted either.
      { do: "merge", path: chosenPictures.at(), data: { [word]: "" } },
    );
  }

  /** The key of each word's drawing. */
  get #pictures(): Readonly<Record<string, unknown>> {
    return { ...this.#builtIn, ...this.#learner.use(wordRepository).pictures.chosen };
  }

  async #find(query: string) {
    const entries = await this.#learner
      .use(wordRepository)
      .search(query, true)
      .catch(() => []);
    if (query === this.wordQuery)
      runInAction(() => (this.found = entries.map(({ simplified }) => simplified)));
  }

  async #save({ word, definition, pinyin }: Selection, { key, svg }: IconDrawing): Promise<boolean> {
    const { cloud } = this.#learner;
    const isNew = (await cloud.read(wordDetails.at(word)).catch(() => undefined)) === null;
    const icon = { key, pinyin, definition, svg };
    const isSaved = await this.#change(
      word,
      {
        do: "merge",
        path: wordDetails.at(word),
        changes: [wordDetails.change("icon", "set", icon)],
        ...(isNew && { data: { simplified: word } }),
      },
      { do: "merge", path: chosenPictures.at(), data: { [word]: key } },
    );
    const { tell } = journeys();
    if (!isSaved) tell("The picture was not saved.");
    else if (isNew) tell("Match saved after creating this new word to the database!");
    else tell("Match successfully saved!");
    return isSaved;
  }

  async #change(word: string, ...writes: NewWrite[]): Promise<boolean> {
    if (this.saving) return false;
    this.saving = true;
    try {
      await untilAnswered(this.#learner.cloud.write(...writes));
      runInAction(() => (this.taken = { ...this.taken, [word]: (this.taken[word] ?? 0) + 1 }));
      return true;
    } catch (error) {
      this.#learner.surroundings.reportError("word icon", error);
      return false;
    } finally {
      runInAction(() => (this.saving = false));
    }
  }
}
