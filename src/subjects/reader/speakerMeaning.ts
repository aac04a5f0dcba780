import { foldDiacritics } from "../../rules/chinese/pinyin.ts";
import type { Speaker } from "../../rules/texts/texts.ts";

const letters = (name: string) =>
  foldDiacritics(name)
    .toLowerCase()
    .replace(/[^a-z]/g, "");

/** What stands below a speaker's name; under "Xiǎo yǔ" nobody needs "Xiaoyu". */
export const speakerMeaning = ({ pinyin, translation }: Speaker, showsPinyin = true) =>
  showsPinyin && letters(pinyin.join("")) === letters(translation) ? undefined : translation;
