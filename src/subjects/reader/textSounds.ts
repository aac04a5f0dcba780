import { CloudError } from "../../cloud/errors.ts";
import { whenQuiet } from "../../learner/quiet.ts";
import { areAlike, joinPieces, type Piece, pieceOf } from "../../learner/sound/joinedSounds.ts";
import type { SoundFile, SoundFiles } from "../../learner/sound/soundFiles.ts";
import type { Surroundings } from "../../learner/surroundings.ts";
import type { LearningText } from "../../rules/texts/texts.ts";
import { SECOND, within } from "../../rules/time.ts";
import { isStart, lineSound, UNTIMED, wholeArticle, type WordPosition } from "./recordings.ts";

/** Several lines, or a whole text, as one sound. */
export interface Stretch {
  readonly sound: SoundFile;
  /** The word that begins at each of its `wordStarts`. Of a line that nobody has timed only its beginning is known. */
  readonly places: readonly WordPosition[];
  readonly lastLine: number;
}

/** In characters: some ten minutes, and so each lesson as a whole. */
const NEXT_MINUTES = 2_000;
/** These may be wanted before the page has come to rest. */
const NEXT_LINES = 4;
/** Between two lines, in milliseconds. */
const BREATH = 300;
/** For the phone's own storage, which hardly ever needs it. */
const STORAGE_TIMEOUT = 250;
/** For the text's own recording, while its lines could sound at once. */
const RECORDING_TIMEOUT = 1.5 * SECOND;

interface TextSoundsNeeds {
  readonly text: LearningText;
  readonly files: Pick<SoundFiles, "load" | "onPhone" | "isRecorded" | "isMissing">;
  readonly ask: Surroundings["ask"];
  /** The page shows the whole text, and so its own recording fits. */
  readonly isWhole: () => boolean;
}

interface LineSound {
  readonly sound: SoundFile;
  /** Missing where its file can't stand between others. */
  readonly piece: Piece | undefined;
}

/**
 * The sounds of an open text. What the next minutes need is fetched ahead and stays at hand, also where the phone keeps
 * nothing.
 */
export class TextSounds {
  readonly #needs: TextSoundsNeeds;
  readonly #lines = new Map<number, LineSound>();
  /** Has somebody recorded the text in one piece? The server is asked once. */
  #isRecorded: boolean | undefined;
  #recording: Stretch | undefined;
  #wasRecordingLate = false;
  #fetching = new AbortController();

  constructor(needs: TextSoundsNeeds) {
    this.#needs = needs;
  }

  /** Fetches what is heard next, and then what may be heard in the next minutes. Nothing waits for it. */
  async fetchFrom(line: number, { isListening = false } = {}) {
    this.stopFetching();
    const { signal } = (this.#fetching = new AbortController());
    const lines = this.#nextMinutes(line);
    for (const next of lines.slice(0, NEXT_LINES)) void this.#load(next);
    void this.#collect(lines);
    const { files, ask, isWhole } = this.#needs;
    if (isWhole())
      this.#isRecorded ??= await ask(() => files.isRecorded(this.#whole.sound.path), { until: signal });
    if (!isListening) await whenQuiet();
    if (signal.aborted) return;
    if (isWhole() && this.#isRecorded) await ask(() => this.#fetchRecording(), { until: signal });
    for (const next of lines) {
      if (!this.#lines.has(next) && !this.isMissing(next))
        await ask(() => this.#fetchLine(next), { until: signal });
      if (signal.aborted) return;
    }
  }

  stopFetching() {
    this.#fetching.abort();
  }

  /** Has the server said that this line has no sound? */
  isMissing(line: number) {
    return !this.#needs.text.sentences[line] || this.#needs.files.isMissing(this.#pathOf(line));
  }

  /** All that can be heard from this word on as one sound. undefined: not even its line is here. */
  async from(place: WordPosition, lastLine: number): Promise<Stretch | undefined> {
    if (!this.#lines.has(place.line))
      await within(this.#collect(this.#nextMinutes(place.line)), STORAGE_TIMEOUT);
    return (await this.#recordingFrom(place)) ?? this.#joined(place.line, lastLine);
  }

  /** A recording that nobody has timed can only be heard from its beginning. */
  async #recordingFrom(place: WordPosition) {
    if (!this.#isRecorded || !this.#needs.isWhole()) return undefined;
    if (!this.#recording && !this.#wasRecordingLate) {
      await within(
        this.#fetchRecording().catch(() => {}),
        RECORDING_TIMEOUT,
      );
      this.#wasRecordingLate = !this.#recording;
    }
    const isInIt = isStart(place) || this.#recording?.places.some(({ line }) => line === place.line);
    return isInIt ? this.#recording : undefined;
  }

  #joined(first: number, lastLine: number): Stretch | undefined {
    const piece = this.#lines.get(first)?.piece;
    const lines = [first];
    const isNext = (next: LineSound | undefined) => piece && next?.piece && areAlike(piece, next.piece);
    while (lines.length <= lastLine - first && isNext(this.#lines.get(first + lines.length)))
      lines.push(first + lines.length);
    const sounds = lines.flatMap((line) => this.#lines.get(line) ?? []);
    if (sounds.length === 0) return undefined;
    const { file, starts } = piece
      ? joinPieces(
          sounds.flatMap((one) => one.piece ?? []),
          BREATH,
        )
      : { file: sounds[0]!.sound.file, starts: [0] };
    const words = lines.flatMap((line, index) =>
      this.#wordStarts(line).map(([word, start]) => ({
        place: { line, word },
        start: Math.round(starts[index]! + start),
      })),
    );
    return {
      sound: { file, wordStarts: words.map(({ start }) => start), synthesised: true },
      places: words.map(({ place }) => place),
      lastLine: lines.at(-1)!,
    };
  }

  /** Each word of a line with the moment when it begins. */
  #wordStarts(line: number): readonly (readonly [word: number, start: number])[] {
    const { words, wordStarts = this.#lines.get(line)?.sound.wordStarts } = this.#soundOf(line);
    // Timings of other words light up nothing.
    if (wordStarts?.length !== words.length) return [[UNTIMED, 0]];
    return wordStarts.map((start, word) => [word, start] as const);
  }

  /** The lines from this one on come first, those before it last. */
  #nextMinutes(from: number): readonly number[] {
    const { sentences } = this.#needs.text;
    const lines = [...sentences.keys()];
    let characters = 0;
    return [...lines.slice(from), ...lines.slice(0, from)].filter((line) => {
      const isSoon = characters < NEXT_MINUTES;
      characters += sentences[line]!.tSimplified.join("").length;
      return isSoon;
    });
  }

  get #whole() {
    return wholeArticle(this.#needs.text);
  }

  #soundOf(line: number) {
    return lineSound(this.#needs.text.sentences[line]!);
  }

  #pathOf(line: number) {
    return this.#soundOf(line).path;
  }

  /** What lies on the phone needs no connection, nor waits for one that only looks alive. */
  async #collect(lines: readonly number[]) {
    const collect = async (line: number) =>
      this.#take(line, await this.#needs.files.onPhone(this.#pathOf(line)));
    await Promise.all(lines.filter((line) => !this.#lines.has(line)).map(collect));
  }

  async #load(line: number) {
    if (!this.#lines.has(line)) await this.#take(line, await this.#needs.files.load(this.#pathOf(line)));
  }

  async #take(line: number, sound: SoundFile | undefined) {
    if (!sound) return;
    // A phone may have lost what its list still names.
    const bytes = await sound.file.arrayBuffer().catch(() => undefined);
    this.#lines.set(line, { sound, piece: bytes && pieceOf(new Uint8Array(bytes)) });
  }

  /** Rejects while there is no connection. */
  async #fetchLine(line: number) {
    await this.#load(line);
    if (!this.#lines.has(line) && !this.isMissing(line)) throw new CloudError("unavailable");
  }

  async #fetchRecording() {
    const { sound, positions } = this.#whole;
    const file = this.#recording?.sound ?? (await this.#needs.files.load(sound.path));
    if (!file) throw new CloudError("unavailable");
    const { wordStarts = file.wordStarts } = sound;
    this.#recording ??= {
      sound: { ...file, wordStarts: wordStarts ?? [] },
      places: wordStarts ? positions : [],
      lastLine: this.#needs.text.sentences.length - 1,
    };
  }
}
