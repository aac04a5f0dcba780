import type { WordDetails } from "../../content/words.ts";
import address from "../../../data/pictures.json?url";

interface PictureFile {
  /** The place of each word's drawing. */
  readonly words: Readonly<Record<string, number>>;
  readonly drawings: readonly string[];
}

/** Drawings of some 400 concrete words. They come with the app, so they show without a connection too. */
export class WordPictures {
  readonly #fetch: () => Promise<PictureFile>;
  #file: Promise<PictureFile> | undefined;

  constructor(load: () => Promise<PictureFile> = fetchFile) {
    this.#fetch = load;
  }

  /** The word with its picture; as it is when it has one already or can't be drawn. */
  async illustrate(details: WordDetails): Promise<WordDetails> {
    if (details.icon) return details;
    try {
      const { words, drawings } = await (this.#file ??= this.#fetch());
      const drawing = Object.hasOwn(words, details.word) ? drawings[words[details.word]!] : undefined;
      if (!drawing) return details;
      const { english: definition = "", pinyin = "" } = details.primary;
      const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${drawing}</svg>`;
      return { ...details, icon: { definition, pinyin, svg } };
    } catch {
      // Words are understood without pictures. The next one tries again.
      this.#file = undefined;
      return details;
    }
  }
}

async function fetchFile() {
  const answer = await fetch(address);
  if (!answer.ok) throw new Error(`The pictures could not be loaded: ${answer.status}`);
  return (await answer.json()) as PictureFile;
}
