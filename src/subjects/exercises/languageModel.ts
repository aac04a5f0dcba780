import { type CloudFunctionsClient, JUDGING_TIMEOUT } from "../../cloud/functions.ts";
import type { Learner } from "../../learner/learner.ts";
import type { LearnerStore, Surroundings } from "../../learner/surroundings.ts";
import { SECOND, within } from "../../rules/time.ts";

/** A line that lives has brought a short answer by then. Others look connected and are dead. */
export const LINE_TIMEOUT = 4 * SECOND;

/** What the phone's rules can't tell of a sentence may be known to a language model, where the server has one. */
export class LanguageModel implements LearnerStore {
  readonly ready = Promise.resolve();
  readonly #cloud: Surroundings["cloud"];
  #isThere = false;

  constructor({ cloud, ask }: Surroundings) {
    this.#cloud = cloud;
    ask(() => cloud.call("hasLanguageModel", null)).then(
      (isThere) => (this.#isThere = isThere),
      () => {},
    );
  }

  /** Undefined where nobody can tell: at once without a model, and soon on a dead line. */
  async judge<Reply>(question: (cloud: CloudFunctionsClient) => Promise<Reply>): Promise<Reply | undefined> {
    if (!this.#isThere || !this.#cloud.online) return undefined;
    const judgement = within(question(this.#cloud), JUDGING_TIMEOUT).catch(() => undefined);
    const isLive = within(this.#cloud.call("hasLanguageModel", null), LINE_TIMEOUT).catch(() => false);
    return (await isLive) ? judgement : undefined;
  }

  close() {}
}

export const languageModel = (learner: Learner) => new LanguageModel(learner.surroundings);
