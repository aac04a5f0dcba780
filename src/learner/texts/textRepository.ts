import { when } from "mobx";
import { CloudError, isCloudError } from "../../cloud/errors.ts";
import type { LearningTextType } from "../../rules/records/codes.ts";
import type { Data } from "../../rules/records/kinds.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import {
  type LearningText,
  learningText,
  learningTextFromDocument,
  lessonText,
  privateText,
} from "../../rules/texts/texts.ts";
import { connectionState } from "../connectionState.ts";
import type { Learner } from "../learner.ts";
import type { LearnerStore, Surroundings } from "../surroundings.ts";

/**
 * Why a text can't be opened: its author or an editor took it away, it is still being prepared, or it is no
 * longer shared with this person.
 */
export type MissingText = "gone" | "unfinished" | "not-shared";

/** Long texts are prepared in less than a second. */
const TEXT_TIMEOUT = 10_000;

/**
 * Lessons and articles by their ids: `learner.use(textRepository).find("8031")`. A lesson that was opened
 * once opens at once, also in a tunnel; its newest form is fetched meanwhile and shows the next time.
 */
export class TextRepository implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #surroundings: Surroundings;
  readonly #line: { readonly isLost: boolean };
  readonly #patience: number;
  readonly #ahead = new Set<string>();

  constructor(learner: Learner, patience = TEXT_TIMEOUT) {
    this.#surroundings = learner.surroundings;
    this.#line = learner.use(connectionState);
    this.#patience = patience;
  }

  /** Rejects when the text is not on the phone and the server can't be reached. */
  async find(textId: string): Promise<LearningText | MissingText> {
    if (typeOfTextId(textId) !== "lesson") return this.#findArticle(textId);
    const text = await this.findKept(textId);
    const newest = this.#findLesson(textId);
    if (!text) return newest;
    newest.catch(() => {});
    return text;
  }

  /** A lesson as it was opened here last. Nobody asks the server for a newer one. */
  async findKept(textId: string): Promise<LearningText | undefined> {
    const storedText = await this.#surroundings
      .area("lessons")
      .get(textId)
      .catch((error: unknown) => {
        this.#surroundings.reportError("read kept lesson", error);
        return undefined;
      });
    return storedText && learningText.fromPhone(storedText, this.#report);
  }

  /**
   * The phone's copy opens before the line is up, but since then its author may have corrected the text, or ended the right
   * to it. The text as it is now, why it can't be read any more, or null where the server has nothing to add; for `ask`,
   * because it rejects until the server has said so itself.
   */
  async newsOf(textId: string): Promise<LearningText | MissingText | null> {
    if (typeOfTextId(textId) === "lesson") return null;
    const { cloud } = this.#surroundings;
    const found = cloud.online && (await this.#findArticle(textId));
    if (!found || !cloud.online) throw new CloudError("unavailable");
    return found === "unfinished" ? null : found;
  }

  /** What is likely to be opened next comes to the phone before the next tunnel. */
  fetchAhead(textIds: readonly string[]) {
    for (const textId of textIds) {
      if (this.#ahead.has(textId)) continue;
      this.#ahead.add(textId);
      void this.#surroundings
        .ask(() => this.find(textId))
        .then((text) => fetchFont(typeof text === "object" ? text.sentences : []));
    }
  }

  /** As the server has it now, for those who change it; without a line as the phone has it. */
  async findNewest(textId: string): Promise<LearningText | MissingText> {
    // While the app starts, the phone would answer before the line is up.
    await when(() => this.#surroundings.cloud.online || this.#line.isLost);
    return typeOfTextId(textId) === "lesson" ? this.#findLesson(textId) : this.#findArticle(textId);
  }

  close() {}

  async #findLesson(textId: string) {
    const lessons = this.#surroundings.area("lessons");
    const lesson = await this.#ask(lessonText.at(textId), textId, () => "lesson");
    // A lesson that is being corrected, or can't be read any more, stays as it was on phones that have it.
    const kept =
      typeof lesson === "object"
        ? lessons.put([[textId, learningText.toPhone(lesson)]])
        : lesson === "gone" && lessons.delete([textId]);
    Promise.resolve(kept).catch((error: unknown) => this.#surroundings.reportError("keep lesson", error));
    return lesson;
  }

  /** The right to a text of somebody else can end: the server is asked each time it can be reached. */
  #findArticle(textId: string) {
    const { uid } = this.#surroundings;
    return this.#ask(privateText.at(textId), textId, (creator) => (creator === uid ? "private" : "shared"));
  }

  async #ask(
    path: string,
    textId: string,
    typeBy: (creator: unknown) => LearningTextType,
  ): Promise<LearningText | MissingText> {
    try {
      const document = await this.#finished(path);
      if (!document || document.active === false) return "gone";
      if (document.stable !== undefined && document.stable !== true) return "unfinished";
      const text = learningTextFromDocument(textId, typeBy(document.creator), document, this.#report);
      return text ?? "unfinished";
    } catch (error) {
      if (isCloudError(error, "permission-denied")) return "not-shared";
      throw error;
    }
  }

  /** A text that was just written or changed is ready a moment later. */
  async #finished(path: string): Promise<Data | null> {
    const { cloud } = this.#surroundings;
    const isReady = (data: Data | null) => data?.stable !== false || data.active === false;
    const document = await cloud.read(path);
    if (isReady(document) || !cloud.online) return document;
    return new Promise((resolve) => {
      const end = (data: Data | null) => {
        clearTimeout(late);
        unfollow();
        resolve(data);
      };
      const late = setTimeout(() => end(document), this.#patience);
      const unfollow = cloud.follow(path, { changed: ({ data }) => isReady(data) && end(data) });
    });
  }

  #report = (fault: string) => this.#surroundings.reportError("read text", fault);
}

/** The font comes in files of some hundred characters, each when it is first needed: in a tunnel that is too late. */
async function fetchFont(lines: LearningText["sentences"]) {
  if (!("document" in globalThis)) return;
  const family = getComputedStyle(document.documentElement).getPropertyValue("--kai");
  const characters = new Set(lines.flatMap(({ tSimplified }) => Array.from(tSimplified.join(""))));
  await document.fonts.load(`1em ${family}`, [...characters].join("")).catch(() => {});
}

export const textRepository = (learner: Learner) => new TextRepository(learner);
