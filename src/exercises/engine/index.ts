/**
 * The rules of learning: plain functions over plain data, with clock and chance handed in.
 *
 *     const words = dueAndNewWords(records, levelWords, level, now).slice(0, WORDS_IN_SESSION);
 *     let session = startSession({ words: details, pool, recent, plan }, moment);
 *     // the screen shows session.exercise, and after the answer:
 *     const after = answerWord(before, { word, level, exercise, isCorrect }, now);
 *     session = continueSession(noteAnswer(session, before, after, isCorrect), moment);
 */
export * from "./answer-options.ts";
export * from "./choose-words.ts";
export * from "../../content/study-days.ts";
export * from "./exercise-kinds.ts";
export * from "./meanings.ts";
export * from "../../content/word-schedule.ts";
export * from "./session.ts";
export * from "./text-index.ts";
export * from "./text-training.ts";
