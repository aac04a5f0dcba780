import type { Tone } from "../../controls/index.ts";
import type { SpokenWord } from "../../rules/words/wordHere.ts";

export interface TonedSyllable extends SpokenWord {
  readonly tone: Tone;
}

export const TONES: Readonly<Record<Tone, { readonly key: string; readonly colour: string }>> = {
  1: { key: "1st", colour: "#66bb69" },
  2: { key: "2nd", colour: "#03a9f4" },
  3: { key: "3rd", colour: "#ffeb3b" },
  4: { key: "4th", colour: "#f44336" },
};
