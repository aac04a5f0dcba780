/** What the dictionary says of a word, as it is read and written where somebody meets it. */

import { foldDiacritics } from "../chinese/pinyin.ts";
import { hasCapital } from "../dictionary/names.ts";
import { eachCharacter, hereOfRelated, type WordHere } from "./wordHere.ts";
import type { WordDetails, WordEntry, WordReading } from "./words.ts";

/** The details of a word as it is read where it stands, and as those who read traditional characters see it there. */
export function detailsHere(
  details: WordDetails,
  here: Omit<WordHere, "word">,
  isTraditional: boolean,
): WordDetails {
  const read = speltAs(readAs(details, readingMeant(details, here) ?? ""), here.pinyin);
  const written = isTraditional ? writtenApart(read, here.form || undefined) : read;
  return here.form && here.form !== written.traditional ? { ...written, traditional: here.form } : written;
}

/** Is it the word that the details tell? Where 长 is zhǎng, "to grow", nobody asks for cháng, "long". */
export const isMeant = (details: WordDetails, here: WordHere): boolean =>
  here.word === details.word &&
  isReadAlike(details, here) &&
  (!here.form || here.form === details.traditional);

const isReadAlike = (details: WordDetails, here: WordHere) =>
  (readingMeant(details, here) ?? details.primary.pinyin) === details.primary.pinyin;

/** Longer words in which it is read alike, if there are any: chóng, "again", is in 重新, and not in 重要. */
export function wordsWithIt(details: WordDetails): readonly WordEntry[] {
  const { word, wordsWith = [] } = details;
  const alike = wordsWith.filter((entry) => {
    const inside = eachCharacter(hereOfRelated(entry)).find((character) => character.word === word);
    return !inside || isReadAlike(details, inside);
  });
  return alike.length > 0 ? alike : wordsWith;
}

const meaningsOf = ({ english = "" }: WordEntry) => english.replace(/ ?\([^()]*\)/g, "").split("; ");

/**
 * A word for those who read traditional characters: each form of a reading stands for itself, with what only it means.
 * `form` is the one that they see.
 */
function writtenApart(details: WordDetails, form = details.traditional): WordDetails {
  const all = Object.values(details.readings);
  if (!all.some(({ forms }) => forms)) return details;
  const apart = all.flatMap(({ forms, main, variants, ...reading }): WordReading[] =>
    forms
      ? forms.map(({ traditional, entries }) => ({
          ...reading,
          traditional: [traditional],
          entries,
          ...(variants && { variants: variants.filter(({ fromForm }) => fromForm === traditional) }),
        }))
      : [{ ...reading, ...(main && { main }), ...(variants && { variants }) }],
  );
  const { primary } = details;
  const isRead = ({ pinyin }: WordReading) => pinyin.normalize() === primary.pinyin?.normalize();
  const shown = apart.find((one) => isRead(one) && one.traditional?.[0] === form) ?? apart.find(isRead);
  const readings = new Map(shown && [[shown.pinyin, shown]]);
  for (const one of apart) {
    if (one !== shown)
      readings.set(readings.has(one.pinyin) ? `${one.pinyin} ${one.traditional?.[0]}` : one.pinyin, one);
  }
  const [usual] = all.find(isRead)?.forms ?? [];
  const { icon, similar, ...others } = details;
  const own = new Set(shown?.entries.flatMap(meaningsOf));
  const alike = usual ? similar?.filter((entry) => meaningsOf(entry).some((one) => own.has(one))) : similar;
  return {
    ...others,
    // The picture of 表 is a watch, 錶.
    ...(icon && (!usual || usual.traditional === shown?.traditional?.[0]) && { icon }),
    // 旅行 is like 遊, "to travel", and not like 游, "to swim".
    ...(alike?.length && { similar: alike }),
    readings: Object.fromEntries(readings),
    ...(shown?.traditional?.[0] && { traditional: shown.traditional[0] }),
    ...(usual && shown?.entries[0] && { primary: { ...primary, english: shown.entries[0].english ?? "" } }),
  };
}

const toneless = (pinyin: string) => foldDiacritics(pinyin).toLowerCase();

/** The reading that is meant there. A light syllable has lost its tone: that the fa of 头发 is fà, only 髮 tells. */
function readingMeant(
  { readings }: WordDetails,
  { pinyin, form }: Omit<WordHere, "word">,
): string | undefined {
  const all = Object.values(readings);
  const alike = pinyin ? all.filter((one) => toneless(one.pinyin) === toneless(pinyin)) : all;
  const isWritten = ({ forms, traditional }: WordReading) =>
    forms?.some((one) => one.traditional === form) || traditional?.includes(form);
  const found =
    alike.find((one) => one.pinyin.normalize() === pinyin.normalize()) ??
    (form ? alike.find(isWritten) : undefined) ??
    (pinyin ? alike[0] : undefined);
  return found?.pinyin;
}

/**
 * Some words are said in two ways, xià zài and xià zǎi: then a text and all that follows from it say the same. A light
 * syllable alone gets its tone back, since nobody can say it.
 */
function speltAs(details: WordDetails, pinyin: string): WordDetails {
  const { primary, readings } = details;
  const { pinyin: usual = "" } = primary;
  const isOther = toneless(pinyin) === toneless(usual) && pinyin.normalize() !== usual.normalize();
  if (!isOther || !pinyin.includes(" ") || hasCapital(pinyin)) return details;
  const spelt = Object.values(readings).map((one) => (one.pinyin === usual ? { ...one, pinyin } : one));
  return {
    ...details,
    primary: { ...primary, pinyin },
    readings: Object.fromEntries(spelt.map((one) => [one.pinyin, one])),
  };
}

/** An old man was chosen for 长 zhǎng, "elder": he is no picture of cháng, "long". */
function withOwnPicture(details: WordDetails): WordDetails {
  const { icon, ...others } = details;
  const isSame = (pinyin = "") => pinyin.normalize() === icon?.pinyin.normalize();
  const isOfOther = !isSame(details.primary.pinyin) && Object.keys(details.readings).some(isSame);
  return icon && isOfOther ? others : details;
}

/** The word as it is read where it stands: 还 huán isn't "still", and what is like "still" isn't like it. */
function readAs(details: WordDetails, pinyin: string): WordDetails {
  // Texts have composed letters, the dictionary separate marks.
  const isSame = (other = "") => other.normalize() === pinyin.normalize();
  const { lead, primary, similar: _, icon, ...others } = details;
  const here = Object.values(details.readings).find((reading) => isSame(reading.pinyin));
  const meaning = [...(here?.main ?? []), ...(here?.entries ?? [])].find(
    ({ type }) => !type?.includes("vulgar"),
  );
  if (!here || !meaning || isSame(primary.pinyin)) return withOwnPicture(details);
  const { word, hskLevel } = primary;
  return {
    ...others,
    ...(here.traditional?.[0] && { traditional: here.traditional[0] }),
    primary: { ...meaning, pinyin: here.pinyin, ...(word && { word }), ...(hskLevel && { hskLevel }) },
    ...(lead && isSame(lead.pinyin) && { lead }),
    // Nobody who looks after a child, 看 kān, is looking at a picture.
    ...(icon && isSame(icon.pinyin) && { icon }),
  };
}
