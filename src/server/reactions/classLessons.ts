import { lastSegment } from "../../cloud/documents.ts";
import { classesOf } from "../../rules/people/classes.ts";
import { shareWithClasses } from "../people/classMembers.ts";
import type { Reaction } from "./reactions.ts";

/** Who reads an article in a class follows from the classes: their lessons, their dates and their students. */
export const classLessons: Reaction = {
  // A new name makes it look at all documents once more, for what older versions didn't note.
  name: "class-lessons-2",
  follows: [
    "users/{teacher}/private/teaching/classes/{group}",
    "users/{teacher}/private/teaching/classes/{group}/lessons/{text}",
    "cn_articles_private/{text}",
  ],
  react(documents, { teacher = "", group = "", text }) {
    const lessons = `${classesOf(teacher)}/${group}/lessons/`;
    const texts = text === undefined ? documents.pathsFrom(lessons).map(lastSegment) : [text];
    for (const one of texts) shareWithClasses(documents, one);
  },
};
