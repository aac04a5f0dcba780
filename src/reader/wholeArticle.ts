import type { LearningText } from "../content/texts.ts";
import type { Sound } from "../data/sound/soundPlayer.ts";
import type { Place } from "./listening.ts";

/** An article read aloud in one piece, and the place of each of its words on the page. */
export interface WholeArticle {
  readonly sound: Sound;
  readonly places: readonly Place[];
}

/**
 * The recording may begin with the title or after it; the number of its timing entries tells. Entries that fit
 * neither light up nothing.
 */
export function wholeArticle({ textId, sentences, positions = {} }: LearningText): WholeArticle {
  const starts = Object.entries(positions)
    .sort(([one], [other]) => Number(one) - Number(other))
    .map(([, entry]) => Number(entry[1]));
  const places = sentences.flatMap(({ tSimplified }, line) => tSimplified.map((_, word) => ({ line, word })));
  const afterTitle = places.filter(({ line }) => line > 0);
  const spoken = [places, afterTitle].find(({ length }) => length === starts.length) ?? places;
  return {
    sound: {
      path: `cn_audio_articles/${textId}.mp3`,
      words: spoken.map(({ line, word }) => sentences[line]!.tSimplified[word]!),
      ...(spoken.length === starts.length && starts.every(Number.isFinite) ? { wordStarts: starts } : {}),
    },
    places: spoken,
  };
}
