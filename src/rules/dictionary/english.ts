/** The English of a translation, word by word, and what each may be a form of. */

import { lookUpIn } from "../lists.ts";

/** "stopped" is "to stop" with "ed", "cats" a "cat" with "s"; nothing behind it: the word itself. */
type Ending = "" | "s" | "ed" | "ing" | "er" | "ly";

export interface EnglishWord {
  /** As it is shown: "not" in "don't". */
  readonly text: string;
  readonly start: number;
  readonly end: number;
  /** In lower case: "stop" for "stopped". */
  readonly forms: ReadonlyMap<string, Ending>;
  /** Which sentence of the translation it belongs to, from 0. */
  readonly sentence: number;
}

/** Verbs with their past, and other words that change more than their end. */
const IRREGULAR =
  "be am is are was were been being,have has had,do does did done,go went gone,come came,get got gotten,give gave given," +
  "take took taken,make made,see saw seen,know knew known,think thought,tell told,say said,find found,leave left," +
  "feel felt,keep kept,let,begin began begun,bring brought,buy bought,write wrote written,read,sit sat,stand stood," +
  "lose lost,pay paid,meet met,run ran,eat ate eaten,drink drank drunk,sleep slept,speak spoke spoken,fall fell fallen," +
  "send sent,build built,understand understood,draw drew drawn,break broke broken,spend spent,cut,grow grew grown," +
  "drive drove driven,wear wore worn,choose chose chosen,catch caught,teach taught,sell sold,win won,forget forgot forgotten," +
  "hear heard,hold held,fly flew flown,sing sang sung,swim swam swum,ring rang rung,throw threw thrown,show shown," +
  "wake woke woken,steal stole stolen,hide hid hidden,shake shook shaken,rise rose risen,ride rode ridden,bite bit bitten," +
  "blow blew blown,fight fought,hang hung,lead led,lend lent,lie lay lain,lay laid,mean meant,shoot shot,shine shone," +
  "sink sank sunk,stick stuck,strike struck,sweep swept,swing swung,tear tore torn,bend bent,bind bound,burn burnt," +
  "dig dug,dream dreamt,feed fed,flee fled,forgive forgave forgiven,freeze froze frozen,learn learnt,smell smelt," +
  "spell spelt,spill spilt,weep wept,wind wound,light lit,deal dealt,creep crept,slide slid,spin spun,spring sprang sprung," +
  "swear swore sworn,swell swelled swollen,spoil spoilt,shrink shrank shrunk,sting stung,stink stank stunk,beat beaten,bleed bled,forbid forbade forbidden,kneel knelt,weave wove woven,mistake mistook mistaken,seek sought,become became,sew sewn,hurt,put,shut,hit,set,can could,will would,may might,shall should," +
  "child children,man men,woman women,person people,foot feet,tooth teeth,mouse mice,goose geese,wife wives," +
  "life lives,knife knives,leaf leaves,half halves,wolf wolves,shelf shelves,thief thieves," +
  "good better best well,bad worse worst badly,many more most,much more most,little less least,far further furthest farther," +
  "i me my mine myself,you your yours yourself yourselves,he him his himself,she her hers herself,it its itself," +
  "we us our ours ourselves,they them their theirs themselves,who whom whose,this these,that those,a an," +
  "mum mom mummy,dad daddy,someone somebody anyone anybody";
const BASES = new Map<string, string[]>();
for (const [base = "", ...forms] of IRREGULAR.split(",").map((row) => row.split(" "))) {
  for (const form of forms) BASES.set(form, [...(BASES.get(form) ?? []), base]);
}

const SHORT: Readonly<Record<string, string>> = lookUpIn({
  "n't": "not",
  "'m": "am",
  "'re": "are",
  "'ve": "have",
  "'ll": "will",
});
/** "it's", but "mother's". */
const SAID_WITH_IS = /^(?:it|he|she|that|there|here|what|where|who|how|everything|something)$/i;
/** Without the "not": "won't" and "can't". */
const CUT_SHORT: Readonly<Record<string, string>> = lookUpIn({ wo: "will", ca: "can", sha: "shall" });

function formsOf(text: string): ReadonlyMap<string, Ending> {
  const word = text.toLowerCase();
  const forms = new Map<string, Ending>();
  const add = (ending: Ending, ...bases: readonly string[]) => {
    for (const base of bases) if (base.length > 1 && !forms.has(base)) forms.set(base, ending);
  };
  forms.set(word, "");
  for (const base of BASES.get(word) ?? []) forms.set(base, "");
  const without = (count: number) => word.slice(0, -count);
  /** "stopp" is "stop". */
  const single = (stem: string) => (stem.at(-1) === stem.at(-2) ? [stem.slice(0, -1)] : []);
  if (word.endsWith("ies")) add("s", `${without(3)}y`);
  else if (/(?:[sxzo]|[cs]h)es$/.test(word)) add("s", without(1), without(2));
  else if (/[^s]s$/.test(word)) add("s", without(1));
  if (word.endsWith("ied")) add("ed", `${without(3)}y`);
  else if (word.endsWith("ed")) add("ed", without(1), without(2), ...single(without(2)));
  if (word.endsWith("ying")) add("ing", `${without(4)}ie`);
  if (/..ing$/.test(word)) add("ing", without(3), `${without(3)}e`, ...single(without(3)));
  if (/i(?:er|est)$/.test(word)) add("er", word.replace(/i(?:er|est)$/, "y"));
  else if (word.endsWith("er")) add("er", without(2), without(1), ...single(without(2)));
  else if (word.endsWith("est")) add("er", without(3), without(2), ...single(without(3)));
  if (word.endsWith("ily")) add("ly", `${without(3)}y`);
  else if (word.endsWith("ly")) add("ly", without(2));
  return forms;
}

const WORD = /\p{L}+(?:-\p{L}+)*|\d+(?:[.,:]\d+)*|['’]\p{L}+|[.!?…]+/gu;

export function englishWordsIn(text: string): EnglishWord[] {
  const words: EnglishWord[] = [];
  let sentence = 0;
  const add = (shown: string, start: number, end: number) =>
    words.push({ text: shown, start, end, forms: formsOf(shown), sentence });
  for (const { 0: found, index: start } of text.matchAll(WORD)) {
    const end = start + found.length;
    if (/^[.!?…]/.test(found)) {
      if (words.at(-1)?.sentence === sentence) sentence++;
      continue;
    }
    const mark = found.replace("’", "'").toLowerCase();
    const last = words.at(-1);
    // "don't" comes as "don" and "'t".
    if (mark === "'t" && last?.text.endsWith("n")) {
      words.pop();
      const verb = last.text.slice(0, -1);
      if (verb) add(CUT_SHORT[verb.toLowerCase()] ?? verb, last.start, last.end - 1);
      add("not", last.end - 1, end);
    } else if (mark === "'s" && last) add(SAID_WITH_IS.test(last.text) ? "is" : mark, start, end);
    else add(SHORT[mark] ?? found, start, end);
  }
  return words;
}
