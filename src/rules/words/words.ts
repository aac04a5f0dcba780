/** Words as the dictionary tells them, and their example sentences. */

import {
  flag,
  isData,
  type Kind,
  list,
  mapOf,
  moment,
  type Of,
  text,
  whole,
  textUpTo,
  mapFrom,
} from "../records/kinds.ts";
import { field, optional, record, recordAt, required, sparse, kindAt, byServer } from "../records/record.ts";

/** A word quoted inside a definition. */
const inlineWord = record("InlineWord", {
  simplified: required("simplified", text),
  pinyin: optional("pinyin", text),
  traditional: optional("traditional", text),
});
export interface InlineWord extends Of<typeof inlineWord> {}

/** One sense of a word. */
const wordEntry = record("WordEntry", {
  detail: optional("detail", list(text)),
  english: optional("english", text),
  id: optional("id", whole),
  hskLevel: optional("level", whole),
  pinyin: optional("pinyin", text),
  /** Part of speech. */
  tag: optional("tag", text),
  topic: optional("topic", text),
  /** Where it is named among the words of another one. */
  traditional: optional("traditional", text),
  type: optional("type", list(text)),
  use: optional("use", whole),
  word: optional("word", text),
  inline: optional("inline", list(inlineWord)),
});
export interface WordEntry extends Of<typeof wordEntry> {}

const wordVariant = record(
  "WordVariant",
  {
    simplified: required("simplified", text),
    traditional: field("traditional", text, ""),
    pinyin: required("pinyin", text),
    fromPinyin: required(["from_pinyin", "fromPinyin"], text),
    /** The traditional form for which it stands: 靣 is 面, but never 麵. */
    fromForm: optional("from_form", text),
    tag: optional("tag", text),
  },
  (variant) => ({ ...variant, traditional: variant.traditional || variant.simplified }),
);
export interface WordVariant extends Of<typeof wordVariant> {}

/** What only one of the traditional forms means: 松 is a pine, and 鬆 "loose". */
const writtenForm = record("WrittenForm", {
  traditional: required("traditional", text),
  entries: required("entries", list(wordEntry)),
});

/** One reading of a word: 长 has cháng and zhǎng. */
const wordReading = record("WordReading", {
  pinyin: required("pinyin", text),
  entries: required("entries", list(wordEntry)),
  traditional: optional("traditional", list(text)),
  /** The entries that matter, when the source marks them. */
  main: optional("main", list(wordEntry)),
  variants: optional("variants", list(wordVariant)),
  /** Where the traditional forms mean different things. */
  forms: optional("forms", list(writtenForm)),
});
export interface WordReading extends Of<typeof wordReading> {}

/** Older documents hold a definition as a list. */
const definition: Kind<string> = {
  ...textUpTo(1000),
  read: (stored, form, report) =>
    Array.isArray(stored) ? stored.join(". ") : text.read(stored, form, report),
};

/** A character of the word, or a part of its only character. */
export const wordComponent = record("WordComponent", {
  simplified: field("word", text, ""),
  pinyin: field("pinyin", text, ""),
  definition: field("def", definition, ""),
  traditional: optional("traditional", text),
});
export interface WordComponent extends Of<typeof wordComponent> {}

export const wordIcon = record("WordIcon", {
  definition: required("definition", textUpTo(1000)),
  pinyin: required("pinyin", text),
  /** A drawing from outside: show it as a picture, never as markup. */
  svg: required("svg", textUpTo(30_000)),
  /** The name of the drawing that an editor chose. */
  key: optional("key", text),
});
export interface WordIcon extends Of<typeof wordIcon> {}

/** An example sentence, cut into words. */
const sentence = record("Sentence", {
  sentenceId: required("sentence_id", text),
  textId: field("text_id", text, ""),
  simplified: required("simplified", list(text)),
  /** One reading for each word of `simplified`. */
  pinyin: required("pinyin", list(text)),
  english: field("english", text, ""),
  hsk: field("hsk", whole, 0),
});
export interface Sentence extends Of<typeof sentence> {}

/** Documents hold sentences by level, {"hsk2": {"s17": …}}, so that two editors can add to them at once. */
const sentencesByLevel: Kind<readonly Sentence[]> = {
  shape: { is: "nothing" },
  read(stored, form, report) {
    if (form === "phone" || !isData(stored)) return list(sentence).read(stored, form, report);
    const levels = Object.values(stored).filter(isData);
    return list(sentence).read(levels.flatMap(Object.values), form, report);
  },
  write(sentences, form) {
    if (form === "phone") return list(sentence).write(sentences, form);
    const levels = new Set(sentences.map(({ hsk }) => hsk));
    const at = (level: number) => sentences.filter(({ hsk }) => hsk === level);
    return Object.fromEntries(
      [...levels].map((level) => [
        `hsk${level}`,
        Object.fromEntries(at(level).map((one) => [one.sentenceId, sentence.toCloud(one)])),
      ]),
    );
  },
};

/** The sense that most people chose: {"translations": {"to eat": 5, "meal": 2}, "pos_tag": "v"}. */
const leadEntry: Kind<WordEntry> = {
  ...wordEntry,
  read(stored, form, report) {
    if (!isData(stored) || !isData(stored.translations)) return wordEntry.read(stored, form, report);
    let [english, most]: [string | undefined, number] = [undefined, 0];
    for (const [translation, count] of Object.entries(stored.translations)) {
      if (typeof count === "number" && count >= most) [english, most] = [translation, count];
    }
    return wordEntry.read({ ...stored, english, tag: stored.pos_tag }, form, report);
  },
};

/** A word with all it has. */
export const wordDetails = recordAt(
  "words/{word}",
  "WordDetails",
  {
    word: required(["simplified", "0"], text),
    components: optional(["word_components", "11"], list(wordComponent, 20)),
    /** When an editor last chose the meanings of the components. */
    componentsUpdated: optional(["components_updated", null], moment),
    isEdited: optional(["admin_edited", null], flag),
    icon: optional(["icon", "12"], wordIcon),
    ...byServer({
      traditional: required(["traditional", "1"], text),
      /** What a learner should read first. */
      primary: required(["primary", "2"], wordEntry),
      lead: optional(["lead", "3"], leadEntry),
      /** By their pinyin. */
      readings: field(["pinyin", "4"], mapOf(wordReading), {}),
      /** Place in the dictionary, best known first. */
      rank: field(["rank", "5"], whole, 0),
      /** 1 to 6, 7 for the band 7-9, 0 for none. */
      hskLevel: sparse(["hsk", "6"], whole, 0),
      /** Measure words. */
      classifiers: optional(["classifiers", "7"], list(text)),
      similar: optional(["words_similar", "8"], list(wordEntry)),
      /** Longer words that contain this one. */
      wordsWith: optional(["words_with", "9"], list(wordEntry)),
      sentences: optional(["sentences", "10"], sentencesByLevel),
      /** False for a word that came with a lesson and still lacks most of its details. */
      isComplete: sparse([null, "13"], flag, false),
    }),
  },
  ({ lead, ...word }) => (lead ? { ...word, lead: { ...lead, word: word.word } } : word),
);
export interface WordDetails extends Of<typeof wordDetails> {}

/** Which words got a picture from an administrator, with its key; "" where none is wanted. */
export const chosenPictures = kindAt("app_info/word_icons", mapFrom(textUpTo(50), textUpTo(50), 3000));

/** Sentences at the word's own level; a word without one gets those of the learner's level. */
export const sentencesFor = ({ sentences = [], hskLevel }: WordDetails, learnerLevel: number) =>
  sentences.filter(({ hsk }) => hsk === (hskLevel || learnerLevel));
