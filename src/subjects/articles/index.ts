/** What other subjects use of the lessons and articles. */
export { ArticleList } from "./ArticleList.tsx";
export { openArticle } from "./opening.ts";
export { learningPathOf } from "./path/learningPathOf.ts";
export { PathSectionList } from "./path/PathSectionList.tsx";
