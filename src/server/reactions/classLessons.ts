import { lastSegment } from "../../cloud/documents.ts";
import { classLessonArticle, teacherClass } from "../../rules/people/classes.ts";
import { privateText } from "../../rules/texts/texts.ts";
import { eachAlone } from "../limits/index.ts";
import { shareWithClasses } from "../people/classMembers.ts";
import type { Reaction } from "./reactions.ts";

/** Who reads an article in a class follows from the classes: their lessons, their dates and their students. */
export const classLessons: Reaction = {
  // A new name makes it look at all documents once more, for what older versions didn't note.
  name: "class-lessons-2",
  follows: [teacherClass, classLessonArticle, privateText],
  async react(documents, { uid: teacher = "", group = "", text }) {
    const lessons = classLessonArticle.at(teacher, group, "");
    const texts = text === undefined ? documents.pathsFrom(lessons).map(lastSegment) : [text];
    await eachAlone(texts, (one) => shareWithClasses(documents, one));
  },
};
