/** A row of the dictionary that ships with the app. Each word stands once. */
export interface DictionaryEntry {
  /** Place in the dictionary, best known first. */
  readonly rank: number;
  readonly simplified: string;
  readonly traditional: string;
  readonly pinyin: string;
  /** The readings as learners type them: without tones and blanks. */
  readonly pinyinCombined: string;
  /** 1 to 7, absent for most words. */
  readonly hskLevel?: number;
  /** English senses, two blanks apart. */
  readonly translation: string;
  /** Further senses, for those who switched sensitive words on. */
  readonly sensitive?: string;
}
