/** What other subjects use of the lessons and articles. */
export { TextList } from "./TextList.tsx";
export { openText } from "./opening.ts";
export { learningPathOf } from "./path/learningPathOf.ts";
export { PathSectionList } from "./path/PathSectionList.tsx";
