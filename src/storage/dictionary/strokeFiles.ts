import { fetchInTime } from "../../cloud/fetchInTime.ts";
import type { Data } from "../../rules/records/kinds.ts";
import { characterStrokes, type CharacterStrokes } from "../../rules/words/strokes.ts";
import type { FileSource } from "./dictionaryFile.ts";

const CACHE = "strokes";

/** How characters are written: one small file each, kept on the phone after the first time. */
export class StrokeFiles {
  readonly #source: FileSource;
  readonly #loading = new Map<string, Promise<CharacterStrokes | undefined>>();

  constructor(source: FileSource) {
    this.#source = source;
  }

  /** Undefined: nobody has drawn this character. Rejects when it would have to come over a missing connection. */
  load(character: string): Promise<CharacterStrokes | undefined> {
    const underway = this.#loading.get(character);
    if (underway) return underway;
    const loading = this.#load(`/api/strokes/${encodeURIComponent(character)}`);
    this.#loading.set(character, loading);
    loading.catch(() => this.#loading.delete(character));
    return loading;
  }

  async #load(address: string) {
    const cache = await this.#source.caches?.open(CACHE).catch(() => undefined);
    const cached = await cache?.match(address);
    const fetched = this.#fetch(address, cache);
    if (!cached) return fetched;
    // A character may have been drawn anew: that shows at the next start. For a week the browser answers by itself.
    fetched.catch(() => {});
    return characterStrokes.fromCloud((await cached.json()) as Data);
  }

  async #fetch(address: string, cache: Cache | undefined) {
    const answer = await fetchInTime(address, { from: this.#source.fetch });
    if (answer.status === 404) return undefined;
    if (!answer.ok) throw new Error(`The strokes could not be loaded: ${answer.status}`);
    const record = (await answer.json()) as Data;
    await cache?.put(address, Response.json(record)).catch(() => {});
    return characterStrokes.fromCloud(record);
  }
}
