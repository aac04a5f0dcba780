import { pinyinAudioKey } from "../../rules/chinese/pinyin.ts";
import { SECOND } from "../../rules/time.ts";
import type { Learner } from "../learner.ts";
import type { LearnerStore, Surroundings } from "../surroundings.ts";
import { type SoundFiles, soundFiles } from "./soundFiles.ts";
import { SOUND_TIMEOUT, SoundPlayer, type SoundEnding } from "./soundPlayer.ts";

const VOICES = ["F", "M"] as const;
type Voice = (typeof VOICES)[number];

const wordSoundPath = (word: string, pinyin: string, voice: Voice) =>
  `cn_audio_words/${word}_${pinyinAudioKey(pinyin).replaceAll(" ", "-")}_${voice}.mp3`;

/** Single words, spoken by a woman or a man in turn of chance: `learner.use(wordSounds).play("你好", "nǐ hǎo")`. */
export class WordSounds implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #random: () => number;
  readonly #player: Pick<SoundPlayer, "play" | "prepare" | "stop">;
  readonly #files: Pick<SoundFiles, "isMissing" | "onPhone">;
  #turn = 0;

  constructor(
    { random }: Pick<Surroundings, "random">,
    player: Pick<SoundPlayer, "play" | "prepare" | "stop">,
    files: Pick<SoundFiles, "isMissing" | "onPhone">,
  ) {
    this.#random = random;
    this.#player = player;
    this.#files = files;
  }

  /**
   * Resolves when the word has ended, also when there was nothing to hear. `asRead` keeps the phone's voice silent, which
   * says 啊 the same way in each tone.
   */
  async play(word: string, pinyin: string, { rate = 1, asRead = false } = {}): Promise<SoundEnding> {
    const turn = ++this.#turn;
    const voices = await this.#voicesFor(word, pinyin);
    if (turn !== this.#turn) return "stopped";
    let ending: SoundEnding = "missing";
    let patience = SOUND_TIMEOUT;
    for (const voice of voices) {
      const begun = performance.now();
      const sound = {
        path: wordSoundPath(word, pinyin, voice),
        words: asRead ? [] : [word],
        isReading: true,
      };
      ending = await this.#player.play(sound, { rate, patience });
      if (ending !== "missing") break;
      // Some words are recorded in one voice only. On a dead line the other one may be on the phone.
      patience = Math.max(SECOND, patience - (performance.now() - begun));
    }
    // The next time either of them may speak, also in a tunnel.
    if (ending === "finished") void this.prepare(word, pinyin);
    return ending;
  }

  /** Chance decides which one speaks, unless only the other one is on the phone. */
  async #voicesFor(word: string, pinyin: string): Promise<readonly Voice[]> {
    const voices: readonly [Voice, Voice] = this.#random() < 0.5 ? ["F", "M"] : ["M", "F"];
    const [drawn, other] = await Promise.all(
      voices.map((voice) => this.#files.onPhone(wordSoundPath(word, pinyin, voice))),
    );
    return !drawn && other ? voices.toReversed() : voices;
  }

  /** Fetches a word in both voices, so that it sounds at once, also in a tunnel. */
  async prepare(word: string, pinyin: string): Promise<void> {
    for (const voice of VOICES) await this.#player.prepare(wordSoundPath(word, pinyin, voice));
  }

  /** Has the server said that nobody can hear this word? On a dead line it says nothing. */
  isMissing(word: string, pinyin: string): boolean {
    return VOICES.every((voice) => this.#files.isMissing(wordSoundPath(word, pinyin, voice)));
  }

  stop() {
    this.#turn++;
    this.#player.stop();
  }

  close() {
    this.stop();
  }
}

export function wordSounds(learner: Learner) {
  const files = learner.use(soundFiles);
  return new WordSounds(learner.surroundings, new SoundPlayer(files), files);
}
