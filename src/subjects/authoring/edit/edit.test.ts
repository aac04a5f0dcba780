/*
 * Drives the article editor through a made-up learner whose cloud answers from the test, so that
 * each case can look at what would be sent. The usual path is to type into rows by their key, look
 * at `kind` and `fault`, save, and compare the argument that `updateArticle` got. Other cases
 * carry unsaved work from one editor to the next with `toKeep` and `takeUp`, while the stored text
 * has changed in between. The last one checks the small helpers for glosses, usage and components
 * by themselves.
 */
import { expect, test, vi } from "vitest";
import { CloudError } from "../../../cloud/errors.ts";
import type { Argument } from "../../../cloud/functions.ts";
import { aLearner } from "../../../learner/testing/index.ts";
import { textRepository } from "../../../learner/texts/textRepository.ts";
import { translations } from "../../../learner/texts/translations.ts";
import type { Data } from "../../../rules/records/kinds.ts";
import {
  type DialogueLine,
  type LearningText,
  learningTextFromDocument,
} from "../../../rules/texts/texts.ts";
import { ArticleEditor } from "./articleEditor.ts";
import { between, chineseOf, type LineEdits, translationOf } from "./editorRows.ts";
import { markGlosses } from "./glosses.ts";
import { componentsFrom, componentsText } from "./matches.ts";
import { openEditors } from "./openEditors.ts";
import { usageOf } from "./usageOf.ts";

/**
 * Builds a stored line. Words are parted by blanks and readings by "|", one reading for each word:
 * "wǒ|cháng dà|le|。" gives four entries, while the flat `pinyin` becomes "wǒ cháng dà le" without
 * the mark. `more` comes last and so can replace any field, even `group_id`.
 */
const line = (id: string, words: string, pinyin: string, translation: string, more = {}) => ({
  id: `abc_${id}`,
  group_id: `abc_${id}`,
  t_simplified: words.split(" "),
  t_pinyin: pinyin.split("|"),
  pinyin: pinyin.replaceAll("|", " ").replace(" 。", ""),
  translation,
  ...more,
});
/**
 * The first sentence is the title. The second reads 长大 as "cháng dà", which the cases correct to
 * "zhǎng dà". The third is `failed`: its translation consists of word meanings and counts as empty
 * in the editor. Many expected values below depend on these three states.
 */
const DOCUMENT = {
  date: "2027-01-30",
  category: "food",
  hsk: 2,
  creator: "ada",
  sentences: [
    line("1", "长大", "zhǎng dà", "Growing up"),
    line("2", "我 长大 了 。", "wǒ|cháng dà|le|。", "I grew up.", { simplified_alt: ["我大了"] }),
    line("3", "我 喝 茶 。", "wǒ|hē|chá|。", "I · drink · tea", { failed: true }),
  ],
  choice_questions: [{ question: "What?", correct: "tea", incorrect: ["milk"], group_id: "abc_3" }],
};
const textFrom = (document: Data) =>
  learningTextFromDocument("abc", "private", document, () => {}) as LearningText;
const TEXT = textFrom(DOCUMENT);

/**
 * `answer` plays the server: the number it returns is what `save` resolves to, and what it throws
 * is a refusal. `sent()` gives the argument of the latest update, or undefined as long as there
 * was none.
 */
function anEditor(answer: (sent: Argument<"updateArticle">) => number = () => 20, text = TEXT) {
  const updateArticle = vi.fn<typeof answer>(answer);
  const documents = { "cn_articles_private/abc": { ...DOCUMENT, creator: "ada" } };
  const { learner } = aLearner({ documents, answers: { updateArticle, translateArticle: () => null } });
  const editor = new ArticleEditor(learner, text, 0);
  const sent = () => updateArticle.mock.lastCall?.[0];
  return { editor, sent, learner };
}

test("what was typed back leaves nothing, and the strongest change counts", async () => {
  const { editor, sent } = anEditor();
  editor.edit(1, { chinese: "我们长大了。" });
  expect(editor.kind).toBe("simplified");
  // Both fields say again what is stored: "chang2 da4" is the old reading written with digits.
  // Edits are compared with the line, so having typed something isn't a change in itself.
  editor.edit(1, { chinese: "我长大了。", pinyin: "wo3 chang2 da4 le" });
  expect([editor.kind, editor.hasChanges]).toEqual(["none", false]);
  // This row now has new pinyin and a new training translation. Pinyin is the stronger of the two
  // and names the kind; neither needs the server to look anything up.
  editor.edit(1, { pinyin: "wo3 zhang3 da4 le", training: "I am big" });
  expect([editor.kind, editor.needsToken]).toEqual(["pinyin", false]);
  // The old translation of this line counts as empty because it is `failed`, so the typed one is a
  // change. It outranks the pinyin of the other row and costs a token.
  editor.edit(2, { translation: "I drink tea." });
  expect([editor.kind, editor.needsToken]).toEqual(["translation", true]);
  expect(await editor.save()).toBe(20);
  expect(sent()?.sections).toEqual(["noChanges", "pinyinChanged", "translationChanged"]);
  const [title, corrected, translated] = sent()!.sentences;
  expect(title).toMatchObject({ id: "abc_1" });
  // The four typed syllables are dealt out to the words again: 长大 takes two, and the full stop
  // keeps its own entry. `simplifiedAlt` stays because the words are the same.
  expect(corrected).toMatchObject({
    tPinyin: ["wǒ", "zhǎng dà", "le", "。"],
    training: "I am big",
    simplifiedAlt: ["我大了"],
  });
  // The line sounds different, so it needs a new id: phones keep sounds under the old one. The
  // next line changed its translation only and keeps its id.
  expect(corrected?.id).toMatch(/^abc_(?!2)\w+$/);
  expect(translated).toMatchObject({ id: "abc_3", translation: "I drink tea.", failed: false });
});

test("faults are named and nothing is sent; a refusal changes nothing", async () => {
  const { editor, sent } = anEditor(() => {
    throw new CloudError("unavailable");
  });
  // One syllable stands against the four of "wǒ cháng dà le".
  editor.edit(1, { pinyin: "wo3" });
  expect(editor.fault).toBe("Pinyin entries do not match number of characters");
  expect([await editor.save(), sent(), editor.message]).toEqual([
    null,
    undefined,
    "Please correct errors before uploading",
  ]);
  editor.edit(1, { pinyin: "wo3 zhang3 da4 le" });
  editor.edit(0, { translation: "Grown up", chinese: "" });
  expect(editor.fault).toBe("Title cannot be empty");
  editor.edit(0, { chinese: "长" });
  editor.edit(1, { chinese: "I grew up." });
  editor.edit(2, { chinese: "OK" });
  // The title still has 长 at this point, so Chinese in the title alone isn't enough.
  expect(editor.fault).toBe("Article has no Chinese characters");
  editor.edit(1, { chinese: "我长大了。" });
  // One line with Chinese is enough to send the text, even beside "OK". The refusal reaches the
  // caller, and the editor goes back to waiting with all that was typed.
  await expect(editor.save()).rejects.toThrow("unavailable");
  expect([editor.progress, editor.hasChanges, editor.rows[0]?.edits.chinese]).toEqual([
    "waiting",
    true,
    "长",
  ]);
});

test("a translation that a person wrote stays, a machine's goes with the words, and an emptied one is no change", async () => {
  const [title, second, third] = DOCUMENT.sentences;
  const byMachine = { ...second, by_machine: true };
  const text = textFrom({ ...DOCUMENT, sentences: [title!, byMachine, { ...third!, failed: false }] });
  const { editor, sent } = anEditor(undefined, text);
  // A blank translation on unchanged words falls back to the stored one, or to "" for a failed
  // line, so no row differs.
  for (const row of editor.rows) editor.edit(row.key, { translation: " " });
  expect([editor.kind, editor.fault]).toEqual(["none", ""]);
  // Only a blank is new here, which doesn't make it another sentence. `translation: undefined`
  // takes back the blank typed above, and the machine's translation still holds.
  editor.edit(1, { chinese: "我 长大了。", translation: undefined });
  expect(translationOf(editor.rows[1]!)).toBe("I grew up.");
  // 他 for 我 is another sentence. The machine's translation is dropped and the line is sent as
  // `failed`, whereas the third line keeps its own, which no machine wrote.
  editor.edit(1, { chinese: "他长大了。" });
  editor.edit(2, { chinese: "我喝水。", translation: undefined });
  await editor.save();
  expect(sent()?.sentences.map(({ translation, failed }) => failed || translation)).toEqual([
    "Growing up",
    true,
    "I · drink · tea",
  ]);
});

test("matches of the old words go with them, and those just entered are saved", async () => {
  const matched = { structure: "SVO", components: { verb: "喝" } };
  const [title, second, third] = TEXT.sentences as [DialogueLine, DialogueLine, DialogueLine];
  const old = [{ ...matched, id: "1" }];
  const sentences = [title, { ...second, matches: old }, { ...third, matches: old }];
  const { editor, sent } = anEditor(undefined, { ...TEXT, sentences });
  const entered = [{ ...matched, id: "2" }];
  // The matches are set before the words change, so the edit that follows must not drop them. The
  // third row has only the old ones from its line and loses them with its words.
  editor.setMatches(1, entered);
  editor.edit(1, { chinese: "我喝大了。" });
  editor.edit(2, { chinese: "我喝水。" });
  await editor.save();
  expect(sent()?.sentences.map(({ matches }) => matches)).toEqual([undefined, entered, undefined]);
});

test("typed pinyin stays with its words: others get their own", async () => {
  const { editor, sent } = anEditor();
  for (const key of [1, 2]) editor.edit(key, { pinyin: key === 1 ? "wo3 zhang3 da4 le" : "wo3 he4 cha2" });
  // Only the mark differs, so the typed pinyin stays. In the next row 他 and 水 are new, the pinyin
  // typed for the old words goes, and "" is sent.
  editor.edit(1, { chinese: "我长大了！" });
  editor.edit(2, { chinese: "他喝水。" });
  await editor.save();
  expect(sent()?.sentences.map(({ pinyin }) => pinyin)).toEqual(["zhǎng dà", "wǒ zhǎng dà le", ""]);
});

test("who adds a mark to traditional characters has changed no word", () => {
  // Blanks and marks are left out of the comparison. The first text then equals 他還書 and takes the
  // simplified characters, with its own marks and blank kept. 錢 is another word, so the second
  // comes back as it was.
  const asSaved = between("他還書。", "他还书。");
  expect(["「他還 書」！", "他還錢。"].map(asSaved)).toEqual(["「他还 书」！", "他還錢。"]);
});

test("the phone has a corrected text at once, to open it with", async () => {
  const { editor, learner } = anEditor();
  // `save` is awaited before the check, so the read must have begun by the time it resolves.
  const read = vi.spyOn(learner.cloud, "read");
  editor.edit(1, { translation: "I am tall." });
  await editor.save();
  expect(read).toHaveBeenCalledWith("cn_articles_private/abc");
});

test("lines come and go; the title stays", async () => {
  const { editor, sent } = anEditor();
  // A line without Chinese leaves the text, which makes this a deletion and not a change of words.
  editor.edit(2, { chinese: "" });
  editor.toggle(2);
  editor.toggle(2);
  expect(editor.kind).toBe("onlyDeletions");
  // Both lines go in directly after the title, the second before the first. The loaded rows have
  // the keys 0 to 2, so the new ones get 3 and 4, and only 4 is filled in.
  editor.addLine(1);
  editor.addLine(1);
  editor.edit(4, { chinese: "你好！" });
  // This has to be taken before saving, since nothing is left to keep afterwards. It still holds
  // the empty new line, which the saved text leaves out.
  const kept = editor.toKeep();
  await editor.save();
  expect(sent()?.sentences.map(({ tSimplified }) => tSimplified.join(""))).toEqual([
    "长大",
    "你好！",
    "我长大了。",
  ]);
  expect(sent()?.sections).toEqual(["noChanges", "newSection", "noChanges"]);
  expect(editor.toKeep()).toBeUndefined();

  const { editor: later } = anEditor();
  later.takeUp(kept);
  expect(later.rows.map((row) => row.edits.chinese ?? row.line.id)).toEqual([
    "abc_1",
    "你好！",
    expect.anything(),
    "abc_2",
  ]);
});

test("what was typed meets what somebody else made of the text meanwhile", () => {
  const { editor, sent } = anEditor();
  editor.edit(0, { translation: "Grown" });
  editor.edit(1, { translation: "I am tall." });
  editor.edit(2, { chinese: "我喝水。" });
  editor.setProperties({ category: "health" });
  editor.editQuestion(0, { edited: { ...editor.questions[0]!.stored, question: "Which?" } });
  const [title, second, third] = DOCUMENT.sentences as unknown as [Data, Data, Data];
  // Meanwhile the level, the second translation and the question have changed, and the third line
  // is gone. The title and the category are as the author found them.
  const changed = {
    ...DOCUMENT,
    hsk: 3,
    sentences: [title, { ...second, translation: "I grew." }],
    choice_questions: [{ ...DOCUMENT.choice_questions[0]!, question: "What drink?" }],
  };
  const later = new ArticleEditor(aLearner().learner, textFrom(changed), 0);
  later.takeUp(editor.toKeep());
  // Properties are merged one by one: the category is the author's, the level the other person's.
  expect(later.properties).toMatchObject({ category: "health", hskLevel: 3 });
  // Only lines that both sides touched clash. The third comes back as a clash because it was
  // deleted after the author had changed it. Until all are settled, `fault` asks for a choice.
  expect(later.rows.map((row) => [translationOf(row), row.clashes ?? false])).toEqual([
    ["Grown", false],
    ["I am tall.", true],
    ["", true],
  ]);
  expect(later.fault).toMatch("Choose");
  // Clashes must outlast being kept and taken up once more, or closing the app would settle them
  // unasked.
  const again = new ArticleEditor(aLearner().learner, textFrom(changed), 0);
  again.takeUp(later.toKeep());
  expect(again.rows.map((row) => row.clashes)).toEqual([false, true, true]);
  expect(again.questions).toMatchObject([{ clashes: true, edited: { question: "Which?" } }]);
  again.settleQuestion(0, false);
  expect(again.questions).toMatchObject([{ edited: { question: "What drink?" } }]);
  again.settle(1, false);
  again.settle(again.rows[2]!.key, true);
  expect(again.fault).toBe("");
  expect(again.rows.map((row) => [chineseOf(row), translationOf(row)])).toEqual([
    ["长大", "Grown"],
    ["我长大了。", "I grew."],
    ["我喝水。", ""],
  ]);

  // A machine is nobody who could clash.
  const filled = { ...third, failed: false, translation: "I drink tea.", by_machine: true };
  const translated = new ArticleEditor(
    aLearner().learner,
    textFrom({ ...DOCUMENT, sentences: [title, second, filled] }),
    0,
  );
  translated.takeUp(editor.toKeep());
  expect(translated.fault).toBe("");

  // The save that the phone didn't hear of went through: nothing is left to do.
  const renamed = line("8", "我 高 了 。", "wǒ|gāo|le|。", "I grew up.", { group_id: "abc_2" });
  // The second line has the new id "abc_8" but still the group "abc_2", and the added line is
  // there too. Both match what the unaware editor holds, so no change remains.
  const saved = new ArticleEditor(
    aLearner().learner,
    textFrom({ ...DOCUMENT, sentences: [title, renamed, third, line("9", "你好！", "", "")] }),
    0,
  );
  const { editor: unaware } = anEditor();
  unaware.edit(1, { chinese: "我高了。" });
  unaware.addLine(3);
  unaware.edit(3, { chinese: "你好！" });
  saved.takeUp(unaware.toKeep());
  expect([saved.kind, sent()]).toEqual(["none", undefined]);
});

test("what was saved while the app was closed is nothing to save again", async () => {
  let kept: Data | undefined;
  // The answer runs while `save` is under way, so `kept` is what a phone would have if the app
  // closed before hearing back.
  const { editor, sent } = anEditor(() => {
    kept = editor.toKeep();
    return 20;
  });
  editor.edit(1, { chinese: "我長高了。" });
  await editor.save();
  const [title, , third] = DOCUMENT.sentences;
  // The stored line must bear the id that was sent. Its words are the simplified 长高 where the
  // author typed 長高, and this must not count as a difference.
  const { id } = sent()!.sentences[1]!;
  const saved = { ...line("2", "我 长高 了 。", "wǒ|zhǎng gāo|le|。", "I grew up."), id };
  const later = new ArticleEditor(
    aLearner().learner,
    textFrom({ ...DOCUMENT, sentences: [title!, saved, third!] }),
    0,
  );
  later.takeUp(kept);
  expect([later.kind, later.fault]).toEqual(["none", ""]);
});

test("an update that waits for the line is nothing to go on from, until the server has it", async () => {
  // This update never gets an answer, which is why `save` is not awaited below: the test would
  // hang.
  const { learner } = aLearner({ answers: { updateArticle: () => new Promise(() => {}) } });
  const editors = learner.use(openEditors);
  const editor = await editors.open(TEXT);
  editor.edit(1, { translation: "I am tall." });
  await editors.flush();
  const isOnItsWay = (unsent: number) => {
    Object.assign(learner.cloud, { unsent });
    return editors.isOnItsWay("abc");
  };
  // Something unsent is waiting, but this text hasn't been saved yet, so it can't be the one on
  // its way.
  expect(await isOnItsWay(1)).toBe(false);
  void editor.save();
  await editors.flush();
  // With the save begun, one unsent write means that it still waits. At 0 the server has it,
  // though no answer has come.
  expect([await isOnItsWay(1), await isOnItsWay(0)]).toEqual([true, false]);
});

test("a lesson opens as corrected, though the phone had a copy", async () => {
  const path = "cn_articles_lessons/8031";
  const corrected = {
    ...DOCUMENT,
    sentences: [line("1", "长", "zhǎng", "Tall"), ...DOCUMENT.sentences.slice(1)],
  };
  const { learner, cloud } = aLearner({
    account: { role: "editor" },
    documents: { [path]: DOCUMENT },
    answers: {
      // The server's copy changes only when the update arrives. The first `find` below has already
      // read the old one, so the second must not answer from that copy.
      updateArticle: () => (cloud.documents.set(path, corrected), 20),
      translateArticle: () => null,
    },
  });
  const lessons = learner.use(textRepository);
  const editor = new ArticleEditor(learner, (await lessons.find("8031")) as LearningText, 0);
  editor.edit(0, { translation: "Tall" });
  await editor.save();
  expect(await lessons.find("8031")).toMatchObject({ title: "长" });
});

test("who keeps their own version of a line keeps the pinyin that belongs to it", async () => {
  const [title, second, third] = DOCUMENT.sentences;
  // Types `edits` into the second line, lets `theirs` change the stored one, settles for the
  // author's version and returns the pinyin that is sent.
  const savedBeside = async (edits: LineEdits, theirs: Data) => {
    const { editor } = anEditor();
    editor.edit(1, edits);
    const text = textFrom({ ...DOCUMENT, sentences: [title!, { ...second, ...theirs }, third!] });
    const { editor: later, sent } = anEditor(undefined, text);
    later.takeUp(editor.toKeep());
    later.settle(1, true);
    await later.save();
    return sent()?.sentences[1]?.pinyin;
  };
  const learnt = { t_simplified: ["我", "学", "了", "。"], pinyin: "wǒ xué le" };
  const corrected = { pinyin: "wǒ zhǎng dà le" };
  // The server finds the reading of new words.
  expect(await savedBeside({ chinese: "我走远了。" }, learnt)).toBe("");
  // Pinyin that the author typed for the new words goes with them.
  expect(await savedBeside({ chinese: "我走远了。", pinyin: "wo3 zou3 yuan3 liao3" }, learnt)).toBe(
    "wǒ zǒu yuǎn liǎo",
  );
  // The other person changed the words, so the author's line brings back its old reading. Below,
  // the words are the same and only the pinyin was corrected; the author didn't touch it, so the
  // correction stays.
  expect(await savedBeside({ translation: "I'm big." }, learnt)).toBe("wǒ cháng dà le");
  expect(await savedBeside({ translation: "I'm big." }, corrected)).toBe("wǒ zhǎng dà le");
});

test("what the author's own browser translated meanwhile was nobody else", async () => {
  vi.stubGlobal("Translator", {
    availability: async () => "available",
    create: async () => ({ translate: async () => "I drink tea." }),
  });
  const { editor, sent, learner } = anEditor();
  await learner.use(translations).fill("abc");
  vi.unstubAllGlobals();
  editor.edit(0, { translation: "Grown up" });
  await editor.save();
  const filled = { translation: "I drink tea.", failed: false };
  // `begun` must hold the filled translation as well as `sentences`, or the line would look
  // changed by somebody else.
  expect([sent()?.begun?.[2], sent()?.sentences[2]]).toMatchObject([filled, filled]);
});

test("questions are rewritten, never emptied", async () => {
  const { editor, sent } = anEditor();
  const edit = (incorrect: string) =>
    editor.editQuestion(0, { edited: { ...editor.questions[0]!.stored, incorrect: [incorrect] } });
  // Blanks alone count as empty. Blanks around an answer don't: " milk " is no change, and "water
  // " is sent as "water".
  edit(" ");
  expect(editor.fault).toBe("Incorrect answers cannot be empty");
  edit(" milk ");
  expect(editor.kind).toBe("none");
  edit("water ");
  expect(editor.kind).toBe("choiceQuestion");
  await editor.save();
  expect(sent()).toMatchObject({ choiceQuestions: [{ incorrect: ["water"], correct: "tea" }] });
  // Only a question changed, so no list of line changes goes along.
  expect(sent()).not.toHaveProperty("sections");
});

test("meanings are found as plain text: as words first, then inside of others", () => {
  const pieces = (text: string, ...glosses: string[]) =>
    markGlosses(text, glosses).map((piece) => (piece.isGloss ? `[${piece.text}]` : piece.text));
  expect(pieces("I like green tea", "like", "tea")).toEqual(["I", "[like]", "green", "[tea]"]);
  // "tea" doesn't stand alone here, so it is found inside the longer word.
  expect(pieces("A teapot", "tea")).toEqual(["A", "[tea]", "pot"]);
  // Brackets and question marks in a gloss are plain characters, case doesn't matter, and an empty
  // gloss marks nothing.
  expect(pieces("Go (now)? go!", "(now)?", "go", "")).toEqual(["[Go]", "[(now)?]", "[go]", "!"]);
  // 水 occurs 0 times, 茶 once and 我 four times. The places stand for how often: one word at 0, one
  // at 1, none at 2, and 我 in the last.
  expect(usageOf(["茶", "水", "我"], ["我", "茶", "我", "我", "我"])).toEqual([1, 1, 0, 1]);
  const components = { subject: "我", verb: "喝" };
  expect(componentsFrom(componentsText({ id: "1", structure: "", components }))).toEqual(components);
});
