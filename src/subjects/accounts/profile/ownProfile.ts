import { FollowedRecord } from "../../../learner/followedRecord.ts";
import type { Learner } from "../../../learner/learner.ts";
import { userProfile, type UserProfile } from "../../../rules/people/profiles.ts";

/** What other people see of this learner: `learner.use(ownProfile).change({ name })`. */
export const ownProfile = ({ uid, surroundings }: Learner): FollowedRecord<UserProfile> =>
  new FollowedRecord(surroundings, userProfile.at(uid), userProfile);
