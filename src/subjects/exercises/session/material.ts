import { CloudError } from "../../../cloud/errors.ts";
import type { TrainingRequest } from "../../../journeys/trainingRequest.ts";
import type { Learner } from "../../../learner/learner.ts";
import type { NamedText } from "../../../learner/progress/textProgressStore.ts";
import { textRepository } from "../../../learner/texts/textRepository.ts";
import { metWords } from "../../../learner/words/metWords.ts";
import { wordRepository, type WordRepository } from "../../../learner/words/wordRepository.ts";
import { writingStore } from "../../../learner/words/writingStore.ts";
import { newTextProgress, typeOfTextId } from "../../../rules/texts/textProgress.ts";
import type { LearningText } from "../../../rules/texts/texts.ts";
import { detailsHere } from "../../../rules/words/detailsHere.ts";
import { mostly } from "../../../rules/words/wordHere.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { askedEntry, hasMeaning, isShort } from "../engine/answerMeanings.ts";
import { poolWords } from "../engine/answerOptions.ts";
import {
  anyWords,
  dueAndNewWords,
  wordsByDueTime,
  wordsOfList,
  WORDS_IN_SESSION,
} from "../engine/chooseWords.ts";
import { planText, type TextPlan } from "../engine/textCompletion.ts";
import { asRead, indexText } from "../engine/textIndex.ts";
import type { SessionMaterial } from "../engine/trainingSession.ts";

export interface TrainedText {
  /** A text, or a review of several. */
  readonly text: NamedText;
  /** Left out in a review, where all count. */
  readonly words?: readonly string[];
  /** Those that can count for its completion. */
  readonly countable: ReadonlySet<string>;
}

export interface LoadedTraining {
  readonly material: SessionMaterial;
  /** Of a chosen list the words that exercises can ask. */
  readonly list?: readonly string[];
  readonly trained?: TrainedText;
}

/** Of so many words the first six that can be asked are taken. */
const CANDIDATES = 40;
/** Words of earlier days to match with those of the session. */
const RECENT = 60;

type Repository = Pick<WordRepository, "wordsOfLevel" | "briefDetails" | "illustrated" | "loadLevels">;

/** Finds the words of a training and all that its exercises need. Rejects when phone and server lack it. */
export async function loadTraining(
  learner: Learner,
  request: TrainingRequest,
  repository: Repository = learner.use(wordRepository),
): Promise<LoadedTraining> {
  const { settings, wordProgress, textProgress, days, surroundings } = learner;
  await learner.ready;
  // The page has waited for them.
  if (!wordProgress.all || !wordProgress.studied || !textProgress.all || !days.value)
    throw new CloudError("unavailable");
  const chance = surroundings.random;
  const { hskLevel } = settings;
  const { textId } = request;
  const isChosen = request.words !== undefined || textId !== undefined;
  // Chosen words need others for wrong answers only: those of one level will do, and are a short answer.
  const allLevels = request.words ? undefined : repository.loadLevels();
  const levelWords = Promise.resolve(allLevels).then(() => repository.wordsOfLevel(hskLevel));
  levelWords.catch(() => {});
  const isReview = textId !== undefined && typeOfTextId(textId) === "review";
  const text = textId === undefined || isReview ? undefined : await readAsked(learner, request);
  const plan = text && (await planOfText(learner, text, repository));
  const progressOf = (word: string) => wordProgress.records.get(word);
  const now = surroundings.now();
  const chosenWords = request.words
    ? wordsOfList(isReview ? leftToReview(learner, request) : request.words, progressOf, {
        now,
        own: request.own ?? false,
      })
    : isChosen
      ? (plan?.toPractise ?? [])
      : dueAndNewWords(wordProgress.all, await levelWords, hskLevel, now);

  const { sensitiveWords, charSelection } = settings.value;
  // 麵 is noodles: only 面 is also a face.
  const asWritten = (word: WordDetails) =>
    detailsHere(word, mostly(word.word), charSelection === "traditional");
  const isFit = (word: WordDetails) => canBeAsked(word, sensitiveWords);
  const usable = async (from: readonly string[]) =>
    (await repository.briefDetails(from.slice(0, CANDIDATES))).map(asWritten).filter(isFit);
  const wordsToAsk = async () => {
    const candidates = await usable(chosenWords);
    // Nobody who chose words gets others.
    const askable =
      candidates.length > 0 || isChosen ? candidates : await usable(anyWords(await levelWords, chance));
    const inSession = askable.slice(0, WORDS_IN_SESSION).map(({ word }) => word);
    const details = await Promise.all(inSession.map((word) => repository.illustrated(word)));
    return { candidates, details: details.flatMap((word) => word ?? []) };
  };
  const studiedWords = [...wordProgress.studied].flatMap((word) => progressOf(word) ?? []);
  const recent = wordsByDueTime(studiedWords).slice(0, RECENT);
  const [{ candidates, details }, pool, recentDetails] = await Promise.all([
    wordsToAsk(),
    levelWords.then((ofLevel) => usable(poolWords(chosenWords, ofLevel, chance))),
    repository.briefDetails(recent),
  ]);
  const index = text && indexText(text, await learner.use(writingStore).arrived());
  const { asMet } = learner.use(metWords);
  const readHere = index ? async (word: WordDetails) => asRead(index, word) : asMet;
  return {
    material: {
      words: await Promise.all(details.map(readHere)),
      pool: pool.filter(hasMeaning),
      recent: (await Promise.all(recentDetails.map(asMet))).filter(isFit),
      plan: {
        ...(request.skills && { skills: request.skills }),
        includePinyin: request.includePinyin ?? true,
        ...(request.flashCards && { flashCards: true }),
      },
      ...(index && { text: index }),
    },
    ...(request.words && !isReview && { list: candidates.map(({ word }) => word) }),
    ...(text && plan && { trained: { text, words: text.words, countable: plan.countable } }),
    ...(isReview && {
      trained: {
        text: { textId, hskLevel: Number(textId[0]), learningTextType: "review" },
        countable: new Set((await usable(request.words ?? [])).map(({ word }) => word)),
      },
    }),
  };
}

/** Exercises need a syllable for each character. */
function canBeAsked(word: WordDetails, sensitiveWords: boolean) {
  const entry = askedEntry(word);
  const syllables = (entry.pinyin ?? "").split(" ").filter(Boolean);
  return syllables.length === word.word.length && (sensitiveWords || !entry.type?.includes("vulgar"));
}

/** The words of a text as they are to the learner now. Rejects while the dictionary can't be had. */
export async function planOfText(
  learner: Learner,
  text: LearningText,
  repository: Pick<Repository, "briefDetails" | "loadLevels"> = learner.use(wordRepository),
): Promise<TextPlan> {
  const { textProgress, wordProgress, settings, surroundings } = learner;
  const [details, levels] = await Promise.all([
    repository.briefDetails([...new Set(text.words)].filter(isShort)),
    repository.loadLevels(),
  ]);
  const askable = details.filter(
    (word) => hasMeaning(word) && canBeAsked(word, settings.value.sensitiveWords),
  );
  const now = surroundings.now();
  return planText(
    { words: askable.map(({ word }) => word), levels },
    textProgress.records.get(text.textId) ?? newTextProgress(text, now),
    settings.hskLevel,
    (word) => wordProgress.records.get(word),
    now,
  );
}

/** What was passed in a review before comes back only when all of it is done. */
function leftToReview({ textProgress }: Learner, { textId = "", words = [] }: TrainingRequest) {
  const passed = textProgress.records.get(textId)?.words ?? [];
  const left = words.filter((word) => !passed.includes(word));
  return left.length > 0 ? left : words;
}

/** The text of the training. In a tunnel words that somebody has chosen can be practised without it. */
async function readAsked(learner: Learner, { textId = "", words }: TrainingRequest) {
  const text = loadText(learner, textId);
  return words ? text.catch(() => undefined) : text;
}

export async function loadText(learner: Learner, textId: string) {
  const text = await learner.use(textRepository).find(textId);
  return typeof text === "object" ? text : undefined;
}
