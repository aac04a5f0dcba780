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

const CONTOURS = { 1: "M4 8h72", 2: "M4 44 76 8", 3: "M4 26 40 48 76 8", 4: "M4 8 76 48" } as const;

/** How the voice moves in a tone. */
export const ToneContour = ({ tone, width = 80 }: { tone: 1 | 2 | 3 | 4; width?: number }) => (
  <svg className="contour" viewBox="0 0 80 56" width={width} role="img" aria-label={`Tone ${tone}`}>
    <path d={CONTOURS[tone]} />
  </svg>
);
