import type { Account } from "../../cloud/account.ts";
import type { Data } from "../../cloud/documents.ts";
import { seededChance } from "../../rules/testing/index.ts";
import type { AreaContents, AreaName } from "../../storage/areas.ts";
import type { Area } from "../../storage/phone.ts";
import { Learner } from "../learner.ts";
import { MemoryArea } from "./memoryArea.ts";
import { MemoryCloud, type Answers } from "./memoryCloud.ts";

export interface LearnerWishes {
  readonly uid?: string;
  readonly account?: Partial<Account>;
  /** What the cloud holds, by path. */
  readonly documents?: Readonly<Record<string, Data>>;
  readonly answers?: Answers;
  /** A day for "today"; the clock stands still there unless `now` is given. */
  readonly today?: string;
  readonly now?: () => number;
  /** Chance, the same in every run by default. */
  readonly random?: () => number;
}

/**
 * A signed-in learner with a cloud and a phone in memory. `const { learner, cloud } = aLearner({ documents })`;
 * errors that stores report make the test fail when it looks at `reported`.
 */
export function aLearner(wishes: LearnerWishes = {}) {
  const uid = wishes.uid ?? "ada";
  const noon = Date.parse(`${wishes.today ?? "2027-01-31"}T12:00:00`);
  const now = wishes.now ?? (() => noon);
  const cloud = new MemoryCloud(wishes.documents, wishes.answers, now);
  const areas = new Map<AreaName, MemoryArea<never>>();
  const reported: { tag: string; error: unknown }[] = [];
  const account: Account = {
    uid,
    isGuest: false,
    email: `${uid}@example.org`,
    emailVerified: true,
    displayName: "Ada",
    role: "user",
    signInWith: ["password"],
    deletedAt: null,
    ...wishes.account,
  };
  const area = <Name extends AreaName>(name: Name): Area<AreaContents[Name]> => {
    const made = areas.get(name) ?? new MemoryArea<never>();
    areas.set(name, made);
    return made as unknown as Area<AreaContents[Name]>;
  };
  const learner = new Learner(
    {
      uid,
      cloud,
      area,
      now,
      random: wishes.random ?? seededChance(1),
      reportError: (tag, error) => reported.push({ tag, error }),
    },
    account,
  );
  return { learner, cloud, area, reported };
}
