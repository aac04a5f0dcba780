import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { page, userEvent } from "vitest/browser";
import type { WordHere } from "../../rules/words/wordHere.ts";
import { AnnotatedSentence, copySentencesAsText, Look, type ChineseWriting } from "../index.ts";

const sentence = {
  line: {
    tSimplified: ["我", "，", "喜欢", "卡拉OK", "，", "喜欢", "Mila"],
    tPinyin: ["wǒ", "", "xǐ huan", "kǎ lā OK", "", "xǐ huan", ""],
  },
};
const show = (parts: React.ReactNode, writing?: ChineseWriting) =>
  render(
    <Look level={1} theme="light" writing={writing}>
      {parts}
    </Look>,
  );

test("a tap tells the word as it stands there, and its place, whatever is drawn and read aloud", async () => {
  const onWordTap = vi.fn<(here: WordHere, index: number) => void>();
  const traditionalOf = (word: string) => ({ 喜欢: "喜歡" })[word];
  await show(<AnnotatedSentence {...sentence} onWordTap={onWordTap} selectedIndex={5} />, {
    font: "heiti",
    traditionalOf,
  });
  const words = page.getByRole("button");
  expect(words.elements().map((word) => word.getAttribute("aria-label"))).toEqual([
    "我",
    "喜歡",
    "卡拉OK",
    "喜歡",
  ]);
  expect(words.nth(1).element().textContent).toBe("喜xǐ歡huan");
  await words.nth(3).click();
  await userEvent.keyboard("{ArrowLeft}{Enter}");
  expect(onWordTap.mock.calls).toEqual([
    [{ word: "喜欢", pinyin: "xǐ huan", form: "喜歡" }, 5],
    [{ word: "卡拉OK", pinyin: "kǎ lā OK", form: "" }, 3],
  ]);
  expect(words.elements().map((word) => word.ariaPressed)).toEqual(["false", "false", "false", "true"]);
});

test("words take the colour of their level from the threshold on", async () => {
  const levels = new Map([
    ["喜欢", 2],
    ["卡拉OK", 4],
  ]);
  const { container } = await show(
    <AnnotatedSentence {...sentence} levels={levels} levelThreshold={3} selectedWords={new Set(["喜欢"])} />,
  );
  const coloured = [...container.querySelectorAll<HTMLElement>(".word")].map(
    (word) => word.dataset.level ?? "",
  );
  expect(coloured).toEqual(["", "", "4", "", ""]);
  expect(container.querySelectorAll(".selected")).toHaveLength(2);
  expect(container.querySelectorAll("button")).toHaveLength(0);
});

test("a sentence is copied as a line, without its pinyin", async () => {
  copySentencesAsText(document);
  const { container } = await show(<AnnotatedSentence {...sentence} translation="I like karaoke" />);
  getSelection()!.selectAllChildren(container);
  const clipboardData = new DataTransfer();
  container.dispatchEvent(new ClipboardEvent("copy", { clipboardData, bubbles: true, cancelable: true }));
  const [line, ...rest] = clipboardData.getData("text/plain").split(/\n+/);
  expect([line, rest]).toEqual(["我，喜欢卡拉OK，喜欢Mila", ["I like karaoke"]]);
});

test("words stand farther apart than the characters in them, however wide their pinyin is", async () => {
  const line = {
    tSimplified: ["情况", "正常", "我", "喝", "茶", "双手", "帮忙"],
    tPinyin: ["qíng kuàng", "zhèng cháng", "wǒ", "hē", "chá", "shuāng shǒu", "bāng máng"],
  };
  const { container } = await show(<AnnotatedSentence line={line} />);
  // Pinyin is wider in the font that stands there until its own has come.
  await document.fonts.ready;
  const characters = [...container.querySelectorAll("ruby")].map((ruby) => {
    const range = document.createRange();
    range.selectNode(ruby.firstChild!);
    return { word: ruby.parentElement, box: range.getBoundingClientRect() };
  });
  const gaps = characters.slice(1).flatMap(({ word, box }, index) => {
    const before = characters[index]!;
    return box.top === before.box.top
      ? [{ isInside: word === before.word, width: box.left - before.box.right }]
      : [];
  });
  const widths = (isInside: boolean) =>
    gaps.filter((gap) => gap.isInside === isInside).map(({ width }) => width);
  expect(Math.min(...widths(false))).toBeGreaterThan(Math.max(...widths(true)));
});
