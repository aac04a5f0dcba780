import { expect, test } from "vitest";
import { isSameSentence, judgeOwnSentence, withChineseMarks } from "./ownSentences.ts";

/** As learners write them, with what they should be. */
const WRONG: readonly (readonly [written: string, meant: string])[] = [
  ["我不有猫。", "我没有猫。"],
  ["他家不有很多人", "他家没有很多人"],
  ["她没是老师。", "她不是老师。"],
  ["我没知道。", "我不知道。"],
  ["我有三书。", "我有三本书。"],
  ["妈妈买了五苹果。", "妈妈买了五个苹果。"],
  ["我有两猫。", "我有两只猫。"],
  ["她买了三衣服", "她买了三件衣服"],
  ["我们要两椅子。", "我们要两把椅子。"],
  ["我有二个哥哥。", "我有两个哥哥。"],
  ["我要二杯茶。", "我要两杯茶。"],
  ["我买了一个书。", "我买了一本书。"],
  ["我有三个朋友们。", "我有三个朋友。"],
  ["他喜欢茶，也我喜欢茶。", "他喜欢茶，我也喜欢茶。"],
  ["也他是学生。", "他也是学生。"],
  ["我们都也喜欢猫。", "我们也都喜欢猫。"],
  ["我叫是大卫。", "我叫大卫。"],
  ["你叫什么名字吗？", "你叫什么名字？"],
  ["他是谁吗", "他是谁"],
  ["我想见面你。", "我想和你见面。"],
  ["我明天见面他！", "我明天和他见面！"],
  ["他不想结婚她。", "他不想和她结婚。"],
  ["请你帮忙我。", "请你帮我。"],
  ["我要打电话他", "我要给他打电话"],
  ["他比我很高。", "他比我高得多。"],
  ["今天比昨天很冷。", "今天比昨天冷得多。"],
  ["这个菜非常很好吃。", "这个菜非常好吃。"],
  ["今天一点儿冷。", "今天有点儿冷。"],
  ["我一点累了。", "我有点累了。"],
  ["我去学校明天。", "我明天去学校。"],
  ["他们吃饭晚上。", "他们晚上吃饭。"],
  ["明天我去了北京。", "明天我去北京。"],
  ["我没吃了饭。", "我没吃饭。"],
  ["他没有看了电影。", "他没有看电影。"],
  ["我二十年老。", "我二十岁。"],
  ["我不有二个书。", "我没有两本书。"],
];

/** Right, and many of them close to a mistake. */
const RIGHT =
  `这本书不有趣。 这不有人来了吗？ 我们不能不有所准备。 他无不有。 我从来没是他的朋友。 没是没非的。
还没知道结果，他就走了。 我有三本书。 他读四书五经。 家有两猫。 他带两手机会更好。 我有两个哥哥。 第二个人是他。 我要十二个鸡蛋。
星期二个个都很忙。 老二个子很高。 他是高二个别学生。 周二件件事都好。 一个书包 这个书店很大。 三个朋友来了。 朋友们都来了。 也让我看看。
他妈妈也是老师。 我们也都很好。 他叫是叫了，可是没人来。 你知道他叫什么名字吗？ 你是谁？ 我们见面他就笑。 我和他见面。 我想结婚。 他帮忙了。
谢谢你帮我的忙。 给他打电话。 他打电话给我。 今天比赛很好。 他比较高。 跟他比我很高。 比如他很高。 他比我高很多。 很非常规的办法 他非常高兴。
今天有一点儿冷。 我一点儿也不累。 便宜一点儿吧。 我明天去学校。 生日是明天。 我忘了昨天。 明天我去了北京就给你打电话。 昨天我去了北京。 明天我去了。
他好久没去了。 我没吃饭。 他是二十年老朋友。 他老了。 王老师在家看书。 我喜欢喝茶，不喜欢喝咖啡。 他正在写作业呢。 图书馆里有很多人。
这件衣服太贵了！ 你吃饭了吗？ 我比昨天忙。 我会说一点儿汉语。 请坐！ 没有人知道。 他不在家。 三只狗在外边。 这家店无所不有。 要不有空再说。`.split(
    /\s+/,
  );

test("of a hundred sentences no right one is called wrong, and no wrong one right", () => {
  expect(WRONG.length + RIGHT.length).toBeGreaterThanOrEqual(100);
  const calledWrong = RIGHT.filter((sentence) => judgeOwnSentence(sentence, []).judgement !== "unsure");
  expect(calledWrong).toEqual([]);
  const corrected = WRONG.map(([written]) => judgeOwnSentence(written, []));
  expect(corrected.map(({ correction }) => correction)).toEqual(WRONG.map(([, meant]) => meant));
  expect(corrected.every(({ judgement, explanation }) => judgement === "wrong" && explanation)).toBe(true);
  console.info(`${WRONG.length} of ${WRONG.length + RIGHT.length} sentences were judged by rules alone.`);
});

const KINDS: Readonly<Record<string, string>> = {
  见: "verb",
  买: "verb",
  上课: "verb",
  件: "classifier",
  贵: "adj",
};
const kindOf = (word: string) => KINDS[word] ?? "noun";
const model = (words: string) => ({
  tSimplified: words.split(" "),
  tPinyin: words.split(" ").map((word) => (word === "大卫" ? "Dà wèi" : "a")),
});

test("what the lesson knows is right, whatever its marks; two mistakes have two reasons", () => {
  expect(judgeOwnSentence("我喜欢卡拉ok!", [model("我 喜欢 卡拉OK 。")]).judgement).toBe("right");
  expect(judgeOwnSentence("我不有二个书。", []).explanation.split(". ")).toHaveLength(3);
});

test.each([
  // About somebody else, another day, another number.
  ["他今天八点上课。", "right"],
  ["八点我们上课了", "right"],
  ["她已经买了两件衣服了。", "right"],
  ["这件衣服真的太贵了！", "right"],
  // In an order that is never right.
  ["我上课八点。", "wrong"],
  ["我买了衣服昨天。", "wrong"],
  ["我昨天买了一衣服。", "wrong"],
  ["衣服贵这件很。", "wrong"],
  // Nobody can tell.
  ["我去上课。", "unsure"],
  ["我买了一个衣服。", "unsure"],
  ["衣服贵，我没买。", "unsure"],
])("%s beside what the lesson knows: %s", (answer, judgement) => {
  const models = [
    model("我 八 点 上课 。"),
    model("我 昨天 买 了 三 件 衣服 。"),
    model("这 件 衣服 很 贵 。"),
  ];
  expect(judgeOwnSentence(answer, models, kindOf).judgement).toBe(judgement);
});

test.each([
  ['我说: "你好!" (真的?)', "我说： 你好！ （真的？）"],
  ["3.5, 1,000 = 8:30.", "3.5， 1,000 = 8:30。"],
  ["__proto__ [a]", "__proto__ 【a】"],
])("%s gets Chinese marks", (typed, shown) => expect(withChineseMarks(typed)).toBe(shown));

test("letters and characters make a sentence, marks don't", () => {
  expect(isSameSentence("我 爱 OK。", "我爱ok")).toBe(true);
  expect(isSameSentence("我爱你", "你爱我")).toBe(false);
});
