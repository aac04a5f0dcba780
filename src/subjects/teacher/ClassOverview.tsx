import { observer } from "mobx-react-lite";
import { PathSectionList } from "../articles/index.ts";
import type { ArticleListEntry } from "../../content/articles.ts";
import { dayOf } from "../../content/calendar.ts";
import { categoryNamed } from "../../content/categories.ts";
import { byDeadline, type ClassLessonArticle } from "../../content/classes.ts";
import { useLearner } from "../../data/learner.ts";
import { Hint } from "./parts.tsx";
import type { OpenClass } from "./teacherClasses.ts";

const entryOf = (lesson: ClassLessonArticle): ArticleListEntry => ({
  id: lesson.textId,
  category: categoryNamed(lesson.category),
  titleWords: lesson.titleWords,
  englishTitle: lesson.titleEnglish,
  hskLevel: lesson.hskLevel,
  date: dayOf(lesson.deadline),
});

/** All lessons of the class as a path, in the order in which they are due. */
export const ClassOverview = observer(function ClassOverview({ found }: { found: OpenClass }) {
  const { hskLevel } = useLearner().settings;
  const entries = byDeadline(found.records.values()).map(entryOf);
  if (entries.length === 0) return <Hint>Lessons created will be shown here...</Hint>;
  return <PathSectionList entries={entries} hskLevel={hskLevel} id={found.id} allOpen />;
});
