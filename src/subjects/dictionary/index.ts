/** What other subjects show of the dictionary. */
export { Definitions } from "./entry/Definitions.tsx";
export { useStrokes, useWord, useWordHere } from "./entry/useWord.ts";
export { LevelChangeBadges } from "./levels/WordLevels.tsx";
export { WordLevelRequirementsSheet } from "./levels/WordLevelRequirementsSheet.tsx";
export { WritingCard } from "./strokes/WritingCard.tsx";
export { SaveStar } from "./words/SaveStar.tsx";
export { wordFromDetails, wordFromEntry } from "./words/shownWord.ts";
export { MeaningHere, WordCard } from "./words/WordCard.tsx";
export { LineWordSheet, WordSheet } from "./words/WordSheet.tsx";
export { WordPicture } from "./words/WordPicture.tsx";
export { WordRow } from "./words/WordRow.tsx";
export { useWordSound, WordSound } from "./words/WordSound.tsx";
