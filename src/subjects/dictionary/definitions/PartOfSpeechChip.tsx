import css from "./definitions.module.css";

/** Short names stand under each other in a column of the same width. */
const KINDS: Readonly<Record<string, readonly [colour: string, sameWidth?: true]>> = {
  noun: ["#81DE7E", true],
  adj: ["#FF8E8E", true],
  verb: ["#96C5F6", true],
  adv: ["#CCB1FB", true],
  adp: ["#74CAD9", true],
  det: ["#FBABD9", true],
  num: ["#C7CEEA", true],
  conj: ["#E8BFBF", true],
  propn: ["#FFB7B2"],
  semantic: ["#CCB1FB"],
  phonetic: ["#CCB1FB"],
  idiom: ["#FF9AA2"],
  classifier: ["#FF9AA2"],
  punct: ["#FFCB83"],
};

/** Where learners know another name. */
const NAMES: Readonly<Record<string, string>> = { adp: "prep" };

/** What kind of word it is: "noun", "verb". */
export function PartOfSpeechChip({ tag }: { tag: string }) {
  const [colour, sameWidth] = KINDS[tag] ?? [];
  return (
    <span className={css.kind} style={{ "--kind": colour, minWidth: sameWidth && 54 }}>
      {NAMES[tag] ?? tag}
    </span>
  );
}
