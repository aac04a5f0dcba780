import { expect, test } from "vitest";
import { spokenWords } from "./spoken.ts";

test.each([
  ["不 是 ， 不 好 。 我 不", "bù shì ， bù hǎo 。 wǒ bù", "bu2 shi4 , bu4 hao3 . wo3 bu4"],
  ["看 , li@qq.com 好 ?", "kàn , li@qq.com hǎo ?", "kan4 ,  hao3 ?"],
  [
    "一 个 一 天 一 年 一 半 星期一 ！",
    "yī gè yī tiān yī nián yī bàn xīng/qī/yī ！",
    "yi2 ge4 yi4 tian1 yi4 nian2 yi2 ban4 xing1qi1yi1 !",
  ],
  [
    "第 一 次 十一 点 一 月 看 一 看",
    "dì yī cì shí/yī diǎn yī yuè kàn yī kàn",
    "di4 yi1 ci4 shi2yi1 dian3 yi1 yue4 kan4 yi5 kan4",
  ],
  ["“ 女儿 在 哪儿 ” …… 绿 OK", "“ nǚ/ér zài nǎ/r ” …… lǜ OK", " nv3er2 zai4 na3er5  , lv4 OK"],
  [
    "一会儿 西安 妈妈 一定 不客气",
    "yī/huì/r Xī/ān mā/ma yī/dìng bù/kè/qi",
    "yi2hui4er5 xi1an1 ma1ma5 yi2ding4 bu2ke4qi5",
  ],
])("%s", (words, readings, spoken) => {
  const of = (text: string) => text.split(" ").map((reading) => reading.replaceAll("/", " "));
  expect(spokenWords(of(words), of(readings)).join(" ")).toBe(spoken);
});
