import { lastSegment } from "../../../cloud/documents.ts";
import type { Argument } from "../../../cloud/functions.ts";
import { QUERIES } from "../../../cloud/queries.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import { FollowedRecords } from "../../../learner/followedRecords.ts";
import type { Known } from "../../../learner/knowledge.ts";
import type { Learner } from "../../../learner/learner.ts";
import { family, type Family } from "../../../rules/people/families.ts";

interface KnownFamily extends Family {
  readonly id: string;
}

/** The family that this learner belongs to. */
class FamilyStore extends FollowedRecords<KnownFamily> {
  /** null: there is none. */
  get family(): Known<KnownFamily | null> {
    return this.all && ([...this.all.values()][0] ?? null);
  }

  /** Done when the server has taken it; the first change begins a family. Answers with those it did not add. */
  change(changes: Argument<"updateFamily">) {
    return untilAnswered(this.surroundings.cloud.act("updateFamily", changes));
  }
}

export const familyStore = ({ uid, surroundings }: Learner) =>
  new FamilyStore(surroundings, {
    name: "family",
    query: QUERIES.ownFamily(uid),
    read: (data, report, path) => ({ id: lastSegment(path), ...family.fromCloud(data, report) }),
    keyOf: ({ id }) => id,
  });
