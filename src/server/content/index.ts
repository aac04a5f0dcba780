export { openContent, type Content } from "./content.ts";
export { openSound } from "./sound.ts";
export { lessonSeed } from "./lessons.ts";
export { wordDocuments } from "./words.ts";
