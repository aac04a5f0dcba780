/*
 * Takes a text out of use by marking its record inactive rather than removing it, and finds the
 * classes that have it as a lesson. A lesson and a private text are stored in different places and
 * record the moment of change in different fields.
 */
import { lastSegment } from "../../../cloud/documents.ts";
import { QUERIES } from "../../../cloud/queries.ts";
import { untilAnswered } from "../../../journeys/untilAnswered.ts";
import type { Learner } from "../../../learner/learner.ts";
import { classLessonArticle, teacherClass } from "../../../rules/people/classes.ts";
import { type LearningText, lessonText, privateText } from "../../../rules/texts/texts.ts";

/** The names of the learner's classes that have this text as a lesson. */
export async function classesWithArticle(
  { cloud, uid, account }: Learner,
  textId: string,
): Promise<readonly string[]> {
  // An account with the role "user" gets an empty list without a query.
  if (account.role === "user") return [];
  const classes = await cloud.find(QUERIES.ownClasses(uid));
  const lessons = await Promise.all(
    classes.map(({ path }) => cloud.read(classLessonArticle.at(uid, lastSegment(path), textId))),
  );
  // `Promise.all` keeps the order of `classes`, so `lessons[index]` belongs to the class at the
  // same index.
  return classes.flatMap(({ data }, index) => (lessons[index] ? [teacherClass.fromCloud(data).name] : []));
}

/** Takes a text from everybody. The lists follow by themselves. */
export function deleteArticle({ cloud, clock }: Learner, { textId, learningTextType, date }: LearningText) {
  if (learningTextType !== "lesson") {
    const path = privateText.at(textId);
    return untilAnswered(
      cloud.write({
        do: "update",
        path,
        data: privateText.part({ active: false }),
        changes: [privateText.change("updated", "now")],
      }),
    );
  }
  // A lesson dated today already counts as out. One dated tomorrow gets `stable: false` and no new
  // "updated" time.
  const isOut = date <= clock.today;
  return untilAnswered(
    cloud.write({
      do: "update",
      path: lessonText.at(textId),
      data: lessonText.part({ active: false, ...(!isOut && { stable: false }) }),
      changes: [lessonText.change("edited", "now"), ...(isOut ? [lessonText.change("updated", "now")] : [])],
    }),
  );
}
