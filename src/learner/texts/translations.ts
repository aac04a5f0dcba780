import { makeAutoObservable, runInAction } from "mobx";
import type { DialogueLine, LearningText } from "../../rules/texts/texts.ts";
import { within } from "../../rules/time.ts";
import type { Learner } from "../learner.ts";
import type { LearnerStore } from "../surroundings.ts";
import { textRepository } from "./textRepository.ts";

/** The browser's own translator, which works on the device: new Chrome and Edge have it. */
interface BrowserTranslator {
  availability(languages: object): Promise<"unavailable" | "downloadable" | "downloading" | "available">;
  create(
    options: object & { monitor?: (target: EventTarget) => void },
  ): Promise<{ translate(text: string): Promise<string> }>;
}

const LANGUAGES = { sourceLanguage: "zh", targetLanguage: "en" };
/** A download that stands still for so long is no longer shown. It may go on. */
const STILL = 20_000;
/** So long a reader waits for translations; then the text opens as it is. */
const TRANSLATION_TIMEOUT = 2500;

/** Translates the learner's own articles where nobody has done it yet. No text leaves the device for it. */
export class Translations implements LearnerStore {
  readonly ready = Promise.resolve();
  /** How much of the browser's language pack has come, up to 1, while it loads. Undefined until something has. */
  loaded: number | undefined;
  /** What was translated here, by the ids of the lines. */
  readonly #byLineId = new Map<string, string>();
  readonly #learner: Learner;
  readonly #browser: BrowserTranslator | undefined;
  #still: ReturnType<typeof setTimeout> | undefined;
  #translator: ReturnType<BrowserTranslator["create"]> | undefined;
  /** It may load for minutes, or for ever. */
  #isLoading = false;

  constructor(learner: Learner, browser = (globalThis as { Translator?: BrowserTranslator }).Translator) {
    this.#learner = learner;
    this.#browser = browser;
    makeAutoObservable(this, { ready: false }, { autoBind: true });
  }

  close() {
    clearTimeout(this.#still);
  }

  /** To be called in a tap: browsers load the language pack for nothing else. Done when it is there, or can't be. */
  async prepare(): Promise<void> {
    const browser = this.#browser;
    if (!browser || this.#translator) return;
    try {
      if ((await browser.availability(LANGUAGES)) === "unavailable") return;
      const monitor = (target: EventTarget) =>
        target.addEventListener("downloadprogress", (event) => this.#show((event as ProgressEvent).loaded));
      await this.#open({ monitor });
    } catch (error) {
      this.#learner.surroundings.reportError("prepare translator", error);
    } finally {
      this.#show();
    }
  }

  /** Where that fails, the next text tries again. */
  #open(options?: { monitor: (target: EventTarget) => void }) {
    const opening = this.#browser!.create({ ...LANGUAGES, ...options });
    this.#isLoading = true;
    opening.catch(() => (this.#translator = undefined)).finally(() => (this.#isLoading = false));
    return (this.#translator = opening);
  }

  /** Browsers say 0 again and again where they can't load it. */
  #show(loaded = 0) {
    clearTimeout(this.#still);
    runInAction(() => (this.loaded = loaded || undefined));
    if (loaded > 0) this.#still = setTimeout(() => this.#show(), STILL);
  }

  /** A text of the learner's own that was just saved: its missing translations follow by themselves. */
  async fill(textId: string) {
    const texts = this.#learner.use(textRepository);
    const text = await this.#learner.surroundings.ask(() => texts.find(textId));
    if (typeof text === "object") await this.#translate(text);
  }

  /** The text to be read, with the translations that could be found in a moment. Others come by themselves. */
  async completed(text: LearningText): Promise<LearningText> {
    const isLate = this.#isLoading;
    const translated = this.#translate(text);
    return isLate ? text : ((await within(translated, TRANSLATION_TIMEOUT)) ?? text);
  }

  /** The line with what was translated here since it was loaded: that was nobody else. */
  filledIn(line: DialogueLine): DialogueLine {
    const translation = this.#byLineId.get(line.id);
    return line.failed && translation ? { ...line, translation, failed: false, byMachine: true } : line;
  }

  async #translate(text: LearningText): Promise<LearningText> {
    const { uid, cloud, surroundings } = this.#learner;
    const missing = text.sentences.filter((line) => line.failed);
    const isOwn = text.learningTextType === "private" && text.creator === uid;
    if (!isOwn || missing.length === 0 || !this.#browser) return text;
    try {
      if (!this.#translator && (await this.#browser.availability(LANGUAGES)) !== "available") return text;
      const translator = await (this.#translator ?? this.#open());
      const found = new Map<string, string>();
      for (const { id, tSimplified } of missing) {
        const translation = (await translator.translate(tSimplified.join(""))).trim();
        if (translation) found.set(id, translation);
      }
      await cloud.call("translateArticle", { id: text.textId, translations: Object.fromEntries(found) });
      for (const [id, translation] of found) this.#byLineId.set(id, translation);
      return { ...text, sentences: text.sentences.map(this.filledIn) };
    } catch (error) {
      surroundings.reportError("translate article", error);
      return text;
    }
  }
}

export const translations = (learner: Learner) => new Translations(learner);
