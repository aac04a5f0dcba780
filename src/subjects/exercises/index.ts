/** What other subjects use of the exercises. */
export { ArrangeCard } from "./arrange/ArrangeCard.tsx";
export { allPlaced, beginArranging, type Arranging } from "./arrange/arranging.ts";
export { judgeOrder, recordOrder } from "./arrange/judgeOrder.ts";
export { beginChoosing, checkChoice, type Choosing } from "./choice/choosing.ts";
export { QuestionCard } from "./choice/QuestionCard.tsx";
export { isDrawn } from "./engine/answerMeanings.ts";
export { wordsOfList, WORDS_IN_SESSION } from "./engine/chooseWords.ts";
export { asRead, indexText } from "./engine/textIndex.ts";
export { newWordsOf, useWordsOfLevel, wordsToReview } from "./engine/textWords.ts";
export { planOfText, loadText } from "./session/material.ts";
export { languageModel } from "./languageModel.ts";
export { OBSTACLES, speakingObstacle } from "./speaking/obstacle.ts";
export { StartSheet } from "./start/StartSheet.tsx";
