import { beforeAll, expect, test } from "vitest";
import { CloudError } from "../../cloud/errors.ts";
import type { Argument } from "../../cloud/functions.ts";
import { fillJourneys } from "../../journeys/journeys.ts";
import { aLearner } from "../../learner/testing/index.ts";
import { pick, type Chance } from "../../rules/chance.ts";
import { aLine, aText, seededChance, wander, type Ways } from "../../rules/testing/index.ts";
import { NewArticle } from "./create/newArticle.ts";
import { ArticleEditor } from "./edit/articleEditor.ts";
import { chineseOf, shownFields } from "./edit/editorRows.ts";

// Some answers never come.
beforeAll(() => fillJourneys({ explainWait: () => () => {} } as never));

/** Lets everything run that waits for nothing but its turn. */
const settled = () => new Promise((go) => setTimeout(go, 0));

/** A server that takes an article or not, when the test lets it answer. */
function aServer<Sent>(chance: Chance) {
  const server = {
    taken: [] as Sent[],
    answer: (_isHeard = true) => {},
    take: (sent: Sent) =>
      new Promise<number>((heard, refused) => {
        server.answer = (isHeard = true) => {
          server.answer = () => {};
          if (chance() < 0.5) return refused(new CloudError("unavailable"));
          server.taken.push(sent);
          if (isHeard) heard(20);
        };
      }),
  };
  return server;
}

const TITLES = ["", "茶", "我的猫"];
const TEXTS = ["", "我喝茶。", "I like tea", "他喝水。你呢？"];

test("10,000 random ways to write an article: what was typed is here or at the server", async () => {
  for (let seed = 1; seed <= 100; seed++) {
    const chance = seededChance(seed);
    const server = aServer<Argument<"createArticle">>(chance);
    const { learner, cloud } = aLearner({
      random: chance,
      answers: { createArticle: server.take, translateArticle: () => null },
    });
    let article = new NewArticle(learner, 0);
    let typed = { title: "", text: "" };
    const type = (changes: Partial<typeof typed>) => () => {
      article.change(changes);
      typed = { ...typed, ...changes };
    };
    const ways = (): Ways => {
      const isOpen = article.progress === "waiting";
      return {
        title: type({ title: pick(TITLES, chance)! }),
        text: type({ text: pick(TEXTS, chance)! }),
        category: () => article.change({ category: "food" }),
        save: () => void article.save().catch(() => {}),
        "the server answers": async () => {
          server.answer();
          await settled();
        },
        "the app is closed": async () => {
          // What was typed half a second before lies on the phone.
          if (isOpen || !article.draft.id) await article.flush();
          article.close();
          server.answer(false);
          for (const { id } of server.taken) cloud.documents.set(`cn_articles_private/${id}`, {});
          article = new NewArticle(learner, 0);
          await article.ready;
        },
      };
    };
    const check = () => {
      const { title, text } = article.draft;
      const last = server.taken.at(-1);
      const isTaken = last?.title === typed.title.trim() && last.text === typed.text.trim();
      if (isTaken && title + text === "") typed = { title, text };
      expect({ title, text }).toEqual(typed);
    };
    await wander(100, chance, { ways, check });
  }
});

const line = (id: string, words: string) => aLine(`abc_${id}`, words, { translation: `Line ${id}` });
const TEXT = aText([line("1", "茶"), line("2", "我 喝 茶"), line("3", "你 呢")], {
  textId: "abc",
  learningTextType: "private",
  creator: "ada",
});

test("10,000 random ways to edit an article: what was typed is here or at the server", async () => {
  for (let seed = 1; seed <= 100; seed++) {
    const chance = seededChance(seed);
    const server = aServer<Argument<"updateArticle">>(chance);
    const { learner } = aLearner({
      random: chance,
      answers: { updateArticle: server.take, translateArticle: () => null },
    });
    let text = TEXT;
    let editor = new ArticleEditor(learner, text, 0);
    let count = 0;
    /** By the line and its field. */
    let typed: Readonly<Record<string, string>> = {};
    const reopen = () => {
      const kept = editor.toKeep();
      const sentences = server.taken.at(-1)?.sentences ?? text.sentences;
      text = { ...text, sentences };
      editor = new ArticleEditor(learner, text, 0);
      if (kept) editor.takeUp(kept);
      // Lines have other keys now.
      typed = Object.fromEntries(Object.values(typed).map((one, index) => [index, one]));
    };
    const ways = (): Ways => {
      const isOpen = editor.progress === "waiting" && !editor.isDone;
      const row = pick(editor.rows, chance)!;
      const isNew = chineseOf(row) === "";
      const type = (field: "chinese" | "translation", words: string) => () => {
        const before = shownFields(row)[field];
        editor.edit(row.key, { [field]: words });
        typed = Object.fromEntries(Object.entries(typed).filter(([, one]) => one !== before));
        typed = { ...typed, [`${row.key} ${field} ${count}`]: words };
      };
      return {
        chinese: isOpen && type("chinese", `我喝${++count}杯茶。`),
        translation: isOpen && !isNew && type("translation", `I drink ${++count} teas.`),
        "open or close": isOpen && (() => editor.toggle(row.key)),
        "add a line": isOpen && (() => editor.addLine(1 + Math.floor(chance() * editor.rows.length))),
        "look up again": isOpen && (() => editor.setRefresh(row.key, chance() < 0.5)),
        save: isOpen && (() => void editor.save().catch(() => {})),
        "the server answers": async () => {
          server.answer();
          await settled();
        },
        "the app is closed": () => {
          server.answer(false);
          reopen();
        },
        "edit again": editor.isDone && editor.progress === "waiting" && reopen,
      };
    };
    const check = () => {
      const here = editor.rows.flatMap((one) => Object.values(shownFields(one)));
      expect(here).toEqual(expect.arrayContaining(Object.values(typed)));
    };
    await wander(100, chance, { ways, check });
  }
});
