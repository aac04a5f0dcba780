import { when } from "mobx";
import { ERROR_TAGS } from "../../../cloud/errorReport.ts";
import { isCloudError } from "../../../cloud/errors.ts";
import type { uploadFile } from "../../../cloud/uploads.ts";
import type { Learner } from "../../../learner/learner.ts";
import { feedbackThread } from "../../../rules/support/feedback.ts";
import { pause, SECOND } from "../../../rules/time.ts";
import { pictureFrom, storedPicture } from "../storedPicture.ts";

/** The line died before the phone noticed: the next try follows so much later, and each further one later still. */
const FIRST_WAIT = 5 * SECOND;

/** Before the id of the report, among the phone's drafts. */
const PICTURE = "picture ";

/**
 * Pictures follow their reports by themselves: nobody waits for them, and a report without one counts too. They lie on
 * the phone until the server has them, also when the app is closed meanwhile.
 */
export class PicturesOnTheirWay {
  readonly #learner: Learner;
  readonly #upload: typeof uploadFile;
  #sending = Promise.resolve();

  constructor(learner: Learner, upload: typeof uploadFile) {
    this.#learner = learner;
    this.#upload = upload;
    this.#start();
  }

  /** `report`: the id of its document. */
  async add(report: string, picture: Blob) {
    await this.#drafts.put([[PICTURE + report, await storedPicture(picture)]]);
    this.#start();
  }

  get #drafts() {
    return this.#learner.surroundings.area("drafts");
  }

  /** One after the other. */
  #start() {
    this.#sending = this.#sending.then(() => this.#sendAll());
  }

  async #next() {
    return [...(await this.#drafts.all())].find(([key]) => key.startsWith(PICTURE));
  }

  async #sendAll() {
    try {
      for (let next; (next = await this.#next());) {
        const [key, stored] = next;
        await this.#deliver(key.slice(PICTURE.length), pictureFrom(stored));
        await this.#drafts.delete([key]);
      }
    } catch (error) {
      this.#learner.surroundings.reportError("pictures of reports", error);
    }
  }

  async #deliver(report: string, picture: Blob) {
    const { cloud, surroundings } = this.#learner;
    for (let wait = FIRST_WAIT; ; wait *= 2) {
      await when(() => cloud.online);
      try {
        const imageUrl = await this.#upload("user_feedback", picture);
        await cloud.write({
          do: "update",
          path: feedbackThread.at(report),
          data: feedbackThread.part({ imageUrl }),
        }).kept;
        return;
      } catch (error) {
        // A new password ended this sign-in: the picture goes out after the next one.
        if (isCloudError(error, "unauthenticated")) throw error;
        if (!isCloudError(error, "unavailable")) return surroundings.reportError(ERROR_TAGS.feedback, error);
        await pause(wait);
      }
    }
  }
}
