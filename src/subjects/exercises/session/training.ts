import { makeAutoObservable, observableRef } from "mobx";
import type { Learner } from "../../../learner/learner.ts";
import type { Cue } from "../../../learner/sound/cues.ts";
import { countLesson } from "../../../learner/texts/countLesson.ts";
import { activeExercises } from "../../../rules/people/settings.ts";
import type { ExerciseWritingStyle } from "../../../rules/records/codes.ts";
import { newTextProgress } from "../../../rules/texts/textProgress.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { answerWord } from "../../../rules/words/wordSchedule.ts";
import { SPEAKING_PAUSE } from "../engine/chooseKinds.ts";
import { afterTraining, countableAfter } from "../engine/textCompletion.ts";
import {
  continueSession,
  giveUp,
  noteAnswer,
  progressOfSession,
  startSession,
  type Exercise,
  type Moment,
  type TrainingSession,
} from "../engine/trainingSession.ts";
import { type Obstacle, speakingObstacle } from "../speaking/obstacle.ts";
import { speech } from "../speaking/speechRecognition.ts";
import type { LoadedTraining, TrainedText } from "./material.ts";

/**
 * One training, from its first exercise to its end. All that an answer brings is saved with it: for the word, the day
 * and the text. Who closes the app the moment after loses nothing.
 */
export class Training {
  session: TrainingSession;
  /** The last words of the text were learned in this training. */
  completesText = false;
  /** What the paper shows while the learner writes: the last choice holds until the session ends. */
  writingStyle: ExerciseWritingStyle;

  /** The chosen list, without words that no exercise can ask. */
  readonly list: readonly string[] | undefined;

  readonly #learner: Learner;
  readonly #trained: TrainedText | undefined;
  readonly #playCue: (cue: Cue) => void;

  constructor(
    learner: Learner,
    { material, list, trained }: LoadedTraining,
    playCue: (cue: Cue) => void = () => {},
  ) {
    this.#learner = learner;
    this.#trained = trained;
    this.list = list;
    this.#playCue = playCue;
    this.session = startSession(material, this.#moment());
    this.writingStyle = learner.settings.value.exerciseWritingStyle;
    makeAutoObservable(this, { session: observableRef, list: false }, { autoBind: true });
  }

  /** Undefined at the end; from the start when nothing fits. */
  get exercise(): Exercise | undefined {
    return this.session.exercise;
  }

  /** Something would fit these words, but the learner has switched it off in the settings. */
  get isSwitchedOff(): boolean {
    const moment = this.#moment();
    const learner = { ...moment.learner, exerciseSettings: [] };
    return startSession(this.session.material, { ...moment, learner }).exercise !== undefined;
  }

  /** Why a training in speaking ended before all of its words were said. */
  get brokenOff(): Obstacle | undefined {
    const { exercise, leftOut, material } = this.session;
    const isOnlySpeaking = material.plan.skills?.join() === "speaking";
    return !exercise && leftOut.size > 0 && isOnlySpeaking ? speakingObstacle(this.#learner) : undefined;
  }

  /** How far the session is, 0 to 1. */
  get share(): number {
    return progressOfSession(this.session);
  }

  /** The session's words, each once. */
  get words(): readonly WordDetails[] {
    return this.session.material.words;
  }

  /** All that the learner has answered, also the words of earlier days that were matched with these: they count, too. */
  get practised(): readonly WordDetails[] {
    const { answered, material } = this.session;
    const all = [...material.words, ...material.recent, ...material.pool];
    return all.filter(
      ({ word }, index) => answered.has(word) && all.findIndex((one) => one.word === word) === index,
    );
  }

  /** `quietly`: without the sound that praises a right answer. */
  answer(word: WordDetails, isCorrect: boolean, { quietly = false } = {}) {
    const { exercise } = this.session;
    if (!exercise) return;
    const { wordProgress, days, settings, surroundings } = this.#learner;
    const before = wordProgress.records.get(word.word);
    const answer = { word: word.word, hskLevel: word.hskLevel, exercise: exercise.type, isCorrect };
    const after = answerWord(before, answer, surroundings.now());
    wordProgress.save(after);
    days.noteAnswer(before, after, isCorrect);
    this.session = noteAnswer(this.session, before, after, isCorrect);
    this.#saveText();
    if (isCorrect && !quietly && settings.value.soundEffects) this.#playCue("right");
  }

  /** The next exercise. One that wasn't answered is passed over. */
  next() {
    if (!this.exercise) return;
    this.session = continueSession(this.session, this.#moment());
    if (!this.exercise) this.#finish();
  }

  keepWritingStyle(style: ExerciseWritingStyle) {
    this.writingStyle = style;
  }

  /** Passes over this exercise, and over all speaking for a while. */
  pauseSpeaking() {
    this.#learner.use(speech).pauseUntil(this.#learner.surroundings.now() + SPEAKING_PAUSE);
    this.session = giveUp(this.session);
    this.next();
  }

  /** Starts again with the same words on cards to turn, which always fit. */
  turnCards() {
    const { material } = this.session;
    const plan = { ...material.plan, flashCards: true };
    this.session = startSession({ ...material, plan }, this.#moment());
  }

  #finish() {
    if (this.brokenOff) return;
    this.#learner.days.noteSession();
    if (this.#learner.settings.value.soundEffects) this.#playCue("done");
  }

  #saveText() {
    if (!this.#trained) return;
    const { text } = this.#trained;
    const { account, textProgress, wordProgress, days, settings, surroundings } = this.#learner;
    const now = surroundings.now();
    const before = textProgress.records.get(text.textId) ?? newTextProgress(text, now);
    const progressOf = (word: string) => wordProgress.records.get(word);
    const { answered } = this.session;
    const countable = countableAfter(this.#trained, answered, settings.hskLevel, progressOf);
    const after = afterTraining(before, countable, answered, progressOf, now);
    const isCompleted = before.completion < 1 && after.completion === 1;
    this.completesText ||= isCompleted;
    textProgress.change(text, after);
    if (text.learningTextType === "review") return;
    days.noteText(after);
    if (isCompleted && account.role === "user") countLesson(surroundings, text, "completed");
  }

  #moment(): Moment {
    const { settings, preferences, wordProgress, surroundings } = this.#learner;
    return {
      learner: {
        hskLevel: settings.hskLevel,
        exerciseSettings: activeExercises(settings.value),
        spokenToday: preferences.spokenToday,
        speakingPausedUntil: this.#learner.use(speech).pausedUntil,
      },
      progressOf: (word) => wordProgress.records.get(word),
      now: surroundings.now(),
      chance: surroundings.random,
    };
  }
}
