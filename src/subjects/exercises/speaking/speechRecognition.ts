import { makeObservable, observableRef, runInAction } from "mobx";
import { isServerReached } from "../../../learner/cloud/phoneIsOffline.ts";
import type { Learner } from "../../../learner/learner.ts";
import { LOCAL_KEYS } from "../../../learner/local.ts";
import type { LearnerStore, Surroundings } from "../../../learner/surroundings.ts";
import { isData } from "../../../rules/records/kinds.ts";
import { within } from "../../../rules/time.ts";
import { SPEAKING_PAUSE } from "../engine/chooseKinds.ts";
import {
  browserRecognition,
  LANGUAGE,
  listen,
  type SpeechResult,
  type RecognitionClass,
  type Turn,
  type TurnOptions,
} from "./recogniser.ts";

/** What this phone knows of its recogniser. */
interface Experience {
  /** The learner agreed that the voice may go to the maker of the browser. */
  readonly allowed?: boolean;
  /** It has answered before, so that a failure passes. */
  readonly worked?: boolean;
  /** Somebody tried to speak without one, and is not asked again before there is one. */
  readonly lacksMicrophone?: boolean;
  /** How often it failed before it ever worked, and in which browser: a newer one may do better. */
  readonly failures?: number;
  readonly browser?: string;
  /** Somebody sits in a train: no speaking exercises until then, also after a reload. */
  readonly pausedUntil?: number;
}

const MOST_FAILURES = 3;
/** A training waits for what the browser can do, but not long. */
const SUPPORT_TIMEOUT = 1_000;

/**
 * missing: this browser can't judge speech. silent: it could, but doesn't answer now. refused: the learner can still
 * allow the microphone.
 */
type SpeechState = "ready" | "missing" | "silent" | "offline" | "noMicrophone" | "refused";

/** Whether speech can be judged on this phone: `learner.use(speech).state`. */
export class Speech implements LearnerStore {
  readonly ready: Promise<void>;
  state: SpeechState = "missing";

  readonly #surroundings: Surroundings;
  readonly #Recogniser: RecognitionClass | undefined;
  readonly #closing = new AbortController();
  #experience: Experience = {};
  /** Judged on the device: the voice goes nowhere, and no connection is needed. */
  #isLocal = false;
  /** How often in a row it didn't answer since the learner came. */
  #silences = 0;
  #wasRefused = false;
  #microphone: PermissionStatus | undefined;

  constructor(surroundings: Surroundings, Recogniser = browserRecognition()) {
    this.#surroundings = surroundings;
    this.#Recogniser = Recogniser;
    makeObservable(this, { state: observableRef });
    this.ready = Recogniser ? this.#begin(Recogniser) : Promise.resolve();
  }

  /** The learner wasn't asked yet whether the voice may leave the device. */
  get mustAsk() {
    return !this.#isLocal && !this.#experience.allowed;
  }

  allow() {
    this.#keep({ allowed: true });
  }

  get pausedUntil() {
    const { pausedUntil = 0 } = this.#experience;
    // It would last longer only if the phone's clock was ahead then.
    return pausedUntil > this.#surroundings.now() + SPEAKING_PAUSE ? 0 : pausedUntil;
  }

  pauseUntil(pausedUntil: number) {
    this.#keep({ pausedUntil });
  }

  listen(options: Pick<TurnOptions, "limits" | "onStart" | "onStop">): Turn {
    const recogniser = { isLocal: this.#isLocal, mayAsk: !this.#experience.worked };
    const turn = listen(this.#Recogniser!, { ...options, ...recogniser });
    void turn.result.then((result) => this.#learn(result));
    return turn;
  }

  close() {
    this.#closing.abort();
  }

  async #begin(Recogniser: RecognitionClass) {
    const available = Recogniser.available?.({ langs: [LANGUAGE], processLocally: true }).catch(
      () => undefined,
    );
    const [stored, local, microphone] = await Promise.all([
      this.#surroundings
        .area("local")
        .get(LOCAL_KEYS.speech)
        .catch(() => undefined),
      available && within(available, SUPPORT_TIMEOUT),
      navigator.permissions.query({ name: "microphone" }).catch(() => undefined),
    ]);
    if (isData(stored)) this.#experience = stored;
    this.#isLocal = local === "available";
    this.#microphone = microphone;
    const until = { signal: this.#closing.signal };
    const tryAgain = () => {
      this.#silences = 0;
      this.#judge();
    };
    for (const event of ["online", "offline"]) addEventListener(event, tryAgain, until);
    // The learner may come back from the browser's settings.
    document.addEventListener(
      "visibilitychange",
      () => {
        this.#wasRefused = false;
        tryAgain();
      },
      until,
    );
    // Pages that aren't secure have no devices.
    const devices = navigator.mediaDevices as MediaDevices | undefined;
    devices?.addEventListener("devicechange", () => void this.#lookForMicrophone(), until);
    await this.#lookForMicrophone();
  }

  async #lookForMicrophone() {
    if (this.#experience.lacksMicrophone) {
      const devices = await navigator.mediaDevices?.enumerateDevices().catch(() => []);
      if (devices?.some(({ kind }) => kind === "audioinput")) this.#keep({ lacksMicrophone: false });
    }
    this.#judge();
  }

  #learn({ kind }: SpeechResult) {
    if (kind === "heard") {
      this.#silences = 0;
      if (!this.#experience.worked) this.#keep({ worked: true });
    }
    if (kind === "refused") this.#wasRefused = true;
    if (kind === "noMicrophone") this.#keep({ lacksMicrophone: true });
    if (kind === "unavailable") {
      this.#silences++;
      // In a tunnel no browser answers.
      if (!this.#experience.worked && isServerReached(this.#surroundings.cloud))
        this.#keep({ failures: this.#failures + 1, browser: navigator.userAgent });
    }
    this.#judge();
  }

  get #failures() {
    const { worked, failures = 0, browser } = this.#experience;
    return !worked && browser === navigator.userAgent ? failures : 0;
  }

  #judge() {
    const state = this.#stateNow();
    runInAction(() => (this.state = state));
  }

  #stateNow(): SpeechState {
    if (this.#failures >= MOST_FAILURES) return "missing";
    if (!this.#isLocal && !navigator.onLine) return "offline";
    if (this.#experience.lacksMicrophone) return "noMicrophone";
    if (!isSecureContext || this.#wasRefused || this.#microphone?.state === "denied") return "refused";
    return this.#silences < (this.#experience.worked ? MOST_FAILURES : 1) ? "ready" : "silent";
  }

  #keep(news: Experience) {
    this.#experience = { ...this.#experience, ...news };
    void this.#surroundings.area("local").put([[LOCAL_KEYS.speech, { ...this.#experience }]]);
  }
}

export const speech = ({ surroundings }: Learner) => new Speech(surroundings);
