/** Classes of teachers: their lessons with a first day and a deadline, and how students get on with them. */

import { addDays, type Day, dayOf, daysFromTo, startOfWeek } from "../calendar.ts";
import { articleFeatures, LEARNING_TEXT_TYPES, type TimeFilter } from "../records/codes.ts";
import {
  flag,
  type Kind,
  list,
  mapOf,
  moment,
  type Of,
  oneOf,
  orNull,
  text,
  whole,
} from "../records/kinds.ts";
import { field, optional, record, recordAt, required, sparse } from "../records/record.ts";
import { type WordsByDay, wordsByDay } from "../study/dayProgress.ts";
import { entryOfText } from "../texts/textListEntry.ts";
import type { LearningText } from "../texts/texts.ts";

/** So many students fit into a class. */
export const LARGEST_CLASS = 60;
export const LONGEST_CLASS_NAME = 200;

export const teacherClass = recordAt("users/{uid}/private/teaching/classes/{group}", "TeacherClass", {
  name: field("class_name", text, ""),
  /** Only the server enters them. */
  students: field("students", list(text), []),
  /** The key in the link that invites students. Each removal makes a new one, and older ones let nobody in. */
  link: field("invitation_link", text, ""),
  /** Whom the teacher removed: they may have notes of this class. */
  removed: sparse("removed", list(text), []),
  created: field("created", moment, 0),
});
export interface TeacherClass extends Of<typeof teacherClass> {}

/** An article that was given to a class. */
export const classLessonArticle = recordAt(
  "users/{uid}/private/teaching/classes/{group}/lessons/{text}",
  "ClassLessonArticle",
  {
    textId: required("text_id", text),
    title: field("title", text, ""),
    category: field("category", text, ""),
    titleEnglish: field("title_english", text, ""),
    imageId: field("image_id", whole, 0),
    hskLevel: field("hsk_level", whole, 0),
    learningTextType: field("learning_text_type", oneOf(LEARNING_TEXT_TYPES), "private"),
    titleWords: field("t_title_simplified", list(text), []),
    /** As its author typed it, if in traditional characters. */
    traditionalTitle: optional("title_traditional", text),
    /** From then on students can read it. */
    startingDate: required("starting_date", moment),
    deadline: required("deadline", moment),
    features: field("features", articleFeatures, "basic"),
  },
);
export interface ClassLessonArticle extends Of<typeof classLessonArticle> {}

export type LessonDates = Pick<ClassLessonArticle, "startingDate" | "deadline">;

export function lessonFromText(
  article: LearningText,
  { startingDate, deadline }: LessonDates,
): ClassLessonArticle {
  const { titleWords, traditionalTitle, englishTitle, category } = entryOfText(article);
  return {
    textId: article.textId,
    title: article.title,
    category,
    titleEnglish: englishTitle,
    imageId: article.imageId,
    hskLevel: article.hskLevel,
    learningTextType: "private",
    titleWords,
    traditionalTitle,
    features: article.features,
    startingDate,
    deadline,
  };
}

const ASSIGNMENT_STATES = ["active", "inactive", "closed"] as const;
export type AssignmentState = (typeof ASSIGNMENT_STATES)[number];

export function assignmentState({ startingDate, deadline }: LessonDates, now: number): AssignmentState {
  if (deadline < now) return "closed";
  return startingDate <= now ? "active" : "inactive";
}

/** Students can read a lesson from its first day on, also after the deadline: it can be handed in late. */
export const hasBegun = ({ startingDate }: LessonDates, now: number) => startingDate <= now;

/** Years of the dates that a teacher may choose. */
const [FIRST_YEAR, LAST_YEAR] = [2000, 2100];

/**
 * Why these dates can't be kept. What has begun keeps its first day, and what is closed both. A deadline that has
 * passed ends a lesson.
 */
export function faultOfDates(dates: LessonDates, before: LessonDates | undefined, now: number) {
  if (before?.startingDate === dates.startingDate && before.deadline === dates.deadline) return undefined;
  const state = before && assignmentState(before, now);
  if (state === "closed") return "This lesson is closed";
  if (state === "active" && dates.startingDate !== before?.startingDate) return "This lesson has begun";
  if (dates.startingDate < Date.UTC(FIRST_YEAR, 0) || dates.deadline > Date.UTC(LAST_YEAR, 0)) {
    return `Choose a date from ${FIRST_YEAR} to ${LAST_YEAR}`;
  }
  if (dates.deadline <= dates.startingDate) return "The deadline must lie after the starting date";
  if (!before && dates.deadline <= now) return "The deadline must lie ahead";
  return undefined;
}

/** The active ones first, then those to come, then those that are closed; within each by deadline. */
export const inClassOrder = <Lesson extends LessonDates>(lessons: Iterable<Lesson>, now: number): Lesson[] =>
  byDeadline(lessons).toSorted((one, other) => indexOfState(one, now) - indexOfState(other, now));

const indexOfState = (lesson: LessonDates, now: number) =>
  ASSIGNMENT_STATES.indexOf(assignmentState(lesson, now));

export const byDeadline = <Lesson extends LessonDates>(lessons: Iterable<Lesson>): Lesson[] =>
  [...lessons].toSorted((one, other) => one.deadline - other.deadline);

/** From Z to A: teachers know their lists so, and find everybody where they were. */
export const inStudentOrder = <Student extends Pick<TeacherStudent, "name" | "userId">>(
  students: readonly Student[],
): Student[] => {
  const key = ({ name, userId }: Student) => `${name}\n${userId}`;
  return students.toSorted((one, other) => (key(one) < key(other) ? 1 : -1));
};

/** When a student finished each text; null for one that was only begun. */
const completions = mapOf(orNull(moment)) as Kind<Readonly<Record<string, number | null>>>;

/** A student of a class, with what they did lately. The phone keeps it for times without a connection. */
export const teacherStudent = record("TeacherStudent", {
  userId: required("userId", text),
  name: field("name", text, ""),
  email: field("email", text, ""),
  hsk: field("hsk", whole, 1),
  wordsStudied: field("wordsStudiedProgress", wordsByDay, {}),
  wordsLeveled: field("wordsLeveledProgress", wordsByDay, {}),
  completed: field("completedLessons", completions, {}),
  /** Otherwise nobody knows yet what they did. */
  hasFigures: field("hasFigures", flag, false),
});
export interface TeacherStudent extends Of<typeof teacherStudent> {}

export type LessonOutcome = "inTime" | "late" | "missing";

/** Undefined while nobody knows what the student did. */
export function outcomeOf(
  { completed, hasFigures }: TeacherStudent,
  { textId, deadline }: ClassLessonArticle,
): LessonOutcome | undefined {
  if (!hasFigures) return undefined;
  const date = Object.hasOwn(completed, textId) ? completed[textId] : null;
  if (typeof date !== "number") return "missing";
  return date < deadline ? "inTime" : "late";
}

/** The first and the last day of a time window. */
export function windowOf(filter: TimeFilter, today: Day): readonly [from: Day, to: Day] {
  if (filter === "today") return [today, today];
  const monday = startOfWeek(filter === "lastWeek" ? addDays(today, -7) : today);
  return [monday, addDays(monday, 6)];
}

/** Each day of the window, oldest first, also those without a word. */
function wordsWithin(words: WordsByDay, [from, to]: ReturnType<typeof windowOf>): WordsByDay {
  return Object.fromEntries(daysFromTo(from, to).map((day) => [day, words[day] ?? []]));
}

/** What a student did in a time window; undefined while nobody knows. */
export function figuresOf(student: TeacherStudent, filter: TimeFilter, now: number) {
  if (!student.hasFigures) return undefined;
  const window = windowOf(filter, dayOf(now));
  const studied = wordsWithin(student.wordsStudied, window);
  const leveled = wordsWithin(student.wordsLeveled, window);
  const count = (words: WordsByDay) => new Set(Object.values(words).flat()).size;
  return { studied, leveled, wordsStudied: count(studied), wordsLeveled: count(leveled) };
}

/** What stands behind the short link that a teacher sends. */
export const invitation = recordAt("invitation_links/{key}", "Invitation", {
  teacherId: required("teacher_id", text),
  classId: required("class_id", text),
  /** Holds the name of the class, too. */
  longLink: field("original_link", text, ""),
});
interface Invitation extends Of<typeof invitation> {}

export const nameOfClass = ({ longLink }: Invitation) =>
  new URLSearchParams(longLink.slice(longLink.indexOf("?"))).get("className") ?? "";
