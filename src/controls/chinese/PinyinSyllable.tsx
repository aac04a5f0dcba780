import "./chinese.css";

const INITIAL = /^(?:[zcs]h|[bpmfdtnlgkhjqxrzcsyw])?/;
const MARK = /[\u0304\u0301\u030C\u0300]/;

/**
 * A pinyin syllable whose initial, final and tone mark each have a colour of their own. The whole syllable is
 * drawn in the tone's colour; the same letters without their mark cover all of it but the mark.
 */
export function PinyinSyllable({ syllable }: { syllable: string }) {
  const letters = Array.from(syllable.normalize("NFD"))
    .map((sign, index, all) => {
      if (MARK.test(sign)) return "";
      // An i under a mark has no dot of its own.
      const marked = all.slice(index + 1, index + 3).some((next) => MARK.test(next));
      return sign === "i" && marked ? "ı" : sign;
    })
    .join("")
    .normalize("NFC");
  const [initial = ""] = INITIAL.exec(letters) ?? [];
  return (
    <span className="syllable" role="img" aria-label={syllable}>
      <span className="tone">{syllable.normalize("NFC")}</span>
      <span className="letters" aria-hidden="true">
        <span className="initial">{initial}</span>
        {letters.slice(initial.length)}
      </span>
    </span>
  );
}
