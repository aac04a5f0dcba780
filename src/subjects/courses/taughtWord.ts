import type { SpokenWord } from "../../rules/words/wordHere.ts";

export interface TaughtWord extends SpokenWord {
  readonly meaning: string;
}
