/*
 * Turns off one settings switch at a time and compares what kindsFor still offers with what it
 * offers when all are on. The helper merges the kinds of three word levels into one set, so a kind
 * counts as gone only when no stage offers it.
 */
import { expect, test } from "vitest";
import { EXERCISE_SWITCHES, type ExerciseSwitch } from "../../../rules/people/settings.ts";
import { newWordProgress } from "../../../rules/words/wordProgress.ts";
import { kindsFor } from "./chooseKinds.ts";

/** Everything that may come for new words, those on their way, and known ones. */
function kindsWithout(off?: ExerciseSwitch) {
  const exerciseSettings = Array.from({ length: 8 }, (_, index) => !off || index !== EXERCISE_SWITCHES[off]);
  // Level 1 is needed for selectPinyinWithAudio, and the two zeros keep speech from being ruled
  // out.
  const learner = { hskLevel: 1, exerciseSettings, spokenToday: 0, speakingPausedUntil: 0 };
  // stageOf turns these levels into stages 0, 1 and 2.
  const kinds = [-1, 1, 2].flatMap((userWordLevel) =>
    kindsFor({ ...newWordProgress("茶", 1, 0), userWordLevel }, {}, learner, 0, () => true),
  );
  return new Set<string>(kinds);
}

test.each<[ExerciseSwitch, string[]]>([
  ["characterWriting", ["writeCharWithPinyinAndEnglish"]],
  ["listening", ["selectPinyinWithAudio", "selectCharWithAudio", "arrangeSentencesWithAudio"]],
  [
    "pinyin",
    ["selectPinyinWithAudio", "selectCharWithPinyin", "selectPinyinWithChar", "matchCharsWithPinyin"],
  ],
  ["sentenceWriting", ["writeAnswerToOpenQuestion"]],
  ["imageMatching", ["selectCharWithIcon"]],
  ["wordMatching", ["matchCharsWithPinyin", "matchCharsWithTranslation"]],
  ["speaking", ["speakingWithWordCharPinyin", "speakingWithSentenceCharPinyin"]],
])("the switch for %s turns off no other exercises than these", (off, kinds) => {
  const left = kindsWithout(off);
  expect(new Set([...kindsWithout()].filter((kind) => !left.has(kind)))).toEqual(new Set(kinds));
});
