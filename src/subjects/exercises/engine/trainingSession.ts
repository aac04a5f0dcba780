/**
 * A training session: six words, each asked twice in different ways, and mistakes once more at the end. A session
 * is plain data; each step gives a new one.
 */

import { type Chance, pick, shuffled } from "../../../rules/chance.ts";
import type { ExerciseType } from "../../../rules/records/codes.ts";
import { type DialogueLine, meaningAt, type OpenQuestion } from "../../../rules/texts/texts.ts";
import { HOUR } from "../../../rules/time.ts";
import {
  type AnswerKind,
  EXERCISES,
  involves,
  isFromMemory,
  type PromptKind,
} from "../../../rules/words/exercises.ts";
import type { WordProgress } from "../../../rules/words/wordProgress.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { shownLevel } from "../../../rules/words/wordSchedule.ts";
import { areNear, askedEntry, hasMeaning, inEnglish, isMainOf, meaningOf } from "./answerMeanings.ts";
import { optionKind, type AnswerOptions, pictureOptions, wordOptions } from "./answerOptions.ts";
import { kindsFor, type LearnerState, type TrainingPlan } from "./chooseKinds.ts";
import type { ProgressOf } from "./chooseWords.ts";
import { matchingPairs, type MatchingPair } from "./matchingPairs.ts";
import { guessesIn, isSpeakable, passageOf, positionsIn, type TextIndex } from "./textIndex.ts";

/** What is loaded before a session starts. */
export interface SessionMaterial {
  /** At most six. */
  readonly words: readonly WordDetails[];
  /** Words to take wrong answers from. */
  readonly pool: readonly WordDetails[];
  /** Words that the learner practised lately, to match with those of the session. */
  readonly recent: readonly WordDetails[];
  /** The text whose words are practised. Without one there are no sentences. */
  readonly text?: TextIndex;
  readonly plan: TrainingPlan;
  /** False where the phone lacks what the exercise needs, such as the strokes of a character. */
  readonly canShow?: (type: ExerciseType, word: WordDetails) => boolean;
  /** False where this sentence can't be heard now. */
  readonly canHear?: (line: DialogueLine) => boolean;
}

/** What an exercise tells about its word. */
interface Prompt {
  readonly pinyin: string;
  readonly english: string;
  readonly tag: string;
}

export interface Exercise {
  /** Grows with each exercise of the session: a key for the screen. */
  readonly number: number;
  readonly type: ExerciseType;
  readonly word: WordDetails;
  readonly prompt: Prompt;
  /** Tiles of a word choice, or words beside a picture. */
  readonly choice?: AnswerOptions;
  readonly pairs?: readonly MatchingPair[];
  /** To be put in order or spoken. */
  readonly sentence?: DialogueLine;
  /** What its speaker says around it, when that is more than the sentence. */
  readonly passage?: DialogueLine;
  readonly openQuestion?: OpenQuestion;
  /** Shows a word that the learner has never met, before it is asked. There is nothing to answer. */
  readonly isIntroduction?: boolean;
}

export interface TrainingSession {
  readonly material: SessionMaterial;
  readonly queue: readonly WordDetails[];
  readonly position: number;
  /** Undefined at the end, and from the start when there is nothing to practise. */
  readonly exercise?: Exercise;
  /** What follows the card of a new word: it asks for the meaning that the card has told. */
  readonly next?: Exercise;
  /** The exercise in view has an answer. */
  readonly isAnswered: boolean;
  /** The last answer was wrong. */
  readonly mistaken: boolean;
  /** Words that rose a level. */
  readonly risen: ReadonlySet<string>;
  readonly answered: ReadonlySet<string>;
  /** Words whose turn came when nothing fitted them any more. */
  readonly leftOut: ReadonlySet<string>;
  /** Words that the learner had never met before this session showed them. */
  readonly introduced: ReadonlySet<string>;
  /** Lines that were shown, with the word they were shown for. */
  readonly usedLines: ReadonlyMap<string, string>;
  readonly hasMatched: boolean;
  readonly hasAskedQuestion: boolean;
}

/** The learner at the moment of the step. */
export interface Moment {
  readonly learner: LearnerState;
  readonly progressOf: ProgressOf;
  readonly now: number;
  readonly chance: Chance;
}

const ROUNDS = 2;

/** Each round in another order, and no word twice in a row. The first begins with what the learner came to repeat. */
function orderWords(words: readonly WordDetails[], { chance, progressOf }: Moment) {
  const queue: WordDetails[] = [];
  const isUnknown = ({ word }: WordDetails) => Number(!progressOf(word));
  for (let round = 0; round < ROUNDS; round++) {
    const next = shuffled(words, chance);
    if (round === 0) next.sort((one, other) => isUnknown(one) - isUnknown(other));
    if (next.length > 1 && next[0] === queue.at(-1)) next.push(...next.splice(0, 1));
    queue.push(...next);
  }
  return queue;
}

export function startSession(material: SessionMaterial, moment: Moment): TrainingSession {
  const queue = orderWords(material.words, moment);
  return findExercise(
    {
      material,
      queue,
      position: 0,
      isAnswered: false,
      mistaken: false,
      risen: new Set(),
      answered: new Set(),
      leftOut: new Set(),
      introduced: new Set(),
      usedLines: new Map(),
      hasMatched: false,
      hasAskedQuestion: false,
    },
    moment,
  );
}

/** Notes an answer; the record itself comes from `answerWord`. A matching exercise notes one for each word. */
export const noteAnswer = (
  session: TrainingSession,
  before: WordProgress | undefined,
  after: WordProgress,
  isCorrect: boolean,
): TrainingSession => ({
  ...session,
  isAnswered: true,
  mistaken: !isCorrect,
  answered: new Set([...session.answered, after.simplified]),
  risen:
    shownLevel(after) > shownLevel(before) ? new Set([...session.risen, after.simplified]) : session.risen,
});

/** The learner can't do this exercise now, nor others like it. */
export const giveUp = (session: TrainingSession): TrainingSession => ({
  ...session,
  leftOut: new Set([...session.leftOut, session.exercise?.word.word ?? ""]),
});

/** A mistake brings the word back at the end. */
const comingBack = ({ exercise, mistaken }: TrainingSession) =>
  exercise && mistaken && !exercise.pairs ? [exercise.word] : [];

/** The next exercise. Also leaves one without an answer. */
export function continueSession(session: TrainingSession, moment: Moment): TrainingSession {
  if (!session.exercise) return session;
  return findExercise(
    {
      ...session,
      queue: [...session.queue, ...comingBack(session)],
      position: session.position + 1,
      isAnswered: false,
      mistaken: false,
    },
    moment,
  );
}

/** 0 to 1, for the progress bar: full when nothing is left to answer. Cards of new words aren't counted. */
export function progressOfSession(session: TrainingSession) {
  const { queue, position, introduced, exercise, isAnswered } = session;
  const all = queue.length - introduced.size + comingBack(session).length;
  const done = position - introduced.size + Number(isAnswered || exercise?.isIntroduction === true);
  return all === 0 ? 0 : Math.min(1, done / all);
}

/** A word that this session has sent off for days needn't be asked a second time: that only invites mistakes. */
function isDone(
  { answered, position, queue }: TrainingSession,
  word: WordDetails,
  { progressOf, now }: Moment,
) {
  const nextTraining = progressOf(word.word)?.nextTraining ?? now;
  const cameBefore = queue.indexOf(word) < position;
  return cameBefore && answered.has(word.word) && nextTraining > now + 12 * HOUR;
}

/** The learner has seen the word, in a text or on a card. */
const isMet = ({ introduced }: TrainingSession, { progressOf }: Moment, { word }: WordDetails) =>
  introduced.has(word) || progressOf(word) !== undefined;

/** Shows a word at the place where it was to be asked; the question comes next. */
const introduce = (session: TrainingSession, next: Exercise): TrainingSession => ({
  ...session,
  next,
  queue: session.queue.toSpliced(session.position, 0, next.word),
  introduced: new Set([...session.introduced, next.word.word]),
  exercise: {
    number: next.number,
    type: "flashCard",
    word: next.word,
    prompt: next.prompt,
    isIntroduction: true,
  },
});

/** Words for which nothing fits now are left out. */
function findExercise(session: TrainingSession, moment: Moment): TrainingSession {
  const leftOut = new Set(session.leftOut);
  for (let position = session.position; position < session.queue.length; position++) {
    const word = session.queue[position];
    if (!word || isDone({ ...session, position }, word, moment)) continue;
    const exercise =
      session.next?.word === word
        ? { ...session.next, number: position }
        : prepare({ ...session, position }, word, moment);
    if (!exercise) {
      leftOut.add(word.word);
      continue;
    }
    if (exercise.type !== "flashCard" && !isMet(session, moment, word))
      return introduce({ ...session, position, leftOut }, exercise);
    const line = exercise.sentence;
    return {
      ...session,
      position,
      exercise,
      next: undefined,
      leftOut,
      usedLines: line ? new Map([...session.usedLines, [line.id, word.word]]) : session.usedLines,
      hasMatched: session.hasMatched || exercise.pairs !== undefined,
      hasAskedQuestion: session.hasAskedQuestion || exercise.openQuestion !== undefined,
    };
  }
  return { ...session, position: session.queue.length, exercise: undefined, leftOut };
}

type Content = Pick<Exercise, "choice" | "pairs" | "sentence" | "passage" | "openQuestion">;

/** A line with the word that no other word of the session had. */
function sentenceWith(
  { material: { text }, usedLines }: TrainingSession,
  word: WordDetails,
  chance: Chance,
  fits: (line: DialogueLine) => boolean,
): Content | undefined {
  const lines = [...(text?.linesByWord.get(word.word) ?? [])].flatMap((id) => {
    const line = text?.lines.get(id);
    const isFree = (usedLines.get(id) ?? word.word) === word.word;
    return line && isFree && fits(line) && positionsIn(text!, line, word).length > 0 ? [line] : [];
  });
  const sentence = pick(lines, chance);
  if (!text || !sentence) return undefined;
  const passage = passageOf(text, sentence);
  return passage === sentence ? { sentence } : { sentence, passage };
}

type Preparation = (
  session: TrainingSession,
  word: WordDetails,
  moment: Moment,
  shows: PromptKind,
) => Content | undefined;

/** What an exercise needs beside its word, by what it asks for. It is possible only when that is there. */
const PREPARATIONS: Partial<Record<AnswerKind, Preparation>> = {
  pairs(session, word, moment, shows) {
    const { words, recent, pool } = session.material;
    const partners = shows === "pinyin" ? "pinyin" : "english";
    // Each of them is asked.
    const metAmong = (from: readonly WordDetails[]) => from.filter((one) => isMet(session, moment, one));
    const pairs = session.hasMatched
      ? undefined
      : matchingPairs(partners, word, metAmong(words), metAmong([...recent, ...pool]), moment.chance);
    return pairs && { pairs };
  },
  order(session, word, { chance }, shows) {
    const { canHear = () => true } = session.material;
    return sentenceWith(session, word, chance, (line) => (shows === "sound" ? canHear(line) : !line.failed));
  },
  speech(session, word, { chance }, shows) {
    if (shows === "sentence") return sentenceWith(session, word, chance, isSpeakable);
    return word.word.endsWith("儿") ? undefined : {};
  },
  word: ({ material: { pool } }, word, { chance }) =>
    word.icon && { choice: pictureOptions(word, pool, chance) },
  ownSentence({ hasAskedQuestion, material: { text } }, { word }, { chance }) {
    const ids = hasAskedQuestion ? [] : [...(text?.openQuestionsByWord.get(word) ?? [])];
    const openQuestion = text?.openQuestions.get(pick(ids, chance) ?? "");
    return openQuestion && { openQuestion };
  },
};

/** From this place on only mistakes are left. */
const isRepeating = ({ position, material, introduced }: TrainingSession) =>
  position >= ROUNDS * material.words.length + introduced.size;

function chooseKind(
  session: TrainingSession,
  word: WordDetails,
  kinds: readonly ExerciseType[],
  record: WordProgress | undefined,
  chance: Chance,
  repeatsLine: (kind: ExerciseType) => boolean,
): ExerciseType | undefined {
  if (!record && kinds.includes("selectCharWithIcon")) return "selectCharWithIcon";
  const last = record?.lastExercise.at(-1);
  if (isRepeating(session)) {
    const failed = record?.lastExercise.flatMap((kind, index) =>
      record.lastExerciseIsCorrect[index] === false ? kinds.filter((one) => one === kind) : [],
    );
    if (failed?.length) return failed.at(-1);
  }
  const cameBefore = session.queue.indexOf(word) < session.position;
  const avoided = cameBefore && !isRepeating(session) ? last : undefined;
  const suitable = kinds.filter(
    (kind) => kind !== avoided && !repeatsLine(kind) && (record || !isFromMemory(kind)),
  );
  return pick(suitable.length > 0 ? suitable : kinds, chance);
}

function prepare(session: TrainingSession, word: WordDetails, moment: Moment): Exercise | undefined {
  const { learner, now, chance } = moment;
  const { plan, text, pool, canShow } = session.material;
  const record = moment.progressOf(word.word);
  const contents = new Map<ExerciseType, Content>();
  const isExplained = hasMeaning(word);
  const kinds = kindsFor(record, plan, learner, now, (kind) => {
    if (canShow && !canShow(kind, word)) return false;
    if (!isExplained && involves(kind, "english")) return false;
    const { shows, asksFor } = EXERCISES[kind];
    const prepareContent = PREPARATIONS[asksFor];
    const content = prepareContent ? prepareContent(session, word, moment, shows) : {};
    if (content) contents.set(kind, content);
    return content !== undefined;
  });
  // With the other words done, one can follow itself: not with the sentence that was just put in order.
  const lineBefore = session.exercise?.sentence;
  const repeatsLine = (kind: ExerciseType) =>
    lineBefore !== undefined && contents.get(kind)?.sentence?.id === lineBefore.id;
  const type = chooseKind(session, word, kinds, record, chance, repeatsLine);
  const content = type && contents.get(type);
  if (!content) return undefined;
  const prompt = promptFor(word, text, content.sentence, chance);
  const kind = optionKind(type);
  return {
    number: session.position,
    type,
    word,
    prompt,
    ...content,
    ...(kind && { choice: wordOptions(kind, word, prompt, pool, chance) }),
  };
}

/** English changes these by their place in the sentence, and has one "you" for 你, 您 and 你们. */
const ENGLISH_PRONOUN =
  /^(?:I|me|my|you|your|he|him|his|she|her|it|its|we|us|our|they|them|their|(?:my|your|him|her)self|mine|yours)$/i;

/**
 * In its sentence a word means what it means there. Asked alone it has its usual meanings: the first by itself where the
 * text teaches that one, but 熟人 isn't "friend" because somebody met one. Always as it is read, since it is also said.
 */
function promptFor(
  word: WordDetails,
  text: TextIndex | undefined,
  sentence: DialogueLine | undefined,
  chance: Chance,
): Prompt {
  const entry = askedEntry(word);
  const { pinyin = "" } = entry;
  const usual = meaningOf(entry);
  const meanings = (sentence ? [sentence] : [...(text?.lines.values() ?? [])])
    .flatMap((line) => (text ? positionsIn(text, line, word).map((index) => meaningAt(line, index)) : []))
    .flatMap((meaning) => {
      const english = inEnglish(meaning?.english ?? "");
      const isMeant =
        english !== "" && !ENGLISH_PRONOUN.test(english) && (sentence || isMainOf(english, usual));
      return meaning && isMeant ? [{ pinyin, tag: meaning.tag, english }] : [];
    });
  // Where nobody has translated the sentence, its neighbours tell which of its meanings the word likely has.
  const [guess = usual] = text && sentence ? guessesIn(text, [sentence], word) : [];
  const english = ENGLISH_PRONOUN.test(guess) || areNear(guess, usual) ? usual : guess;
  return pick(meanings, chance) ?? { pinyin, tag: entry.tag ?? "", english };
}
