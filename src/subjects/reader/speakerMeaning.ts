import { foldDiacritics } from "../../rules/chinese/pinyin.ts";
import type { Speaker } from "../../rules/texts/texts.ts";

const letters = (name: string) =>
  foldDiacritics(name)
    .toLowerCase()
    .replace(/[^a-z]/g, "");

/** What stands below a speaker's name; under "Xiǎo yǔ" nobody needs "Xiaoyu", and under "A" no other one. */
export const speakerMeaning = ({ simplified, pinyin, translation }: Speaker, showsPinyin = true) => {
  const seen = showsPinyin ? pinyin : simplified;
  return letters(seen.join("")) === letters(translation) ? undefined : translation;
};
