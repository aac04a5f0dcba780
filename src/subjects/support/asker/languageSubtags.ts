import address from "language-subtag-registry/data/json/registry.json?url";
import { makeObservable, observableRef, runInAction } from "mobx";
import { fetchInTime } from "../../../cloud/fetchInTime.ts";
import type { Learner } from "../../../learner/learner.ts";
import type { LearnerStore } from "../../../learner/surroundings.ts";

interface Subtag {
  readonly Type: string;
  /** Missing where a whole tag is registered. */
  readonly Subtag?: string;
  readonly Description: readonly string[];
}

/** Names of languages and regions by their codes. Of several the first counts. */
export const descriptionsIn = (registry: readonly Subtag[]): ReadonlyMap<string, string> =>
  new Map(
    registry.flatMap(({ Type: type, Subtag: code, Description: [name] }) =>
      code && name && ["language", "region"].includes(type) ? [[code, name] as const] : [],
    ),
  );

/** The official list, a megabyte: only support loads it. Until then the browser's own names serve. */
class LanguageSubtags implements LearnerStore {
  descriptions: ReadonlyMap<string, string> = new Map();
  readonly ready: Promise<void>;

  constructor({ surroundings }: Learner) {
    makeObservable(this, { descriptions: observableRef });
    this.ready = surroundings.ask(() => this.#load());
  }

  close() {}

  async #load() {
    const answer = await fetchInTime(address);
    if (!answer.ok) throw new Error(`The names of languages could not be loaded: ${answer.status}`);
    const descriptions = descriptionsIn((await answer.json()) as Subtag[]);
    runInAction(() => (this.descriptions = descriptions));
  }
}

export const languageSubtags = (learner: Learner) => new LanguageSubtags(learner);
