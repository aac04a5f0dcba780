import { useEffect, useRef, useState } from "react";
import { showConfirmDialog } from "../../../controls/index.ts";
import { useLearner, type Learner } from "../../../learner/learner.ts";
import { wordRepository } from "../../../learner/words/wordRepository.ts";
import { showMicrophoneAccessDialog } from "./microphone.ts";
import { canRecordOwnVoice, recordOwnVoice } from "./ownVoice.ts";
import { assess, type Assessment } from "./pronunciation.ts";
import { recordingLimits, type SpeechResult, type Turn } from "./recogniser.ts";
import { speech } from "./speechRecognition.ts";
import { spokenForms } from "./spokenNumbers.ts";
import { loadReadings } from "./spokenReadings.ts";

interface Said {
  readonly words: readonly string[];
  readonly pinyin: readonly string[];
}

const MESSAGES: Partial<Record<SpeechResult["kind"], string>> = {
  tooShort: "Recording was too short",
  tooLong: "Recording was too long",
  interrupted: "Recording failed",
  silence: "Nothing was heard. Try again, a little louder",
  refused: "Your browser doesn't let Vexilo use the microphone",
};

/** idle · starting: the browser may still ask · speaking: the microphone is on · judging */
export type SpeakingPhase = "idle" | "starting" | "speaking" | "judging";

interface SpeakingOptions {
  readonly said: Said;
  readonly isWord: boolean;
  /** Other sounds have to be silent. */
  readonly onBegin: () => void;
  /** Undefined: nothing could judge it. */
  readonly onJudged: (assessment: Assessment | undefined) => void;
  /** The learner doesn't want the voice to leave the device. */
  readonly onDecline: () => void;
}

/** One exercise in speaking, from the first tap to the judgement. Too short or silent, it can be said again. */
export function useSpeaking({ said, isWord, onBegin, onJudged, onDecline }: SpeakingOptions) {
  const learner = useLearner();
  const [phase, setPhase] = useState<SpeakingPhase>("idle");
  const [message, setMessage] = useState("");
  const [ownVoice, setOwnVoice] = useState<string>();
  const turn = useRef<Turn>(undefined);
  const isHere = useRef(false);
  useEffect(() => {
    isHere.current = true;
    return () => {
      isHere.current = false;
      turn.current?.cancel();
    };
  }, []);
  useEffect(() => () => URL.revokeObjectURL(ownVoice ?? ""), [ownVoice]);

  const begin = async () => {
    const voices = learner.use(speech);
    if (voices.mustAsk) {
      const isAllowed = await showConfirmDialog({
        title: "Speaking with your browser",
        icon: "microphone",
        message:
          "Your browser turns what you say into text. For that it may send your voice to the company that makes it. Vexilo itself keeps no recording.",
        proceed: "Go ahead",
        cancel: "Not now",
        risky: false,
      });
      if (!isHere.current) return;
      if (!isAllowed) return onDecline();
      voices.allow();
    }
    onBegin();
    setMessage("");
    setPhase("starting");
    let recording: ReturnType<typeof recordOwnVoice> | undefined;
    turn.current = voices.listen({
      limits: recordingLimits(said.words, isWord),
      onStart() {
        setPhase("speaking");
        if (canRecordOwnVoice()) recording = recordOwnVoice();
      },
      onStop: () => setPhase("judging"),
    });
    const result = await turn.current.result;
    turn.current = undefined;
    void recording?.stop().then((address) => {
      if (isHere.current) setOwnVoice(address);
      else URL.revokeObjectURL(address ?? "");
    });
    if (!isHere.current) return;
    if (result.kind === "heard") {
      setPhase("judging");
      learner.preferences.addSpoken(result.length);
      const assessment = await judge(learner, said, result.guesses);
      if (isHere.current) onJudged(assessment);
    } else if (result.kind === "unavailable" || result.kind === "noMicrophone") onJudged(undefined);
    else setMessage(MESSAGES[result.kind] ?? "");
    setPhase("idle");
    if (result.kind === "refused") await showMicrophoneAccessDialog();
  };

  return {
    phase,
    message,
    /** The last recording, where there can be one. */
    ownVoice,
    /** Begins, or ends what has begun. */
    tap: () => (turn.current ? turn.current.stop() : void begin()),
  };
}

async function judge(learner: Learner, sentence: Said, guesses: readonly string[]) {
  const characters = new Set(guesses.flatMap(spokenForms).join(""));
  const readings = await loadReadings([...characters], learner.use(wordRepository));
  return assess(sentence, guesses, (character) => readings.get(character) ?? []);
}
