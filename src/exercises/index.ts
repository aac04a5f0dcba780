/** What other subjects use of the exercises. */
export * from "./arrange/arranging.ts";
export * from "./arrange/ArrangeCard.tsx";
export * from "./arrange/judgeOrder.ts";
export * from "./choice/choosing.ts";
export * from "./choice/QuestionCard.tsx";
export * from "./engine/index.ts";
export * from "./streak/StreakFigure.tsx";
export * from "./streak/WordsFigure.tsx";
