import { isPunctuation } from "../../rules/chinese/chineseText.ts";
import { asTyped, briefly } from "../../rules/dictionary/index.ts";
import { groupBy } from "../../rules/lists.ts";
import { chineseIn, type DialogueLine, type Speaker, typedIn } from "../../rules/texts/texts.ts";
import { capitalised } from "../../rules/wording.ts";
import type { Language } from "./describeLine.ts";
import { IN_TURN, speechIn, typedLines } from "./paragraphs.ts";
import { isThingLabel, speakersOf } from "./speakers.ts";

export interface SpokenText {
  readonly sentences: readonly DialogueLine[];
  /** By their ids. */
  readonly speakers: Readonly<Record<string, Speaker>>;
}

/** The author may say later that a text is a dialogue, or that it is none. Names move out of the lines and back. */
export function speaking(text: SpokenText, isDialogue: boolean, language: Language): SpokenText {
  const isOne = text.sentences.some((line) => line.speaker !== undefined);
  if (isDialogue === isOne) return text;
  const [title, ...lines] = text.sentences;
  const paragraphs = [...groupBy(lines, (line) => line.groupId).values()];
  const { sentences, speakers } = (isDialogue ? withSpeakers : withNames)(
    paragraphs,
    text.speakers,
    language,
  );
  return { sentences: title ? [title, ...sentences] : sentences, speakers };
}

/** Without the mark in 小李、小王. */
const readingOf = ({ pinyin }: Speaker) => pinyin.filter((part) => !isPunctuation(part)).join(" ");

/** A speaker with the name in the author's own traditional characters. */
export const namedAsTyped = (speaker: Speaker, name: string): Speaker => ({
  ...speaker,
  traditional: asTyped(name, speaker.simplified),
});

/** What is done to a line is done to its author's own characters, too. */
const alsoOwn = (line: DialogueLine, change: (text: string) => string) => ({
  ...(line.tTraditional && { tTraditional: [change(typedIn(line))] }),
  ...(line.tTyped && { tTyped: [change(typedIn(line))] }),
});

/** 小王：你好！ becomes 你好！, said by 小王. */
function withSpeakers(
  paragraphs: readonly DialogueLine[][],
  before: SpokenText["speakers"],
  language: Language,
): SpokenText {
  const texts = paragraphs.map((lines) => lines.map(chineseIn).join(""));
  const lineTexts = typedLines(texts.join("\n"), true);
  const speakers = speakersNamed(
    lineTexts.flatMap((line) => line.speaker ?? []),
    before,
    language,
  );
  const sentences = paragraphs.flatMap((lines, index) => {
    const speaker = speakers.get(lineTexts.find(({ paragraph }) => paragraph === index + 1)?.speaker ?? "");
    return lines.map((line, at): DialogueLine => {
      const speech = at === 0 ? speechIn(chineseIn(line)) : undefined;
      return speech ? withoutName(line, speech.words, speaker) : { ...line, speaker: speaker?.id };
    });
  });
  return { sentences, speakers: byId(speakers) };
}

const byId = (speakers: ReadonlyMap<string, Speaker>) =>
  Object.fromEntries([...speakers.values()].map((one) => [one.id, one]));

/** Who spoke before keeps face and voice. */
function speakersNamed(names: readonly string[], before: SpokenText["speakers"], language: Language) {
  const speakerByName = new Map(
    Object.values(before).map((speaker) => [speaker.simplified.join(""), speaker]),
  );
  const all = [...new Set(names)];
  const isNew = (name: string) => !speakerByName.has(name);
  const found = speakersOf(all.filter(isNew), language, Object.keys(before));
  return new Map(all.map((name) => [name, speakerByName.get(name) ?? found.get(name)!]));
}

function withoutName(line: DialogueLine, words: string, speaker: Speaker | undefined): DialogueLine {
  const ofName = speaker && readingOf(speaker).split(" ").length;
  const pinyin = line.pinyin.split(" ").slice(ofName).join(" ");
  const translation = line.translation.replace(/^[^:]{1,40}:\s*/, "");
  return {
    ...line,
    ...alsoOwn(line, (text) => speechIn(text)?.words ?? text),
    typed: words,
    pinyin,
    translation,
    speaker: speaker?.id,
  };
}

/** In a dialogue, a name that somebody has typed before a line says who speaks from there to the end of the paragraph. */
export function withTypedNames(
  { sentences, speakers }: SpokenText,
  isTyped: (index: number) => boolean,
  language: Language,
): SpokenText {
  const speeches = sentences.map((line, index) => {
    const speech = line.speaker !== undefined && isTyped(index) ? speechIn(chineseIn(line)) : undefined;
    return speech && !isThingLabel(speech.name, language) ? speech : undefined;
  });
  const namedSpeakers = speakersNamed(
    speeches.flatMap((one) => one?.name ?? []),
    speakers,
    language,
  );
  sentences.forEach((line, index) => {
    const speaker = namedSpeakers.get(speeches[index]?.name ?? "");
    const own = line.tTraditional && speechIn(typedIn(line))?.name;
    if (speaker && own && !speaker.traditional)
      namedSpeakers.set(speeches[index]!.name, namedAsTyped(speaker, own));
  });
  const speaking = new Map<string, Speaker | undefined>();
  return {
    sentences: sentences.map((line, index) => {
      const one = speeches[index];
      if (one) speaking.set(line.groupId, namedSpeakers.get(one.name));
      const speaker = speaking.get(line.groupId);
      if (one) return withoutName(line, one.words, speaker);
      return speaker ? { ...line, speaker: speaker.id } : line;
    }),
    speakers: { ...speakers, ...byId(namedSpeakers) },
  };
}

/**
 * The names stand before the lines again: they may have been none, such as 时间 in an invitation. Who spoke is kept, for
 * the text may become a dialogue once more: then 大卫 is David again, with his face and voice.
 */
function withNames(
  paragraphs: readonly DialogueLine[][],
  speakers: SpokenText["speakers"],
  language: Language,
): SpokenText {
  const who = paragraphs.map(([line]) => speakers[line?.speaker ?? ""]);
  const nameOf = (speaker: Speaker | undefined) => speaker?.simplified.join("") ?? "";
  // Nobody typed these.
  const areInTurn = who.every((speaker, index) => nameOf(speaker) === IN_TURN[index % 2]);
  const sentences = paragraphs.flatMap((lines, index) => {
    const speaker = who[index];
    return lines.map((line, at): DialogueLine => {
      if (at > 0 || !speaker || areInTurn) return { ...line, speaker: undefined };
      const name = nameOf(speaker);
      const thing = isThingLabel(name, language) && briefly(language.book.find(name)?.senses[0] ?? []);
      return {
        ...line,
        ...alsoOwn(line, (text) => `${(speaker.traditional ?? speaker.simplified).join("")}：${text}`),
        typed: `${name}：${chineseIn(line)}`,
        pinyin: `${readingOf(speaker)} ${line.pinyin}`,
        translation: `${thing ? capitalised(thing) : speaker.translation}: ${line.translation}`,
        speaker: undefined,
      };
    });
  });
  return { sentences, speakers: areInTurn ? {} : speakers };
}
