/** 请 三 天 假 and 睡 了 一 觉: the dictionary has 请假 and 睡觉, whose halves say little alone. */
import { among, counts, isEdge, PEOPLE } from "./near.ts";
import type { WordBook } from "./wordBook.ts";

/** 饭 and 书 aren't among them: they mean the same in 吃 一 碗 饭. */
const HALVES = among(
  "假 觉 澡 架 面 忙 职 相 婚 针 苦 气 冰 业 泳 舞 天 当 火 躬 课 学 班 病 队 神 呆 值 折 赞 院 棋 座",
);
/** These halves say much beside other verbs: 搬 了 两 次 家, but 在 我 家. */
const PAIRS = among(
  "掉头 调头 磕头 带头 发芽 报名 点名 挂号 结账 算账 记账 买单 打工 罢工 搬家 道歉 相亲 送礼 打嗝 打盹 操心 担心 放心 散心 " +
    "灰心 死心 讲价 砍价 还价 降价 涨价 照相 拍照 合影 租房 付款 退款 贷款 着凉 散步 动手 插手 插嘴 吵嘴 猜谜 绕圈 打仗 " +
    "打赌 吃醋 吃亏 丢人 丢脸 出差 出汗 加油 签名 签字 聊天 生气 撒谎 说谎 叹气 站岗 走神 倒霉 发火 上当 请客 跳槽",
);
const FURTHEST = 7;
const opens = (word: string) =>
  /^(?:[了过完个着好]|点儿?|半天)$/.test(word) || counts(word) || PEOPLE.has(word);

/** What both halves mean stands for the first, and nothing for the second; undefined for all other words. */
export function splitMeaning(words: readonly string[], index: number, find: WordBook["find"]) {
  const whole = (verb: number, half: number) => {
    const [first = "", second = ""] = [words[verb], words[half]];
    const isHalf =
      (HALVES.has(second) || PAIRS.has(first + second)) &&
      // 聊 了 三 天 is three days long.
      !(second === "天" && counts(words[half - 1]!)) &&
      // 和 我 吃 面, 下 一 碗 面.
      !(second === "面" && !/^[见碰会露]$/.test(first)) &&
      // 上 个 月 学 了 游泳.
      !(/^[上下]$/.test(first) && words[verb + 1] === "个");
    const known =
      isHalf && first.length === 1 && !counts(first) && opens(words[verb + 1]!)
        ? find(first + second)
        : undefined;
    const [meaning = ""] = known?.senses[0] ?? [];
    // "(of a seed) to germinate".
    const brief = meaning.replace(/\([^)]*\) ?/g, "");
    return known?.isListed || brief.startsWith("to ") ? brief.split(";")[0]!.trim() : undefined;
  };
  for (let far = 2; far <= FURTHEST; far++) {
    const [ahead, back] = [index + far, index - far];
    if (!words.slice(index, ahead + 1).some(isEdge)) {
      const meaning = ahead < words.length ? whole(index, ahead) : undefined;
      if (meaning) return meaning;
    }
    if (back >= 0 && !words.slice(back, index).some(isEdge) && whole(back, index)) return "";
  }
  return undefined;
}
