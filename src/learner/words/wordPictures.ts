import { makeObservable, observableRef, runInAction } from "mobx";
import { words as drawn } from "../../../data/pictures.json";
import address from "../../../data/pictures.json?url";
import { fetchInTime } from "../../cloud/fetchInTime.ts";
import { isData } from "../../rules/records/kinds.ts";
import {
  chosenPictures,
  wordIcon,
  type WordDetails,
  type WordIcon,
  wordDetails,
} from "../../rules/words/words.ts";
import { whenQuiet } from "../quiet.ts";
import type { Surroundings } from "../surroundings.ts";

interface PictureFile {
  /** The place of each word's drawing. */
  readonly words: Readonly<Record<string, number>>;
  readonly drawings: readonly string[];
}

/** Where the drawings come from. */
interface PictureSource {
  /** Whether the app's files are on the phone, these among them. */
  isHere(): boolean;
  all(): Promise<PictureFile>;
  one(word: string): Promise<string>;
}

const drawings: Readonly<Record<string, number>> = drawn;

/** 拍照 and 照相 have one drawing. */
export const haveSamePicture = (word: string, other: string) =>
  Object.hasOwn(drawings, word) && drawings[word] === drawings[other];

type Picture = Partial<WordIcon> & Pick<WordIcon, "svg">;

/** The word with its picture; a picture of its own goes before. */
export function illustrated(details: WordDetails, picture: Picture | undefined): WordDetails {
  if (details.icon || !picture) return details;
  const { english: definition = "", pinyin = "" } = details.primary;
  return { ...details, icon: { definition, pinyin, ...picture } };
}

const pictureOf = (drawing: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${drawing}</svg>`;

/**
 * Drawings of some 400 concrete words come with the app, so they show without a connection too. Administrators
 * choose others.
 */
export class WordPictures {
  chosen: Readonly<Record<string, unknown>> = {};

  readonly #surroundings: Surroundings;
  readonly #source: PictureSource;
  readonly #unfollow: () => void;
  #builtIn: Promise<ReadonlyMap<string, string>> | undefined;
  #isHere = false;
  #isComing = false;

  constructor(surroundings: Surroundings, source: PictureSource = SOURCE) {
    this.#surroundings = surroundings;
    this.#source = source;
    makeObservable(this, { chosen: observableRef });
    this.#unfollow = surroundings.cloud.follow(chosenPictures.at(), {
      changed: ({ data }) => runInAction(() => (this.chosen = data ?? {})),
      failed: (error) => surroundings.reportError("follow pictures", error),
    });
  }

  /** Undefined when a word has none. Rejects while nobody can tell: words are understood without, so don't wait. */
  async of(word: string): Promise<Picture | undefined> {
    if (!Object.hasOwn(this.chosen, word)) {
      const svg = Object.hasOwn(drawn, word) ? await this.#drawingOf(word) : undefined;
      return svg ? { svg } : undefined;
    }
    const document =
      this.chosen[word] === "" ? null : await this.#surroundings.cloud.read(wordDetails.at(word));
    return isData(document?.icon) ? wordIcon.fromCloud(document.icon) : undefined;
  }

  /** Keeps the place of a drawing that is still coming, so that nothing moves when it is here. */
  placeFor(word: string): Picture | undefined {
    const comes = Object.hasOwn(drawn, word) && !Object.hasOwn(this.chosen, word);
    return comes ? { svg: pictureOf("") } : undefined;
  }

  /** All drawings are a large file. Until it is here each one comes alone, and the others for the next tunnel. */
  async #drawingOf(word: string) {
    if (this.#isHere || this.#source.isHere()) return (await this.builtIn()).get(word);
    if (!this.#isComing) void whenQuiet().then(() => this.#surroundings.ask(() => this.builtIn()));
    this.#isComing = true;
    return pictureOf(await this.#source.one(word));
  }

  /** The pictures that come with the app, by word. */
  async builtIn(): Promise<ReadonlyMap<string, string>> {
    try {
      return await (this.#builtIn ??= this.#read());
    } catch (error) {
      // The next one tries again.
      this.#builtIn = undefined;
      throw error;
    }
  }

  async #read() {
    const { words, drawings } = await this.#source.all();
    this.#isHere = true;
    return new Map(Object.entries(words).map(([word, index]) => [word, pictureOf(drawings[index]!)]));
  }

  close() {
    this.#unfollow();
  }
}

async function fetchPictures(address: string) {
  const answer = await fetchInTime(address);
  if (!answer.ok) throw new Error(`The pictures could not be loaded: ${answer.status}`);
  return answer;
}

const SOURCE: PictureSource = {
  // The service worker answers only when it has all files.
  isHere: () => Boolean(navigator.serviceWorker?.controller),
  all: async () => (await (await fetchPictures(address)).json()) as PictureFile,
  one: async (word) => (await fetchPictures(`/api/pictures/${encodeURIComponent(word)}`)).text(),
};
