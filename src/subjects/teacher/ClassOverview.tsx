import { observer } from "mobx-react-lite";
import { PathSectionList } from "../articles/index.ts";
import type { ArticleListEntry } from "../../rules/texts/articles.ts";
import { dayOf } from "../../rules/calendar.ts";
import { categoryNamed } from "../../rules/texts/categories.ts";
import { byDeadline, type ClassLessonArticle } from "../../rules/people/classes.ts";
import { useLearner } from "../../learner/learner.ts";
import { Hint } from "./Hint.tsx";
import { WaitingForClasses } from "./WaitingForClasses.tsx";
import type { Classroom } from "./classroom.ts";

const entryOf = (lesson: ClassLessonArticle): ArticleListEntry => ({
  id: lesson.textId,
  category: categoryNamed(lesson.category),
  titleWords: lesson.titleWords,
  englishTitle: lesson.titleEnglish,
  hskLevel: lesson.hskLevel,
  date: dayOf(lesson.deadline),
});

/** All lessons of the class as a path, in the order in which they are due. */
export const ClassOverview = observer(function ClassOverview({ classroom }: { classroom: Classroom }) {
  const { hskLevel } = useLearner().settings;
  if (!classroom.lessons) return <WaitingForClasses text="Your lessons come as soon as you are online." />;
  const entries = byDeadline(classroom.lessons).map(entryOf);
  if (entries.length === 0) return <Hint>Lessons created will be shown here...</Hint>;
  return <PathSectionList entries={entries} hskLevel={hskLevel} id={classroom.id} allOpen />;
});
