import type { Data } from "../../cloud/documents.ts";
import { isBlank } from "../../rules/chinese/chineseText.ts";
import { type Dictionary, inTraditional } from "../../rules/dictionary/index.ts";
import { list, mapOf, tellLog, text } from "../../rules/records/kinds.ts";
import { type DialogueLine, dialogueLine, newLineIds } from "../../rules/texts/texts.ts";
import { arePartingWords, withBlanks } from "../articles/blanks.ts";
import { type Language, meaningsInLine } from "../articles/describeLine.ts";
import { summaryOf } from "../articles/finishArticle.ts";

export interface StoredText {
  readonly id: string;
  readonly document: Data;
}

/**
 * What servers before 2 January 2027 stored of a text, as this one would have: they kept one form of a word for all its
 * places, and shifted all forms behind a blank; they left out most blanks, and what a line says word by word. Undefined
 * where nothing is missing.
 */
export function healText({ id, document }: StoredText, language: Language): Data | undefined {
  const before = Array.isArray(document.sentences)
    ? (list(dialogueLine).read(document.sentences, "cloud", tellLog) ?? [])
    : [];
  const forms = mapOf(text).read(document.own_forms, "cloud", tellLog);
  const { dictionary } = language;
  const used = new Set(before.map((line) => line.id.slice(id.length + 1)));
  const ids = newLineIds(before.length, used, Math.random);
  const sentences = before.map((line, index) => {
    const whole = withBlanksAgain(line, `${id}_${ids[index]}`, dictionary);
    const written = forms && !whole.tTraditional ? inOwnForms(whole, forms, dictionary) : whole;
    return written.failed && written.literal.length === 0
      ? { ...written, ...meaningsInLine(written.tSimplified, written.tPinyin, "", language.book) }
      : written;
  });
  if (!forms && sentences.every((line, index) => line === before[index])) return undefined;
  const { title, text: whole } = summaryOf(sentences, language.book);
  return { title, text: whole, sentences: sentences.map(dialogueLine.toCloud) };
}

/** A line that sounds different has another id: phones keep sounds under the old one. */
function withBlanksAgain(line: DialogueLine, id: string, dictionary: Dictionary): DialogueLine {
  const { typed, tSimplified, tPinyin } = line;
  if (typed === undefined || arePartingWords(typed, dictionary)) return line;
  const isWord = (_: string, index: number) => !isBlank(tSimplified[index]!);
  const readings = tPinyin.filter(isWord);
  const words = withBlanks(typed, tSimplified.filter(isWord));
  if (words.join("") !== typed) return line;
  const read = words.map((word) => (isBlank(word) ? word : (readings.shift() ?? "")));
  return { ...line, id, typed: undefined, tSimplified: words, tPinyin: read, literal: [], positions: {} };
}

type Forms = Readonly<Record<string, string>>;

/** Only forms of the word itself: the others had slipped from their neighbours. */
function isForm(word: string, form: string, dictionary: Dictionary) {
  const characters = Array.from(form);
  return (
    characters.length === Array.from(word).length &&
    Array.from(word).every((one, at) => one === characters[at] || isOther(one, characters[at]!, dictionary))
  );
}

/**
 * How the author writes a character anywhere in the text, if that is as no reading has it: 妳 for 你. Forms that slipped
 * tell it, too.
 */
function ownCharacter(one: string, forms: Forms, dictionary: Dictionary): string | undefined {
  const row = dictionary.find(one);
  if (row === undefined) return undefined;
  const written = new Set(Object.values(forms).join(""));
  const usual = new Set(dictionary.readings(row).map(({ traditional }) => traditional[0]!));
  const others = [...written].filter((other) => isOther(one, other, dictionary));
  return others.length === 1 && !usual.has(others[0]!) ? others[0] : undefined;
}

function inOwnForms(line: DialogueLine, forms: Forms, dictionary: Dictionary): DialogueLine {
  const { tSimplified: words, tPinyin } = line;
  const formOf = dictionary.formOf.bind(dictionary);
  const tTraditional = words.map((word, index) => {
    const kept = Object.hasOwn(forms, word) ? forms[word] : undefined;
    if (kept !== undefined && isForm(word, kept, dictionary)) return kept;
    const usual = inTraditional(formOf, word, tPinyin[index], { words, index });
    // Without a kept form it was written as usual.
    if (kept === undefined) return usual;
    const characters = Array.from(word);
    return Array.from(usual, (one, at) => ownCharacter(characters[at]!, forms, dictionary) ?? one).join("");
  });
  return { ...line, tTraditional };
}

function isOther(character: string, form: string, dictionary: Dictionary) {
  const row = dictionary.find(character);
  return row !== undefined && dictionary.cell("traditional", row).split(/[ \t]/).includes(form);
}
