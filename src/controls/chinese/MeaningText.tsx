import { cleanDefinition, splitParenthesised } from "./definitionText.ts";

/** What a word means, on a tile. What only tells about the word, such as "(measure word for animals)", leans. */
export function MeaningText({ text }: { text: string }) {
  const [isAside, plain] = splitParenthesised(cleanDefinition(text));
  return isAside ? <i>{plain}</i> : plain;
}
