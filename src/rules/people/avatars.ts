/** The drawn people whom learners choose as their picture. A profile names one; the server draws it. */

/** In the order in which people choose among them. */
export const AVATAR_COLLECTIONS = [
  "science fiction",
  "spring",
  "general",
  "sport",
  "profession",
  "kid",
  "superhero",
  "autumn",
  "business",
  "halloween",
  "cultural",
  "older adult",
  "christmas",
  "cute",
  "gamer",
  "family member",
  "student",
  "party",
] as const;
export type AvatarCollection = (typeof AVATAR_COLLECTIONS)[number];

const IN_EACH = 50;

/** "kid_17" */
export type AvatarId = `${AvatarCollection}_${number}`;

export const AVATAR_IDS: readonly AvatarId[] = AVATAR_COLLECTIONS.flatMap((name) =>
  Array.from({ length: IN_EACH }, (_, number) => `${name}_${number}` as const),
);
/** Chance has drawn them like others: they stay with those who have them. */
const TWINS = new Set<string>([16, 21, 36, 37, 38, 39, 47, 48].map((number) => `party_${number}`));
export const AVATARS_TO_CHOOSE = AVATAR_IDS.filter((id) => !TWINS.has(id));

const KNOWN = new Set<string>(AVATAR_IDS);
export const isAvatarId = (text: string): text is AvatarId => KNOWN.has(text);
export const avatarCollectionOf = (id: AvatarId) => id.slice(0, id.lastIndexOf("_")) as AvatarCollection;
