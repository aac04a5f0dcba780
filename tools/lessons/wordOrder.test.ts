import { expect, test } from "vitest";
import { clausesOf } from "../../src/rules/chinese/clauses.ts";
import { cutIntoWords, judgeByWordOrder } from "../../src/rules/chinese/wordOrder.ts";
import { kindsIn } from "../../src/rules/dictionary/index.ts";
import { compileAll } from "./all.ts";

const { lessons, book } = compileAll();
const kindOf = kindsIn(book.find);
const lines = lessons.flatMap(({ text }) => text.sentences);
const lineOf = (text: string) => lines.find(({ tSimplified }) => tSimplified.join("") === text)!;
const wordsOf = (text: string) =>
  clausesOf(lineOf(text), kindOf).flatMap(({ words }) => words.map((word) => word.text));

test.each([
  ["她戴上眼镜，从头到尾看了一遍。", "戴上眼镜她从头到尾看了一遍", "right"],
  ["她在我身边坐下，想了很久。", "在我身边坐下她想了很久", "right"],
  ["他拿出手机，点了一份火锅。", "拿出手机他点了一份火锅", "right"],
  ["我拆开信封，照例先核实各位的身份。", "拆开信封我照例先核实各位的身份", "right"],
  ["安娜回到家，打开黄色的箱子。", "回到家安娜打开黄色的箱子", "right"],
  ["奶奶坐在门口，手里拿着信。", "坐在门口奶奶手里拿着信", "right"],
  ["小林站在门口，特别累。", "站在门口小林特别累", "right"],
  ["他抱着一个西瓜，十分得意。", "抱着一个西瓜他十分得意", "right"],
  ["半年后，一对夫妇捧着鲜花登门致谢。", "捧着鲜花一对夫妇半年后登门致谢", "unsure"],
  ["团队反复实验，始终找不到规律。", "反复实验团队始终找不到规律", "unsure"],
  ["他一进门，就坐在床上脱鞋。", "一进门他就坐在床上脱鞋", "unsure"],
  ["他们一层一层地往上爬，越爬越慢。", "一层一层地往上爬他们越爬越慢", "unsure"],
  ["我跟卖鱼的大妈讨价还价，足足讲了十分钟。", "跟卖鱼的大妈讨价还价我足足讲了十分钟", "unsure"],
  ["错别字我已经用红笔改正，随信退回。", "错别字我用红笔改正已经随信退回", "unsure"],
  // Somebody else does it, or it is what somebody said.
  [
    "“我有一个好朋友，叫冬子。我们每天一起上学，一起在冰上玩。”",
    "有一个好朋友我叫冬子我们每天一起上学一起在冰上玩",
    "unsure",
  ],
  ["“有一年夏天，他必须回去。他说，秋天一定回来。”", "有一年夏天他必须回去说他秋天一定回来", "unsure"],
])("%s with the person in the other half: %s is %s", (known, answer, judgement) => {
  const order = cutIntoWords(answer, wordsOf(known))!;
  expect(judgeByWordOrder(lineOf(known), order, kindOf).judgement).toBe(judgement);
});

test.each([
  ["它叫老师。", "它老师叫"],
  ["今天是星期天！", "今天星期天是"],
  ["我家有五口人。", "家有五口人我"],
  // Each clause kept its words.
  ["今天是星期天，我们都在家。", "今天是星期天我们都家在"],
  ["肚子不痛，不算病吧？", "肚子不痛不病算吧"],
])("%s in the order %s is wrong, whether or not an example shows why", (known, answer) => {
  const order = cutIntoWords(answer, wordsOf(known))!;
  expect(judgeByWordOrder(lineOf(known), order, kindOf).judgement).toBe("wrong");
});

/** Each word in each other place. */
const misplaced = (words: readonly string[]) =>
  words.flatMap((word, from) => words.map((_, to) => words.toSpliced(from, 1).toSpliced(to, 0, word)));

test.each([
  ["那人愣住了：“您认出我了？”", "number"],
  ["当时我激动得睡不着。", "着 stands"],
  ["林女士随手按下了键。", "按 stands"],
  ["好，那我立刻叫外卖！", "叫 stands"],
  ["“别理它。它才迷路了。”", "理 stands"],
  ["五十八。跟我同一天生日。", "同 stands"],
  ["闭着眼睛也知道走到谁家门口了。", "走 stands"],
])("in whatever wrong order of %s there is no reason “%s”, which it doesn't show", (known, reason) => {
  const judged = misplaced(wordsOf(known)).map((answer) => judgeByWordOrder(lineOf(known), answer, kindOf));
  expect(judged.some(({ judgement }) => judgement === "wrong")).toBe(true);
  expect(judged.filter(({ explanation }) => explanation.includes(reason))).toEqual([]);
});
