import type { Data, Value } from "../../cloud/documents.ts";
import { isData } from "../../content/kinds.ts";
import { newGroupIds, newLineIds } from "../../content/texts.ts";

const LINE_END = /\n|\\n/;

const texts = (stored: Value | undefined): string[] => (Array.isArray(stored) ? stored.map(String) : []);
const text = (stored: Value | undefined) => (typeof stored === "string" ? stored : "");

/** Words of all sentences in one list, with a line end between two sentences. */
function sentencesOf(tokens: readonly string[]): string[][] {
  const sentences: string[][] = [[]];
  for (const token of tokens) {
    if (token === "\n" || token === "\\n") sentences.push([]);
    else sentences.at(-1)!.push(token);
  }
  return sentences;
}

/**
 * Documents of long ago hold a text as four long lists instead of lines. Gives them their lines, the title
 * first; all others stay as they are.
 */
export function withLines(document: Data | null, random: () => number): Data | null {
  if (!isData(document) || document.sentences !== undefined || document.t_simplified === undefined)
    return document;
  const words = sentencesOf(texts(document.t_simplified));
  const readings = sentencesOf(texts(document.t_pinyin));
  const pinyin = text(document.pinyin).split(LINE_END);
  const english = text(document.english).split(LINE_END);
  const ids = newLineIds(pinyin.length + 1, new Set(), random);
  const groups = newGroupIds(pinyin.length + 1, new Set(), random);
  const title = {
    t_simplified: texts(document.t_title_simplified),
    t_pinyin: texts(document.t_title_pinyin),
    pinyin: text(document.title_pinyin),
    translation: text(document.title_english),
  };
  const lines = pinyin.map((line, i) => ({
    t_simplified: words[i] ?? [],
    t_pinyin: readings[i] ?? [],
    pinyin: line,
    translation: english[i] ?? "",
  }));
  return {
    text: text(document.simplified),
    title: title.t_simplified.join(""),
    ...document,
    sentences: [title, ...lines].map((line, i) => ({ ...line, id: ids[i]!, group_id: groups[i]! })),
  };
}
