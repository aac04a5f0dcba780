export { DictionaryAnswers } from "./answers.ts";
export { piecesOf, wordsIn } from "./cut.ts";
export { briefDetailsOf, detailsOf } from "./details.ts";
export { Dictionary, traditionalOf, type DictionaryEntry } from "./dictionary.ts";
export { briefly, glossOf, isVocabulary, meaningHere } from "./meanings.ts";
export { readLine, type Names, type Token } from "./readings.ts";
export { openSimplifier } from "./simplified.ts";
export { DictionarySearch } from "./search.ts";
export { sensesAs, wordBookOf, type KnownWord, type WordBook } from "./wordBook.ts";
