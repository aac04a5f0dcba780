/** What other subjects use of the exercises. */
export * from "./engine/index.ts";
