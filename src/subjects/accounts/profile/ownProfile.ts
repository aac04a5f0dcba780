import { userProfile, type UserProfile } from "../../../content/profiles.ts";
import { FollowedRecord } from "../../../data/followedRecord.ts";
import type { Learner } from "../../../data/learner.ts";

/** What other people see of this learner: `learner.use(ownProfile).change({ name })`. */
export const ownProfile = ({ uid, surroundings }: Learner): FollowedRecord<UserProfile> =>
  new FollowedRecord(surroundings, `users/${uid}`, userProfile);
