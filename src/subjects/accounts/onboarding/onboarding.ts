import { makeAutoObservable, observableRef, runInAction, when } from "mobx";
import { callAccount } from "../../../cloud/account.ts";
import type { DatePartsValue } from "../../../controls/index.ts";
import type { Learner } from "../../../learner/learner.ts";
import { TOPICS } from "../../../rules/people/preferences.ts";
import { givenName, profilePicture } from "../../../rules/people/profiles.ts";
import { LEVEL_OF_NEWCOMERS } from "../../../rules/people/settings.ts";
import { AvatarCatalogue } from "../avatars/avatarCatalogue.ts";
import { AvatarChoice } from "../avatars/avatarChoice.ts";
import { ownProfile } from "../profile/ownProfile.ts";
import { guestSignUp, type SignInForm, signInInstead } from "../signIn/signInForm.ts";
import { isAskedForAccount, noteAnswered } from "./answered.ts";
import { dayFrom, isNoDate, dateParts } from "./birthday.ts";

const STEPS = [
  "welcome",
  "displayName",
  "avatar",
  "birthday",
  "topics",
  "hskLevel",
  "createAccount",
] as const;
export type OnboardingStep = (typeof STEPS)[number];

/** In the order in which they are shown and stored. */
export const TOPICS_TO_ASK = TOPICS.toSorted();

interface OnboardingNeeds {
  callAccount: typeof callAccount;
  /** All questions are answered. */
  finish(): void;
}

const sameItems = (one: readonly string[], other: readonly string[]) =>
  one.length === other.length && one.every((item) => other.includes(item));

/**
 * The first questions to a new learner. What was answered here wins over what was stored before; stored
 * answers fill the rest, also when they arrive late.
 */
export class Onboarding {
  readonly steps: readonly OnboardingStep[];
  readonly catalogue: AvatarCatalogue;
  readonly avatar: AvatarChoice;
  index = 0;
  /** What is wrong with an answer, by its step. */
  faults: Partial<Record<OnboardingStep, string>> = {};
  /** All answers were given here. */
  isKept = false;
  /** An answer is being checked and saved. */
  isMoving = false;
  typedName: string | null = null;
  typedBirthday: DatePartsValue | null = null;
  chosenTopics: readonly string[] | null = null;
  chosenLevel: number | null = null;
  /** Of the last step. What was typed there stays over a step back. */
  form: SignInForm;
  readonly #learner: Learner;
  readonly #needs: OnboardingNeeds;

  constructor(learner: Learner, needs: OnboardingNeeds) {
    this.#learner = learner;
    this.#needs = needs;
    const { random } = learner.surroundings;
    this.catalogue = new AvatarCatalogue(random);
    this.avatar = new AvatarChoice({ catalogue: this.catalogue, profile: this.profile });
    // Anyone who signs up on the last page still stands on it.
    this.steps = learner.account.isGuest ? STEPS : STEPS.slice(0, -1);
    this.index = this.steps.indexOf(this.#firstOpenStep());
    if (this.step === "createAccount") this.chosenLevel = learner.settings.value.hsk;
    makeAutoObservable(
      this,
      {
        steps: false,
        catalogue: false,
        avatar: false,
        profile: false,
        typedBirthday: observableRef,
        chosenTopics: observableRef,
      },
      { autoBind: true },
    );
    this.form = this.#signUpForm();
    void this.#offerAvatar();
  }

  get profile() {
    return this.#learner.use(ownProfile);
  }

  get step(): OnboardingStep {
    return this.steps[this.index]!;
  }

  get name() {
    const { value } = this.profile;
    return this.typedName ?? (value ? givenName(value) : "");
  }

  get birthday() {
    return this.typedBirthday ?? dateParts(this.#learner.settings.value.birthday);
  }

  get topics(): readonly string[] {
    return this.chosenTopics ?? this.#learner.settings.value.favoriteCategories ?? [];
  }

  /** 0: none chosen. The level at which everybody starts is no answer yet. */
  get hskLevel() {
    const { hsk, onboardingCompleted } = this.#learner.settings.value;
    return this.chosenLevel ?? (hsk !== LEVEL_OF_NEWCOMERS || onboardingCompleted ? hsk : 0);
  }

  typeName(name: string) {
    this.typedName = name;
    this.#forgive();
  }

  typeBirthday(parts: DatePartsValue) {
    this.typedBirthday = parts;
    this.#forgive();
  }

  toggleTopic(topic: string) {
    const chosen = this.topics.includes(topic)
      ? this.topics.filter((other) => other !== topic)
      : [...this.topics, topic];
    this.chosenTopics = TOPICS_TO_ASK.filter((name) => chosen.includes(name));
    this.#forgive();
  }

  chooseLevel(level: number) {
    this.chosenLevel = level;
    this.#forgive();
  }

  async next() {
    if (this.isMoving) return;
    if (this.step === "createAccount" && this.#learner.account.isGuest) return this.#remind();
    this.isMoving = true;
    const isRight = await this.#submit();
    runInAction(() => {
      this.isMoving = false;
      if (!isRight) return;
      if (this.step === "hskLevel" && this.#learner.account.isGuest) noteAnswered(this.#learner);
      if (this.index < this.steps.length - 1) this.index++;
      else void this.finish();
    });
  }

  /** Always leads back; a right answer is kept on the way. */
  async back() {
    if (this.isMoving || this.index === 0) return;
    this.isMoving = true;
    const left = this.step;
    await this.#submit();
    runInAction(() => {
      this.isMoving = false;
      this.faults = { ...this.faults, [left]: undefined };
      this.index--;
    });
  }

  /** Also in the middle of a step: the account may have been made while the person looked at other questions. */
  async finish() {
    if (this.isKept) return;
    this.isKept = true;
    this.isMoving = true;
    // Anyone who closes the app right now must not be asked again.
    await this.#save(true);
    this.#needs.finish();
  }

  /**
   * Somebody who answers on another phone is done here too. What was answered there while this phone was away may arrive
   * before this page opens, or a moment later. Answers with the way to stop.
   */
  followOtherPhones() {
    const { settings } = this.#learner;
    const wasCompleted = settings.value.onboardingCompleted;
    return when(
      () => !this.isKept && (wasCompleted ? this.#hasNothingToAsk : settings.value.onboardingCompleted),
      () => this.#needs.finish(),
    );
  }

  /** Who is asked again, for a name or a picture, answers here. */
  get #hasNothingToAsk() {
    const { birthday, favoriteCategories } = this.#learner.settings.value;
    const { value } = this.profile;
    const hasPicture = value !== undefined && profilePicture(value).type !== "none";
    return (
      this.index === 0 && Boolean(birthday && favoriteCategories) && hasPicture && givenName(value) !== ""
    );
  }

  /** From signing up to signing in, for those who have an account already, and back. */
  turnForm() {
    const { form } = this;
    this.form =
      form.mode === "signUp" ? signInInstead(this.#learner, form) : this.#signUpForm().takeOver(form);
  }

  /** The last question has two ways on, and the arrow is none. */
  #remind() {
    const { busy, mode, fail } = this.form;
    if (!busy)
      fail(mode === "signIn" ? "Sign in or press skip sign in" : "Create account or press skip creation");
  }

  #signUpForm() {
    return guestSignUp(this.#learner, { onDone: this.finish, onLeaving: () => this.#save(false) });
  }

  async #save(isDone: boolean) {
    const delivery = this.#learner.settings.change({
      hsk: this.hskLevel || LEVEL_OF_NEWCOMERS,
      ...(isDone && { onboardingCompleted: true }),
      // Newcomers find their way with them; who knows the app can switch them off.
      showScreenGuides: true,
    });
    await delivery?.kept;
  }

  /** Anyone who closed the app in the middle of the questions goes on with the first one without an answer. */
  #firstOpenStep(): OnboardingStep {
    const { birthday, favoriteCategories, onboardingCompleted } = this.#learner.settings.value;
    if (onboardingCompleted || !birthday) return "welcome";
    if (!favoriteCategories) return "topics";
    return isAskedForAccount(this.#learner) ? "createAccount" : "hskLevel";
  }

  /** The answer in view is being mended: what was wrong with it no longer holds. */
  #forgive() {
    this.faults = { ...this.faults, [this.step]: undefined };
  }

  /** Checks and saves the answer of the step in view. Saving waits for no connection, a photo excepted. */
  async #submit(): Promise<boolean> {
    const { step } = this;
    const fault = await this.#fault(step);
    runInAction(() => (this.faults = { ...this.faults, [step]: fault }));
    return fault === undefined;
  }

  async #fault(step: OnboardingStep): Promise<string | undefined> {
    const { settings, surroundings } = this.#learner;
    switch (step) {
      case "welcome":
      case "createAccount":
        return undefined;
      case "displayName": {
        const name = this.name.replace(/\s+/g, " ").trim();
        if (name === "") return "Please enter your name";
        if (name !== this.profile.value?.name) {
          this.profile.change({ name });
          // The account's own copy; the profile is what people see.
          this.#needs.callAccount("setDisplayName", { name }).catch(() => {});
        }
        return undefined;
      }
      case "avatar":
        // On a weak line the profile may have come only now.
        if (this.avatar.preview.type === "none") this.avatar.chooseRandom();
        try {
          // What was chosen while a photo was on its way takes its place.
          if (!(await this.avatar.save())) await this.avatar.save();
          return undefined;
        } catch {
          return "Your photo could not be sent. Please try again, or choose an avatar";
        }
      case "birthday": {
        const birthday = dayFrom(this.birthday, surroundings.now());
        if (isNoDate(this.birthday)) return "Please select a date of birth";
        if (!birthday) return "Please select a valid date of birth";
        settings.change({ birthday });
        return undefined;
      }
      case "topics":
        if (this.topics.length === 0) return "Please select at least one topic";
        if (!sameItems(this.topics, settings.value.favoriteCategories ?? [])) {
          settings.change({ favoriteCategories: this.topics });
        }
        return undefined;
      case "hskLevel":
        if (this.hskLevel === 0) return "Please select your HSK level to continue";
        settings.change({ hsk: this.hskLevel });
        return undefined;
    }
  }

  /** Nobody has to go without a picture. */
  async #offerAvatar() {
    await this.profile.ready;
    const { avatar } = this;
    if (this.profile.value && avatar.preview.type === "none") avatar.chooseRandom();
  }
}
