import { expect, test } from "vitest";
import { aLine, aText, aWord, seededChance } from "../../../rules/testing/index.ts";
import { DAY } from "../../../rules/time.ts";
import { newWordProgress, type WordProgress } from "../../../rules/words/wordProgress.ts";
import type { WordDetails } from "../../../rules/words/words.ts";
import { answerWord } from "../../../rules/words/wordSchedule.ts";
import { pictureOptions, wordOptions } from "./answerOptions.ts";
import { matchingPairs } from "./matchingPairs.ts";
import { indexText } from "./textIndex.ts";
import {
  continueSession,
  type Moment,
  noteAnswer,
  progressOfSession,
  type SessionMaterial,
  startSession,
} from "./trainingSession.ts";

const NOW = 1_000_000_000;
const WORDS = [
  aWord("你好", "nǐ hǎo", "hello"),
  aWord("谢谢", "xiè xie", "thanks"),
  aWord("再见", "zài jiàn", "goodbye"),
  aWord("吃饭", "chī fàn", "to eat"),
  aWord("喝水", "hē shuǐ", "to drink"),
  aWord("学习", "xué xí", "to study"),
];
const POOL = [
  ...WORDS,
  aWord("看见", "kàn jiàn", "to see"),
  aWord("他", "tā", "he"),
  aWord("她", "tā", "she"),
];
const material: SessionMaterial = { words: WORDS, pool: POOL, recent: [], plan: {} };

function moment(
  seed: number,
  progress = new Map<string, WordProgress>(),
): Moment & { progress: typeof progress } {
  return {
    learner: { hskLevel: 1, exerciseSettings: [], spokenToday: 0, speakingPausedUntil: 0 },
    progressOf: (word) => progress.get(word),
    progress,
    now: NOW,
    chance: seededChance(seed),
  };
}

/** Answers a whole session and tells what was asked, and which words were shown before. */
function practise(
  from: SessionMaterial,
  seed: number,
  isCorrect: (asked: number, word: string) => boolean = () => true,
  hskLevel = 1,
) {
  const beginner = moment(seed);
  const now = { ...beginner, learner: { ...beginner.learner, hskLevel } };
  let session = startSession(from, now);
  const asked: string[] = [];
  const shown: string[] = [];
  while (session.exercise && asked.length < 50) {
    const { word, type, isIntroduction, pairs = [] } = session.exercise;
    if (isIntroduction) {
      shown.push(word.word);
      session = continueSession(session, now);
      continue;
    }
    // Whatever is asked, the learner has seen it.
    for (const { word: one } of [{ word }, ...pairs])
      expect(shown.includes(one.word) || now.progress.has(one.word)).toBe(true);
    expect(progressOfSession(session), "something is left to answer").toBeLessThan(1);
    const right = isCorrect(asked.length, word.word);
    asked.push(`${word.word} ${type}`);
    const before = now.progress.get(word.word);
    const after = answerWord(before, { word: word.word, hskLevel: 1, exercise: type, isCorrect: right }, NOW);
    now.progress.set(word.word, after);
    const answered = noteAnswer(session, before, after, right);
    const done = progressOfSession(answered);
    session = continueSession(answered, now);
    expect(progressOfSession(session), "the bar never goes back").toBeGreaterThanOrEqual(done);
  }
  return { session, asked, shown, words: asked.map((one) => one.split(" ")[0]) };
}

test("each word is asked twice, never twice in a row, in another way, and all of them rise", () => {
  for (let seed = 0; seed < 50; seed++) {
    const { session, asked, words } = practise(material, seed);
    expect(asked).toHaveLength(12);
    expect(new Set(asked).size, `seed ${seed}`).toBe(12);
    expect(words.some((word, index) => word === words[index + 1])).toBe(false);
    expect(session.risen.size).toBe(6);
    expect(asked.filter((one) => one.includes("match")).length).toBeLessThanOrEqual(1);
  }
});

test("a mistake brings the word back at the end, in the way that failed", () => {
  const reading = { ...material, plan: { skills: ["reading"] } } as const;
  const { asked } = practise(reading, 3, (index) => index !== 8);
  expect(asked).toHaveLength(13);
  expect(asked[12]).toBe(asked[8]);
  // Failed in two ways, it comes back in the latest.
  for (let seed = 0; seed < 20; seed++) {
    const withoutPairs = { ...reading, canShow: (type: string) => !type.startsWith("match") };
    const twice = practise(withoutPairs, seed, (index, word) => index >= 12 || word !== "你好").asked;
    const [first, second, third] = twice.filter((one) => one.startsWith("你好"));
    expect([third, first === second], `seed ${seed}`).toEqual([second, false]);
  }
});

test("a word that follows itself brings no sentence twice in a row", () => {
  const text = indexText(aText([aLine("1", "我 想 吃饭 。")]));
  for (let seed = 0; seed < 50; seed++) {
    const now = moment(seed, new Map([["吃饭", { ...newWordProgress("吃饭", 1, 0), userWordLevel: 1 }]]));
    const first = startSession({ ...material, words: [WORDS[3]!], text }, now);
    const second = continueSession(first, now);
    const lines = [first, second].map(({ exercise }) => exercise?.sentence?.id);
    expect([second.exercise !== undefined, lines], `seed ${seed}`).not.toEqual([true, ["1", "1"]]);
  }
});

test("a word without a fitting exercise is left out, and nothing to practise ends at once", () => {
  const speaking = { ...material, plan: { skills: ["speaking"] } } as const;
  const withErhua = { ...speaking, words: [aWord("这儿", "zhè r", "here"), ...WORDS.slice(0, 2)] };
  expect(new Set(practise(withErhua, 1).words)).toEqual(new Set(["你好", "谢谢"]));
  const paused = moment(1);
  const learner = { ...paused.learner, speakingPausedUntil: NOW + 1 };
  expect(startSession(speaking, { ...paused, learner }).exercise).toBeUndefined();
});

test("sentences to speak have passed their check, and the text's own meaning is shown", () => {
  const words = { 吃饭: [{ here: "dine", pinyin: "chī fàn", tag: "v", english: "to have dinner" }] };
  const text = aText([
    aLine("good", "我 想 吃饭 。", { words }),
    aLine("latin", "我 用 APP 吃饭 。", { words }),
    aLine("short", "吃饭 吧 。", { words }),
  ]);
  const eat = WORDS.slice(3, 4);
  const ofText = (type: string) => ({
    ...material,
    words: eat,
    text: indexText(text),
    canShow: (shown: string) => shown === type,
  });
  const known = new Map([
    [
      "吃饭",
      {
        ...answerWord(undefined, { word: "吃饭", hskLevel: 1, exercise: "flashCard", isCorrect: true }, NOW),
        userWordLevel: 1,
      },
    ],
  ]);
  for (let seed = 0; seed < 20; seed++) {
    const spoken = startSession(ofText("speakingWithSentenceCharPinyin"), moment(seed, known)).exercise;
    expect(spoken).toMatchObject({ sentence: { id: "good" }, prompt: { english: "to have dinner" } });
    const ordered = startSession(ofText("arrangeSentencesWithEnglish"), moment(seed)).exercise;
    expect(ordered?.sentence?.id).not.toBe("short");
    const byEar = {
      ...ofText("arrangeSentencesWithAudio"),
      canHear: ({ id }: { id: string }) => id === "latin",
    };
    expect(startSession(byEar, moment(seed, known)).exercise?.sentence?.id).toBe("latin");
  }
});

test("a card of 你 says you, also where the text has 你的", () => {
  const words = { 你: [{ here: "your", pinyin: "nǐ", tag: "", english: "your" }] };
  const text = indexText(aText([aLine("1", "你 的 茶 。", { words })]));
  const session = startSession({ ...material, words: [aWord("你", "nǐ", "you")], text }, moment(1));
  expect(session.exercise?.prompt.english).toBe("you");
});

test.each([
  ["to touch", "to contact; connection"],
  ["to contact", "to contact"],
  ["connection", "to contact; connection"],
])("a text where 联系 is “%s” asks it alone as “%s”", (english, asked) => {
  const words = { 联系: [{ here: "touch", pinyin: "lián xì", tag: "", english }] };
  const text = indexText(aText([aLine("1", "我们 没 联系 了 。", { words })]));
  const contact = aWord("联系", "lián xì", "to contact; connection");
  const reading = { ...material, words: [contact], text, plan: { skills: ["reading"] } } as const;
  expect(startSession(reading, moment(1)).exercise?.prompt.english).toBe(asked);
  // Its line still says what it means there.
  const inLine = { ...reading, plan: {}, canShow: (type: string) => type === "arrangeSentencesWithEnglish" };
  expect(startSession(inLine, moment(1)).next?.prompt.english).toBe(english);
});

test("pairs are five, hold the asked word, and no two partners are alike", () => {
  const see = aWord("看到", "kàn dào", "to see");
  const others = [aWord("见到", "jiàn dào", "to see"), aWord("看道", "kàn dào", "a way of seeing"), ...POOL];
  for (let seed = 0; seed < 20; seed++) {
    for (const type of ["pinyin", "english"] as const) {
      const pairs = matchingPairs(type, see, [see, ...WORDS.slice(0, 1)], others, seededChance(seed)) ?? [];
      expect(pairs.map(({ word }) => word)).toContain(see);
      expect(new Set(pairs.map(({ partner }) => partner)).size).toBe(5);
    }
  }
  expect(matchingPairs("pinyin", aWord("我", "wǒ", "I"), WORDS, POOL, Math.random)).toBeUndefined();

  const teach = {
    ...aWord("教", "jiāo", "to teach"),
    readings: { jiào: { pinyin: "jiào", entries: [] } },
  };
  const single = [aWord("叫", "jiào", "to call"), ...Array.from("一二三四", (one) => aWord(one, one, one))];
  const fitting = matchingPairs("pinyin", teach, [teach], single, seededChance(1));
  expect(fitting?.map(({ word }) => word.word).join("")).toBe("教一二三四");
});

/** All tiles that chance may lay around a word. */
function tilesOf(kind: "characters" | "pinyin" | "english", word: WordDetails, pool: readonly WordDetails[]) {
  const { pinyin = "", english = "", tag = "" } = word.primary;
  const drawn = Array.from({ length: 30 }, (_, seed) => {
    const choice = wordOptions(kind, word, { pinyin, english, tag }, pool, seededChance(seed));
    return { ...choice, right: choice.correct.map((index) => choice.options[index]) };
  });
  return { first: drawn[0]!, all: new Set(drawn.flatMap(({ options }) => options)) };
}

test("every right option is drawn, and nothing else that would be right", () => {
  const mother = aWord("妈妈", "mā ma", "mum (mother of a child)");
  const pool = [...POOL, aWord("她们", "tā men", "they"), aWord("娘", "niáng", "mum (mother of a child)")];
  const characters = tilesOf("characters", mother, pool).first;
  expect([characters.options.length, ...characters.right]).toEqual([9, "妈", "妈"]);
  const english = tilesOf("english", mother, pool);
  expect(english.first.options).toHaveLength(6);
  expect([...english.all].filter((option) => option.includes("mum"))).toHaveLength(1);
  const he = tilesOf("characters", POOL[7]!, pool).all;
  expect([he.has("他"), he.has("她"), he.has("们")]).toEqual([true, false, true]);
  // Another tile is never right as well, whatever else stands on either of the two.
  const know = aWord("知道", "zhī dào", "to know");
  const meet = aWord("认识", "rèn shi", "to know (a person); to get to know");
  for (const asked of [know, meet]) {
    const tiles = [...tilesOf("english", asked, [know, meet, ...POOL]).all];
    expect(tiles.filter((option) => option.includes("know"))).toHaveLength(1);
  }
  const famous = aWord("著名", "zhù míng", "famous");
  expect(tilesOf("characters", famous, [aWord("着急", "zháo jí", "anxious"), ...POOL]).all).not.toContain(
    "着",
  );
  // Who learned yì qǐ finds one tile for 一.
  const together = aWord("一起", "yī qǐ", "together");
  const pinyin = tilesOf("pinyin", together, [aWord("意思", "yì sī", "meaning"), ...POOL]).all;
  expect([pinyin.has("yī"), pinyin.has("yì"), pinyin.has("sī")]).toEqual([true, false, true]);
  // Dictionaries write tone marks apart, lessons don't: the same syllable must not stand there twice.
  const tea = aWord("茶", "chá".normalize("NFD"), "tea");
  const shown = { pinyin: "chá", english: "tea", tag: "" };
  expect(wordOptions("pinyin", tea, shown, [tea], seededChance(1)).options).toEqual(["chá"]);
});

test.each([
  ["拍照", "pāi zhào", "to take photos", "照相", "to take a photo"],
  ["蓝", "lán", "blue", "青", "blue (color)"],
  ["左", "zuǒ", "left", "右", "left (side)"],
  ["怕", "pà", "to be afraid", "愁", "to be afraid of (sb)"],
])("%s (%s, %s) never stands beside %s, %s", (word, pinyin, english, other, theirs) => {
  const [asked, near] = [aWord(word, pinyin, english), aWord(other, "a a", theirs)];
  const pool = [near, ...POOL];
  const characters = Array.from(other).filter((character) => !word.includes(character));
  const chosen = Array.from(
    { length: 20 },
    (_, seed) => pictureOptions(asked, pool, seededChance(seed)).options,
  );
  const tiles = [...tilesOf("characters", asked, pool).all, ...tilesOf("english", asked, pool).all];
  expect(
    [...tiles, ...chosen.flat()].filter((tile) => [theirs, other, ...characters].includes(tile)),
  ).toEqual([]);
  const many = [...POOL, "一", "二", "三", "四", "五"].map((one) =>
    typeof one === "string" ? aWord(one, one, one) : one,
  );
  const pairs = matchingPairs("english", asked, [asked, near], [near, ...many], seededChance(1));
  expect(pairs?.some((pair) => pair.word === near)).not.toBe(true);
});

test("a light syllable doesn't stand beside the same with a tone, nor does one picture fit two words", () => {
  const goBack = aWord("回去", "huí qu", "to go back");
  expect([...tilesOf("pinyin", goBack, [aWord("去", "qù", "to go"), ...POOL]).all]).not.toContain("qù");
  const [dad, father] = [aWord("爸爸", "bà ba", "dad"), aWord("父亲", "fù qīn", "parent")];
  expect(pictureOptions(dad, [father, ...POOL], seededChance(1)).options).not.toContain("父亲");
});

test("characters that nobody has shown yet are not asked from memory", () => {
  for (let seed = 0; seed < 20; seed++) {
    const { asked } = practise({ ...material, plan: { skills: ["reading", "writing", "speaking"] } }, seed);
    const first = WORDS.map(({ word }) => asked.find((one) => one.startsWith(word)));
    expect(first.join(), `seed ${seed}`).not.toMatch(/writeChar|selectChar|speaking/);
  }
});

test.each([
  [undefined, 1],
  [["listening"], 2],
  [["writing"], 2],
] as const)("words never met are shown once before they are asked: %s", (skills, hskLevel) => {
  const { asked, shown } = practise(
    { ...material, plan: { ...(skills && { skills }) } },
    1,
    undefined,
    hskLevel,
  );
  expect(shown.toSorted()).toEqual(WORDS.map(({ word }) => word).toSorted());
  expect(asked).toHaveLength(12);
});

test("the card of a new word tells the meaning that is asked for behind it", () => {
  const meaning = (english: string) => ({ 学习: [{ here: "", pinyin: "xué xí", tag: "v", english }] });
  const lines = ["to study", "to learn", "studies"].map((english) =>
    aLine(english, "我 学习 。", { words: meaning(english) }),
  );
  const ofText = { ...material, words: WORDS.slice(5), text: indexText(aText(lines)) };
  for (let seed = 0; seed < 20; seed++) {
    const card = startSession(ofText, moment(seed));
    const question = continueSession(card, moment(seed + 1)).exercise;
    expect([card.exercise?.isIntroduction, question?.prompt]).toEqual([true, card.exercise?.prompt]);
  }
});

test("what the learner came to repeat is asked before new words are shown", () => {
  const met = WORDS.slice(3).map(({ word }) => [word, newWordProgress(word, 1, NOW)] as const);
  for (let seed = 0; seed < 20; seed++) {
    const now = moment(seed, new Map(met));
    let session = startSession(material, now);
    for (let asked = 0; asked < 3; asked++) {
      expect(session.exercise?.isIntroduction).toBeUndefined();
      session = continueSession(session, now);
    }
    expect(session.exercise?.isIntroduction).toBe(true);
  }
});

test("a word that was sent off for days is not asked again, unless it was only matched or passed over", () => {
  const known = answerWord(
    undefined,
    { word: "你好", hskLevel: 1, exercise: "flashCard", isCorrect: true },
    0,
  );
  const ready = { ...known, userWordLevel: 5, levelReachedDate: Array(6).fill(NOW - 33 * DAY) };
  const now = moment(1, new Map([["你好", ready]]));
  const start = startSession({ ...material, words: WORDS.slice(0, 1) }, now);
  const after = answerWord(ready, { word: "你好", hskLevel: 1, exercise: "flashCard", isCorrect: true }, NOW);
  now.progress.set("你好", after);
  expect(after.userWordLevel).toBe(6);
  // People see the highest level before and after.
  expect([...noteAnswer(start, ready, after, true).risen]).toEqual([]);
  expect([...noteAnswer(start, undefined, known, true).risen]).toEqual(["你好"]);
  expect(continueSession(noteAnswer(start, ready, after, true), now).exercise).toBeUndefined();
  expect(continueSession(start, now).exercise?.word.word).toBe("你好");
  const matched = noteAnswer({ ...start, position: -1 }, ready, after, true);
  expect(continueSession(matched, now).exercise?.word.word).toBe("你好");
});
