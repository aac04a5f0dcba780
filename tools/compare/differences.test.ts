import { expect, test } from "vitest";
import { dictionary } from "../../tests/support/dictionary.ts";
import { differences } from "./differences.ts";
import type { ComparedCase } from "./questions.ts";

test("only what differs is told, with what stands around it, the best known words first", () => {
  const group = "Texts";
  const line = (text: string): ComparedCase => ({ subject: "texts", group, question: ["read", text] });
  const searched: ComparedCase = {
    subject: "searches",
    group: "Words",
    question: ["search", "control"],
    word: "控制",
  };
  const judged = (text: string): ComparedCase => ({
    subject: "sentences",
    group: "Own",
    question: ["judge", text],
  });
  const asked = [
    judged("一书"),
    judged("一茶"),
    line("妈妈缝衣服。"),
    line("他从小学跳舞"),
    line("他从小学画画"),
    line("你好"),
    searched,
  ];
  const before = [
    ["right", ""],
    ["right", ""],
    ["妈妈 mā ma “mum”", "缝 fèng “crack”", "衣服 yī fu “clothes”"],
    ["他 tā “he”", "从 cóng “from”", "小学 xiǎo xué “primary school”", "跳舞 tiào wǔ “to dance”"],
    ["他 tā “he”", "从 cóng “from”", "小学 xiǎo xué “primary school”", "画画 huà huà “to draw”"],
    ["你好 nǐ hǎo “hello”"],
    ["管", "控制"],
  ];
  const now = [
    ["wrong", "A measure word is missing: 一本书."],
    ["wrong", "A measure word is missing: 一杯茶."],
    ["妈妈 mā ma “mum”", "缝 féng “to sew”", "衣服 yī fu “clothes”"],
    ["他 tā “he”", "从小 cóng xiǎo “since childhood”", "学 xué “to learn”", "跳舞 tiào wǔ “to dance”"],
    ["他 tā “he”", "从小 cóng xiǎo “since childhood”", "学 xué “to learn”", "画画 huà huà “to draw”"],
    ["你好 nǐ hǎo “hello”"],
    ["控制", "管"],
  ];
  expect(differences(asked, before, now, dictionary)).toEqual([
    "\nOwn: right → wrong",
    "  A measure word is missing   一书   一茶",
    "\nTexts",
    "  从 cóng “from” | 小学 xiǎo xué “primary school” → 从小 cóng xiǎo “since childhood” | 学 xué “to learn”   他从小学跳舞   他从小学画画",
    "  缝 fèng “crack” → féng “to sew”   妈妈缝衣服。",
    "\nWords: the word is found earlier",
    "  control (控制): 管 控制 → 控制 管",
  ]);
});
