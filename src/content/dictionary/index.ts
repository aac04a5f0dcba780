export { wordsIn } from "./cut.ts";
export { briefDetailsOf, detailsOf } from "./details.ts";
export { Dictionary, type DictionaryEntry, type DictionaryReading } from "./dictionary.ts";
export { DictionarySearch } from "./search.ts";
