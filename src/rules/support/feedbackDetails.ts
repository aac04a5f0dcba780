/** What somebody had before them when they wrote feedback. Reports hold it under these short codes. */

import { flag, list, type Of, text, whole, textUpTo } from "../records/kinds.ts";
import { optional, record } from "../records/record.ts";

export const feedbackDetails = record("FeedbackDetails", {
  /** Of the app on their phone. */
  appVersion: optional("v5e1n", text),
  articleId: optional("kf93j", text),
  sentenceId: optional("f2ifs", text),
  sentenceGroupId: optional("93dd5", text),
  openQuestionId: optional("sf35d", text),
  questionGroupIds: optional("g9d85", list(text)),
  /** In an exercise. */
  exerciseType: optional("g07kh", text),
  practisedWord: optional("f63s2", text),
  pinyin: optional("df52d", textUpTo(2000)),
  meaning: optional("83jds", textUpTo(2000)),
  choices: optional("g03id", list(textUpTo(2000))),
  writingStyle: optional("f864s", text),
  characterInWord: optional("xs52p", whole),
  charactersRight: optional("dj0g8", list(flag)),
  /** In the dictionary. */
  word: optional("u63f6", text),
  /** In the reader. */
  showsPinyin: optional("gn63d", flag),
  showsTranslation: optional("b834d", flag),
  colouring: optional("b03dd", whole),
  normalTextSize: optional("fi73d", flag),
  /** In the list of lessons, or on the learning path. */
  level: optional("c09ee", whole),
  loaded: optional("c94ds", flag),
  lessons: optional("bd4jd", whole),
  selectedTopics: optional("0sj4f", list(text)),
  currentSection: optional("f93dg", whole),
  lessonsCompleted: optional("g0sd4", list(whole)),
  lessonsInSections: optional("mlj83", list(whole)),
  sections: optional("i46f5", whole),
  extraLessons: optional("sp0f3", whole),
  extraLessonsCompleted: optional("10f4d", whole),
  wordsOfLevel: optional("du5gx", whole),
});
export interface FeedbackDetails extends Of<typeof feedbackDetails> {}
