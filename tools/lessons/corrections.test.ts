/** Editors correct the lessons that come with the server: what they didn't touch stays. */

import { expect, test } from "vitest";
import { sameValue } from "../../src/cloud/apply.ts";
import type { Data } from "../../src/cloud/documents.ts";
import { aLearner } from "../../src/learner/testing/index.ts";
import { wordBookOf } from "../../src/rules/dictionary/index.ts";
import { type LearningText, learningTextFromDocument } from "../../src/rules/texts/texts.ts";
import { finishing } from "../../src/server/articles/finishing.ts";
import { languageOf, openWorkshop } from "../../src/server/articles/workshop.ts";
import { lessonSeed } from "../../src/server/content/index.ts";
import { Documents, openDatabase } from "../../src/server/documents/index.ts";
import type { FunctionContext } from "../../src/server/functionContext.ts";
import { updateArticle } from "../../src/server/functions/updateArticle.ts";
import { lostSpeakers } from "../../src/server/migrations/lostSpeakers.ts";
import { Reactions } from "../../src/server/reactions/reactions.ts";
import { ArticleEditor } from "../../src/subjects/authoring/edit/articleEditor.ts";
import { chineseOf, shownFields } from "../../src/subjects/authoring/edit/editorRows.ts";
import { dictionary } from "../../tests/support/dictionary.ts";

const seed = await lessonSeed("data/lessons/lessons.jsonl");
const all = [...seed.documents()];
/**
 * Of 100 lessons these would be those with index 0, 40 and 80. Tests that need a particular lesson
 * look for it in the full list.
 */
const lessons = all.filter((_, index) => index % 40 === 0);

const NOW = Date.parse("2027-01-31T12:00:00Z");
const book = wordBookOf(dictionary);
const workshop = openWorkshop({ ...languageOf(dictionary), book });
/**
 * Stands in wherever the server would report an error, so a fault in a reaction or in reading a
 * document fails the test instead of passing unseen.
 */
const fail = (...fault: unknown[]) => expect.fail(fault.map(String).join(": "));

/** Edits a lesson as its server holds it, and reads what has become of it. */
async function corrected(path: string, data: Data, ...edits: ((editor: ArticleEditor) => void)[]) {
  // Each call has a database of its own in memory, so no edit reaches the next lesson or test.
  const documents = new Documents(openDatabase(":memory:"), () => NOW);
  const translate = async () => [];
  const reactions = new Reactions(
    documents,
    [finishing({ finish: workshop.finish, translate, reportError: fail }), lostSpeakers(seed)],
    fail,
  );
  await documents.put({ do: "set", path, data });
  const context = { documents, workshop, now: () => NOW, person: { uid: "ada", role: "admin" } };
  const { learner } = aLearner({
    account: { role: "admin" },
    answers: {
      // The context holds just four fields, and the cast hides that from the type check: if
      // updateArticle comes to use another, it will find undefined here.
      updateArticle: (argument) => updateArticle(argument, context as unknown as FunctionContext),
      translateArticle: () => null,
    },
  });
  // Both states are read in the same way, so a difference between them comes from the edits and
  // not from the form in which a document is stored.
  const read = () =>
    learningTextFromDocument(path.split("/")[1]!, "lesson", documents.read(path), fail) as LearningText;
  const before = read();
  for (const edit of edits) {
    // Every edit gets a new editor on the lesson as it is now stored, so the second one starts
    // from what the server made of the first.
    const editor = new ArticleEditor(learner, read(), 0);
    edit(editor);
    expect(await editor.save()).not.toBeNull();
    // Reactions go on after the save has been answered. Without waiting, the lesson could be read
    // before they have finished it.
    await reactions.settled();
  }
  return { before, after: read(), documents, settled: () => reactions.settled(), read };
}

/** Names of the fields that differ, "2.pinyin" for those of the third line. */
function changes(before: LearningText, after: LearningText) {
  // Takes the names from both sides, so a field that was added or lost counts as well. A missing
  // field is compared as an empty object, which makes having none and having an empty one the
  // same.
  const differing = (one: object, other: object) =>
    Object.keys({ ...one, ...other }).filter(
      (name) => !sameValue(one[name as keyof object] ?? {}, other[name as keyof object] ?? {}),
    );
  // Lines are paired by index, so this suits edits that neither add, remove nor move a line.
  const ofLines = after.sentences.flatMap((line, index) =>
    differing(before.sentences[index]!, line).map((name) => `${index}.${name}`),
  );
  return [...differing(before, after).filter((name) => name !== "sentences"), ...ofLines];
}

// Each row has a label, the fields that may change and the edit. These fields are allowed, not
// demanded: the test also passes if one of them stays as it was.
test.each<[string, string[], (editor: ArticleEditor) => void]>([
  ["a translation", ["2.translation", "2.words"], (editor) => editor.edit(2, { translation: "Well!" })],
  [
    "the title's translation",
    ["0.translation", "0.words"],
    (editor) => editor.edit(0, { translation: "Well!" }),
  ],
  [
    "pinyin",
    ["2.id", "2.tPinyin", "2.pinyin", "2.ownPinyin", "2.words"],
    (editor) => {
      const { pinyin } = shownFields(editor.rows[2]!);
      // Moves the first tone to another one: 1 becomes 2, 4 becomes 1 and 5 becomes 2, so the
      // reading differs whatever the tone was.
      editor.edit(2, { pinyin: pinyin.replace(/\d/, (tone) => String((Number(tone) % 4) + 1)) });
    },
  ],
  ["an exercise", ["2.training"], (editor) => editor.edit(2, { training: "Well!" })],
  ["the level", ["hskLevel"], (editor) => editor.setProperties({ hskLevel: 7 })],
])("who corrects %s changes nothing else", async (_, expected, edit) => {
  for (const { path, data } of lessons) {
    const { before, after } = await corrected(path, data, edit);
    const changed = changes(before, after).filter((name) => !expected.includes(name));
    // The path is compared along with the names, so that a failure tells which lesson it was.
    expect([path, changed]).toEqual([path, []]);
  }
});

test("a lesson that is no dialogue for a while keeps its speakers, and the faces that their ids are", async () => {
  const { path, data } = lessons[0]!;
  const say = (isDialogue: boolean) => (editor: ArticleEditor) => editor.setProperties({ isDialogue });
  const { before, after } = await corrected(path, data, say(false), say(true));
  // Makes sure that there were speakers to lose: without any, the comparison below would prove
  // little.
  expect(before.speakers).toMatchObject({ 2: { translation: "David" } });
  expect(changes(before, after)).toEqual([]);
});

test("speakers that an earlier server took from corrected lessons come back", async () => {
  for (const { path, data } of lessons) {
    const lesson = await corrected(path, data, (editor) => {
      editor.setProperties({ isDialogue: false });
    });
    // Written straight into the documents, past the editor, to bring about the state that has to
    // be mended. The reactions then have the seed to take the speakers from.
    await lesson.documents.put({ do: "update", path, changes: [[["speakers"], "set", {}]] });
    await lesson.settled();
    // The blanks that kept the words apart stay.
    const changed = changes(lesson.before, lesson.read()).filter((name) => !name.endsWith(".typed"));
    expect([path, changed]).toEqual([path, []]);
  }
});

test("a new line of a dialogue is said by who spoke before", async () => {
  const { path, data } = lessons[0]!;
  const { after } = await corrected(path, data, (editor) => {
    editor.addLine(3);
    // The row is found by its place, but edited by its key, which for a new line need not be the
    // same number.
    editor.edit(editor.rows[3]!.key, { chinese: "明天见。" });
  });
  expect(after.sentences[3]).toMatchObject({ tSimplified: ["明天", "见", "。"], speaker: "2" });
});

test("a corrected word leaves the others of its line as somebody has parted and read them", async () => {
  const wordsAfter = async (id: string, before: string, after: string) => {
    // Set inside the edit and used after it: the key of a row that was there from the start serves
    // as the index of its line.
    let key = 0;
    const { path, data } = all.find((lesson) => lesson.path.endsWith(id))!;
    const { after: text } = await corrected(path, data, (editor) => {
      const row = editor.rows.find((one) => chineseOf(one).includes(before))!;
      editor.edit((key = row.key), { chinese: chineseOf(row).replace(before, after) });
    });
    const line = text.sentences[key]!;
    return line.tSimplified.map((word, index) => `${word} ${line.tPinyin[index]}`).join(" ");
  };
  expect(await wordsAfter("8227", "音乐是", "声音是")).toMatch(
    /^声音 shēng yīn 是 shì .* 你 nǐ 先 xiān 进去 jìn qu/,
  );
  // Three characters give way to one, so all that follows moves by two places and must still keep
  // its words and readings.
  expect(await wordsAfter("8215", "一张纸", "信")).toMatch(
    "有 yǒu 信 xìn ： ： “ “ 我 wǒ 在 zài 山 shān 下 xià 看 kān",
  );
});
