import type { SpokenWord } from "../dictionary/index.ts";

export interface TaughtWord extends SpokenWord {
  readonly meaning: string;
}
