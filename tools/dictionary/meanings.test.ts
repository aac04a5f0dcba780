import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { hasHan } from "../../src/rules/chinese/chineseText.ts";
import {
  likelyMeanings,
  meaningsHere,
  piecesOf,
  readLine,
  wordBookOf,
  wordByWord,
} from "../../src/rules/dictionary/index.ts";
import { dictionary } from "../../tests/support/dictionary.ts";
import { splitWords } from "../lessons/parse.ts";

const book = wordBookOf(dictionary);
const readingsOf = (words: readonly string[]) =>
  readLine(
    words.map((text) => ({ text })),
    new Map(),
    book,
  ).map((reading) => reading ?? "");

/** "在 …-ing 看 looking": the words whose meaning the translation tells. */
function toldBy(chinese: string, translation: string) {
  const words = splitWords(chinese).map(({ text }) => text);
  const found = meaningsHere(words, readingsOf(words), translation, book);
  return words.flatMap((word, index) => (found[index] ? [`${word} ${found[index].here}`] : [])).join(", ");
}

test.each([
  // Each English word explains one Chinese word, also where two could mean it.
  [
    "他 要 开会 ， 会 晚 到",
    "He has a meeting and will be late.",
    "他 He, 要 to have to, 开会 has a meeting, 会 will, 晚 late",
  ],
  // A word that stands twice means something else at each place.
  [
    "别 担心 我 ， 我 会 来",
    "Don't worry about me, I will come.",
    "别 Don't, 担心 worry, 我 me, 我 I, 会 will, 来 come",
  ],
  ["我 妈妈 在 做饭", "My mum is cooking.", "我 My, 妈妈 mum, 在 …-ing, 做饭 cooking"],
  ["他 在 家 做饭", "He is cooking at home.", "他 He, 在 at, 家 home, 做饭 cooking"],
  [
    "上 个 月 桌子 上 有 一 封 信",
    "Last month there was a letter on the table.",
    "上 Last, 月 month, 桌子 table, 上 on, 有 there was, 一 a, 信 letter",
  ],
  // A rare meaning stays away where the usual one is said.
  ["第 二 次 呢 ？", "And the second time?", "次 time"],
  ["我 跟 猪 在 一起", "I am with a pig.", "我 I, 跟 with, 猪 pig"],
  // What no English word stands for is told by its neighbours.
  ["他 转 过 头", "He turned his head.", "他 He, 转 turned, 过 round, 头 head"],
  // Whatever stands in a text may be looked up, also what JavaScript has on every object.
  ["我 写 constructor", "I write a constructor.", "我 I, 写 write"],
])("%s: “%s”", (chinese, translation, told) => {
  expect(toldBy(chinese, translation)).toBe(told);
});

test.each([
  ["没事儿，等你。", "never mind · wait · you"],
  ["上次的奶茶钱还没给你", "last time · milk tea · money · still · have not · give · you"],
  ["下个月第一天", "next month · first · day"],
  ["记得带来", "remember · bring"],
  ["一共是七千八", "altogether · be · 7,800"],
  ["那家店在三号楼", "that · shop · at · three · building"],
  ["长长的路", "long · road"],
  ["我得晚点到", "I · must · late · arrive"],
  ["他得了感冒", "he · get · have a cold"],
  ["下午一点半开会", "afternoon · one · o'clock · half · have a meeting"],
  ["医生对病人说，你快好了。", "doctor · to · patient · say · you · soon · good"],
  ["又便宜又好", "both · cheap · and · good"],
  ["我知道他不会来。", "I · know · he · not · will · come"],
  ["上个星期六雨下得很大", "last · Saturday · rain · fall · very · heavy"],
  ["明天八点见", "tomorrow · eight · o'clock · see"],
  ["他追不上你", "he · cannot overtake · you"],
  ["我家有很多糖", "my · home · have · very · many · sugar/sweets"],
  ["这部电影没什么意思", "this · film · have not · any · fun"],
  ["你要不要喝茶？", "you · want to · not · want to · drink · tea"],
  ["昨天小雨没来上课", "yesterday · Xiǎoyǔ · have not · come · go to class"],
  ["我饿坏了", "I · hungry · extremely"],
  ["手机坏了", "mobile phone · broken"],
  ["他们认识不到半年", "they · know · not · reach · half · year"],
  ["他按了门铃", "he · press · doorbell"],
  ["我请了三天假", "I · ask for time off · three · day"],
  ["这个文件打不开", "this · document · cannot open"],
  ["她是最美的", "she · be · most · beautiful"],
  ["我们得早点出发，钱不够花了", "we · must · a bit earlier · set off · money · not enough · spend"],
  ["我给大女儿做早饭", "I · for · older · daughter · make · breakfast"],
  ["我送儿子上学，加班到九点", "I · take · son · go to school · work overtime · until · nine · o'clock"],
  [
    "我的女朋友是中国人，我们是在网上认识的",
    "my · girlfriend · be · Chinese · person · we · be · at · online · meet",
  ],
  ["会开得太多了", "meeting · hold · too · many"],
  ["今天轮到我买菜", "today · turn · me · buy · vegetables"],
  ["我叫小江，他叫小马", "I · called · small · Jiāng · he · called · small · Mǎ"],
  ["我不太好意思问他", "I · not · too · feel comfortable · ask · him"],
  ["他写constructor", "he · write · constructor"],
  ["我从小学跳舞，从小学毕业", "I · since childhood · learn · dance · from · primary school · graduate"],
  ["他为人老实，常常为人服务", "he · behave · honest · often · for · person · serve"],
  ["每周二有课，每周两次", "every · Tuesday · have · lesson · every week · two · time"],
  ["我寄了一箱苹果过来，你搬上去", "I · send · one · box · apple · over · you · move · up"],
  ["第二页的练习五点到六点做", "second · page · exercise · five · o'clock · to · six · o'clock · do"],
  [
    "头发没干，我养只猫，只上半天班",
    "hair · have not · dry · I · raise · cat · only · go to work · half a day",
  ],
  [
    "下节课写完作业再走，最多等十分钟",
    "next · lesson · finish writing · homework · then · leave · at most · wait · ten · minute",
  ],
  ["妈妈叫你早点儿回家", "mum · tell · you · a bit earlier · go home"],
  ["我们在大桥上等王太太", "we · at · big bridge · on · wait · Wáng · Mrs"],
  ["小雪的数学比我好", "Xiǎoxuě · maths · than · me · good"],
  [
    "八点前到校，放学后来拿",
    "eight · o'clock · before · arrive · school · finish school · after · come · take",
  ],
  ["看了场电影，天都黑了", "watch · film · sky · already · dark"],
  ["我们都爱上她的课", "we · all · love · go to class · her"],
  ["上个月借的还没还呢", "last month · borrow · still · have not · give back"],
  ["请将包放一边，米洗两遍", "please · bag · put · aside · rice · wash · two · time"],
  ["开车前五分钟，他冲我笑", "drive · before · five · minute · he · at · me · laugh"],
  ["我想开个账户，你那本小说呢", "I · want to · open · bank account · your · that · novel"],
  ["天冷了，请再说一遍", "weather · cold · please · again · say · one · time"],
  ["把旧的拉走，锅里打一个鸡蛋", "old · pull · away · pot · in · crack · one · egg"],
  [
    "提前退租要扣钱，伞用完请还",
    "ahead of time · stop leasing · have to · deduct · money · umbrella · use · finish · please · give back",
  ],
  ["同学会笑话我的，好在没砸到人", "classmate · will · laugh at · my · luckily · have not · smash · person"],
  ["爸，别看手机了，叫你妈吃饭", "father · don't · look · mobile phone · call · your · mum · have a meal"],
  [
    "你帮我点一杯咖啡，我联系张女士",
    "you · help · me · order · one · cup · coffee · I · contact · Zhāng · Ms.",
  ],
  // The same words in other company: what is told above holds only there.
  ["我和朋友去滑冰，再去吃面", "I · and · friend · go · skate · then · go · eat · noodles"],
  ["他拖着行李箱跑了八百多米", "he · drag · suitcase · run · 800 · over · metre"],
  [
    "他换了三次还想再换，我去买点菜",
    "he · change · three · time · still · want to · again · change · I · go · buy · a little · vegetables",
  ],
  ["他被我说的话感动了，我觉得不行", "he · by · me · say · words · moved · I · think · it won't do"],
  ["箱子轻一点儿，把东西装好", "box/suitcase · light · a little · thing · pack · done"],
  ["来两个包子，下次再来", "bring · two · steamed filled bun · next time · again · come"],
  ["从一楼到三楼，他开了一个会", "from · one · floor · to · three · floor · he · hold · one · meeting"],
  [
    "我们这周五见，这周五天都有课",
    "we · this · Friday · see · this · week · five · day · all · have · lesson",
  ],
  ["我住在中正路二段89号", "I · live · at · Zhōngzhèng · road · two · section · 89 · number"],
  ["我去机车行修车", "I · go · motorbike · shop · repair a car"],
  // Titles end without a mark.
  ["这本书是我的", "this · book · be · my"],
  ["好久不见", "a long time · not to see"],
  ["点一下这里，不去就算了", "tap · a bit · here · not · go · then · never mind"],
  [
    "前几天他停下来看我，你快下来",
    "the past · a few · day · he · stop · look · me · you · quickly · come down",
  ],
  ["长头发的女孩过得很好", "long · hair · girl · live · very · well"],
  ["上个月学了游泳，明天再说吧", "last month · learn · swim · tomorrow · and then see"],
  ["别老迟到，菜不错，就是做得慢", "don't · always · late · dish · not bad · it's just that · make · slow"],
  [
    "前面掉个头，再送他去医院，他倒睡得香",
    "in front · turn round · then · take · him · go · hospital · he · but · sleep · soundly",
  ],
  ["晚上再喝两杯，可没人来", "evening · more · drink · two · cup · but · have not · person · come"],
  ["上节课他光着脚，重新叫辆车", "last · lesson · he · bare · foot · again · call · car"],
  [
    "接一大杯水，奶奶耳朵有点背",
    "fill · one · big · cup · water · grandma · ear · a little · hard of hearing",
  ],
  ["他走来走去，我报过两次名", "he · walk · back and forth · I · sign up · two · time"],
  ["手机让猫给咬坏了，这条路好走", "mobile phone · by · cat · bite · broken · this · road · easy to · walk"],
  ["密码太长，我输了三遍", "password · too · long · I · enter · three · time"],
  ["快结束的时候他来了", "almost · end · time · he · come"],
  [
    "我连他叫什么都不知道，他坐好了",
    "I · even · he · called · what · even · not · know · he · sit · properly",
  ],
])("word by word %s says “%s”", (sentence, told) => {
  const words = piecesOf(dictionary, sentence);
  expect(wordByWord(words, readingsOf(words), book)).toBe(told);
});

test("everyday words mean what their company makes of them", () => {
  const lines = readFileSync("tools/dictionary/company.txt", "utf8").trim().split("\n").slice(2);
  const phrases = lines.flatMap((line) => {
    const [, word, answers, all] = /^(\S+) (.*?): (.*)$/.exec(line)!;
    return all!.split(" ").map((phrase) => ({ word, answers: answers!.split("/"), phrase }));
  });
  const wrong = phrases.filter(({ answers, phrase }) => {
    const words = piecesOf(dictionary, `${phrase}。`);
    const told = wordByWord(words, readingsOf(words), book).split(" · ");
    return !answers.some((answer) => told.includes(answer));
  });
  const said = wrong.map(({ word, answers, phrase }) => `${phrase}: ${word} “${answers[0]}”`);
  expect(wrong.length / phrases.length, said.join("\n")).toBeLessThanOrEqual(0.01);
});

test("the meaning of a word in everyday lines is mostly found, and hardly ever wrong", () => {
  const lines = readFileSync("tools/dictionary/translated.txt", "utf8").trim().split("\n").slice(3);
  const wrong: string[] = [];
  let [wordCount, told, found] = [0, 0, 0];
  for (let at = 0; at < lines.length; at += 2) {
    const translation = lines[at]!;
    const expected = lines[at + 1]!.split(" ").map((word) =>
      word.replaceAll("_", " ").toLowerCase().split("="),
    );
    const words = expected.map(([word = ""]) => word);
    const meanings = meaningsHere(words, readingsOf(words), translation, book);
    expected.forEach(([word = "", answers], index) => {
      const { here: text = "", english } = meanings[index] ?? {};
      // What only the neighbours tell stands in no translation.
      const here = english && text.toLowerCase();
      if (hasHan(word)) wordCount++;
      if (answers) told++;
      if (here && answers?.split("/").includes(here)) found++;
      else if (here) wrong.push(`${word} “${here}” in “${translation}”`);
    });
  }
  expect(wrong.length / wordCount, wrong.join("\n")).toBeLessThanOrEqual(0.005);
  expect(found / told).toBeGreaterThan(0.7);
});

test("notices, bills and letters say what a person would say of each word", () => {
  const lines = readFileSync("tools/dictionary/notices.txt", "utf8").trim().split("\n");
  const wrong: string[] = [];
  let count = 0;
  for (const line of lines.filter((one) => !one.startsWith("#"))) {
    const expected = line.split(" ").map((word) => word.replaceAll("_", " ").split("="));
    const words = piecesOf(dictionary, expected.map(([word]) => word).join(""));
    const { literal } = likelyMeanings(words, readingsOf(words), book);
    // Where each piece begins, and what is said of it.
    const told = new Map<number, string>();
    words.reduce((at, word, index) => {
      told.set(at, `${word} ${literal[index]!.replace(/^to (?:be )?/, "")}`);
      return at + word.length;
    }, 0);
    let at = 0;
    for (const [word = "", answers = ""] of expected) {
      const said = told.get(at) ?? "";
      at += word.length;
      if (!hasHan(word)) continue;
      count++;
      // "taste/smell" says both.
      if (![answers, ...answers.split("/")].some((answer) => said === `${word} ${answer}`))
        wrong.push(`${word} ${answers}: ${said}`);
    }
  }
  expect(wrong.length / count, wrong.join("\n")).toBeLessThanOrEqual(0.01);
});
