import type { ReactNode } from "react";
import { journeys } from "../../journeys/journeys.ts";
import type { Parameters } from "../../journeys/pages.ts";
import { LESSON_FILTERS } from "./classroom.ts";

/** The pages of a class, by their names in the address. */
export const CLASS_PAGES = {
  overview: { name: "Overview", icon: "path" },
  students: { name: "Students", icon: "student" },
  lessons: { name: "Lessons", icon: "book-open" },
  settings: { name: "Settings", icon: "gear-six" },
} as const;
export type ClassPage = keyof typeof CLASS_PAGES;
export const ALL_CLASS_PAGES = Object.keys(CLASS_PAGES) as ClassPage[];

export const classPageIn = ({ page = "" }: Parameters): ClassPage =>
  Object.hasOwn(CLASS_PAGES, page) ? (page as ClassPage) : "overview";

/** Which lessons are listed. It stands in the address too: a page that is opened anew shows what it always begins with. */
export const lessonFilterIn = ({ state }: Parameters) => LESSON_FILTERS.find((one) => one === state) ?? "all";

/** "Panda Classroom"; but "Evening course" is called as it is. */
export const classTitle = (name: string, kind = "Classroom") =>
  /\b(class(es|room)?|course)\b/i.test(name) ? name : `${name} ${kind}`;

export const NO_SUCH_CLASS = { title: "There is no such class", text: "It may have been deleted." };

/** What stands around a page of a class: less on a phone than on a wide screen. */
export interface ClassFrameProps {
  id: string;
  name: string;
  page: ClassPage;
  onInvite: () => void;
  /** Beside the page, where there is room. */
  aside: ReactNode;
  /** The student or lesson that shows there. */
  chosen: string | undefined;
  children: ReactNode;
}

/** Class, page and what is chosen there stand in the address, so they survive a reload. */
export const openTeacherPage = (parameters?: Parameters) => journeys().openEntrance("teacher", parameters);

/** "Back" skips what was in view before. */
export const turnTo = (parameters: Parameters) => journeys().replaceEntrance("teacher", parameters);

/**
 * A row of a list was tapped. What it holds shows beside the list, where there is room, until the next tap; on a
 * phone it is a page of its own.
 */
export function chooseRow(
  here: Parameters,
  chosen: Parameters,
  { isWide, isChosen }: Readonly<Record<"isWide" | "isChosen", boolean>>,
) {
  if (isWide) turnTo(isChosen ? here : { ...here, ...chosen });
  else openTeacherPage({ ...here, ...chosen });
}

/** When the lesson has its dates, or isn't given after all, "back" leads to the lessons. */
export function openNewLesson(id: string) {
  turnTo({ class: id, page: "lessons" });
  journeys().openPage("newLesson", { class: id });
}

/** Its article first; the editor then hands it on to the page of dates. */
export const editLesson = (id: string, text: string) =>
  journeys().openPage("editArticle", { text, next: "lessonDates", class: id });
