import { makeAutoObservable, runInAction } from "mobx";
import { isCloudError } from "../../../cloud/errors.ts";
import { uploadFile } from "../../../cloud/uploads.ts";
import { redraw, tellNoPicture } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import type { Learner } from "../../../learner/learner.ts";
import type { LearnerStore } from "../../../learner/surroundings.ts";
import type { FeedbackThread } from "../../../rules/support/feedback.ts";
import { begunTexts } from "../begunTexts.ts";
import { pictureFrom, storedPicture } from "../storedPicture.ts";
import { board } from "./board.ts";

const wayOn = (error: unknown) =>
  isCloudError(error, "unavailable")
    ? "Please try again when you are online."
    : "The picture is too large, or there were too many today.";

/** No higher than a screen needs. */
const HIGHEST = 900;
const smaller = (picture: Blob) =>
  redraw(picture, ({ width, height }) => {
    const scale = Math.min(1, HIGHEST / height);
    return { width: width * scale, height: height * scale };
  });

/**
 * What somebody is writing in a discussion. Text and picture stay on the phone until they are sent, also when the app
 * is closed meanwhile.
 */
export class Composer {
  /** Address of the chosen picture. */
  picture: string | null = null;
  busy = false;
  /** A message whose picture is still going out. The discussion has it only afterwards. */
  sending: { readonly text: string; readonly picture: string } | null = null;
  readonly #learner: Learner;
  readonly #texts: ReturnType<typeof begunTexts>;
  readonly #place: string;
  #file: Blob | null = null;

  constructor(learner: Learner, { id }: FeedbackThread) {
    this.#learner = learner;
    this.#texts = learner.use(begunTexts);
    this.#place = `discussion ${id}`;
    void this.#texts.takeUp(this.#place);
    void this.#takeUpPicture();
    makeAutoObservable(this, {}, { autoBind: true });
  }

  get text() {
    return this.#texts.of(this.#place);
  }

  write(text: string) {
    this.#texts.write(this.#place, text);
  }

  async choose(original: Blob) {
    this.busy = true;
    const file = await smaller(original).catch(() => null);
    runInAction(() => {
      this.busy = false;
      if (file) this.#take(file);
    });
    if (file) await this.#keep(file);
    if (!file) await tellNoPicture();
  }

  removePicture() {
    this.#take(null);
    void this.#keep(null);
  }

  async send(thread: FeedbackThread) {
    const file = this.#file;
    if (this.busy || (this.text.trim() === "" && !file)) return;
    const message = this.#texts.send(this.#place);
    this.#take(null);
    this.busy = true;
    this.sending = file && { text: message.text, picture: URL.createObjectURL(file) };
    try {
      // Where everybody in the discussion can see it: with its author.
      const path = file ? await uploadFile("chat_images", file, thread.userId) : undefined;
      const { kept, delivered } = this.#learner.use(board).say(thread, message.text, path);
      this.#endSending();
      await kept;
      message.safe();
      // On a full phone the picture may stay.
      if (!this.#file) await this.#keep(null).catch(() => {});
      delivered.catch(() => {
        message.putBack();
        journeys().tell("Your message could not be sent. Please try again.");
      });
    } catch (error) {
      const isNoPicture = isCloudError(error, "invalid-argument");
      message.putBack();
      if (file && !isNoPicture && !this.#file) runInAction(() => this.#take(file));
      if (isNoPicture) {
        await this.#keep(null);
        await tellNoPicture();
      } else journeys().tell(`This could not be sent. ${wayOn(error)}`);
    } finally {
      this.#endSending();
      runInAction(() => (this.busy = false));
    }
  }

  #endSending() {
    if (this.sending) URL.revokeObjectURL(this.sending.picture);
    runInAction(() => (this.sending = null));
  }

  async #keep(file: Blob | null) {
    const drafts = this.#learner.surroundings.area("drafts");
    if (file) await drafts.put([[this.#pictureKey, await storedPicture(file)]]);
    else await drafts.delete([this.#pictureKey]);
  }

  /** From the last visit. */
  async #takeUpPicture() {
    const drafts = this.#learner.surroundings.area("drafts");
    const stored = await drafts.get(this.#pictureKey).catch(() => undefined);
    if (stored && !this.#file && !this.busy) runInAction(() => this.#take(pictureFrom(stored)));
  }

  get #pictureKey() {
    return `image ${this.#place}`;
  }

  #take(file: Blob | null) {
    if (this.picture) URL.revokeObjectURL(this.picture);
    this.#file = file;
    this.picture = file && URL.createObjectURL(file);
  }
}

/** Who leaves a discussion while a message is on its way, and comes back, finds the same. */
class Composers implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #learner: Learner;
  readonly #byThread = new Map<string, Composer>();

  constructor(learner: Learner) {
    this.#learner = learner;
  }

  of(thread: FeedbackThread): Composer {
    const composer = this.#byThread.get(thread.id) ?? new Composer(this.#learner, thread);
    this.#byThread.set(thread.id, composer);
    return composer;
  }

  close() {}
}

export const composers = (learner: Learner) => new Composers(learner);
