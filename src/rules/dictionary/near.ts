import { isPunctuation } from "../chinese/chineseText.ts";
import { isNumber } from "./numbers.ts";
import type { KnownWord, WordBook } from "./wordBook.ts";

/** What stands around a word: by that small words are read and understood. */
export interface Near {
  /** Empty at the ends of the line. */
  readonly before: string;
  /** What stands before that. */
  readonly earlier: string;
  readonly after: string;
  /** All that stands behind it, up to three words. */
  readonly behind: readonly string[];
  /** What stands behind it up to the next mark. */
  readonly rest: readonly string[];
  /** This part of the sentence, with blanks between all words and "_" for this one: "手机 _ 没 电 了 ". */
  readonly around: string;
  /** The part before, up to a comma: 密码 太 长 before 我 输 了 三 遍. */
  readonly said: string;
  /** The sentence is a question. */
  readonly isAsked: boolean;
  readonly find: WordBook["find"];
  /** "noun", "verb", as the dictionary knows it. */
  kindOf(word: string): string;
  /** Stands anywhere before the word in its sentence. */
  follows(word: string): boolean;
}

/** The words that nobody is examined in have no kind; 洗碗 "to wash dishes" is a verb all the same. */
const kindOf = ({ kind, senses: [[sense = ""] = []] = [] }: Partial<KnownWord> = {}) =>
  kind || (/^(?:\((?!bound|literary|old|dialect)[^)]*\) )?to /.test(sense) ? "verb" : "");

/** What no dictionary has goes by how it begins: 推门 is done, as 推 is. */
export const kindsIn =
  (find: (word: string) => Partial<KnownWord> | undefined) =>
  (word: string): string =>
    kindOf(find(word) ?? (word.length > 1 ? find(word.slice(0, 1)) : undefined));

const ENDS_SENTENCE = /^[。！？!?…]/;
/** In words. Nobody writes longer sentences, but a thousand words without a mark would be looked through for each of them. */
const FAR = 50;

/** They change nothing of what is said: 还 在 喔. */
export const CLOSING = /^[喔哦啊呀耶啰呢]$/;

export function nearIn(words: readonly string[], index: number, find: WordBook["find"]): Near {
  const before = words.slice(Math.max(0, index - FAR), index);
  const after = words.slice(index + 1, index + 1 + FAR);
  const mark = after.findIndex(isPunctuation);
  const end = mark < 0 ? after.length : mark;
  const rest = after.slice(0, CLOSING.test(after[end - 1] ?? "") ? end - 1 : end);
  const behind = [...rest, ...after.slice(end)].slice(0, 3);
  const start = before.findLastIndex(isPunctuation) + 1;
  const said = before[start - 1] === "，" ? before.slice(0, start - 1) : [];
  return {
    before: words[index - 1] ?? "",
    earlier: words[index - 2] ?? "",
    after: behind[0] ?? "",
    behind,
    rest,
    around: [...before.slice(start), "_", ...rest, ""].join(" "),
    said: [...said.slice(said.findLastIndex(isPunctuation) + 1), ""].join(" "),
    isAsked: /^[？?]/.test(after.find((word) => ENDS_SENTENCE.test(word)) ?? ""),
    find,
    // 教教 我.
    kindOf: (word) => kindOf(find(word) ?? (/^(.)\1$/u.test(word) ? find(word[0]!) : undefined)),
    follows: (word) => words.slice(0, index).includes(word),
  };
}

export const among = (words: string): ReadonlySet<string> => new Set(words.split(" "));
const COUNTING = among("这 那 哪 几 每 各 某 这几 那几 好几 两三 多少 另 整");
/** What a measure word stands behind. */
export const counts = (word: string) => isNumber(word) || /^\d+$/.test(word) || COUNTING.has(word);
/** 笑 起来, 笑 了 起来 and 热闹 起来 tell of laughing; 快 起来 and 半夜 起来 of getting up. */
export const isDirection = ({ before, earlier, after, kindOf }: Near): boolean => {
  const done = /^[了不得]$/.test(before) ? earlier : before;
  if (done === "想") return /^了?$/.test(isEdge(after) ? "" : after) || counts(after);
  return done === "包" || (/^(?:verb|adj)$/.test(kindOf(done)) && !(done === before && GETS_UP.has(done)));
};
const GETS_UP = among("快 早 晚 没 没有 能 会 要 得 是 叫 该 应该 可以 刚");
/** With them nothing is done yet: 想 进, 会 出, but 走 进. */
const MODALS = among(
  "会 要 想 在 来 去 能 得 该 敢 肯 让 请 是 有 怕 爱 愿意 应该 可以 必须 喜欢 开始 打算 希望 决定 需要 觉得 知道 不想 正在",
);
export const isBehindVerb = ({ before, kindOf }: Near) => kindOf(before) === "verb" && !MODALS.has(before);
const BEFORE_DONE =
  /^(?:[别不在要想会能先再又来去快都也就谁您]|正在|一起|一直|天天|怎么|可以|应该|不想|大家|[我你他她]们?)$/;
/** 别 站, 他 花 了, 我 信 你: here it is done, whatever thing it is elsewhere. */
export const isDoneHere = ({ before, after }: Near) =>
  (BEFORE_DONE.test(before) && (isEdge(after) || PEOPLE.has(after))) ||
  // 没 气 了 has no more of it.
  (/^(?:没|没有)$/.test(before) && /^[过完]$/.test(after)) ||
  ((before === "" || BEFORE_DONE.test(before)) && /^(?:[了过着得完吧]|起来|一下|什么)$/.test(after)) ||
  // 脚 都 站 到 发麻.
  (/^[都也就才又还]$/.test(before) && /^[到成出满给住掉在]$/.test(after));
export const isEdge = (word: string) => word === "" || isPunctuation(word);
export const PEOPLE = among("我 你 您 他 她 它 我们 你们 他们 她们 大家 谁 人家 别人 爸爸 妈妈 老师 朋友");

/** These are no ways to go: 想 回来, 去 上来. */
const NO_WAY = among("想 请 让 叫 去 来 在 说 怕 敢 能 会 要 得 是 没 该 再 快 早 晚 等 有 爱 忘");
/** 走 过来, 拿 了 出去, 寄 一 箱 苹果 过来, 打车 过去. */
export const isMoved = ({ before, earlier, around, kindOf }: Near) => {
  const done = before === "了" ? earlier : before;
  return (
    (done.length === 1 && kindOf(done) === "verb" && !NO_WAY.has(done)) ||
    /(?:^| )[寄带拿搬端送] (?:\S+ ){1,5}_|(?:走路|[开打坐骑]车|[打复]印|翻译|设计|表现|整理|盛) _/.test(
      around,
    )
  );
};
/** Nouns, but nobody owns them or points at them: 我 今天 有 课, 那 明天 见. */
export const TIMES_OF_DAY = /天$|年$|上$|午$|夜$|候$|一会儿|现在|刚才|以后|以前|最近|平时|周末|^[上下]$/;
