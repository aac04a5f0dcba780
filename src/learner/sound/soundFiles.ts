/**
 * Recordings kept on the phone: each kind has its own limit, and a file that is a month old is fetched again while it
 * sounds. A file is asked for once, however many screens want it at the same time.
 */

import { fetchInTime } from "../../cloud/fetchInTime.ts";
import { DAY, SECOND } from "../../rules/time.ts";
import { answer, opener } from "../../storage/database.ts";
import type { LearnerStore } from "../surroundings.ts";

const STALE_AFTER = 30 * DAY;
/** What nobody has recorded is spoken by a program first. */
const SOUND_FILE_TIMEOUT = 20 * SECOND;

export const SOUND_KINDS = {
  cn_audio_words: { limit: 5000 },
  cn_audio_sentences: { limit: 3000 },
  cn_audio_articles: { limit: 1000 },
} as const;

type SoundKind = keyof typeof SOUND_KINDS;

/** Where a line of a text is recorded. */
export const lineSoundPath = (id: string) => `cn_audio_sentences/${id}.mp3`;

export interface SoundFile {
  readonly file: Blob;
  /** When each word begins, in milliseconds. */
  readonly wordStarts?: readonly number[];
  /** Made by a program, not spoken by a person: the phone's own Chinese voice goes before it. */
  readonly synthesised: boolean;
}

interface KeptSound extends SoundFile {
  readonly path: string;
  readonly kind: string;
  readonly usedAt: number;
  /** Until 1 July 2027 it may be missing: at first it wasn't noted. */
  readonly loadedAt?: number;
}

interface SoundSource {
  /** undefined: there is no such recording. Rejects when the connection is missing. */
  download(path: string): Promise<SoundFile | undefined>;
  /** Nothing is synthesised only to answer. Rejects when the connection is missing. */
  isRecorded(path: string): Promise<boolean>;
  now(): number;
}

/** A name from a path may hold Chinese characters and blanks; the slashes stay. */
const soundAddress = (path: string) => `/api/sound/${path.split("/").map(encodeURIComponent).join("/")}`;

const fromServer: SoundSource = {
  async download(path) {
    const answer = await fetchInTime(soundAddress(path), { silence: SOUND_FILE_TIMEOUT });
    if (answer.status === 404) return undefined;
    if (!answer.ok) throw new Error(`The sound could not be loaded: ${answer.status}`);
    const wordStarts = answer.headers.get("x-word-starts");
    return {
      file: await answer.blob(),
      synthesised: answer.headers.has("x-synthesised"),
      ...(wordStarts ? { wordStarts: wordStarts.split(",").map(Number) } : {}),
    };
  },
  isRecorded: async (path) => (await fetchInTime(`${soundAddress(path)}?recorded`, { method: "HEAD" })).ok,
  now: Date.now,
};

export class SoundFiles implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #source: SoundSource;
  readonly #underWay = new Map<string, Promise<SoundFile | undefined>>();
  /** Those that the server has said it doesn't have. */
  readonly #missing = new Set<string>();
  readonly #open = opener("vexilo-sounds", (database) =>
    database.createObjectStore("sounds", { keyPath: "path" }).createIndex("use", ["kind", "usedAt"]),
  );

  constructor(source: SoundSource = fromServer) {
    this.#source = source;
  }

  /** The recording, or undefined when there is none or it can't be had now. Never rejects. */
  load(path: string): Promise<SoundFile | undefined> {
    const loading = this.#underWay.get(path) ?? this.#find(path).finally(() => this.#underWay.delete(path));
    this.#underWay.set(path, loading);
    return loading;
  }

  /** What lies on the phone, at once. An old one is fetched again behind it. Never rejects. */
  async onPhone(path: string): Promise<SoundFile | undefined> {
    const kept = await this.#kept(path).catch(() => undefined);
    const now = this.#source.now();
    if (kept && (kept.loadedAt ?? 0) < now - STALE_AFTER) void this.#renew(path, kept);
    else if (kept && kept.usedAt < now - DAY) void this.#keep(path, kept, kept.loadedAt);
    return kept;
  }

  /** Has a person spoken this? What lies on the phone tells it without a connection; else it rejects while there is none. */
  async isRecorded(path: string): Promise<boolean> {
    const kept = await this.#kept(path).catch(() => undefined);
    return kept ? !kept.synthesised : this.#source.isRecorded(path);
  }

  /** Was there an answer, and no recording? Otherwise it may only be the connection that is missing. */
  isMissing(path: string): boolean {
    return this.#missing.has(path);
  }

  close() {}

  async #find(path: string) {
    return (await this.onPhone(path)) ?? this.#download(path).catch(() => undefined);
  }

  /** A better recording may have taken its place, also where people hear the old one every day. */
  async #renew(path: string, oldSound: KeptSound) {
    await this.#keep(path, oldSound, oldSound.loadedAt);
    await this.#download(path).catch(() => {});
  }

  async #download(path: string) {
    const sound = await this.#source.download(path);
    if (sound) {
      this.#missing.delete(path);
      void this.#keep(path, sound, this.#source.now());
    } else this.#missing.add(path);
    return sound;
  }

  async #kept(path: string) {
    const database = await this.#open();
    return answer<KeptSound | undefined>(database.transaction("sounds").objectStore("sounds").get(path));
  }

  async #keep(path: string, { file, wordStarts, synthesised }: SoundFile, loadedAt = 0) {
    try {
      const database = await this.#open();
      const sounds = database.transaction("sounds", "readwrite").objectStore("sounds");
      const kind = path.slice(0, path.indexOf("/"));
      const sound = { file, wordStarts, synthesised, path, kind, loadedAt, usedAt: this.#source.now() };
      await answer(sounds.put(sound satisfies KeptSound));
      const ofKind = IDBKeyRange.bound([kind, 0], [kind, Infinity]);
      const spare = (await answer(sounds.index("use").count(ofKind))) - limitOf(kind);
      if (spare <= 0) return;
      const oldest = await answer(sounds.index("use").getAllKeys(ofKind, spare));
      for (const key of oldest) sounds.delete(key);
    } catch {
      // A full or forbidden store only means that the sound is downloaded again next time.
    }
  }
}

const limitOf = (kind: string) => (kind in SOUND_KINDS ? SOUND_KINDS[kind as SoundKind].limit : 100);

/** One for all screens: `learner.use(soundFiles)`. */
export const soundFiles = () => new SoundFiles();
