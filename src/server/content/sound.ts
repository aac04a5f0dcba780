/**
 * What learners hear. A recording laid into the server's storage goes first; otherwise the speech program reads
 * the words from their pinyin, once, and the result is kept.
 */
import type { FastifyInstance, FastifyReply, FastifyRequest } from "fastify";
import { createHash } from "node:crypto";
import { existsSync } from "node:fs";
import { access, mkdir, readFile, rename, writeFile } from "node:fs/promises";
import { join, resolve } from "node:path";
import { CloudError, isCloudError } from "../../cloud/errors.ts";
import type { Dictionary } from "../../rules/dictionary/index.ts";
import { pinyinAudioKey, pinyinNumbersToMarks } from "../../rules/chinese/pinyin.ts";
import {
  type DialogueLine,
  type LearningText,
  learningTextFromDocument,
  lessonText,
  privateText,
} from "../../rules/texts/texts.ts";
import { DAY } from "../../rules/time.ts";
import type { PersonOf } from "../person.ts";
import type { Documents } from "../documents/index.ts";
import { Rights } from "../rights/rights.ts";
import { type Speech, SpeechProgram, type SpokenLine } from "./speechProgram.ts";
import { spokenWords } from "./spoken.ts";

interface SoundNeeds {
  /** Holds the recordings (in "sound", by their storage paths) and what was synthesised (in "speech"). */
  readonly folder: string;
  readonly documents: Pick<Documents, "read">;
  /** Called when a word is to be heard: only its words, and what its characters make, are read aloud. */
  readonly dictionary: () => Pick<Dictionary, "find" | "readings">;
  readonly personOf: PersonOf;
  readonly reportError: (tag: string, error: unknown) => void;
  readonly program?: Pick<SpeechProgram, "speak" | "stop">;
}

/** A recording may take the place of a synthesised sound any day. */
const WORD_FILE = /^cn_audio_words\/([^/_]+)_([^/_]+)_([FM])\.mp3$/;
const LONGEST_MADE = 8;
/** The id of a line begins with the id of its lesson. */
const LINE_FILE = /^cn_audio_sentences\/((\d+)_\w+)\.mp3$/;
/** So does that of an article, whose lines only its readers hear. */
const PRIVATE_LINE_FILE = /^cn_audio_sentences\/(([A-Za-z][A-Za-z\d]*)_\w+)\.mp3$/;
const ARTICLE_FILE = /^cn_audio_articles\/(\d+)\.mp3$/;

export function openSound(app: FastifyInstance, needs: SoundNeeds) {
  const { documents, dictionary, reportError } = needs;
  const recordings = join(needs.folder, "sound");
  const kept = join(needs.folder, "speech");
  const program = needs.program ?? speechProgram();
  app.addHook("onClose", async () => program?.stop());

  function lessonOf(id: string): LearningText | undefined {
    const document = documents.read(lessonText.at(id));
    return learningTextFromDocument(id, "lesson", document, (fault) => reportError("sound", fault));
  }

  function linesOf(path: string): SpokenLine[] {
    const [, word, key, voice] = WORD_FILE.exec(path) ?? [];
    if (word && key) {
      const reading = readingOf(dictionary(), word, key);
      return reading ? [{ voice: voice === "M" ? "M" : "F", words: spokenWords([word], [reading]) }] : [];
    }
    const [, lineId, lessonId] = LINE_FILE.exec(path) ?? [];
    const [, articleId] = ARTICLE_FILE.exec(path) ?? [];
    const id = lessonId ?? articleId;
    const lesson = id === undefined ? undefined : lessonOf(id);
    return (lesson?.sentences ?? [])
      .filter((line) => articleId !== undefined || line.id === lineId)
      .map((line) => spoken(line, lesson!));
  }

  /** A line of an article that this person may open. */
  function privateLine(path: string, request: FastifyRequest): SpokenLine | undefined {
    const [, lineId, id = ""] = PRIVATE_LINE_FILE.exec(path) ?? [];
    const document = id ? documents.read(privateText.at(id)) : null;
    if (!document || !new Rights(needs.personOf(request)).canRead(privateText.at(id), document))
      return undefined;
    const text = learningTextFromDocument(id, "private", document, (fault) => reportError("sound", fault));
    const line = text?.sentences.find((one) => one.id === lineId);
    return line && spoken(line, text!);
  }

  /** 二十五 and 林静 stand in no dictionary: they are said as asked for, where their characters are read like that. */
  function madeWord(path: string): SpokenLine | undefined {
    const [, word = "", key = "", voice] = WORD_FILE.exec(path) ?? [];
    const [characters, syllables] = [Array.from(word), key.split("-")];
    const fits = characters.length <= LONGEST_MADE && characters.length === syllables.length;
    if (!fits || dictionary().find(word) !== undefined) return undefined;
    const isRead = characters.every((character, place) =>
      readingOf(dictionary(), character, syllables[place]!),
    );
    return isRead
      ? { voice: voice === "M" ? "M" : "F", words: spokenWords([word], [syllables.join(" ")]) }
      : undefined;
  }

  /** The same words are said once, however many ask for them and under whichever path. */
  const underWay = new Map<string, Promise<readonly number[]>>();
  function sayOnce(name: string, lines: readonly SpokenLine[]) {
    const saying =
      underWay.get(name) ??
      say(name, lines).finally(() => {
        underWay.delete(name);
      });
    underWay.set(name, saying);
    return saying;
  }

  async function say(name: string, lines: readonly SpokenLine[]) {
    if (!program) throw new CloudError("not-found");
    const file = join(kept, name);
    try {
      return JSON.parse(await readFile(`${file}.json`, "utf8")) as number[];
    } catch {
      const { mp3, starts } = await program.speak(lines);
      await mkdir(kept, { recursive: true, mode: 0o700 });
      await writeFile(`${file}.mp3`, mp3);
      // Renamed last: with the starts in place, the sound is complete.
      await writeFile(`${file}.tmp`, JSON.stringify(starts));
      await rename(`${file}.tmp`, `${file}.json`);
      return starts;
    }
  }

  /** Nothing of it stays here: the article may be deleted any day. The phone keeps what it has heard. */
  async function sayPrivately(line: SpokenLine, reply: FastifyReply) {
    try {
      if (!program) throw new CloudError("not-found");
      const { mp3, starts } = await program.speak([line]);
      return await reply
        .headers({
          "content-type": "audio/mpeg",
          "cache-control": "private, no-store",
          "x-synthesised": "1",
          "x-word-starts": starts.join(),
        })
        .send(mp3);
    } catch (error) {
      return notSaid(error, reply);
    }
  }

  function notSaid(error: unknown, reply: FastifyReply) {
    if (!isCloudError(error, "not-found")) reportError("speech", error);
    return reply.code(404).send({ error: "not-found" });
  }

  /** `?recorded` asks for recordings alone. */
  app.get<{ Params: { "*": string }; Querystring: { recorded?: string } }>(
    "/api/sound/*",
    async (request, reply) => {
      const path = request.params["*"];
      if (await isRecorded(recordings, path)) {
        return reply.sendFile(path, recordings, { cacheControl: true, maxAge: DAY });
      }
      const isAsked = request.query.recorded === undefined;
      const own = isAsked ? (privateLine(path, request) ?? madeWord(path)) : undefined;
      const lines = isAsked && !own ? linesOf(path) : [];
      if (own) return sayPrivately(own, reply);
      if (lines.length === 0) return reply.code(404).send({ error: "not-found" });
      const name = createHash("sha256").update(JSON.stringify(lines)).digest("hex").slice(0, 32);
      let starts: Speech["starts"];
      try {
        starts = await sayOnce(name, lines);
      } catch (error) {
        return notSaid(error, reply);
      }
      void reply.headers({ "x-synthesised": "1", "x-word-starts": starts.join() });
      return reply.sendFile(`${name}.mp3`, kept, { cacheControl: true, maxAge: DAY });
    },
  );
}

const spoken = (line: DialogueLine, text: LearningText): SpokenLine => ({
  voice: voiceOf(line, text),
  words: spokenWords(line.tSimplified, line.tPinyin),
});

/** Its packages are installed apart, and may be missing: then phones read aloud themselves. */
function speechProgram() {
  const folder = resolve("tools/speech");
  return existsSync(join(folder, "node_modules")) ? new SpeechProgram(join(folder, "speak.mjs")) : undefined;
}

/** `path` comes from outside: only the three folders and plain names are looked up. */
const isRecorded = (folder: string, path: string) =>
  /^cn_audio_(?:words|sentences|articles)\/[^/\\.][^/\\]*\.mp3$/.test(path)
    ? access(join(folder, path)).then(
        () => true,
        () => false,
      )
    : Promise.resolve(false);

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

function voiceOf(line: DialogueLine, lesson: LearningText) {
  const speaker = line.speaker === undefined ? undefined : lesson.speakers?.[line.speaker];
  if (speaker) return speaker.gender === "male" ? "M" : "F";
  // Stories are told by both voices in turn.
  return lesson.textId.charCodeAt(lesson.textId.length - 1) % 2 === 0 ? "F" : "M";
}
