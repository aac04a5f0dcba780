/** What other subjects show of the dictionary. */

export { Definition, DefinitionText } from "./definitions/Definition.tsx";
export { PartOfSpeechChip } from "./definitions/PartOfSpeechChip.tsx";
export { Definitions, ExampleSentence } from "./entry/sections.tsx";
export { useStrokes, useWord } from "./entry/useWord.ts";
export { LevelChangeBadges, WordLevelRequirementsSheet, WordProgressRow } from "./levels/WordLevels.tsx";
export * from "./strokes/drawing.ts";
export { StrokeOrder } from "./strokes/StrokeOrder.tsx";
export { SaveStar } from "./words/SaveStar.tsx";
export * from "./words/shownWord.ts";
export { WordCard, WordSheet } from "./words/WordCard.tsx";
export { WordChips } from "./words/WordChips.tsx";
export { RelatedWord, WordChip } from "./words/WordChip.tsx";
export { WordHeadline } from "./words/WordHeadline.tsx";
export { WordPicture } from "./words/WordPicture.tsx";
export { WordRow } from "./words/WordRow.tsx";
export { WordSound } from "./words/WordSound.tsx";
