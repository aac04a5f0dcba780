/*
 * Holds `judgeOwnSentence` to sentences whose verdict is known. The lists WRONG and RIGHT are
 * judged without model answers, so only general rules can speak. The later tests go through
 * `judged`, which finds a question of the real lessons by its words and passes on its answers as
 * models. They therefore depend on the lessons: a question whose words to use are changed there
 * must be changed here and in `answers.txt` too.
 */
import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { judgeOwnSentence } from "../../src/rules/chinese/ownSentences.ts";
import { kindsIn, piecesOf, wordBookOf } from "../../src/rules/dictionary/index.ts";
import { dictionary } from "../../tests/support/dictionary.ts";
import { compileAll } from "./all.ts";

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
  ["我买了两裤子。", "我买了两条裤子。"],
  ["这个只狗很大。", "这只狗很大。"],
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
  ["明天我去了北京。", "明天我会去北京。"],
  ["我明天收到了一封信。", "我明天会收到一封信。"],
  ["我明天给妈妈寄了快递", "我明天会给妈妈寄快递"],
  ["我没吃了饭。", "我没吃饭。"],
  ["他没有看了电影。", "他没有看电影。"],
  ["我二十年老。", "我二十岁。"],
  ["我不有二个书。", "我没有两本书。"],
  ["我已经饱。", "我已经饱了。"],
  ["我从来吃肉。", "我从来不吃肉。"],
  ["今天我请客你们。", "今天我请你们吃饭。"],
  ["我妈妈工作在医院。", "我妈妈在医院工作。"],
  ["我看书在家。", "我在家看书。"],
  ["今天我高兴很。", "今天我很高兴。"],
  ["我不看见了他的手机。", "我没看见他的手机。"],
  ["我感兴趣中国历史。", "我对中国历史感兴趣。"],
  ["我很感兴趣对中国历史。", "我对中国历史很感兴趣。"],
  ["北京比上海冷很。", "北京比上海冷得多。"],
  ["我起床七点。", "我七点起床。"],
  ["我看电影昨天晚上。", "我昨天晚上看电影。"],
  ["我昨天见面了我的朋友。", "我昨天和我的朋友见面了。"],
  ["我是从德国来。", "我是从德国来的。"],
  ["他去哪儿吗？", "他去哪儿？"],
  ["我有一个狗。", "我有一只狗。"],
  ["我不有空。", "我没有空。"],
  ["那本书不有意思。", "那本书没有意思。"],
  ["我从来去过中国。", "我从来没有去过中国。"],
  ["我没有从来去过中国。", "我从来没有去过中国。"],
  ["我明天坐火车去了北京。", "我明天会坐火车去北京。"],
  ["你有没有护照吗？", "你有没有护照？"],
  ["我忘给充电手机。", "我忘给手机充电。"],
  ["我们认识一个年了。", "我们认识一年了。"],
  ["我有一本猫。", "我有一只猫。"],
  ["她有一个辆自行车。", "她有一辆自行车。"],
  ["我要一杯的热茶。", "我要一杯热茶。"],
  ["他的脸越来越很红。", "他的脸越来越红。"],
  ["我喜欢很吃包子。", "我很喜欢吃包子。"],
  ["我喜欢这本书很多。", "我很喜欢这本书。"],
  ["她很漂亮和很聪明。", "她又漂亮又聪明。"],
  ["我吃面包也鸡蛋。", "我吃面包和鸡蛋。"],
  ["我去超市和买面包。", "我去超市买面包。"],
  ["我喜欢打篮球和我的朋友。", "我喜欢和我的朋友打篮球。"],
  ["我喜欢也茶。", "我也喜欢茶。"],
  ["我们都中国人。", "我们都是中国人。"],
  ["这件衣服是妈妈。", "这件衣服是妈妈的。"],
  ["我比他一点儿高。", "我比他高一点儿。"],
  ["我比他不高。", "我没有他高。"],
  ["地铁站从这儿远吗？", "地铁站离这儿远吗？"],
  ["我很满意对这个工作。", "我对这个工作很满意。"],
  ["我来从德国。", "我从德国来的。"],
  ["妈妈不家。", "妈妈不在家。"],
  ["我爸爸工作公司。", "我爸爸在公司工作。"],
  ["我把作业没做完。", "我没把作业做完。"],
  ["我把门开。", "我把门开了。"],
  ["我今天不带了伞。", "我今天不带伞。"],
  ["他没会游泳。", "他不会游泳。"],
  ["你怎么去学校吗？", "你怎么去学校？"],
  ["我睡觉了八个小时。", "我睡了八个小时觉。"],
  ["她跳舞得很好。", "她跳舞跳得很好。"],
  ["我饿地睡不着。", "我饿得睡不着。"],
  ["他跑地很快。", "他跑得很快。"],
  ["她悄悄得走了。", "她悄悄地走了。"],
  ["我的书包在床的下。", "我的书包在床下。"],
  ["我学习汉语为三年。", "我学习汉语三年。"],
  ["我的收入不依旧高。", "我的收入依旧不高。"],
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
这件衣服太贵了！ 你吃饭了吗？ 我比昨天忙。 我会说一点儿汉语。 请坐！ 没有人知道。 他不在家。 三只狗在外边。 这家店无所不有。 要不有空再说。
中文和英文的区别很大。 这两个词的差别很大。 性别很重要。 他的级别很高。 告别很难。 周末我们去听音乐会，你感兴趣就一起来吧。 我对中国历史感兴趣已经很久了。
我感冒了，还有点儿发烧，不过得去上班。 我没赢，不过得到了很多经验。 需要帮忙你就告诉我。 没人帮忙他也能做完。 我有两个天津朋友。 今天是一个天气好的日子。
我们班有几个年纪大的学生。 昨天的比分很高。 这个手机的对比度很高。 何不有话直说？ 那岂不有点可惜？ 他毫无不满。 今天天气真是好极了！ 我已经很累。
他从来都是这样。 我从来没去过。 明天我买了书就回家。 我的房间比他的大很多。 别很晚才回来。 我有一个狗窝。 他得了两票。 我坐了三路。 我没忘了你。 别忘了明天的考试。
这个年过得真快。 你这一点好。 下午一点好。 他工作在第一线。 他说话从来算数。 这个新闻我感兴趣得很。 要不有空再说吧。 他又病了又很想家。 你知道他有没有护照吗？
墙上有一张猫睡觉的照片。 又是一个年。 喜欢茶的人很多。 我爱很早起床。 他吃饭也看书。 打伞也没用。 我们都老了。 他比我一点儿也不差。
从这儿走不远就到了。 请远离火。 他去在北京的学校。 他把可以吃的东西都吃了。 这里没会说汉语的人。 你几点起床知道吗？ 你怎么了？ 我睡觉了，明天再说。
他买地很贵。 三杯的价格是多少？ 他睡着了。 会议为两个小时。 我们学校有兴趣班。 这张照片是我。 手机是我的朋友。 我妈妈的后背疼。 我认识他和他妈妈。`.split(
    /\s+/,
  );

/** What a learner's phone knows of the words: those of the sentence, each once. */
const kindOf = kindsIn(wordBookOf(dictionary).find);
/**
 * Built anew for each sentence, because `isWord` answers for that sentence alone.
 */
function vocabularyOf(sentence: string) {
  const own = new Set(piecesOf(dictionary, sentence));
  return {
    kindOf,
    // Measure words come from the whole dictionary, so that a correction can bring in one that the
    // learner didn't write, as 本 in 我有三本书.
    measuresOf: (thing: string) => dictionary.measuresOf(thing),
    isWord: (word: string) => own.has(word),
  };
}

test("no right sentence is called wrong, and each wrong one is put right", () => {
  const judge = (sentence: string) => judgeOwnSentence(sentence, [], vocabularyOf(sentence));
  // A right sentence needn't be called right; it only must not be called wrong. Filtering first
  // shows all offenders at once instead of stopping at the first.
  expect(RIGHT.filter((sentence) => judge(sentence).judgement === "wrong")).toEqual([]);
  const corrected = WRONG.map(([written]) => judge(written));
  // Compared by position and to the letter, marks included: a sentence written without a full stop
  // is corrected without one.
  expect(corrected.map(({ correction }) => correction)).toEqual(WRONG.map(([, meant]) => meant));
  // A correction alone isn't enough: the verdict has to be "wrong" and the explanation must not be
  // empty.
  expect(corrected.every(({ judgement, explanation }) => judgement === "wrong" && explanation)).toBe(true);
});

// Each row has the words to use, which must be those of a question in the lessons, then the
// learner's sentence, then the example that the explanation has to show.
test.each([
  ["爸爸 公司 工作", "爸爸工作在公司。", "在公司工作"],
  ["已经 原谅", "我原谅他已经了。", "原谅他了"],
  ["坐 火车 上班", "我上班坐火车每天。", "每天坐火车"],
  ["都 讨厌 苦瓜", "都我们讨厌苦瓜。", "我们都"],
  ["悄悄 放 回去", "他放回去悄悄。", "悄悄放回去"],
  ["头 比 楼 高", "它的头高比楼。", "比楼高"],
  ["亲情 比 钱 宝贵", "亲情比钱很宝贵。", "比钱宝贵得多"],
  ["去 超市 买 面包", "我去买面包在超市昨天。", "昨天买面包"],
  ["看 女儿 去", "我去看女儿在北京昨天。", "昨天看女儿"],
  ["突然 停电", "昨天晚上停电了突然。", "突然停电"],
])("%s: what is wrong with %s is shown in words of the learner: %s", (words, written, example) => {
  // The example has to stand between a colon and a full stop, so a longer phrase that merely
  // contains it doesn't pass. There is one sentence in the line, hence the first result.
  expect(judged(`${words} | ${written}`)[0]!.explanation).toContain(`: ${example}.`);
});

test("a reason names the learner's own person, not that of the lesson", () => {
  // The explanation is compared whole: 她 comes from the written sentence.
  expect(judged("有 只 猫 | 有她一只猫。")[0]!.explanation).toBe("她 stands before the verb: 她有.");
});

/**
 * Compiled once while the module loads. `judged` is called above this line only inside tests,
 * which run later; a call at the top level up there would come before the value exists.
 */
const questions = compileAll().lessons.flatMap(({ text }) => text.openQuestions ?? []);

/** How the answers of a line are judged: "喝 茶 | 我喝茶。" begins with the words of the question. */
function judged(line: string) {
  // What stands before the first " | " names the question; each part after it is an answer of its
  // own.
  const [words = "", ...answers] = line.split(" | ");
  // Sorted, so that the order of the words doesn't matter: 喝 茶 and 茶 喝 find the same question.
  // `toSorted` leaves the lesson's own list as it is.
  const wordsOf = (all: readonly string[]) => all.toSorted().join(" ");
  // If no question has exactly these words, taking `answer` out of undefined throws and the test
  // fails. If two have them, the first one counts.
  const { answer } = questions.find((question) => wordsOf(question.words) === wordsOf(words.split(" ")))!;
  const { tSimplified, tPinyin, tSimplifiedAlt = [] } = answer;
  // The model answer comes first and has its pinyin. The others are stored only as text with
  // spaces, so they are cut into words again and go without pinyin.
  const models = [
    { tSimplified, tPinyin },
    ...tSimplifiedAlt.map((other) => ({ tSimplified: other.split(" "), tPinyin: [] })),
  ];
  return answers.map((written) => ({
    written,
    ...judgeOwnSentence(written, models, vocabularyOf(written)),
  }));
}

test("answers to the lessons' own questions: none is judged wrongly, and of many a rule can tell", () => {
  // The file is cut at its rows that begin with #. What stands before the first of them is
  // dropped, and the next three parts are taken by position, so their order matters and the
  // wording of the headings doesn't.
  const [, right = [], wrong = [], odd = []] = readFileSync("tools/lessons/answers.txt", "utf8")
    .split(/\n# .*\n/)
    .map((part, at) => (at === 0 ? [] : part.trim().split("\n").flatMap(judged)));
  // The sentences that got this judgement, so that a failed test names them.
  const called = (answers: typeof right, judgement: string) =>
    answers.flatMap((answer) => (answer.judgement === judgement ? [answer.written] : []));
  expect(called(right, "wrong")).toEqual([]);
  // An odd answer may be called wrong or left undecided, but never right.
  expect(called([...wrong, ...odd], "right")).toEqual([]);
  // Undecided answers are allowed, but not too many: 7 of 10 called right pass, 6 of 10 don't. An
  // empty part gives 0 / 0, which is NaN and fails as well.
  expect(called(right, "right").length / right.length).toBeGreaterThan(0.6);
  // The bar is lower for wrong answers: more than two in five have to be recognised.
  expect(called(wrong, "wrong").length / wrong.length).toBeGreaterThan(0.4);
});
