import { readFileSync } from "node:fs";
import { describe, expect, it } from "vitest";
import { dictionary } from "../../../tests/support/dictionary.ts";
import { shownPinyin } from "../chinese/pinyin.ts";
import { DictionarySearch } from "./search.ts";

const search = new DictionarySearch(dictionary);
const found = (text: string, showSensitive = false) =>
  search.search(text, showSensitive).map(({ simplified }) => simplified);

describe("searching", () => {
  it.each([
    ["学习", "学习"],
    ["學習", "学习"],
    ["学", "学"],
    ["xuexi", "学习"],
    ["Xue xi", "学习"],
    ["xuéxí", "学习"],
    ["xue2xi2", "学习"],
    ["nǚ", "女"],
    ["nǚ".normalize("NFD"), "女"],
    ["ｎｉ３ｈａｏ３", "你好"],
    ["苹 果", "苹果"],
    ["búcuò", "不错"],
    ["bú kèqi", "不客气"],
    ["yìqǐ", "一起"],
    ["yíxià", "一下"],
    ["yídìng", "一定"],
    ["yìdiǎnr", "一点儿"],
    ["yíngyè", "营业"],
    ["shuí", "谁"],
    ["jiǎo sè", "角色"],
    ["lv4", "绿"],
    ["dà", "大"],
    ["Xi'an", "西安"],
    ["nuer", "女儿"],
    ["nv'er", "女儿"],
    ["yidianer", "一点儿"],
    ["water", "水"],
    ["WATER", "水"],
    ["the toilet", "洗手间"],
    ["to learn", "学"],
    ["Beijing", "北京"],
    ["xi an", "西安"],
    ["t恤", "T恤"],
    ["卡拉ok", "卡拉OK"],
    ["bought", "买"],
    ["ice-cream", "冰淇淋"],
    ["part time", "兼职"],
    ["good-bye", "再见"],
    ["一不做二不休", "一不做，二不休"],
    ["哈利波特", "哈利·波特"],
    ["後臺", "后台"],
    ["when", "什么时候"],
  ])("%s finds %s", (text, word) => {
    expect(found(text).slice(0, 3)).toContain(word);
  });

  it.each([
    ["hello", "你好"],
    ["dōngxī", "东西"],
    ["bú shì", "不是"],
    ["run", "跑"],
    ["beijing", "北京"],
    ["book", "书"],
    ["beautiful", "漂亮"],
    // A lift is also "to lift", and flat is also level.
    ["elevator", "电梯"],
    ["apartment", "公寓"],
    // Rarer words say it in our own few words, and well-known ones also mean it.
    ["control", "控制"],
    ["plan", "计划"],
    ["video", "视频"],
    ["mild", "温和"],
    ["Chinese", "中文"],
    ["landlord", "房东"],
    ["temple", "寺庙"],
    // People and places of that name are no everyday words.
    ["zhongyao", "重要"],
    ["guanyu", "关于"],
    ["daan", "答案"],
    ["tianna", "天哪"],
    // Nobody has typed more yet.
    ["w", "我"],
    ["h", "和"],
    ["dus", "读书"],
    ["xiwa", "希望"],
    // Well-known words that also mean it before rare ones that mean nothing else: 开场, 前来 and 尤.
    ["begin", "开始"],
    ["sick", "生病"],
    ["america", "美国"],
    ["your", "你的"],
    ["what's wrong", "怎么了"],
    ["weixin", "微信"],
    // In Taiwan it is the 捷运.
    ["metro", "地铁"],
    ["get on the bus", "上车"],
    // Misspelt, and neither "a dress" nor "with".
    ["adress", "地址"],
    ["wich", "哪"],
    // Not the first thing that they mean.
    ["break up", "分手"],
    ["management", "管理"],
    ["half an hour", "半小时"],
    ["grandpa", "爷爷"],
    // Slang, but nothing rude.
    ["学霸", "学霸"],
  ])("%s means first of all %s", (text, word) => {
    expect(found(text)[0]).toBe(word);
  });

  it("knows what people look up in a week, in the English of Britain and America, and misspelt", () => {
    const lines = readFileSync("src/rules/dictionary/searched.txt", "utf8").trim().split("\n").slice(1);
    const missed = lines.filter((line) => {
      const [, typed = "", wanted = ""] = /^(\p{Script=Han}+|\P{Script=Han}+) (.+)$/u.exec(line)!;
      const first = found(typed).slice(0, 3);
      return !wanted.split(" ").some((word) => first.includes(word));
    });
    expect(missed.length / lines.length, missed.join("\n")).toBeLessThanOrEqual(0.02);
  });

  it("shows a word in the characters that were typed, and nothing that only old books write so", () => {
    const [you, next] = search.search("妳", false);
    expect([you?.simplified, you?.traditional]).toEqual(["你", "妳"]);
    expect(next?.simplified).not.toBe("奶");
  });

  it("is soon done with what could be pinyin in a million ways", () => {
    expect(found(`${"ang".repeat(30)}é`)).toEqual([]);
  });

  it("shows words with a typed character before those whose English mentions it", () => {
    for (const character of "马等后电木") {
      expect(found(character).slice(0, 10).join(" ")).toMatch(new RegExp(`^(?:\\S*${character}\\S* ?){10}$`));
    }
  });

  it("puts words that only mention a term in a rare meaning behind the others", () => {
    const water = found("water");
    expect(water.indexOf("矿泉水")).toBeGreaterThan(0);
    expect(water.slice(0, water.indexOf("矿泉水"))).not.toContain("和");
  });

  it("hides what is rude, also in longer words", () => {
    expect(found("鸡巴")).toEqual([]);
    expect(found("鸡巴", true)).toContain("鸡巴");
    // Neither are words that only refer to one.
    expect(found("你妈").join()).not.toMatch(/[操日]你妈/);
    expect(found("你妈", true)).toContain("操你妈");
    expect(dictionary.entryOf("比")?.senses.join()).not.toContain("euphemistic");
  });

  it("shows rarer words that sound just so before those that go on", () => {
    expect(found("jiaya").slice(0, 3)).toEqual(["加压", "假牙", "家鸭"]);
  });

  it("follows typed tones, also those that a word has lost", () => {
    expect(found("mai3")).toContain("买");
    expect(found("mai3")).not.toContain("卖");
    expect(found("wan3shang4")[0]).toBe("晚上");
    expect(found("ma3").slice(0, 5)).not.toContain("吗");
  });

  it("shows the reading that was asked for, and what the word means then", () => {
    expect(search.search("hang", false)).toContainEqual(
      expect.objectContaining({ simplified: "行", pinyin: shownPinyin("hang2") }),
    );
    const xian = search.search("xian4", false);
    expect(xian.find(({ simplified }) => simplified === "见")?.senses).toEqual(["to appear"]);
    expect(xian[0]?.simplified).not.toBe("见");
  });

  it("finds characters by each of their readings", () => {
    const readings =
      "huan 还,hang 行,háng 行,du 都,jue 觉,chong 重,zhao 着,liao 了,dei 得,cha 差,diào 调,yue 乐,zhǎng 长,lè 乐";
    const missed = readings.split(",").filter((line) => {
      const [typed = "", character = ""] = line.split(" ");
      return !found(typed).slice(0, 10).includes(character);
    });
    expect(missed).toEqual([]);
  });

  it("keeps what stands first while a word is typed to its end", () => {
    for (const word of ["beautiful", "restaurant", "university", "umbrella"]) {
      const firsts = Array.from(word.slice(5), (_, at) => found(word.slice(0, at + 6))[0]);
      expect(new Set(firsts).size, `${word}: ${firsts.join(" ")}`).toBe(1);
    }
  });

  it("takes no digit for a tone in an explanation", () => {
    expect(found("1")).not.toContain("他日");
  });

  it("finds a term at the end of a translation, but no word that only contains it", () => {
    expect(found("grass mud horse")[0]).toBe("草泥马");
    expect(found("cat")).not.toContain("类别");
  });

  it("takes blanks for an empty search and returns each word once", () => {
    expect(found("  ")).toEqual([]);
    const many = found("a");
    expect(new Set(many).size).toBe(many.length);
    expect(many.length).toBeLessThanOrEqual(61);
  });

  it("hides words that only have sensitive meanings until they are allowed", () => {
    expect(found("他妈的")).not.toContain("他妈的");
    expect(found("他妈的", true)).toContain("他妈的");
    expect(found("damn")).not.toContain("他妈的");
    expect(found("damn", true)).toContain("他妈的");
    // Mischief that is nipped in the bud, and a bird.
    expect([...found("防微杜渐"), ...found("山雀")]).toEqual(expect.arrayContaining(["防微杜渐", "山雀"]));
  });
});
