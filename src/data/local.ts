/** Single values of a person on this phone, in the area "local": readable names and the keys they lie under. */
export const LOCAL_KEYS = {
  /** Words opened from the dictionary's search, newest first. */
  recentWords: "24",
} as const;
