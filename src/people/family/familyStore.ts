import { family, type Family } from "../../content/families.ts";
import { lastSegment } from "../../cloud/documents.ts";
import { FollowedRecords } from "../../data/followedRecords.ts";
import type { Learner } from "../../data/learner.ts";

interface KnownFamily extends Family {
  readonly id: string;
}

interface FamilyChange {
  readonly inviteLink?: boolean;
  readonly add?: readonly string[];
  readonly remove?: readonly string[];
}

/** The family that this learner belongs to. */
export class FamilyStore extends FollowedRecords<KnownFamily> {
  /** Undefined: there is none, or `knowledge` is not "known". */
  get family(): KnownFamily | undefined {
    return [...this.records.values()][0];
  }

  /** Done when the server has taken it; the first change begins a family. Answers with those it did not add. */
  change({ inviteLink = this.family?.inviteLinkOn ?? false, add = [], remove = [] }: FamilyChange) {
    return this.surroundings.cloud.call("updateFamily", { inviteLink, add, remove });
  }
}

export const familyStore = ({ uid, surroundings }: Learner) =>
  new FamilyStore(surroundings, {
    name: "family",
    query: { collection: "families", where: [["family_users", "has", uid]] },
    read: (data, report, path) => ({ id: lastSegment(path), ...family.fromCloud(data, report) }),
    keyOf: ({ id }) => id,
  });
