/** People as others see them. */

import {
  day,
  flag,
  isData,
  type Kind,
  list,
  mapOf,
  moment,
  type Of,
  orNull,
  text,
  whole,
  textUpTo,
} from "../records/kinds.ts";
import { field, optional, record, recordAt, sparse, byServer } from "../records/record.ts";
import { type AvatarId, isAvatarId } from "./avatars.ts";

export interface AwardLevelProgress {
  readonly missing: number;
  readonly studied: number;
}

/** Older documents, and the phone, hold a pair: [missing, studied]. */
const awardLevelProgress: Kind<AwardLevelProgress> = {
  shape: { is: "nothing" },
  read(stored, form, report) {
    const [missing, studied] = Array.isArray(stored)
      ? stored
      : isData(stored)
        ? [stored.missing, stored.studied]
        : [];
    const counts = list(whole).read([missing, studied], form, report) ?? [];
    return counts.length === 2 ? { missing: counts[0]!, studied: counts[1]! } : undefined;
  },
  write: ({ missing, studied }, form) => (form === "phone" ? [missing, studied] : { missing, studied }),
};

/** How far a person is with one award; each list has one place for every level of the award. */
export const awardProgress = record("AwardProgress", {
  status: field(["status", "1"], list(orNull(whole)), []),
  progress: field(["progress", "2"], list(orNull(awardLevelProgress)), []),
  completed: field(["completed", "3"], list(orNull(flag)), []),
  lastUpdated: field(["last_updated", "4"], moment, 0),
  completedAt: optional(["completed_at", "5"], list(orNull(moment))),
});
export interface AwardProgress extends Of<typeof awardProgress> {}

export const LONGEST_NAME = 40;
/** So many people can somebody follow, and so many followers a profile names. Everybody who looks at it loads them. */
export const MOST_FOLLOWING = 3000;
export const MOST_FOLLOWERS = 3000;

export const userProfile = recordAt("users/{uid}", "UserProfile", {
  name: field(["name", "1"], textUpTo(1.5 * LONGEST_NAME), ""),
  /** The id of a drawn one, or a file in the server's storage. */
  avatar: optional(["avatar", "3"], text),
  /** Quarter turns of the uploaded picture. */
  imageRotation: sparse("imageRotation", whole, 0),
  lastExerciseTime: optional(["last_exercise_time", null], moment),
  ...byServer({
    userId: field(["user_id", "0"], text, ""),
    email: optional(["email", "2"], text),
    /** The name as searches compare it: `soughtName`. */
    soughtName: optional(["sought_name", null], text),
    /** Counts only without an avatar. */
    photoUrl: optional(["photo_url", "6"], text),
    /** By the key of the award. */
    awardsProgress: field(["awards_progress", "8"], mapOf(awardProgress), {}),
    /** Completed articles by category. */
    articlesCountByCategory: sparse(["articles_count_by_category", "9"], mapOf(whole), {}),
    timeZone: optional(["time_zone", "10"], text),
    hsk: optional(["hsk", "11"], whole),
    timeSpent: optional(["time_spent", "12"], whole),
    birthday: optional(["birthday", "13"], day),
    topics: optional(["topics", "14"], list(text)),
    followers: field(["followers", "15"], list(text), []),
    following: field(["following", "16"], list(text), []),
    streak: optional(["streak", "17"], whole),
    totalWordsStudied: optional(["total_words_studied", "18"], whole),
    totalArticlesCompleted: optional(["total_articles_completed", "19"], whole),
    /** Rows of the articles that this person shares, by id. */
    sharedArticles: optional(["shared_articles", "20"], mapOf(list(text))),
  }),
});
export interface UserProfile extends Of<typeof userProfile> {}

/** Behind the id in a link: whose profile it shows. */
export const sharedProfile = recordAt("shared_profiles/{id}", "SharedProfile", {
  userId: field("user_id", text, ""),
});

/** Letters that aren't another one with an accent. */
const LETTERS: Readonly<Record<string, string>> = {
  ß: "ss",
  æ: "ae",
  œ: "oe",
  ø: "o",
  ł: "l",
  đ: "d",
  ð: "d",
  þ: "th",
  ı: "i",
  "’": "'",
};

/** "Tomás O’Brien" is "tomas o'brien": many leave out capitals and accents, and phones write their own apostrophe. */
export const soughtName = (name: string) =>
  name
    .toLowerCase()
    .normalize("NFD")
    .replace(/\p{M}/gu, "")
    .replace(/[ßæœøłđðþı’]/g, (letter) => LETTERS[letter]!)
    .normalize("NFC")
    .replace(/\s+/g, " ")
    .trim();

/** The name that a person gave. Some who gave none are stored as "New User". */
export const givenName = ({ name }: { readonly name: string }) => (name === "New User" ? "" : name);

/** As all others read it, also for people who have given none. */
export const shownName = ({ name }: { readonly name: string }) => name || "New user";

export type ProfilePicture =
  | { readonly type: "none" }
  | { readonly type: "drawn"; readonly source: AvatarId }
  | { readonly type: "http" | "storage"; readonly source: string };

const FILE = /^(user_)?images\/[\w-]+\/[\w-]+\.\w+$/;

/**
 * Where the picture comes from. Nothing that people make up is shown: a small drawing can unfold into more than any
 * phone can paint. `photoUrl` is the server's word for what the person's sign-in provider shows; any other site would
 * learn who looks.
 */
export function profilePicture({
  avatar,
  photoUrl,
}: Pick<UserProfile, "avatar" | "photoUrl">): ProfilePicture {
  if (avatar && isAvatarId(avatar)) return { type: "drawn", source: avatar };
  if (avatar && FILE.test(avatar)) return { type: "storage", source: avatar };
  return photoUrl && !avatar ? { type: "http", source: photoUrl } : { type: "none" };
}

/**
 * Quarter turns of a photo. A drawn face always stands upright: the phone on which it was chosen may not have known that
 * the photo before it was turned.
 */
export const quarterTurnsOf = (profile: Pick<UserProfile, "avatar" | "photoUrl" | "imageRotation">) =>
  profilePicture(profile).type === "storage" ? profile.imageRotation : 0;

/** What a person may choose as theirs. */
export const isPicture = (avatar: unknown) =>
  avatar === undefined || (typeof avatar === "string" && profilePicture({ avatar }).type !== "none");
