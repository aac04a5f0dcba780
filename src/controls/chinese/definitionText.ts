import { shownPinyin } from "../../rules/chinese/pinyin.ts";

/** A run of signs that are neither Latin nor punctuation: Chinese characters, in practice. */
const SIGNS = String.raw`[^\w\s.,!<>()?\-_[\];|À-ÿ]+`;
const REFERENCE = new RegExp(String.raw`(?:${SIGNS}\|)?(${SIGNS})(?:\[([^\]]+)\])?|\[([^\]]+)\]`, "g");

/**
 * Makes a definition in dictionary notation readable: "[old] to see 見面|见面[jiàn miàn] <B2> (of friends only)"
 * gives "to see 见面 jiàn miàn". A definition that is all explanation stays.
 */
export function cleanDefinition(definition: string): string {
  const referred = definition
    .replace(/^\[[^\]]+\]|<[^>]+>/g, "")
    .replace(REFERENCE, (_, word = "", reading = "", aside = "") =>
      [word, shownPinyin(aside || reading)].filter((part) => part !== "").join(" "),
    );
  const short = referred
    // In the middle of a meaning they belong to it: "to refer (a problem) to sb".
    .replace(/(?<=^|[;,] ?)\([^) ]+(?: [^) ]+)+\)|\([^) ]+(?: [^) ]+)+\)(?= *(?:[;,.]|$))/g, "")
    .replace(/ {2,}/g, " ")
    .replace(/ (?=[;,.])/g, "")
    // A meaning that was all explanation leaves its semicolon behind.
    .replace(/^[; ]+|[; ]+$/g, "");
  return short || referred;
}

/** One pair of brackets around everything, others at most inside it: "(one) and (two)" is none. */
const IN_BRACKETS = /^\((?:[^()]|\([^()]*\))*\)$/;

/** "(used in names)" is an aside: its inner text, to be set in italics. "(a)" is too short to be one. */
export function splitParenthesised(text: string): [aside: boolean, text: string] {
  const aside = text.length > 3 && IN_BRACKETS.test(text);
  return [aside, aside ? text.slice(1, -1) : text];
}
