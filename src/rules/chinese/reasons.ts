/**
 * What people read when an order is wrong, and what an example has to look like to show it. Some words have several lives,
 * and 按 in 按下 is no "according to": a reason that its example doesn't show isn't given.
 */

export const DESCRIBES = "What describes a thing stands before it, with 的 between the two";
export const MEASURE = "A measure word stands between the number and the thing";
export const LED = "@ stands before its person or thing";
export const LED_FIRST = "@ stands, with its person or thing, before the verb";
export const WHEN = "When something is done stands before the verb";
export const WHERE = "Where something is done stands before the verb";
export const BEFORE_VERB = "@ stands before the verb";
export const TOGETHER = "These words stay together";
export const HAPPENED = "@ stands behind what has happened";
export const SUMMED_UP = "@ stands behind those whom it sums up";
export const ABOUT = "@ stands behind the person or thing that the sentence is about";
export const DOER = "Who does something stands before the verb";
export const OWNER = "Whose it is comes first";
export const AMOUNT = "How much and how often stands behind the verb";
export const OBJECT = "The object stands behind the verb";
export const IS = "@ stands before what somebody or something is";
export const NAMED = "@ stands before the name";
export const BETWEEN = "@ stands between the two";
export const ITS_WORD = "@ stands behind its word";
export const DENIED = "@ stands before what it denies";
export const THING = "@ stands before the thing";

interface Shown {
  /** One letter a word, as in partsOfSentence.ts; the word that the reason is about stands in <>. */
  readonly by: RegExp;
  /** The whole example, in words with a blank between. */
  readonly text?: RegExp;
  /** What is true of others. */
  readonly else?: string;
}

/** Without a row a reason is true of all its examples. */
const SHOWN: Readonly<Record<string, Shown>> = {
  [MEASURE]: {
    by: /^q+m[agjD]*n+$|^<q>m[agjD]*n+$|^q+<m>[agjD]*n+$|^q*<q>m[agjD]*n+$/,
    text: /^(?![这那哪每各第前上下])/,
    else: "The number and its measure word stay together",
  },
  "The number and its measure word stay together": {
    by: /^(?:q|<q>)+(?:m|<m>)/,
    text: /^(?![这那哪每各第前上下])/,
    else: "@ stands before the measure word",
  },
  "@ stands before the measure word": { by: /^<q>q*m/, text: /^[这那哪每各]/ },
  [DESCRIBES]: { by: /^(?!D).+<D>[agjqm]*[ns]+l?$/, else: ITS_WORD },
  [HAPPENED]: {
    by: /v[^B]*<L>$|a[re]?<L>$/,
    text: /^(?![在是有])/,
    else: "@ stands behind the verb or at the end",
  },
  [DOER]: { by: /^s*<s>[dugtTxoaG]*(?:p[^vb]+)?[vb]/, text: /^(?!.* [有在](?: |$))/, else: BEFORE_VERB },
  [WHEN]: { by: /^<t>T*.*[vb]/, else: "The time comes first" },
  [WHERE]: { by: /^<p>[jqmasDnl]*[nsl][dGa]*[vb]/ },
  [DENIED]: { by: /^<x>[^dLFr]/ },
  [IS]: { by: /^<B>[jqmagD]*[snw]+$/ },
  // 叫 妈妈 is to call her.
  [NAMED]: {
    by: /^<B>s$/,
    text: /^\S+ (?!妈妈|爸爸|老师|丈夫|妻子|大夫|医生|[我你您他她它])/,
    else: "@ stands before the question word",
  },
  "@ stands before the question word": { by: /^<B>w$/ },
  [OBJECT]: { by: /^[vr]+[LC]*[jqmagsD]*<[nw]>/, text: /^(?!.* (?:前|后|[前后里外上下]面)$)/ },
  [LED]: {
    by: /^<[pP]>(?:[jqmasDng]*(?:n|s|w))l?$/,
    text: /^(?!.* 过$)/,
    else: "@ stands before the time",
  },
  "@ stands before the time": { by: /^<[pP]>t/ },
  [LED_FIRST]: { by: /^<p>[jqmasDngl]*[nslw]+[dGaxo]*[vb]/ },
  [OWNER]: { by: /^<s>D?[jqma]*s$|^<s>(?:D[jqma]*)n+$/, text: /^(?:[我你您他她它]|[我你他她它]们|.* 的)/ },
  [AMOUNT]: { by: /^[vb][rLC]*(?:<e>|e|<?q>?[qm<>]*)$/, text: / [^这那哪每]\S*(?: \S+)?$/ },
  [BETWEEN]: { by: /^.*[^p]<[hL]>./ },
  [BEFORE_VERB]: { by: /^<.>[dugtxoGLp]*(?:p.+)?[vbBo]/, else: "@ stands before the quality" },
  "@ stands before the quality": { by: /^<.>[xgdo]*a/ },
  "@ stands right before its word": { by: /^<g>[avobBx]/ },
  [SUMMED_UP]: { by: /./, text: /们|大家|大伙|人人|所有|每|双方|俩|些|各|什么|谁|全/, else: ABOUT },
  [THING]: { by: /[ns]$/ },
  "@ stands before 没": { by: /^<d>x/, text: / 没/ },
  "@ stands before the words that tell how": { by: /<E>[^r]/ },
  "@ stands behind this verb": { by: /^[vr]+<P>[jqmasDn]*[nsl]$/ },
  "@ stands right behind the verb": { by: /^[vba]r*<[rC]>/ },
};

/** The reason that an example shows, if any does. */
export function reasonShownBy(because: string, letters: string, text: string): string | undefined {
  const shown = SHOWN[because];
  if (!shown || (shown.by.test(letters) && (shown.text?.test(text) ?? true))) return because;
  return shown.else && reasonShownBy(shown.else, letters, text);
}
