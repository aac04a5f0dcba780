import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Unasked } from "../../controls/index.ts";
import type { SoundEnding, PlayOptions, Sound } from "../../learner/sound/soundPlayer.ts";
import { aLearner, anMp3, type LearnerWishes } from "../../learner/testing/index.ts";
import type { LearningText } from "../../rules/texts/texts.ts";
import { newWordProgress } from "../../rules/words/wordProgress.ts";
import { outlineOf } from "./outline.ts";
import { Reader } from "./reader.ts";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const line = (id: string, speaker: string | undefined, words: string, groupId = "1") => ({
  id,
  groupId,
  tSimplified: words.split(" "),
  tPinyin: words.split(" "),
  translation: id,
  positions: {},
  words: {},
  ...(speaker ? { speaker } : {}),
});

const aText = (speakers: (string | undefined)[]) =>
  ({
    textId: "8031",
    hskLevel: 1,
    learningTextType: "lesson",
    words: [],
    sentences: [
      line("title", undefined, "你好"),
      ...speakers.map((who, index) => line(`l${index + 1}`, who, "你 好 吗")),
    ],
  }) as unknown as LearningText;

/** A player whose sounds end when the test says so; `missing` recordings end at once. */
function aPlayer({ missing = false } = {}) {
  const playing: { path: string; end: (ending: SoundEnding) => void; options: PlayOptions }[] = [];
  const play = ({ path }: Pick<Sound, "path">, options: PlayOptions = {}) =>
    new Promise<SoundEnding>((end) => {
      playing.push({ path, end, options });
      if (missing) end("missing");
      else options.onStart?.();
    });
  return {
    playing,
    paths: () => playing.map(({ path }) => path.replace(/^.*\/|\.mp3/g, "")),
    async end() {
      playing.at(-1)!.end("finished");
      await vi.advanceTimersByTimeAsync(0);
    },
    play,
    playFile: (_: unknown, options?: PlayOptions) => play({ path: "joined" }, options),
    changeRate: () => {},
    stop: () => playing.at(-1)?.end("stopped"),
  };
}

/** The server says that it has none. */
const noSounds = {
  load: async () => undefined,
  onPhone: async () => undefined,
  isRecorded: async () => false,
  isMissing: () => true,
};

async function open(
  text: LearningText,
  {
    missing = false,
    openUnasked = opensAtOnce,
    unheard = () => {},
    brokenOff = () => {},
    sounds = noSounds,
    ...wishes
  }: LearnerWishes &
    Partial<
      Pick<ConstructorParameters<typeof Reader>[1], "openUnasked" | "unheard" | "brokenOff" | "sounds">
    > & {
      missing?: boolean;
    } = {},
) {
  const player = aPlayer({ missing });
  const learnerWith = aLearner(wishes);
  await learnerWith.learner.ready;
  const reader = new Reader(text, {
    learner: learnerWith.learner,
    player,
    words: { levels: undefined, kindsOf: async () => () => "" },
    openUnasked,
    unheard,
    brokenOff,
    sounds,
  });
  reader.open();
  return {
    reader,
    player,
    ...learnerWith,
  };
}

/** Opens at once: nothing else is open. */
const opensAtOnce = ({ open: openNow }: Unasked) => {
  openNow();
  return () => {};
};

const shown = (reader: Reader) =>
  reader.flow.items.map((item) => (item.kind === "line" ? item.line : item.kind));
const passes = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds);

async function listen(reader: Reader) {
  reader.listening.toggle();
  await passes(0);
}

test("a dialogue starts by itself, plays each new line and keeps the place", async () => {
  const { reader, player, learner } = await open(aText(["A", "A", "B"]));
  await passes(500);
  expect([shown(reader), player.paths(), reader.button.enabled]).toEqual([[1], ["l1"], false]);
  await player.end();
  expect([shown(reader), player.paths()]).toEqual([
    [1, 2],
    ["l1", "l2"],
  ]);
  await player.end();
  expect(reader.button).toMatchObject({ label: "Continue", enabled: true });
  expect(learner.textProgress.records.get("8031")?.dialogueProgress).toBe(2);
  reader.close();
});

test("a text that was corrected meanwhile goes on at the same line, and one with other lines where it was left", async () => {
  const { reader, player } = await open(aText(["A", "A", "B"]));
  await passes(500);
  await player.end();
  await player.end();
  const corrected = await open(aText(["A", "A", "B"]));
  corrected.reader.goOnFrom(reader);
  expect([shown(corrected.reader), corrected.reader.button.enabled]).toEqual([[1, 2], true]);
  const longer = await open(aText(["A", "A", "A", "B"]));
  longer.reader.goOnFrom(reader);
  expect(shown(longer.reader)).toEqual([]);
  for (const one of [reader, corrected.reader, longer.reader]) one.close();
});

test("a short text read to its end is no new one, however quickly", async () => {
  const { reader, player, learner } = await open(aText(["A", "B"]));
  await passes(500);
  await player.end();
  reader.continue();
  await player.end();
  expect(learner.textProgress.records.get("8031")?.read).toBe(false);
  reader.continue();
  expect([reader.flow.step, learner.textProgress.records.get("8031")?.read]).toEqual(["finished", true]);
  reader.close();
});

test("the new words of a line are shown once it was heard, and met when their cards are closed", async () => {
  const text = { ...aText(["A", "B"]), words: ["你", "好"] };
  const { reader, player, learner } = await open(text);
  learner.wordProgress.save({ ...newWordProgress("好", 1, 0), userWordLevel: 2 });
  await passes(500);
  await player.end();
  expect([reader.cards.shown, reader.button.enabled]).toEqual([{ line: 1, words: ["你"] }, false]);
  reader.cards.close();
  expect([reader.cards.shown, reader.button.enabled]).toEqual([null, true]);
  reader.cards.show(1);
  reader.cards.close();
  expect(["你", "好"].map((word) => learner.wordProgress.records.get(word)?.userWordLevel)).toEqual([-1, 2]);
  reader.close();

  // As long as no level is known, every word of a harder text looks new.
  const harder = await open({ ...text, hskLevel: 2 });
  await passes(500);
  await harder.player.end();
  expect(harder.reader.cards.shown).toBeNull();
  harder.reader.close();
});

test("new words wait while something else is open, and go when reading goes on", async () => {
  const line: Unasked[] = [];
  const waits = (one: Unasked) => {
    line.push(one);
    return () => void line.splice(line.indexOf(one), 1);
  };
  const text = { ...aText(["A", "A", "B"]), words: ["你"] };
  const { reader, player } = await open(text, { openUnasked: waits });
  await passes(500);
  await player.end();
  expect([reader.cards.shown, shown(reader), reader.button.enabled]).toEqual([null, [1], true]);
  line[0]!.open();
  expect(reader.cards.shown).toEqual({ line: 1, words: ["你"] });
  reader.cards.close();
  reader.continue();
  expect(line).toEqual([]);
  reader.close();
});

test("whoever reads on while a line of a story sounds gets no cards about it", async () => {
  const { reader, player } = await open({ ...aText([undefined, undefined]), words: ["你"] });
  await passes(500);
  void reader.play([1]);
  reader.press();
  await player.end();
  expect([shown(reader), reader.cards.shown]).toEqual([[1, 2], null]);
  reader.close();
});

test("what can't be heard is told to whoever asked for it", async () => {
  const unheard = vi.fn<() => void>();
  const { reader } = await open(aText([undefined, undefined]), { missing: true, unheard });
  await passes(500);
  expect(unheard).not.toHaveBeenCalled();
  await reader.play([1]);
  expect(unheard).toHaveBeenCalledTimes(1);
  reader.listening.toggle();
  await passes(0);
  expect([reader.listening.isOn, unheard.mock.calls.length]).toEqual([false, 2]);
  reader.close();
});

test("looking up words leaves an open exercise as it is, and an answer belongs to its own", async () => {
  const question = { question: "?", correct: "a", incorrect: ["b"], groupId: "1" };
  const text = { ...aText(["A", "B", "A"]), words: ["你"], choiceQuestions: [question] };
  const { reader, player, learner } = await open(text);
  const goOn = async () => {
    reader.press();
    await player.end();
    reader.cards.close();
  };
  await passes(500);
  await player.end();
  reader.cards.close();
  await goOn();
  expect([shown(reader), reader.button.enabled]).toEqual([[1, "choice"], false]);
  // Whoever leaves now finds line 1 again, and then an exercise.
  expect(learner.textProgress.records.get("8031")?.dialogueProgress).toBe(1);
  reader.cards.show(1);
  reader.cards.close();
  const answer = { ...reader.choices.get(1)!, chosen: 0 };
  reader.choose(1, answer);
  expect(reader.button.label).toBe("Check");
  await goOn();
  await goOn();
  await goOn();
  expect(shown(reader)).toEqual([1, "choice", 2, "choice"]);
  reader.choose(1, answer);
  expect(reader.button).toMatchObject({ label: "Continue", enabled: false });
  reader.close();
});

test("without any sound reading goes on: silent lines follow after a moment, late or covered ones hold nobody up", async () => {
  const silent = await open(aText(["A", "A", "B"]), { missing: true });
  await passes(500 + 700 + 700);
  expect([shown(silent.reader), silent.reader.button.enabled]).toEqual([[1, 2], true]);
  silent.reader.close();

  const covered = await open(aText(["A", "A", "B"]), { missing: true });
  await passes(500);
  covered.reader.close();
  covered.reader.open();
  expect([shown(covered.reader), covered.reader.button.enabled]).toEqual([[1], true]);
  covered.reader.close();

  const late = await open({ ...aText(["A"]), words: ["你"] });
  let end: (ending: SoundEnding) => void = () => {};
  late.player.play = () => new Promise<SoundEnding>((go) => (end = go));
  await passes(500 + 800);
  expect(late.reader.button.enabled).toBe(true);
  late.reader.press();
  end("finished");
  await passes(0);
  expect([shown(late.reader), late.reader.cards.shown]).toEqual([[1, "end"], null]);
  late.reader.close();
});

test("a text opened again shows the lines before its place", async () => {
  const documents = {
    "cn_articles_user_progress/ada_8031": {
      text_id: "8031",
      user_id: "ada",
      level: 1,
      learning_text_type: "lesson",
      dialogue_progress: 3,
    },
  };
  const { reader } = await open(aText(["A", "B", "A", "B"]), { documents });
  expect(shown(reader)).toEqual([1, 2]);
  await passes(500);
  expect(shown(reader)).toEqual([1, 2, 3]);
  reader.close();
});

test("a text read to its end opens whole, with the end below it", async () => {
  const { reader, learner } = await open(aText([undefined, undefined]));
  await passes(500);
  for (let tap = 0; tap < 2; tap++) reader.press();
  expect([shown(reader), learner.textProgress.records.get("8031")?.dialogueProgress]).toEqual([
    [1, 2, "end"],
    3,
  ]);
  reader.close();
});

test("listening reads the revealed lines in turn and goes on from a tapped word", async () => {
  const { reader, player } = await open(aText([undefined, undefined, undefined]));
  await passes(500);
  for (let tap = 0; tap < 2; tap++) reader.press();
  await listen(reader);
  await player.end();
  expect(player.paths()).toEqual(["l1", "l2"]);
  reader.tapWord({ line: 3, word: 1 });
  expect([reader.listening.isOn, reader.tapped]).toEqual([false, { line: 3, word: 1 }]);
  await listen(reader);
  expect([player.paths().at(-1), player.playing.at(-1)!.options.fromWord]).toEqual(["l3", 1]);
  await player.end();
  expect(reader.listening.isOn).toBe(false);
  reader.tapWord({ line: 3, word: 1 });
  expect(reader.tapped).toBeNull();
  reader.close();
});

test("listening goes on where it was paused, also by the phone and in the last line; after the end it starts over", async () => {
  const { reader, player } = await open(aText([undefined, undefined]));
  await passes(500);
  reader.press();
  await listen(reader);
  await player.end();
  player.playing.at(-1)!.options.onWord?.(1);
  player.playing.at(-1)!.end("stopped");
  await passes(0);
  expect([player.paths(), reader.listening.isOn]).toEqual([["l1", "l2"], false]);
  await listen(reader);
  expect([player.paths().at(-1), player.playing.at(-1)!.options.fromWord]).toEqual(["l2", 1]);
  await player.end();
  await listen(reader);
  expect(player.paths().at(-1)).toBe("l1");
  reader.close();
});

test("listening shows of each line when its sound is still on its way", async () => {
  const { reader, player } = await open(aText([undefined, undefined]));
  await passes(500);
  reader.press();
  reader.listening.toggle();
  await passes(400);
  expect(reader.listening.isWaiting).toBe(false);
  player.play = () => new Promise(() => {});
  await player.end();
  await passes(400);
  expect(reader.listening.isWaiting).toBe(true);
  reader.close();
  expect(reader.listening.isWaiting).toBe(false);
});

/** Sounds that have come to the phone, by their names; the server has all others, when there is a line. */
function soundsOnPhone(...names: string[]) {
  const sounds = new Map(names.map((name) => [name, anMp3(100)]));
  const find = async (path: string) => {
    const file = sounds.get(path.replace(/^.*\/|\.mp3/g, ""));
    return file && { file: new Blob([file]), wordStarts: [50, 900, 1800], synthesised: true };
  };
  return {
    sounds,
    load: find,
    onPhone: find,
    isRecorded: async () => sounds.has("8031"),
    isMissing: () => false,
  };
}

test("in a tunnel listening is heard as one sound as far as it is on the phone, says why it ends, and goes on there", async () => {
  const files = soundsOnPhone("l1", "l2", "l3");
  const brokenOff = vi.fn<() => void>();
  const { reader, player } = await open(aText(["A", "B", "A", "B", "A"]), { sounds: files, brokenOff });
  reader.switchMode();
  await listen(reader);
  const { options } = player.playing.at(-1)!;
  options.onWord!(4);
  expect([player.paths(), reader.listening.spoken]).toEqual([["joined"], { line: 2, word: 1 }]);

  // As on the lock screen: it is the same sound that goes on.
  reader.listening.pause();
  await listen(reader);
  expect([player.paths(), player.playing.at(-1)!.options.fromWord]).toEqual([["joined", "joined"], 4]);
  player.play = async () => "missing";
  await player.end();
  expect([reader.listening.isOn, reader.listening.spoken, brokenOff.mock.calls.length]).toEqual([
    false,
    { line: 4, word: 0 },
    1,
  ]);

  files.sounds.set("l4", anMp3(100)).set("l5", anMp3(100));
  await listen(reader);
  player.playing.at(-1)!.options.onWord!(0);
  expect(reader.listening.spoken).toEqual({ line: 4, word: 0 });
  await player.end();
  expect([reader.listening.isOn, brokenOff.mock.calls.length]).toEqual([false, 1]);
  reader.close();
});

test("who listens while the text is corrected hears on at the same word", async () => {
  const files = soundsOnPhone("l1", "l2", "l3");
  const before = await open(aText(["A", "B", "A"]), { sounds: files });
  before.reader.switchMode();
  await listen(before.reader);
  before.player.playing.at(-1)!.options.onWord!(4);
  const { reader, player } = await open(aText(["A", "B", "A"]), { sounds: files });
  reader.close();
  reader.goOnFrom(before.reader);
  before.reader.close();
  reader.open();
  await passes(0);
  expect([reader.listening.isOn, player.playing.at(-1)!.options.fromWord]).toEqual([true, 1]);
  reader.close();
});

test("the phone's own voice reads the lines that don't come, without another wait, until they are there again", async () => {
  const files = soundsOnPhone("l1", "l4");
  const { reader, player } = await open(aText(["A", "B", "A", "B"]), { sounds: files });
  reader.switchMode();
  await listen(reader);
  for (let line = 0; line < 3; line++) await player.end();
  expect(player.paths()).toEqual(["joined", "l2", "l3", "joined"]);
  const patience = player.playing.map(({ options }) => options.patienceBesideVoice);
  expect(patience).toEqual([undefined, 1500, 0, undefined]);
  reader.close();
});

test("a minute after a text was opened all of it is on the phone", async () => {
  const lines = Array.from({ length: 30 }, (_, index) => `l${index + 1}`);
  const files = { ...soundsOnPhone("title", ...lines), onPhone: async () => undefined };
  const load = vi.spyOn(files, "load");
  const { reader } = await open(aText(lines.map(() => "A")), { sounds: files });
  const asked = () => new Set(load.mock.calls.map(([path]) => path)).size;
  await vi.waitFor(() => expect(asked()).toBe(31), 60_000);
  reader.close();
});

test("the text's own recording goes first and on where it was paused, timed or not; without it the lines are read", async () => {
  const files = soundsOnPhone("8031");
  const { reader, player } = await open(aText([undefined, undefined]), { sounds: files });
  reader.switchMode();
  await listen(reader);
  const { from, onStop } = player.playing.at(-1)!.options;
  onStop!(4200);
  reader.listening.toggle();
  await listen(reader);
  expect([player.paths(), from, player.playing.at(-1)!.options.from]).toEqual([
    ["joined", "joined"],
    0,
    4200,
  ]);
  await player.end();
  await listen(reader);
  expect(player.playing.at(-1)!.options.from).toBe(0);
  player.playing.at(-1)!.end("missing");
  await passes(0);
  expect(player.paths().at(-1)).toBe("l1");
  reader.close();
});

test("on a dead line nobody waits to hear whether a text was recorded", async () => {
  const files = { ...soundsOnPhone("l1", "l2"), isRecorded: () => new Promise<boolean>(() => {}) };
  const { reader, player } = await open(aText([undefined, undefined]), { sounds: files });
  reader.switchMode();
  await listen(reader);
  expect(player.paths()).toEqual(["joined"]);
  reader.close();
});

test("looking at the words of a line while it sounds leaves none of them marked", async () => {
  const { reader, player } = await open(aText(["A", "B"]));
  await passes(500);
  player.playing.at(-1)!.options.onWord?.(1);
  expect(reader.listening.spoken).toEqual({ line: 1, word: 1 });
  reader.cards.show(1);
  expect(reader.listening.spoken).toBeNull();
  reader.close();
});

test("a paragraph is read line by line, until another line is wanted", async () => {
  const { reader, player } = await open(aText([undefined, undefined, undefined]));
  void reader.play([1, 2]);
  await player.end();
  expect(player.paths()).toEqual(["l1", "l2"]);
  void reader.play([3]);
  await passes(0);
  expect(player.paths()).toEqual(["l1", "l2", "l3"]);
  reader.close();
});

test("switching modes keeps one end and remembers the choice for this kind of text", async () => {
  const { reader, learner } = await open(aText(["A", "B"]));
  await passes(500);
  reader.switchMode();
  expect(shown(reader)).toEqual([1, 2, "end"]);
  expect(learner.preferences.value.articleSettings).toEqual([true, true, 1, false, true]);
  const again = new Reader(reader.text, {
    learner,
    player: aPlayer(),
    sounds: noSounds,
    words: { levels: undefined, kindsOf: async () => () => "" },
    openUnasked: opensAtOnce,
  });
  again.open();
  expect(shown(again)).toEqual([1, 2, "end"]);
  again.switchMode();
  await passes(1000);
  expect(shown(again)).toEqual([1]);
  again.close();
  reader.close();
});

test("the heart marks a text; it is read after half a minute, other pages not counted", async () => {
  const { reader, learner } = await open(aText(["A"]));
  reader.toggleFavorite();
  expect(reader.isFavorite).toBe(true);
  expect(learner.textProgress.records.get("8031")?.read).toBe(false);
  await passes(20_000);
  reader.close();
  await passes(20_000);
  reader.open();
  expect(learner.textProgress.records.get("8031")?.read).toBe(false);
  await passes(10_000);
  expect(learner.textProgress.records.get("8031")?.read).toBe(true);
  reader.close();
});

test("only timings that exist and don't fit are reported, and missing translations aren't asked for", async () => {
  const text = aText([undefined, undefined]);
  const [title, timed, none] = text.sentences;
  const sentences = [title!, { ...timed!, positions: { 0: ["你", 0, 10] } }, none!];
  const { cloud } = await open({ ...text, sentences });
  const reported = cloud.written.filter(({ path }) => path.startsWith("cn_articles_issues/"));
  expect(reported).toMatchObject([
    { path: "cn_articles_issues/8031_l1", data: { simp_length: 3, pos_length: 1 } },
  ]);
  const levels = new Map([["你", 1]]);
  const glossed = sentences.map((line, index) => ({ ...line, failed: index === 1 }));
  expect([...outlineOf({ sentences: glossed }, levels, 1).linesToArrange.values()]).toEqual([[2]]);
});
