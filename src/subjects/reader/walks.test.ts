import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { SoundEnding, PlayOptions } from "../../learner/sound/soundPlayer.ts";
import { aLearner } from "../../learner/testing/index.ts";
import { pick, shuffled } from "../../rules/chance.ts";
import { aLine, aText, seededChance, wander, type Ways } from "../../rules/testing/index.ts";
import { allPlaced } from "../exercises/index.ts";
import { isAsking } from "./flow.ts";
import { Reader } from "./reader.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const passes = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

const SPEAKERS = ["A", "A", "B", "A", "B", "B"];
const WORDS = ["你 好 吗", "我 喝 茶", "他 也 喝 茶"];

/** Every turn has a question, and a line to put in order. */
function theText(isDialogue: boolean) {
  const lines = SPEAKERS.map((speaker, index) =>
    aLine(`l${index + 1}`, WORDS[index % 3]!, {
      groupId: `g${Math.floor(index / 2)}`,
      ...(isDialogue && { speaker }),
    }),
  );
  const choiceQuestions = ["g0", "g1", "g2"].map((groupId) => ({
    groupId,
    question: `Who, in ${groupId}?`,
    correct: "he",
    incorrect: ["she", "they"],
  }));
  return aText([aLine("title", "喝 茶"), ...lines], { choiceQuestions, words: ["茶", "喝"] });
}

/** A learner who opens a text; sounds end, break off or never begin as chance has it. */
async function aReader(seed: number) {
  const chance = seededChance(seed);
  const sounds: ((ending: SoundEnding) => void)[] = [];
  const { learner, cloud } = aLearner({ random: chance });
  cloud.answers.hasLanguageModel = () => true;
  cloud.answers.judgeWordOrder = async () => {
    await new Promise((answer) => setTimeout(answer, chance() * 8000));
    return ["", "", chance() < 0.5, chance() < 0.8] as never;
  };
  await learner.ready;
  const play = (_: unknown, { onStart }: PlayOptions = {}) =>
    new Promise<SoundEnding>((end) => {
      if (chance() < 0.2) return end("missing");
      if (chance() < 0.8) onStart?.();
      sounds.push(end);
    });
  const player = {
    play,
    playFile: play,
    changeRate() {},
    stop: () => sounds.splice(0).forEach((end) => end("stopped")),
  };
  const reader = new Reader(theText(seed % 2 === 0), {
    learner,
    player,
    sounds: {
      load: async () => undefined,
      onPhone: async () => undefined,
      isRecorded: async () => false,
      isMissing: () => true,
    },
    words: { levels: new Map([["喝", 1]]), kindsOf: async () => () => "" },
    openUnasked({ open, fits }) {
      const opening = setTimeout(() => fits?.() !== false && open(), chance() < 0.5 ? 0 : 2000);
      return () => clearTimeout(opening);
    },
  });
  reader.open();
  return { reader, chance, sounds };
}

type Walk = Awaited<ReturnType<typeof aReader>>;

/** How far the learner is with the exercise in view. */
function exerciseOf({ flow, choices, orders }: Reader): "none" | "open" | "answered" | "judged" {
  const index = flow.items.length - 1;
  const [choosing, arranging] = [choices.get(index), orders.get(index)];
  if (!choosing && !arranging) return "none";
  if (choosing?.checked || arranging?.verdict) return "judged";
  return choosing?.chosen !== undefined || (arranging && allPlaced(arranging)) ? "answered" : "open";
}

/** All that can be done to a text, and all that can happen meanwhile. */
function waysOf({ reader, chance, sounds }: Walk): Ways {
  const { listening, flow, choices, orders } = reader;
  const line = pick(flow.items, chance);
  const number = line?.kind === "line" ? line.line : 0;
  const isFree = !reader.cards.shown;
  const index = flow.items.length - 1 - Math.floor(chance() * 2);
  const [choosing, arranging] = [choices.get(index), orders.get(index)];
  const put = (count: number) =>
    arranging !== undefined &&
    !arranging.verdict &&
    (() =>
      reader.arrange(index, {
        ...arranging,
        placed: shuffled([...arranging.tiles.keys()], chance).slice(0, count),
      }));
  const now: Ways = {
    "a second": () => passes(1000),
    "a moment": () => passes(100),
    "the sound ends": sounds.length > 0 && (() => sounds.shift()!("finished")),
    "the phone stops the sound": sounds.length > 0 && (() => sounds.shift()!("stopped")),
    "another page, and back": async () => {
      reader.close();
      await passes(chance() * 1000);
      reader.open();
    },
  };
  if (!isFree) return { ...now, "close the cards": reader.cards.close };
  return {
    ...now,
    [reader.button.label]: reader.button.enabled && flow.step !== "finished" && reader.press,
    choose:
      choosing?.checked === false &&
      (() => reader.choose(index, { ...choosing, chosen: Math.floor(chance() * 3) })),
    "place some words": put(Math.floor(chance() * 3)),
    "place all words": put(Infinity),
    "look up a word": () => reader.tapWord({ line: number, word: 0 }),
    "close the word": reader.closeWord,
    "words of a line": () => reader.cards.show(number),
    "hear a line": () => void reader.play([number]),
    listen: listening.toggle,
    restart: chance() < 0.1 && reader.restart,
    "change the mode": chance() < 0.1 && reader.switchMode,
  };
}

/** "Check" is there for the exercise in view, and only once that is answered. */
const checkButton = ({ reader }: Walk) =>
  expect([reader.button.label === "Check", isAsking(reader.flow)]).toEqual(
    { none: [false, false], open: [false, true], answered: [true, true], judged: [false, false] }[
      exerciseOf(reader)
    ],
  );

const ENOUGH = 60;

/** Plain reading from wherever somebody is. Answers with how it ended. */
async function readOn({ reader, sounds }: Walk) {
  if (!reader.style.isInteractive) reader.switchMode();
  for (let taps = 0; taps < ENOUGH && reader.flow.step !== "finished"; taps++) {
    sounds.splice(0).forEach((end) => end("finished"));
    await passes(10_000);
    reader.cards.close();
    const index = reader.flow.items.length - 1;
    const [choosing, arranging] = [reader.choices.get(index), reader.orders.get(index)];
    const isAsked = exerciseOf(reader) !== "none" && exerciseOf(reader) !== "judged";
    if (isAsked && choosing) reader.choose(index, { ...choosing, chosen: 0 });
    if (isAsked && arranging) reader.arrange(index, { ...arranging, placed: [...arranging.tiles.keys()] });
    if (reader.button.enabled) reader.press();
    await passes(10_000);
    if (isAsked && exerciseOf(reader) !== "judged") return "not judged";
  }
  return reader.flow.step;
}

test("10,000 random ways through texts: Check judges the exercise in view, and reading goes on to the end", async () => {
  for (let seed = 1; seed <= 100; seed++) {
    const walk = await aReader(seed);
    await wander(100, walk.chance, { ways: () => waysOf(walk), check: () => checkButton(walk) });
    expect(await readOn(walk)).toBe("finished");
    walk.reader.close();
  }
});
