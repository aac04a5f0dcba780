import "./chinese.css";

const MARK = /[\u0304\u0301\u030C\u0300]/;

/**
 * A pinyin syllable whose initial, final and tone mark each have a colour of their own. The whole syllable is
 * drawn in the tone's colour; the same letters without their mark cover all of it but the mark.
 */
export function PinyinSyllable({ syllable }: { syllable: string }) {
  const letters = Array.from(syllable.normalize("NFD"))
    .map((sign, place, all) => {
      if (MARK.test(sign)) return "";
      // An i under a mark has no dot of its own.
      const marked = all.slice(place + 1, place + 3).some((next) => MARK.test(next));
      return sign === "i" && marked ? "ı" : sign;
    })
    .join("")
    .normalize("NFC");
  return (
    <span className="syllable" role="img" aria-label={syllable}>
      <span className="tone">{syllable.normalize("NFC")}</span>
      <span className="letters" aria-hidden="true">
        <span className="initial">{letters.slice(0, 1)}</span>
        {letters.slice(1)}
      </span>
    </span>
  );
}
