import type { CloudFunction } from "../functionContext.ts";

/** Judges a sentence of the learner's own. */
export const judgeSentence: CloudFunction<"judgeSentence"> = (request, { workshop }) =>
  workshop.judgeSentence(request);
