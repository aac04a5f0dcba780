import { makeObservable, observable, runInAction } from "mobx";
import type { Learner } from "../../../learner/learner.ts";
import type { LearnerStore } from "../../../learner/surroundings.ts";
import { isData } from "../../../rules/records/kinds.ts";
import { APP_VERSION, versionList } from "../../../rules/version.ts";

const partsOf = (version: string) => version.split(".").map((part) => Number.parseInt(part, 10) || 0);

/** Number by number: 2.10 is later than 2.9, and earlier than 3.0. */
export function compareVersions(one: string, other: string): number {
  const [parts, others] = [partsOf(one), partsOf(other)];
  for (let index = 0; index < Math.max(parts.length, others.length); index++) {
    const difference = (parts[index] ?? 0) - (others[index] ?? 0);
    if (difference !== 0) return difference;
  }
  return 0;
}

/** "2.4.1" is followed by "2.4.2". */
export function versionAfter(version: string): string {
  const parts = partsOf(version);
  return [...parts.slice(0, -1), (parts.at(-1) ?? 0) + 1].join(".");
}

/** The latest version that is served: `learner.use(latestVersion).version`. */
class LatestVersion implements LearnerStore {
  readonly ready = Promise.resolve();
  version = APP_VERSION;
  readonly close: () => void;

  constructor({ cloud, surroundings }: Learner) {
    makeObservable(this, { version: observable });
    this.close = cloud.follow(versionList.at(), {
      changed: ({ data }) => {
        const served = Object.values(data ?? {}).flatMap((build) =>
          isData(build) && typeof build.version === "string" ? [build.version] : [],
        );
        const latest = [APP_VERSION, ...served].toSorted(compareVersions).at(-1)!;
        runInAction(() => (this.version = latest));
      },
      failed: (error) => surroundings.reportError("latest version", error),
    });
  }
}

export const latestVersion = (learner: Learner) => new LatestVersion(learner);
