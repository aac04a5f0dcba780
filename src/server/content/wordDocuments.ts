import { detailsOf, type Dictionary } from "../../rules/dictionary/index.ts";
import { wordDetails, type Sentence } from "../../rules/words/words.ts";
import type { ComputedCollection } from "../documents/index.ts";

interface WordSources {
  dictionary(): Dictionary;
  examples(word: string): readonly Sentence[];
}

/** The 120,000 documents of "words", worked out when somebody asks. Only what editors changed is stored. */
export const wordDocuments = ({ dictionary, examples }: WordSources): ComputedCollection => ({
  read(word) {
    const details = detailsOf(dictionary(), word);
    return details ? wordDetails.toCloud({ ...details, sentences: examples(word) }) : null;
  },
});
