import { classLessonArticle, faultOfDates, lessonFromText } from "../../rules/people/classes.ts";
import { learningTextFromDocument, privateText } from "../../rules/texts/texts.ts";
import type { CloudFunction } from "../functionContext.ts";
import { ownClass } from "../people/classMembers.ts";

const refused = (error: string) => ({ success: false, error }) as const;

export const assignLesson: CloudFunction<"assignLesson"> = async (argument, context) => {
  const { documents, now } = context;
  const { classId, textId, startingDate, deadline, isNew } = argument;
  const path = classLessonArticle.at(ownClass(classId, context).teacher, classId, textId);
  const dates = { startingDate, deadline };

  const stored = documents.read(path);
  const before = stored ? classLessonArticle.fromCloud(stored) : undefined;
  const isSame = before?.startingDate === startingDate && before.deadline === deadline;
  // The app may ask twice for one tap.
  if (before && isNew && !isSame) return refused("The lesson is already assigned");
  const fault = faultOfDates(dates, before, now());
  if (fault) return refused(fault);

  const data = documents.read(privateText.at(textId));
  const isOwn = data?.creator === context.person.uid && data.stable === true;
  const article = isOwn ? learningTextFromDocument(textId, "private", data) : undefined;
  if (!article && !before) return refused("This article can't be given to a class");
  const lesson = article ? lessonFromText(article, dates) : { ...before!, ...dates };
  await documents.put({ do: "set", path, data: classLessonArticle.toCloud(lesson) });
  return { success: true };
};
