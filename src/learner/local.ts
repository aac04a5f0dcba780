/** Single values of a person on this phone, in the area "local": readable names and the keys they lie under. */
export const LOCAL_KEYS = {
  /** Who this person was to the account service when it was last heard. */
  account: "account",
  /** The day on which the server was last asked to remind this learner. */
  remindedOn: "absenceReminder",
  /** This person was asked here whether notices may be shown. */
  askedForNotices: "askedForNotices",
  /** When a newer version was last offered here. */
  updateOfferedAt: "42",
  /** The build whose news this person has seen here. */
  seenBuild: "seenBuild",
  /** The section that each tab was left with here. */
  sections: "sections",
  /** What is known of this phone's recogniser of speech. */
  speech: "speech",
  /** Words opened from the dictionary's search, newest first. */
  recentWords: "24",
} as const;
