import { TOP_SHOWN_LEVEL } from "../rules/words/wordSchedule.ts";

/** The word levels with which a list begins, as its address holds them. Words never practised are on level -1. */
export const wordLevels = (from: number, to = TOP_SHOWN_LEVEL) =>
  "1".repeat(to - from + 1).padStart(to + 2, "0");

/**
 * What stands above a list of words, as keys of the interface texts:
 * `openPage("words", { own: "saved", ...WORD_LISTS.saved })`
 */
export const WORD_LISTS = {
  words: { title: "0bk6", about: "" },
  ofText: { title: "j3vu", about: "c8d2" },
  dueOfText: { title: "b9w3", about: "hp95" },
  studiedToday: { title: "lg4d", about: "gdyd" },
  leveledToday: { title: "leveledToday", about: "leveledTodayAbout" },
  studied: { title: "kf3d", about: "s7vr" },
  saved: { title: "vp0f", about: "dk4b" },
  newOfLevel: { title: "g0wx" },
  ofLevel: { title: "g0wx", about: "0jtc" },
  studiedOfLevel: { title: "v8d4", about: "so7w" },
  knownOfLevel: { title: "g3js", about: "v8rj" },
} as const;
