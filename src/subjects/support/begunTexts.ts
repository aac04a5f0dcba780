import { observable, runInAction } from "mobx";
import { useEffect } from "react";
import { type Learner, useLearner } from "../../learner/learner.ts";
import { KEPT_AFTER, type LearnerStore } from "../../learner/surroundings.ts";

/** What somebody has begun to write in chats and discussions. It stays there until it is sent. */
class BegunTexts implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #texts = observable.map<string, string>();
  readonly #learner: Learner;
  readonly #unsaved = new Set<string>();
  /** Out of their fields, and not yet safe elsewhere. */
  readonly #onTheirWay = new Set<{ readonly key: string; readonly text: string }>();
  #saving: ReturnType<typeof setTimeout> | undefined;

  constructor(learner: Learner) {
    this.#learner = learner;
  }

  of(key: string) {
    return this.#texts.get(key) ?? "";
  }

  write(key: string, text: string) {
    runInAction(() => this.#texts.set(key, text));
    this.#unsaved.add(key);
    this.#saving ??= setTimeout(() => void this.flush(), KEPT_AFTER);
  }

  /**
   * What is typed from now on is the next message. The phone keeps this one until it is told that it is `safe`;
   * `putBack` brings it back, before what was typed meanwhile.
   */
  send(key: string) {
    const message = { key, text: this.of(key) };
    this.#onTheirWay.add(message);
    this.write(key, "");
    const end = (text: string) => {
      this.#onTheirWay.delete(message);
      this.write(key, text);
    };
    return {
      text: message.text.trim(),
      safe: () => {
        end(this.of(key));
        // Whoever closes the app now must not find it in the field again.
        void this.flush();
      },
      putBack: () => end([message.text, this.of(key)].filter(Boolean).join("\n")),
    };
  }

  /** From the last visit. */
  async takeUp(key: string) {
    if (this.#texts.has(key)) return;
    const draft = await this.#drafts.get(key).catch(() => undefined);
    if (typeof draft === "string" && !this.#texts.has(key)) runInAction(() => this.#texts.set(key, draft));
  }

  async flush() {
    clearTimeout(this.#saving);
    this.#saving = undefined;
    const keys = [...this.#unsaved];
    this.#unsaved.clear();
    const begun = keys.map((key): [string, string] => {
      const sent = [...this.#onTheirWay].flatMap((message) => (message.key === key ? message.text : []));
      return [key, [...sent, this.of(key)].filter(Boolean).join("\n")];
    });
    const isEmpty = ([, text]: readonly [string, string]) => text.trim() === "";
    // Both at once: what is kept next must not be deleted after it.
    await Promise.all([
      this.#drafts.put(begun.filter((one) => !isEmpty(one))),
      this.#drafts.delete(begun.filter(isEmpty).map(([key]) => key)),
    ]);
  }

  close() {
    clearTimeout(this.#saving);
  }

  get #drafts() {
    return this.#learner.surroundings.area("drafts");
  }
}

export const begunTexts = (learner: Learner) => new BegunTexts(learner);

/** Like `useState("")`, for observers: the text outlasts the page and the app. */
export function useBegunText(key: string): [text: string, write: (text: string) => void] {
  const texts = useLearner().use(begunTexts);
  useEffect(() => void texts.takeUp(key), [texts, key]);
  return [texts.of(key), (text) => texts.write(key, text)];
}
