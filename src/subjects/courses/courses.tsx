/** The two courses for those who have never seen a character, page by page. */

import { createElement, type ComponentType, type ReactElement } from "react";
import { Icon } from "../../controls/index.ts";
import type { SpokenWord } from "../../rules/words/wordHere.ts";
import { CourseDrawing, WordDrawing } from "./CourseDrawing.tsx";
import { CharactersIntroPage } from "./pages/CharactersIntroPage.tsx";
import { CharacterWritingIntroPage } from "./pages/CharacterWritingIntroPage.tsx";
import { FinalOnlyPage } from "./pages/FinalOnlyPage.tsx";
import { IntroCheckPage } from "./pages/IntroCheckPage.tsx";
import { LessonCompletePage } from "./pages/LessonCompletePage.tsx";
import { PinyinMethodPage } from "./pages/PinyinMethodPage.tsx";
import { PinyinTablePage } from "./pages/PinyinTablePage.tsx";
import { PronunciationIntroPage } from "./pages/PronunciationIntroPage.tsx";
import { SyllablePartsPage } from "./pages/SyllablePartsPage.tsx";
import { TonalLanguagePage } from "./pages/TonalLanguagePage.tsx";
import { ToneMapPage } from "./pages/ToneMapPage.tsx";
import { TonePage } from "./pages/TonePage.tsx";
import { ToneQuizPage } from "./pages/ToneQuizPage.tsx";
import { WordCombinationPage } from "./pages/WordCombinationPage.tsx";
import { WritingIntroPage } from "./pages/WritingIntroPage.tsx";
import leader from "./pictures/leader.svg";
import scolding from "./pictures/scolding.svg";
import sesame from "./pictures/sesame.svg";
import type { TaughtWord } from "./taughtWord.ts";
import type { TonedSyllable } from "./tones.ts";

export interface Course {
  readonly pages: readonly ReactElement[];
  /** What can be heard in it, in the order of the pages. */
  readonly words: readonly SpokenWord[];
  /** What is written in it. */
  readonly characters: readonly string[];
}

const page = <Content extends object>(kind: ComponentType<Content>, content: Content) =>
  createElement(kind, content);

const YOU: TaughtWord = { word: "你", pinyin: "nǐ", meaning: "you" };
const GOOD: TaughtWord = { word: "好", pinyin: "hǎo", meaning: "good" };
const HELLO: TaughtWord = { word: "你好", pinyin: "nǐ hǎo", meaning: "Hello" };
const MOUNTAIN: SpokenWord = { word: "山", pinyin: "shān" };
const MOUTH: SpokenWord = { word: "口", pinyin: "kǒu" };

const basics: Course = {
  words: [YOU, HELLO, MOUNTAIN, MOUTH],
  characters: [MOUTH.word],
  pages: [
    page(CharactersIntroPage, { word: YOU }),
    page(WordCombinationPage, { characters: [YOU, GOOD], word: HELLO }),
    page(IntroCheckPage, {
      word: MOUNTAIN,
      picture: <WordDrawing word="山" />,
      prompt: "Guess the meaning of this character,\nleft or right?",
      options: ["mountain", "water"],
      answer: "mountain",
      correct: "You got it correct!",
      praise: "Good one!",
    }),
    page(IntroCheckPage, {
      word: MOUTH,
      picture: <WordDrawing word="嘴" />,
      prompt: "What about this character,\nleft or right?",
      options: ["mouth", "people"],
      answer: "mouth",
      correct: "You got it correct again!",
      praise: "Well done!",
      followUp:
        "You may find that some characters are relatively easy to remember. Vexilo will also provide helpful " +
        "tricks to ensure better retention in the future",
    }),
    page(WritingIntroPage, {
      character: MOUTH.word,
      title: "How to write a character?",
      text: "Let's start with what we just learned\n口 (mouth)",
      tip: (
        <>
          Press the <Icon name="play" size="small" /> button to see how the character is written
        </>
      ),
      watchFirst: true,
      button: "Try to write it",
    }),
    page(WritingIntroPage, {
      character: MOUTH.word,
      text: "Try to write 口 below",
      button: "Continue",
    }),
    page(CharacterWritingIntroPage, { picture: <WordDrawing word="写" /> }),
    page(LessonCompletePage, {
      course: "_0",
      sentence:
        "on successfully completing your first lesson with Vexilo! As you embark on this language journey, " +
        "remember that each minute spent learning brings you closer to fluency.\n\nAfter 1000 minutes of " +
        "dedicated study, you'll be fully equipped to engage in meaningful conversations with native Chinese " +
        "speakers.",
      text: "Let's start the journey!",
      button: "Start my journey",
    }),
  ],
};

const A: readonly TonedSyllable[] = [
  { word: "锕", pinyin: "ā", tone: 1 },
  { word: "啊", pinyin: "á", tone: 2 },
  { word: "啊", pinyin: "ǎ", tone: 3 },
  { word: "啊", pinyin: "à", tone: 4 },
];
const MOTHER: TonedSyllable = { word: "妈", pinyin: "mā", tone: 1 };
const SESAME: TonedSyllable = { word: "麻", pinyin: "má", tone: 2 };
const HORSE: TonedSyllable = { word: "马", pinyin: "mǎ", tone: 3 };
const SCOLD: TonedSyllable = { word: "骂", pinyin: "mà", tone: 4 };
const WITHOUT_INITIAL: readonly TonedSyllable[] = [
  { word: "爱", pinyin: "ài", tone: 4 },
  { word: "饿", pinyin: "è", tone: 4 },
  { word: "欧", pinyin: "ōu", tone: 1 },
  { word: "恩", pinyin: "ēn", tone: 1 },
];

const pronunciation: Course = {
  words: [YOU, GOOD, MOUTH, ...A, MOTHER, SESAME, HORSE, SCOLD, ...WITHOUT_INITIAL],
  characters: [],
  pages: [
    page(PronunciationIntroPage, { word: YOU }),
    page(SyllablePartsPage, { word: YOU }),
    page(IntroCheckPage, {
      word: GOOD,
      prompt: "Let's try some examples",
      options: ["hǎo", "dì"],
      answer: "hǎo",
      correct: "Congratulations on your first correct Pinyin lesson!",
      followUp: "Let's try another one",
    }),
    page(IntroCheckPage, {
      word: MOUTH,
      prompt: "What about the character below?",
      options: ["kǒu", "bèi"],
      answer: "kǒu",
      correct: "It's easy right? After learning Pinyin, you can start tapping them on the keyboard",
      followUp: "Next let's go a bit deeper into Pinyin",
    }),
    page(TonalLanguagePage, { picture: <WordDrawing word="鸟" /> }),
    page(ToneMapPage, { syllables: A }),
    page(TonePage, {
      syllable: MOTHER,
      name: "First tone",
      picture: <WordDrawing word="妈妈" />,
      meaning: "mother",
      isFirst: true,
    }),
    page(TonePage, {
      syllable: SESAME,
      name: "Second tone",
      picture: <CourseDrawing src={sesame} />,
      meaning: "sesame",
    }),
    page(TonePage, {
      syllable: HORSE,
      name: "Third tone",
      picture: <WordDrawing word="马" />,
      meaning: "horse",
    }),
    page(TonePage, {
      syllable: SCOLD,
      name: "Fourth tone",
      picture: <CourseDrawing src={scolding} />,
      meaning: "scold",
    }),
    page(ToneQuizPage, { syllables: [MOTHER, SESAME, HORSE, SCOLD] }),
    page(FinalOnlyPage, { syllables: WITHOUT_INITIAL }),
    page(PinyinTablePage, {}),
    page(PinyinMethodPage, { picture: <CourseDrawing src={leader} /> }),
    page(LessonCompletePage, {
      course: "_1",
      sentence: "on completing this introductory lesson with Vexilo!",
      text:
        "You are now prepared to engage in our realistic, scenario-based conversations for a more immersive " +
        "learning experience",
      button: "Complete lesson",
    }),
  ],
};

/** By the ids under which the learning path knows them. */
export const COURSES: Readonly<Record<string, Course>> = { _0: basics, _1: pronunciation };
