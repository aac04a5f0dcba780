/** How far a learner got with one text. */

import { LEARNING_TEXT_TYPES, type LearningTextType } from "../records/codes.ts";
import { flag, list, moment, type Of, oneOf, real, text, whole, upTo } from "../records/kinds.ts";
import { field, optional, recordAt, required } from "../records/record.ts";
import { DAY } from "../time.ts";

/** Lessons have numbers, reviews of the learning path three parts (3-0-1), courses an underscore; articles the rest. */
export function typeOfTextId(textId: string): LearningTextType {
  if (/^\d+$/.test(textId)) return "lesson";
  if (/^\d-\w+-\d+$/.test(textId)) return "review";
  return textId.includes("_") ? "intro" : "private";
}

/** Two short courses stand among the first lessons: "Basics" and "Pinyin". */
export const COURSE_IDS = ["_0", "_1"] as const;

/** The cloud holds names here, texts hold codes; both are read. */
const typeByName = oneOf(LEARNING_TEXT_TYPES, { phone: ["0", "1", "2", "3", "4"], unknown: "lesson" });

export const textProgress = recordAt(
  "cn_articles_user_progress/{uid}_{text}",
  "TextProgress",
  {
    textId: required("text_id", text),
    /** 0 to 1: the share of the text's target words that are done. */
    completion: field("completion", real, 0),
    hskLevel: field("level", whole, 1),
    /** When the text is next due for training. */
    nextTraining: field("next_training", moment, 0),
    learningStart: field("learning_start", moment, 0),
    /** Words of the text that the learner took up. */
    words: field("words", upTo(50_000, list(text, 2000)), []),
    learningTextType: field("learning_text_type", typeByName, "lesson"),
    read: field("read", flag, false),
    completedDate: optional("completed_date", moment),
    favoriteDate: optional("favorite_date", moment),
    favorite: field("favorite", flag, false),
    /** The last line that a dialogue has shown. */
    dialogueProgress: optional("dialogue_progress", whole),
  },
  (progress, stored) => ({
    ...progress,
    // Once complete, a text stays so.
    completion: progress.completedDate === undefined ? progress.completion : 1,
    read: progress.read || progress.completion > 0,
    learningTextType:
      "learning_text_type" in stored ? progress.learningTextType : typeOfTextId(progress.textId),
  }),
);
export interface TextProgress extends Of<typeof textProgress> {}

/** How many lessons are completed, by HSK level. The two courses are lessons of the learning path, too. */
export function completedLessons(records: Iterable<TextProgress>): ReadonlyMap<number, number> {
  const counts = new Map<number, number>();
  for (const { textId, hskLevel, completion } of records) {
    const type = typeOfTextId(textId);
    if (completion === 1 && (type === "lesson" || type === "intro"))
      counts.set(hskLevel, (counts.get(hskLevel) ?? 0) + 1);
  }
  return counts;
}

export const newTextProgress = (
  text: { readonly textId: string; readonly hskLevel: number; readonly learningTextType: LearningTextType },
  now: number,
): TextProgress => ({
  textId: text.textId,
  hskLevel: text.hskLevel,
  learningTextType: text.learningTextType,
  completion: 0,
  nextTraining: now + DAY,
  learningStart: now,
  words: [],
  read: false,
  favorite: false,
});
