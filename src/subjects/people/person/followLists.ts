/** The lists of a profile, as people read them. */
export const FOLLOW_LISTS = { following: "Following", followers: "Followers" };
export type FollowList = keyof typeof FOLLOW_LISTS;
