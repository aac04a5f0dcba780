import { foldDiacritics } from "../../rules/chinese/pinyin.ts";
import type { Speaker } from "../../rules/texts/texts.ts";

const letters = (name: string) =>
  foldDiacritics(name)
    .toLowerCase()
    .replace(/[^a-z]/g, "");

/** What stands below a speaker's name; "Xiǎo yǔ" needs no "Xiaoyu". */
export const speakerMeaning = ({ pinyin, translation }: Speaker) =>
  letters(pinyin.join("")) === letters(translation) ? undefined : translation;
