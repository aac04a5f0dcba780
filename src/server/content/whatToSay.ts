/** What is to be heard under the storage path of a sound that nobody has recorded. */

import type { FastifyRequest } from "fastify";
import { pinyinAudioKey, pinyinNumbersToMarks } from "../../rules/chinese/pinyin.ts";
import type { Dictionary } from "../../rules/dictionary/index.ts";
import { typeOfTextId } from "../../rules/texts/textProgress.ts";
import {
  type DialogueLine,
  type LearningText,
  learningTextFromDocument,
  lessonText,
  privateText,
  storedLine,
} from "../../rules/texts/texts.ts";
import type { ReadOnlyDocuments } from "../documents/index.ts";
import type { PersonOf } from "../person.ts";
import { Rights } from "../rights/rights.ts";
import type { SpokenLine } from "./speechProgram.ts";
import { spokenWords } from "./spoken.ts";

export interface SayingNeeds {
  readonly documents: ReadOnlyDocuments;
  /** Called when a word is to be heard: only its words, and what its characters make, are read aloud. */
  readonly dictionary: () => Pick<Dictionary, "find" | "readings">;
  readonly personOf: PersonOf;
  readonly reportError: (tag: string, error: unknown) => void;
}

export interface Saying {
  readonly line: SpokenLine;
  /** Otherwise nothing of it stays here. The phone keeps what it has heard. */
  readonly isKept: boolean;
}

const WORD_FILE = /^cn_audio_words\/([^/_]+)_([^/_]+)_([FM])\.mp3$/;
const LONGEST_MADE = 8;
/** The id of a line begins with that of its text. */
const LINE_FILE = /^cn_audio_sentences\/(([A-Za-z\d]+)_\w+)\.mp3$/;

export function whatToSay({ documents, dictionary, personOf, reportError }: SayingNeeds) {
  const report = (fault: string) => reportError("sound", fault);

  function word(text: string, key: string, voice: string): Saying | undefined {
    const saying = (reading: string, isKept: boolean): Saying => ({
      line: { voice: voice === "M" ? "M" : "F", words: spokenWords([text], [reading]) },
      isKept,
    });
    const reading = readingOf(dictionary(), text, key);
    if (reading) return saying(reading, true);
    if (dictionary().find(text) !== undefined) return undefined;
    // 二十五 and 林静 stand in no dictionary: they are said as asked for, where their characters are read like that.
    const [characters, syllables] = [Array.from(text), key.split("-")];
    const isRead =
      characters.length <= LONGEST_MADE &&
      characters.length === syllables.length &&
      characters.every((character, index) => readingOf(dictionary(), character, syllables[index]!));
    return isRead ? saying(syllables.join(" "), false) : undefined;
  }

  /** Only its readers hear an article, which may be deleted any day. */
  function article(id: string, request: FastifyRequest) {
    const document = documents.read(privateText.at(id));
    const mayRead = new Rights(personOf(request)).canRead(privateText.at(id), document);
    return mayRead ? document : null;
  }

  return (path: string, request: FastifyRequest): Saying | undefined => {
    const [, wordText, key = "", voice = ""] = WORD_FILE.exec(path) ?? [];
    if (wordText) return word(wordText, key, voice);
    const [, lineId = "", id] = LINE_FILE.exec(path) ?? [];
    if (!id) return undefined;
    const isLesson = typeOfTextId(id) === "lesson";
    const document = isLesson ? documents.read(lessonText.at(id)) : article(id, request);
    const lineData = storedLine(id, document, lineId);
    if (!lineData) return undefined;
    // A text may have a thousand lines, and each of them is asked for.
    const alone = { ...document, sentences: [lineData] };
    const text = learningTextFromDocument(id, isLesson ? "lesson" : "private", alone, report);
    const line = text?.sentences[0];
    return line && { line: spoken(line, text), isKept: isLesson };
  };
}

const spoken = (line: DialogueLine, text: LearningText): SpokenLine => ({
  voice: voiceOf(line, text),
  words: spokenWords(line.tSimplified, line.tPinyin),
});

function voiceOf(line: DialogueLine, text: LearningText) {
  const speaker = line.speaker === undefined ? undefined : text.speakers?.[line.speaker];
  if (speaker) return speaker.gender === "male" ? "M" : "F";
  // Stories are told by both voices in turn.
  return text.textId.charCodeAt(text.textId.length - 1) % 2 === 0 ? "F" : "M";
}

/**
 * The dictionary's reading that was asked for. Texts write 星期天 without its capital, and hǎo chù where the dictionary has
 * hǎo chu: better heard so than not at all.
 */
function readingOf(dictionary: Pick<Dictionary, "find" | "readings">, word: string, key: string) {
  const row = dictionary.find(word);
  const readings = row === undefined ? [] : dictionary.readings(row);
  const all = readings.map(({ pinyin }) => {
    const reading = pinyinNumbersToMarks(pinyin);
    return { reading, key: pinyinAudioKey(reading).replaceAll(" ", "-").toLowerCase() };
  });
  const withoutTones = (text: string) => text.replace(/\d/g, "");
  const found =
    all.find((one) => one.key === key.toLowerCase()) ??
    all.find((one) => withoutTones(one.key) === withoutTones(key.toLowerCase()));
  return found?.reading;
}
