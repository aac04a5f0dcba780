import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { lastSegment } from "../../../cloud/documents.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import type { Learner } from "../../../learner/learner.ts";
import { type LearningText, learningTextFromDocument, privateText } from "../../../rules/texts/texts.ts";
import { pause } from "../../../rules/time.ts";
import { type Access, accessOf, type AccessWay, switched, visibilityOf } from "./visibility.ts";

/** Two changes at once would undo each other. */
const LOCK = 800;

/** Who may read one text of the learner's own. Follows the document: other phones and the people picker change it too. */
export class ArticleSharing {
  /** Undefined until it is known, null when there is no such text. */
  text: LearningText | null | undefined;
  /** What was asked for, until the server has taken or refused it. */
  asked: Access | undefined;
  readonly #learner: Learner;
  readonly #path: string;
  readonly #lock: number;
  #isLocked = false;

  constructor(learner: Learner, textId: string, lock = LOCK) {
    this.#learner = learner;
    this.#path = privateText.at(textId);
    this.#lock = lock;
    makeAutoObservable(this, { text: observableRef, asked: observableRef }, { autoBind: true });
  }

  /** Answers with the way to stop. */
  follow() {
    const { cloud, surroundings, uid } = this.#learner;
    const report = (fault: string) => surroundings.reportError("read shared text", fault);
    return cloud.follow(this.#path, {
      changed: ({ data }) =>
        runInAction(() => {
          const isBeingPrepared = data?.stable === false && data.active !== false;
          if (isBeingPrepared) return;
          const id = lastSegment(this.#path);
          const text = learningTextFromDocument(id, "private", data, report);
          this.text = text?.creator === uid ? text : null;
        }),
      failed: () => runInAction(() => (this.text = null)),
    });
  }

  get access(): Access {
    return this.asked ?? accessOf(this.text ?? { users: [] });
  }

  get readers() {
    return this.text?.users ?? [];
  }

  /** Its students have the text as a lesson, whatever is chosen here. */
  get isInClass() {
    return this.#learner.textLists.own?.find(({ id }) => id === this.text?.textId)?.isInClass === true;
  }

  /** These people would lose the text: a question comes first. */
  takesAccess(way: AccessWay, on: boolean) {
    return (
      this.readers.length > 0 && this.access.privateShared && !switched(this.access, way, on).privateShared
    );
  }

  /** Rejects when the server didn't take it: then everything is as it was. */
  async change(way: AccessWay, on: boolean): Promise<void> {
    const before = this.access;
    const access = switched(before, way, on);
    if (this.#isLocked || access === before) return;
    this.#isLocked = true;
    const longEnough = pause(this.#lock);
    this.asked = access;
    try {
      await untilAnswered(
        this.#learner.cloud.write({
          do: "update",
          path: this.#path,
          changes: [
            privateText.change("visibility", "set", visibilityOf(access)),
            // Only whom this page shows: others may have the text by other ways.
            ...(access.privateShared ? [] : [privateText.change("users", "remove", this.readers)]),
          ],
        }),
      );
    } finally {
      runInAction(() => (this.asked = undefined));
      void longEnough.then(() => (this.#isLocked = false));
    }
  }
}
