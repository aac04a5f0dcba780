export { openContent, readDictionary } from "./content.ts";
export { answerQuestions, answersOf } from "./dictionaryQuestions.ts";
export { openSound } from "./sound.ts";
export { lessonSeed } from "./lessons.ts";
export { openExamples } from "./examples.ts";
export { wordDocuments } from "./wordDocuments.ts";
