/*
 * Draws a speaker's face as SVG from nothing but the id and the gender. The id becomes a number
 * that picks the colours, the gender picks the shape of the hair.
 */
import type { Speaker } from "../content/texts.ts";

const HAIR = ["#3a2a24", "#2b2f3a", "#5a3d2b", "#1f1c22", "#6b4a34", "#43302b"];
const SKIN = ["#f5cda9", "#edbd94", "#f2c6a0", "#e3ae85"];
const CLOTHES = ["#e5574f", "#f0b429", "#3f9c8f", "#5b7fd6", "#a86bb8", "#6aa84f", "#e07b39"];

/**
 * SVG paints in document order: `back` goes under clothes and skin, `front` over the skin.
 */
const WOMAN = {
  back: "M10 26c0-10 6-15 14-15s14 5 14 15v8H10z",
  front: "M13 23c1-8 6-10 11-10s10 2 11 10c-5 0-9-2-12-6-2 4-5 6-10 6z",
};
const MAN = {
  back: "M12 25c-1-10 4-15 12-15s13 5 12 15z",
  front: "M13 22c0-8 5-11 12-11 6 0 10 3 10 11-2-3-4-5-7-5-5 1-11 1-15 5z",
};

/** The same speaker looks the same in every lesson: the colours follow from the id. */
export function Face({ speaker }: { speaker: Speaker }) {
  // The id "a" gives (7 * 31 + 97) % 9973 = 314, hence hair 2, skin 2 and clothes 6. Other
  // divisors, or a longer or reordered list of colours, would change the faces of known speakers.
  const seed = Array.from(speaker.id).reduce((sum, sign) => (sum * 31 + sign.codePointAt(0)!) % 9973, 7);
  const from = (colours: readonly string[], turn: number) =>
    colours[Math.floor(seed / turn) % colours.length];
  const [hair, skin, clothes] = [from(HAIR, 1), from(SKIN, 5), from(CLOTHES, 3)];
  // A missing gender gets the shape of `MAN`.
  const isWoman = /^f/i.test(speaker.gender ?? "");
  const shape = isWoman ? WOMAN : MAN;
  return (
    <svg viewBox="0 0 48 48" aria-hidden="true">
      {isWoman && seed % 2 === 0 && <circle cx="24" cy="9" r="5.5" fill={hair} />}
      <path fill={hair} d={shape.back} />
      <path fill={clothes} d="M8 48c1-8 7-11 16-11s15 3 16 11z" />
      <ellipse cx="24" cy="25" rx="10.5" ry="11.5" fill={skin} />
      <path fill={hair} d={shape.front} />
      <g fill="#3a2a24">
        <circle cx="19.5" cy="25" r="1.7" />
        <circle cx="28.5" cy="25" r="1.7" />
      </g>
      <path d="M21 30q3 2.6 6 0" fill="none" stroke="#3a2a24" strokeWidth="1.6" strokeLinecap="round" />
    </svg>
  );
}
