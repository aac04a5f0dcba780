/**
 * Orders that are wrong in every sentence, each with its reason.
 *
 * A mistake is about two words that belong together in the known sentence. The answer is read as one letter a word (see
 * partsOfSentence.ts): the first of the two stands in <>, the other in {}, and | is where a clause ends.
 */
import type { Clause, Word } from "./clauses.ts";

interface Mistake {
  /** What the word does, and which words are meant or not. */
  readonly of: RegExp;
  readonly only?: RegExp;
  readonly save?: RegExp;
  /**
   * The other one: the word before or after it, the verb that follows or that it follows, or the thing it describes. Two neighbours that
   * are still neighbours are right, so there a pattern only tells what may come between them.
   */
  readonly with: "before" | "after" | "verb" | "verbBefore" | "thing";
  readonly as?: RegExp;
  readonly unless?: RegExp;
  /** Without one it is always wrong to part them. */
  readonly wrong?: RegExp;
  /** An example follows. @ is the word. */
  readonly because: string;
}

/** Behind these 在 tells where somebody or something then is: 坐 在 门口. */
const STAYING =
  /^(?:[住坐站放躺写贴挂停落掉长生死睡埋藏留画印刻倒堆摆存关锁定走跑飞漂响戴穿拿抱握建装设排趴跪靠蹲围照发安搁困]|出生|发生|出现|消失|生活)$/;
/** Behind these 给 tells who gets it: 打电话 给 他. */
const GIVING = /[送发交卖还借寄递分传留让租打写教嫁输付退转拿扔投捐带买说]/;

const DESCRIBES = "What describes a thing stands before it, with 的 between the two";
const MEASURE = "A measure word stands between the number and the thing";
const LED = "@ stands before its person or thing";
const LED_FIRST = "@ stands, with its person or thing, before the verb";
const WHEN = "When something is done stands before the verb";
const BEFORE_VERB = "@ stands before the verb";
const TOGETHER = "These words stay together";

const MISTAKES: readonly Mistake[] = [
  {
    of: /F/,
    only: /^[吗呢吧]$/,
    with: "before",
    wrong: /<F>(?!s?(?:$|\|)|F)/,
    because: "@ ends its sentence",
  },
  {
    of: /L/,
    with: "before",
    wrong: /[snwl]<L>[^|]*\{|(?:^|[|xdgpkuyC])<L>|q<L>m/,
    because: "@ stands behind what has happened",
  },
  {
    of: /L/,
    with: "before",
    as: /v/,
    wrong: /\{v\}s<L>[qe]|[tT]<L>[vb]|qm<L>[an]/,
    because: "@ stands behind what has happened",
  },
  { of: /L/, with: "after", as: /v/, unless: /../, wrong: /v\{v\}<L>/, because: "@ stands between the two" },
  { of: /C/, with: "before", wrong: /(?:^|[^vbar}])<C>/, because: "@ stands right behind the verb" },
  { of: /m/, with: "before", as: /q/, wrong: /(?:^|[^q}])<m>/, because: MEASURE },
  { of: /m/, with: "after", as: /n/, wrong: /\{.\}<m>/, because: "A measure word stands before the thing" },
  {
    of: /q/,
    only: /^[这那每]$/,
    with: "after",
    as: /q/,
    wrong: /\{q\}<q>/,
    because: "@ stands before the number",
  },
  { of: /q/, with: "after", as: /[mq]/, wrong: /<q>(?![qm{])/, because: MEASURE },
  { of: /[qt]/, only: /^第$/, with: "after", because: "@ stands before the number" },
  { of: /T/, with: "before", because: TOGETHER },
  { of: /t/, with: "after", as: /t/, wrong: /\{t\}[^|]*<t>/, because: "The longer time comes first" },
  {
    of: /l/,
    only: /^[上下里中外前后内们]$/,
    with: "before",
    wrong: /(?:^|[^snlmtT}])<l>/,
    because: "@ stands behind its word",
  },
  { of: /l/, only: /^[里内]$/, with: "before", wrong: /<l>\{/, because: "@ stands behind its word" },
  { of: /l/, only: /../, with: "before", wrong: /<l>[sD]*\{/, because: "@ stands behind the place" },
  {
    of: /D/,
    with: "before",
    as: /[vb]/,
    wrong: /(?:^|[|qxdkuyjpB])<D>|<D>\{v\}F?(?:$|\|)/,
    because: "@ stands behind the verb",
  },
  { of: /D/, with: "before", wrong: /(?:^|[|qxdkuyjpB])<D>/, because: DESCRIBES },
  { of: /D/, with: "thing", as: /[nsm]/, wrong: /\{.\}[^B|]*<D>(?:$|[|vbBodxLFgp])/, because: DESCRIBES },
  { of: /D/, with: "after", as: /[ns]/, wrong: /<D>[dxogL][^|]*\{/, because: DESCRIBES },
  { of: /j/, with: "after", as: /[na]/, wrong: /\{.\}<j>|<j>[^an{]/, because: "@ stands before the thing" },
  { of: /s/, with: "after", as: /[sn]/, wrong: /\{.\}<s>(?:$|[|LF])/, because: "Whose it is comes first" },
  {
    of: /p/,
    only: /^在$/,
    with: "after",
    wrong: /<p>(?:$|[|LFDCh])|\{.\}<p>/,
    because: "@ stands before the place",
  },
  { of: /P/, with: "before", as: /v/, wrong: /<P>\{|l<P>/, because: "@ stands behind this verb" },
  {
    of: /p/,
    only: /^在$/,
    with: "verb",
    as: /v/,
    unless: STAYING,
    wrong: /\{.\}[^|]*<p>/,
    because: "Where something is done stands before the verb",
  },
  { of: /P/, with: "after", wrong: /<P>L?(?:$|[|FDxdvo])/, because: LED },
  {
    of: /p/,
    save: /^在$/,
    with: "after",
    wrong: /<p>(?:$|[|vdxoLFbBDCheGg]|a(?![nsD]))/,
    because: LED,
  },
  {
    of: /p/,
    only: /^[把被从跟对替为由用]$/,
    with: "verb",
    as: /v/,
    wrong: /\{.\}[^|]*<p>/,
    because: LED_FIRST,
  },
  {
    of: /p/,
    only: /^[向往朝]$/,
    with: "verb",
    as: /v/,
    wrong: /\{.\}[^|<]+<p>/,
    because: LED_FIRST,
  },
  {
    of: /p/,
    only: /^给$/,
    with: "verb",
    as: /v/,
    unless: GIVING,
    wrong: /\{.\}[^|]*<p>/,
    because: LED_FIRST,
  },
  {
    of: /p/,
    only: /^比$/,
    with: "verb",
    as: /a/,
    wrong: /\{.\}[^|]*<p>/,
    because: "What something is compared with comes first",
  },
  {
    of: /g/,
    with: "after",
    wrong: /<g>(?:$|[|snwqmlLFDdtp])/,
    because: "@ stands right before its word",
  },
  {
    of: /x/,
    with: "after",
    as: /[vbBaodgp]/,
    wrong: /<x>(?:$|[|snwqmltLFD])/,
    because: "@ stands before what it denies",
  },
  { of: /X/, with: "before", because: TOGETHER },
  {
    of: /d/,
    save: /^自己$/,
    with: "after",
    wrong: /<d>[^vbBaoxrqpe|]*$|\{.\}[^|]*<d>\|[snjqwtk]/,
    because: BEFORE_VERB,
  },
  { of: /d/, only: /^(?:再|正在|也|都|一起)$/, with: "after", wrong: /<d>[qme]*$/, because: BEFORE_VERB },
  {
    of: /d/,
    only: /^(?:又|再|也|还)$/,
    with: "after",
    as: /[vb]/,
    wrong: /\{.\}[rLC]*<d>[qe]/,
    because: BEFORE_VERB,
  },
  { of: /d/, only: /^正在$/, with: "after", as: /[vba]/, wrong: /\{.\}<d>/, because: BEFORE_VERB },
  {
    of: /u/,
    only: /^(?:突然|忽然|终于|渐渐|顿时)$/,
    with: "after",
    as: /[vb]/,
    wrong: /\{.\}r*<u>[^|]/,
    because: BEFORE_VERB,
  },
  { of: /d/, only: /^(?:马上|立刻|赶快)$/, with: "verb", as: /v/, wrong: /\{.\}<d>/, because: BEFORE_VERB },
  { of: /d/, with: "after", as: /[vb]/, wrong: /\{.\}[rCL]*<d>(?:$|[|snlwLF])/, because: BEFORE_VERB },
  {
    of: /d/,
    only: /^(?:也|还|已经|就|才)$/,
    with: "after",
    as: /o/,
    wrong: /\{o\}<d>/,
    because: BEFORE_VERB,
  },
  {
    of: /d/,
    only: /^(?:已经|几乎|正在|刚|终于|仍|从来|始终|其实|当然|至今|突然)$/,
    with: "after",
    as: /x/,
    // 你 不 已经 吃 了 吗 is right.
    wrong: /\{x\}<d>(?![^|]*F)/,
    because: "@ stands before 不 and 没",
  },
  {
    of: /d/,
    only: /^(?:也|又|还|只|就)$/,
    with: "after",
    as: /x/,
    unless: /^不$/,
    wrong: /\{x\}<d>/,
    because: "@ stands before 没",
  },
  {
    of: /d/,
    only: /^(?:也|又|再|还|已经|正在|在|刚|总|一起|只|互相|从来|就|早就|悄悄|偷偷|默默|小声|大声|反复|重新|亲自|自动)$/,
    with: "before",
    as: /[snlwm]/,
    wrong: /<d>[^vbBaoxpqe|]*\{/,
    because: "@ stands behind the person or thing that the sentence is about",
  },
  {
    of: /d/,
    only: /^(?:都|一律)$/,
    with: "before",
    as: /[snlwm]/,
    wrong: /<d>[^vbBaoxp|]*\{/,
    because: "@ stands behind those whom it sums up",
  },
  {
    of: /d/,
    only: /^(?:也|又|再|还|正在)$/,
    with: "after",
    as: /[vbo]/,
    wrong: /<d>[snw]/,
    because: BEFORE_VERB,
  },
  {
    of: /d/,
    only: /^[又再还]$/,
    with: "before",
    as: /[tT]/,
    wrong: /<d>t?\{/,
    because: "The time comes first",
  },
  { of: /d/, with: "after", as: /B/, wrong: /\{B\}<d>(?:$|[|snlwqm])/, because: BEFORE_VERB },
  { of: /d/, with: "after", as: /a/, wrong: /\{a\}<d>(?:$|[|eqF])/, because: "@ stands before the quality" },
  { of: /E/, with: "before", because: "@ stands right behind the verb or quality" },
  { of: /E/, with: "after", wrong: /<E>(?:$|[|LF])/, because: "@ stands before the words that tell how" },
  { of: /G/, with: "before", because: "@ stands behind the words that tell how" },
  { of: /G/, with: "after", wrong: /<G>(?:$|[|LF])/, because: BEFORE_VERB },
  {
    of: /r/,
    save: /[来去]$/,
    with: "before",
    as: /[vbr]/,
    wrong: /(?:^|[^vbrXE}])<r>/,
    because: "@ stands right behind the verb",
  },
  { of: /o/, with: "after", as: /[vb]/, wrong: /\{.\}[rCLdx]*<o>/, because: BEFORE_VERB },
  {
    of: /o/,
    only: /^[能会敢肯]$/,
    with: "before",
    as: /s/,
    wrong: /<o>\{/,
    because: "@ stands behind the person",
  },
  {
    of: /o/,
    only: /^[能会]$/,
    with: "before",
    as: /n/,
    wrong: /<o>\{.\}[vb]/,
    because: "@ stands behind the person or thing that the sentence is about",
  },
  { of: /o/, only: /^可以$/, with: "before", as: /s/, wrong: /<o>\{/, because: "@ stands behind the person" },
  { of: /h/, with: "after", wrong: /[vbBLC]<h>|<h>(?:$|[|LFDdxo])/, because: "@ stands between the two" },
  {
    of: /s/,
    with: "verb",
    as: /a/,
    wrong: /(?:^|\|)[gd]*\{a\}<s>[LF]/,
    because: "Who is so stands before the quality",
  },
  {
    of: /s/,
    with: "verb",
    as: /b/,
    unless: /^[^在]/,
    wrong: /\{b\}<s>(?:w|F?(?:$|\|))/,
    because: "Who is somewhere stands before 在",
  },
  {
    of: /s/,
    with: "verb",
    as: /[vb]/,
    unless: /^(?:[在来去到请让叫]|要求)$/,
    wrong: /(?:^|\|)[tTukdxo]*\{.\}C*<s>[^LF|lD]|B\{.\}D<s>(?:$|\|)/,
    because: "Who does something stands before the verb",
  },
  {
    of: /w/,
    with: "before",
    as: /[vbB]/,
    wrong: /<w>\{.\}(?:F|$|\|)|<w>s[^d|]*\{/,
    because: "@ stands where the answer will stand",
  },
  {
    of: /w/,
    only: /^什么$/,
    with: "after",
    as: /n/,
    wrong: /<w>[^|{]+\{|\{.\}<w>(?:$|[F|])/,
    because: "@ stands right before the thing that it asks for",
  },
  {
    of: /B/,
    with: "after",
    wrong: /<B>[LF]*$|<B>L/,
    because: "@ stands before what somebody or something is",
  },
  {
    of: /B/,
    only: /^姓$/,
    with: "after",
    as: /s/,
    wrong: /\{.\}<B>(?![sn])/,
    because: "@ stands before the name",
  },
  {
    of: /v/,
    only: /^请$/,
    with: "after",
    as: /[vb]/,
    wrong: /\{.\}<v>F?$/,
    because: "@ stands before what one asks for",
  },
  {
    of: /b/,
    only: /^有$/,
    with: "after",
    unless: /^[^人]/,
    wrong: /\{.\}<b>v/,
    because: "@ stands before 人",
  },
  {
    of: /B/,
    save: /^叫$/,
    with: "before",
    as: /[nsm]/,
    wrong: /(?:^|\|)<B>[^vbaoB|]*\{.\}[^vbaoB|]*$/,
    because: "@ stands behind what the sentence is about",
  },
  {
    of: /t/,
    with: "verb",
    as: /[vab]/,
    unless: /^(?:[在到请让叫怕说想]|觉得|知道|希望|以为|记得|听说)$/,
    wrong: /\{.\}<t>|\{.\}[^|]*<t>T*[LF]*(?:$|\|)/,
    because: WHEN,
  },
  { of: /t/, with: "after", as: /q/, wrong: /\{q\}m<t>T*(?:$|\|)/, because: "The time comes first" },
  {
    of: /[nw]/,
    with: "verbBefore",
    wrong: /[ovdxbyG]<.>\{.\}|[snw]<.>\{v\}r*F?(?:$|\|)/,
    because: "The object stands behind the verb",
  },
  { of: /[ns]/, with: "before", as: /b/, wrong: /s<.>\{b\}/, because: "@ stands behind the verb" },
  {
    of: /a/,
    with: "after",
    as: /[ns]/,
    wrong: /m\{.\}<a>(?![nsD])|[LC]\{.\}<a>(?:$|\|)/,
    because: "@ stands before the thing",
  },
  { of: /a/, only: /^[多少早晚快慢]$/, with: "after", as: /v/, wrong: /\{v\}<a>/, because: BEFORE_VERB },
  {
    of: /[qe]/,
    with: "before",
    as: /[vL]/,
    wrong: /(?:^|[^vLr}])(?:<q>m|<e>)\{?v/,
    because: "How much and how often stands behind the verb",
  },
  {
    of: /e/,
    only: /^一?点儿$/,
    with: "before",
    as: /a/,
    wrong: /(?:^|[^b])<e>\{/,
    because: "@ stands behind the quality",
  },
  {
    of: /e/,
    only: /^(?:一?点儿|一些|不少|许多|好多)$/,
    with: "after",
    as: /n/,
    wrong: /[vL]\{n\}<e>(?:$|\|)/,
    because: "The amount stands before the thing",
  },
  {
    of: /u/,
    only: /^为什么$/,
    with: "after",
    as: /[ov]/,
    unless: /^想$/,
    wrong: /\{.\}<u>/,
    because: BEFORE_VERB,
  },
  {
    of: /b/,
    only: /^[来去]$/,
    with: "after",
    as: /v/,
    wrong: /\{.\}<b>[ns]/,
    because: "@ stands before what one goes to do",
  },
  { of: /y/, with: "after", as: /[vba]/, wrong: /<y>(?:$|[DLF])/, because: BEFORE_VERB },
  {
    of: /k/,
    only: /^(?:但是|所以|而且)$/,
    with: "after",
    wrong: /[^|]<k>(?!\|)/,
    because: "@ begins its part of the sentence",
  },
  {
    of: /k/,
    only: /^(?:可是|不过|于是)$/,
    with: "after",
    wrong: /[xog]<k>/,
    because: "@ begins its part of the sentence",
  },
];

interface Tile extends Word {
  readonly clause: number;
  readonly place: number;
}

/** The words of the answer as those of the line. What the line has twice goes where its neighbours are. */
function place(line: readonly Tile[], answer: readonly string[]): Tile[] {
  const left = new Set(line);
  const placed = new Map<number, Tile>();
  const put = (at: number, tile: Tile | undefined) => {
    if (tile && tile.text === answer[at] && !placed.has(at) && left.delete(tile)) placed.set(at, tile);
  };
  const same = (text: string) => [...left].filter((tile) => tile.text === text);
  const places = [...answer.keys()];
  for (const at of places) if (same(answer[at]!).length === 1) put(at, same(answer[at]!)[0]);
  const behind = (tile: Tile | undefined, steps: number) => tile && line[tile.place + steps];
  for (const at of [...places, ...places.toReversed()]) {
    put(at, behind(placed.get(at - 1), 1));
    put(at, behind(placed.get(at + 1), -1));
  }
  return places.map((at) => {
    put(at, same(answer[at]!)[0]);
    return placed.get(at)!;
  });
}

/** Where there was a mark, as far as anybody can tell without: a clause is complete or another begins. */
function endsHere(line: readonly Tile[], tile: Tile, next: Tile | undefined) {
  if (!next || next.clause === tile.clause) return false;
  return line[tile.place + 1]?.clause !== tile.clause || line[next.place - 1]?.clause !== next.clause;
}

/** The reason why an order is wrong, with the words of the line that show it. */
export interface Reason {
  readonly because: string;
  readonly word: string;
  readonly example: readonly string[];
}

/** The reason as people read it. `inScript` writes a word as the learner reads it. */
export const explain = ({ because, word, example }: Reason, inScript = (text: string) => text) =>
  `${because.replace("@", inScript(word))}: ${example.map(inScript).join("")}.`;

/** `answer`: the words of all clauses in another order. */
export function mistakeIn(clauses: readonly Clause[], answer: readonly string[]): Reason | undefined {
  const line = clauses
    .flatMap(({ words }, clause) => words.map((word) => ({ ...word, clause })))
    .map((word, at): Tile => ({ ...word, place: at }));
  const placed = place(line, answer);

  const partAt = (at: number) => line[at]?.part ?? "";
  /** 用 红 笔 改正: 红 is no verb. */
  const isVerb = ({ part, place: at }: Tile) =>
    /[vb]/.test(part) ? partAt(at + 1) !== "D" : part === "a" && !/[nsD]/.test(partAt(at + 1));
  const partners = line.map((tile): Readonly<Record<Mistake["with"], Tile | undefined>> => {
    const later = line.slice(tile.place + 1).filter(({ clause }) => clause === tile.clause);
    const earlier = line.slice(0, tile.place).filter(({ clause }) => clause === tile.clause);
    const done = earlier.findLast(({ part }) => !/[rLC]/.test(part));
    return {
      before: earlier.at(-1),
      after: later[0],
      verb:
        later.find((one) => one.part !== "a" && isVerb(one)) ??
        later.find(isVerb) ??
        later.find(({ part }) => part === "v"),
      verbBefore: done?.part === "v" ? done : undefined,
      thing: later.find(({ part }) => !/[ag]/.test(part)),
    };
  });
  const partnerOf = (tile: Tile, which: Mistake["with"]) => partners[tile.place]![which];
  const lettersOf = (order: readonly Tile[], word: Tile, partner: Tile) =>
    order
      .map((tile, at) => {
        // 没有 人 来 is right: nobody comes.
        if (tile.text === "人" && /^没有?$/.test(order[at - 1]?.text ?? "")) return "o";
        const letter = tile === word ? `<${tile.part}>` : tile === partner ? `{${tile.part}}` : tile.part;
        return endsHere(line, tile, order[at + 1]) ? `${letter}|` : letter;
      })
      .join("");

  /** The neighbours in the answer are neighbours in the line, there or where it has the same word again. */
  function isBeside(tile: Tile, which: Mistake["with"]) {
    const at = placed.indexOf(tile);
    const beside = { before: at - 1, after: at + 1, verb: undefined, verbBefore: at - 1, thing: at + 1 }[
      which
    ];
    const text = placed[beside ?? -1]?.text;
    return line.some(
      (other) => other.text === tile.text && text !== undefined && partnerOf(other, which)?.text === text,
    );
  }

  const isAbout = ({ of, only, save }: Mistake, { part, text }: Tile) =>
    of.test(part) && (only?.test(text) ?? true) && !save?.test(text);
  function isMistaken({ as, unless, wrong, with: which }: Mistake, tile: Tile, partner: Tile) {
    if ((as && !as.test(partner.part)) || unless?.test(partner.text) || isBeside(tile, which)) return false;
    // A pattern that finds something in the known sentence has misread it.
    const isIn = (order: readonly Tile[]) => wrong?.test(lettersOf(order, tile, partner)) ?? order === placed;
    return isIn(placed) && !isIn(line);
  }
  for (const mistake of MISTAKES) {
    for (const tile of placed.filter((one) => isAbout(mistake, one))) {
      const partner = partnerOf(tile, mistake.with);
      if (partner && isMistaken(mistake, tile, partner))
        return { because: mistake.because, word: tile.text, example: exampleOf(line, tile, partner) };
    }
  }
  return undefined;
}

const MOST_SHOWN = 8;

/** The part of the line in which both words stand, as far as it can stand alone: 一件新衣服, 墙上的螺丝. */
function exampleOf(line: readonly Tile[], tile: Tile, partner: Tile): string[] {
  const is = (at: number, parts: RegExp) =>
    line[at]?.clause === tile.clause && parts.test(line[at]?.part ?? "");
  let [from, to] = [tile.place, partner.place].toSorted((one, other) => one - other) as [number, number];
  if (tile.part === "D") {
    if (from === tile.place) from--;
    while (to - from < MOST_SHOWN && is(from - 1, /[^vbBpPoLkFudXCr]/)) from--;
  }
  while (is(from, /[TmXlLrC]/) && is(from - 1, /./)) from--;
  while (to - from < MOST_SHOWN) {
    const isUnfinished = is(to, /[qgxXpPD]/) && is(to + 1, /./);
    const isFollowed = is(to + 1, /[mrTLl]/) && tile.part !== "C";
    const isCounted = is(to, /[ma]/) && /[mq]/.test(tile.part) && is(to + 1, /[an]/);
    if (!isUnfinished && !isFollowed && !isCounted) break;
    to++;
  }
  return line.slice(from, to + 1).map(({ text }) => text);
}
