/** Two short courses stand among the first lessons of HSK 1. */

import type { IconName } from "../../../controls/index.ts";
import type { TextListEntry } from "../../../rules/texts/textListEntry.ts";
import { COURSE_IDS, typeOfTextId } from "../../../rules/texts/textProgress.ts";

const course = (id: string, title: string, englishTitle: string): TextListEntry => ({
  id,
  titleWords: [title],
  englishTitle,
  category: "start",
  hskLevel: 1,
  date: "2026-12-01",
});

const BASICS = course(COURSE_IDS[0], "基础", "Basics");
const PINYIN = course(COURSE_IDS[1], "拼音", "Pinyin");
export const COURSE_ENTRIES = [BASICS, PINYIN];
export const COURSE_ICONS: Readonly<Record<string, IconName>> = {
  [BASICS.id]: "puzzle-piece",
  [PINYIN.id]: "text-aa",
};

/** Lessons between the two courses. */
const LESSONS_BETWEEN = 4;

export const withCourses = (lessons: readonly string[]) => [
  BASICS.id,
  ...lessons.slice(0, LESSONS_BETWEEN),
  PINYIN.id,
  ...lessons.slice(LESSONS_BETWEEN),
];
export const withoutCourses = (ids: readonly string[]) => ids.filter((id) => typeOfTextId(id) === "lesson");
