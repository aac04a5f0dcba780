/** The people of the lessons, put together from a few parts. Drawn in a square of 48. */

const BACK = {
  long: `<path d="M11 40V24q0-14 13-14t13 14v16z"/>`,
  bob: `<path d="M11 33q-3-23 13-23t13 23z"/>`,
  tail: `<path d="M33 12q12-2 10 18-7 0-9-9zM12 26q-2-16 12-16t12 16z"/>`,
  bun: `<circle cx="24" cy="8" r="5.5"/><path d="M12 27q-2-17 12-17t12 17z"/>`,
  curls: `<path d="M13 35q-7-1-4-8-5-5 1-9-1-7 7-7 3-5 9-2 7-3 10 3 7 1 4 8 5 5 0 9 2 6-5 6z"/>`,
  short: `<path d="M12 25q-1-15 12-15t12 15z"/>`,
  none: "",
};
/**
 * Hair that lies over the forehead, painted after the head in the same colour as the back. "thin"
 * has only two patches at the temples, mirrored around x = 24, so the top stays bald.
 */
const FRONT = {
  parted: `<path d="M13 23c1-8 6-10 11-10s10 2 11 10c-5 0-9-2-12-6-2 4-5 6-10 6z"/>`,
  side: `<path d="M13 22c0-8 5-11 12-11 6 0 10 3 10 11-2-3-4-5-7-5-5 1-11 1-15 5z"/>`,
  fringe: `<path d="M13 24q-1-13 11-13t11 13q-2-2-3-4H16q-1 2-3 4z"/>`,
  spikes: `<path d="M13 23l-2-9 5 1 1-6 6 3 4-5 3 5 6-1-1 6 3 6-4 0q-4-5-10-5t-11 5z"/>`,
  child: `<path d="M13 23q-1-12 11-12t11 12q-1-3-3-4-8 2-16 0-2 1-3 4zM21 12q-1-7 7-8-3 3 0 5 0 4-7 3z"/>`,
  thin: `<path d="M12 29q-2-9 2-12l2 9zM36 29q2-9-2-12l-2 9z"/>`,
};
/**
 * Shared by stroked paths. Without fill="none" SVG would fill the open curves with black. Colour
 * and width are left to the path that uses it.
 */
const line = `fill="none" stroke-linecap="round" stroke-linejoin="round"`;
/**
 * Unlike hair and clothes these bring their own fixed colours. They are placed to fit the face in
 * drawPerson: the glasses, for example, have the same centres as the eyes, 19.5 and 28.5 at height
 * 25.
 */
const EXTRAS = {
  glasses: `<g ${line} stroke="#4a5560" stroke-width="1.4"><circle cx="19.5" cy="25" r="4"/><circle cx="28.5" cy="25" r="4"/><path d="M23.5 24.500h1"/></g>`,
  sunglasses: `<path fill="#222831" d="M14 22h20v3q-1 5-5 5t-5-5q0 5-5 5t-5-5z"/>`,
  moustache: `<path fill="#3a2a24" d="M24 28.500q4-1.5 6 1.5-4 1-6-.5-2 1.5-6 .5 2-3 6-1.500z"/>`,
  beard: `<path fill="#e9ecee" d="M14 28q2 3 6 1 4-2 8 0 4 2 6-1-1 13-10 13T14 28z"/><path d="M21.5 32q2.5 2 5 0" ${line} stroke="#8a5a48" stroke-width="1.4"/>`,
  cap: `<path fill="#3d6fb5" d="M12 19q0-11 12-11t12 11l7 2q-1 2-7 2H12z"/><path fill="#f3c64b" d="M22 12h4v4h-4z"/>`,
  sunHat: `<path fill="#f0d9a0" d="M15 16q0-9 9-9t9 9q8 1 9 4H6q1-3 9-4z"/><path fill="#e5574f" d="M15 14h18v3H15z"/>`,
  beret: `<path fill="#c2414b" d="M10 17q0-9 15-9 12 0 13 8-5 4-14 3-9 1-14-2z"/><path fill="#c2414b" d="M25 5h2v4h-2z"/>`,
  headset: `<path d="M12 26q-2-17 12-17t12 17" ${line} stroke="#41505c" stroke-width="2"/><path d="M12 30q1 5 8 5" ${line} stroke="#41505c" stroke-width="1.4"/><g fill="#41505c"><rect x="10" y="22" width="4" height="8" rx="2"/><rect x="34" y="22" width="4" height="8" rx="2"/></g>`,
  coat: `<path fill="#fff" d="M8 48q1-11 11-11l5 7 5-7q10 0 11 11z"/><path d="M18 38q-1 8 3 8M30 38q1 3 0 5" ${line} stroke="#4a90c2" stroke-width="1.6"/>`,
  tie: `<path fill="#fff" d="M18 37h12l-6 9z"/><path fill="#c2414b" d="M23 39h2l1.5 9h-5z"/>`,
  bowTie: `<path fill="#fff" d="M17 37h14l-4 11h-6z"/><path fill="#c2414b" d="M24 40l5-2v5l-5-2-5 2v-5z"/>`,
  apron: `<path fill="#f7f1e3" d="M16 48l1-8h14l1 8z"/><path d="M17 40l-1-3M31 40l1-3" ${line} stroke="#f7f1e3" stroke-width="2"/>`,
  robe: `<path fill="#c2414b" d="M21 37h6v11h-6z"/><path fill="#f3c64b" d="M23 40h2v2h-2zM23 44h2v2h-2z"/>`,
  clip: `<path fill="#f3c64b" d="M30 13l4 1 2 4-3-1z"/>`,
  earrings: `<g fill="#f3c64b"><circle cx="13.5" cy="30" r="1.3"/><circle cx="34.5" cy="30" r="1.3"/></g>`,
  freckles: `<g fill="#c98a62"><circle cx="17" cy="28.5" r=".7"/><circle cx="19" cy="29.5" r=".7"/><circle cx="31" cy="28.5" r=".7"/><circle cx="29" cy="29.5" r=".7"/></g>`,
};

/**
 * What drawPerson needs for one face. Parts are named by the keys of the tables above, so a
 * misspelled part doesn't compile.
 */
interface Look {
  readonly back: keyof typeof BACK;
  readonly front: keyof typeof FRONT;
  readonly hair: string;
  readonly clothes: string;
  readonly skin?: string;
  readonly extras?: readonly (keyof typeof EXTRAS)[];
}
/**
 * Keeps the list of speakers to one line a person. Skin can't be passed here: an entry with
 * another tone spreads the result and adds `skin`, otherwise the default of drawPerson holds.
 */
const look = (
  back: Look["back"],
  front: Look["front"],
  hair: string,
  clothes: string,
  ...extras: (keyof typeof EXTRAS)[]
): Look => ({ back, front, hair, clothes, extras });

const BLACK = "#25262d";
const BROWN = "#4a3228";
const GREY = "#c3c9ce";

/**
 * Paints from back to front: hair behind the head, clothes, ears and head, cheeks, front hair,
 * eyes, mouth, extras. Moving the back hair further down would cover the face. Extras come last,
 * in the order of the list, so that hats lie over hair and glasses over eyes.
 */
function drawPerson({ back, front, hair, clothes, skin = "#f5cda9", extras = [] }: Look) {
  return `<g fill="${hair}">${BACK[back]}</g><path fill="${clothes}" d="M8 48c1-8 7-11 16-11s15 3 16 11z"/>
<g fill="${skin}"><circle cx="13.5" cy="26" r="2.5"/><circle cx="34.5" cy="26" r="2.5"/><ellipse cx="24" cy="25" rx="10.5" ry="11.5"/></g>
<g fill="#ee9a80" opacity=".5"><ellipse cx="17.5" cy="29" rx="2.2" ry="1.5"/><ellipse cx="30.5" cy="29" rx="2.2" ry="1.5"/></g>
<g fill="${hair}">${FRONT[front]}</g><g fill="#3a2a24"><circle cx="19.5" cy="25" r="1.6"/><circle cx="28.5" cy="25" r="1.6"/></g>
<path d="M21 30.500q3 2.6 6 0" ${line} stroke="#3a2a24" stroke-width="1.6"/>${extras.map((extra) => EXTRAS[extra]).join("")}`;
}

/**
 * Two eyes mirrored around the middle, x = 24: eyes(24, 6) puts them at 18 and 30, the default
 * distance at 19 and 29.
 */
const eyes = (y: number, apart = 5) =>
  `<g fill="#2a1b15"><circle cx="${24 - apart}" cy="${y}" r="1.8"/><circle cx="${24 + apart}" cy="${y}" r="1.8"/></g>`;
/**
 * Nose and mouth at a fixed height, shared by CAT and DOG, whose heads are drawn to fit it.
 */
const muzzle = `<path fill="#2a1b15" d="M22 28.500h4l-2 2.500z"/><path d="M24 31q-1 3-4 2M24 31q1 3 4 2" ${line} stroke="#2a1b15" stroke-width="1.3"/>`;

/**
 * From here to SATNAV the drawings are finished strings instead of a Look. drawSpeaker tells the
 * two apart by that type.
 */
const CAT = `<path fill="#e8a04c" d="M9 8l9 6h12l9-6q3 12 1 20-3 13-16 13T8 28Q6 20 9 8z"/><path fill="#f7d9b0" d="M12 13l4 3-4 4zM36 13l-4 3 4 4zM24 26q9 0 9 7-3 8-9 8t-9-8q0-7 9-7z"/><path d="M24 12v5M19.5 13l1 4M28.5 13l-1 4M5 28l7 1M5 34l7-2M43 28l-7 1M43 34l-7-2" ${line} stroke="#b8722a" stroke-width="1.5"/>${eyes(24, 6)}${muzzle}`;
/**
 * The patch around the right eye has to come before the eyes, or it would cover the one at 29,24.
 * The tongue follows the muzzle for the same reason.
 */
const DOG = `<path fill="#f3e3cc" d="M24 9q14 0 14 17 0 15-14 15T10 26Q10 9 24 9z"/><path fill="#8a5a3c" d="M13 10q-9 0-9 14 0 8 6 6 4-8 6-18zM35 10q9 0 9 14 0 8-6 6-4-8-6-18zM27 16q8-2 9 7-1 6-6 5-5-3-3-12z"/>${eyes(24)}${muzzle}<path fill="#ee8a80" d="M22 34h4q0 5-2 5t-2-5z"/>`;
const MOUSE = `<g fill="#9aa4ad"><circle cx="11" cy="15" r="8.5"/><circle cx="37" cy="15" r="8.5"/><path d="M24 12q13 2 13 15 0 8-13 15-13-7-13-15 0-13 13-15z"/></g><g fill="#f2b8b5"><circle cx="11" cy="15" r="5"/><circle cx="37" cy="15" r="5"/><circle cx="24" cy="37" r="2.5"/></g><path d="M18 35l-9 1M18 37l-7 4M30 35l9 1M30 37l7 4" ${line} stroke="#6d7880" stroke-width="1.2"/>${eyes(26)}`;
/**
 * The eyes are one ellipse mirrored: centres 18 and 30, turned by 20 degrees in opposite
 * directions, each around its own centre.
 */
const ALIEN = `<path d="M17 12l-4-7M31 12l4-7" ${line} stroke="#5aa86a" stroke-width="2"/><g fill="#f3c64b"><circle cx="13" cy="5" r="2.5"/><circle cx="35" cy="5" r="2.5"/></g><path fill="#5b7fd6" d="M10 48q1-10 14-10t14 10z"/><path fill="#86cf8f" d="M24 9q15 0 15 14 0 9-15 18Q9 32 9 23 9 9 24 9z"/><g fill="#1d2b25"><ellipse cx="18" cy="24" rx="3.5" ry="5" transform="rotate(-20 18 24)"/><ellipse cx="30" cy="24" rx="3.5" ry="5" transform="rotate(20 30 24)"/></g><g fill="#fff"><circle cx="18.5" cy="22" r="1.2"/><circle cx="30.5" cy="22" r="1.2"/></g><path d="M21 33q3 2.5 6 0" ${line} stroke="#1d2b25" stroke-width="1.5"/>`;
const FRIDGE = `<rect x="11" y="4" width="26" height="40" rx="5" fill="#d9e6ec"/><path fill="#b4c8d2" d="M11 18h26v2H11zM14 44h4v2h-4zM30 44h4v2h-4z"/><path d="M33 9v5M33 24v8" ${line} stroke="#7d95a2" stroke-width="2.2"/>${eyes(27)}<path d="M21 32q3 2.6 6 0" ${line} stroke="#2a1b15" stroke-width="1.6"/><path fill="#7cc6e8" d="M15 8h9v6h-9z"/>`;
/**
 * The screen is set in by 3 on all four sides, which leaves an even frame. The arrow comes after
 * the white road so that it lies on top.
 */
const SATNAV = `<rect x="6" y="9" width="36" height="28" rx="5" fill="#35424d"/><rect x="9" y="12" width="30" height="22" rx="2.5" fill="#cfe8d2"/><path d="M9 27q9-1 11-7t19-4" ${line} stroke="#fff" stroke-width="4"/><path fill="#2f7fd0" d="M24 15l6 14-6-3-6 3z"/><path fill="#35424d" d="M20 37h8l3 6H17z"/>`;

/** By number, as in the list of those who may speak. The number is kept in texts: never give it to somebody else. */
const SPEAKERS: Readonly<Record<string, Look | string>> = {
  1: look("bob", "fringe", BLACK, "#e5574f", "clip"),
  2: { ...look("short", "spikes", "#c98f4a", "#3f9c8f", "freckles"), skin: "#f8d9bd" },
  3: look("short", "side", BLACK, "#5b7fd6", "glasses"),
  4: { ...look("long", "parted", "#b5532c", "#f0b429"), skin: "#f8d9bd" },
  5: look("none", "child", BLACK, "#f0b429"),
  6: look("bob", "parted", BROWN, "#a86bb8", "earrings"),
  7: look("short", "side", BLACK, "#6aa84f", "moustache"),
  8: look("bun", "parted", GREY, "#b0588a", "glasses"),
  9: look("none", "thin", GREY, "#7a8b5c", "beard"),
  10: look("bun", "parted", BLACK, "#dfe9ee", "coat"),
  11: look("short", "side", BROWN, "#4a5f78", "cap"),
  12: look("short", "side", BLACK, "#2f3640", "bowTie"),
  13: look("tail", "fringe", BROWN, "#3f9c8f", "apron"),
  14: look("short", "side", BROWN, "#6d7f8f"),
  15: look("long", "parted", BLACK, "#d0698a"),
  16: look("short", "side", GREY, "#5a6b8c", "glasses", "tie"),
  17: look("curls", "parted", BROWN, "#e07b39"),
  18: look("bob", "parted", BLACK, "#38465a", "earrings"),
  19: SATNAV,
  20: look("long", "fringe", BROWN, "#5b9bd6"),
  21: look("short", "spikes", BLACK, "#e07b39"),
  22: look("short", "fringe", BLACK, "#6aa84f"),
  23: FRIDGE,
  24: look("short", "side", BLACK, "#3d5a80", "tie"),
  25: look("tail", "parted", BLACK, "#f0b429", "sunHat"),
  26: look("bob", "fringe", BLACK, "#5b7fd6", "headset"),
  27: ALIEN,
  28: look("short", "spikes", "#d0698a", "#2f3640"),
  29: look("short", "fringe", BROWN, "#4fa3a5", "headset"),
  30: look("short", "side", BLACK, "#4b4453", "sunglasses"),
  31: CAT,
  32: MOUSE,
  33: look("bob", "parted", "#7a3e2b", "#3f9c8f"),
  34: look("long", "fringe", BLACK, "#38465a", "beret"),
  35: look("none", "thin", GREY, "#8a6a4a", "glasses", "bowTie"),
  36: look("bun", "parted", BLACK, "#23272e", "robe"),
  37: DOG,
};

/**
 * Keys of BACK, used twice: to pick a stranger's hair, and in drawSpeaker to decide whether a
 * listed face counts as a woman's. Another entry changes both. `as const` keeps the literal types
 * that `look` asks for.
 */
const WOMEN = ["bob", "long", "tail", "bun", "curls"] as const;
/**
 * Keys of FRONT, not of BACK: in `stranger` the men share the short back and differ in front.
 */
const MEN = ["side", "fringe", "spikes"] as const;
/**
 * GREY is left out, so only people of the list have it. The length of these lists goes into the
 * choice below: adding or removing an entry gives strangers other faces.
 */
const HAIR = [BLACK, BROWN, "#6b4a34", "#2b2f3a"];
const CLOTHES = ["#e5574f", "#f0b429", "#3f9c8f", "#5b7fd6", "#a86bb8", "#6aa84f", "#e07b39"];

/** Anyone who isn't in the list gets a face from the id: the same in every text. */
function stranger(id: string, isWoman: boolean) {
  // A small hash of the id, with no randomness, so the same id leads to the same face. The
  // remainder keeps the sum below 9973 at each step. For "40": 7 * 31 + 52 = 269, then 269 * 31 +
  // 48 = 8387. An empty id keeps the start value 7.
  const seed = Array.from(id).reduce((sum, sign) => (sum * 31 + sign.codePointAt(0)!) % 9973, 7);
  // Dividing by a different `turn` first keeps the choices from moving in step. With seed 8387 a
  // woman gets back 8387 % 5 = 2, "tail", front 4193 % 2 = 1, "fringe", hair 2795 % 4 = 3 and
  // clothes 1677 % 7 = 4.
  const from = <Part>(parts: readonly Part[], turn: number) => parts[Math.floor(seed / turn) % parts.length]!;
  return isWoman
    ? look(from(WOMEN, 1), from(["parted", "fringe"], 2), from(HAIR, 3), from(CLOTHES, 5))
    : look("short", from(MEN, 1), from(HAIR, 3), from(CLOTHES, 5));
}

/** Texts of other people number their speakers too: a man who has the number of a woman gets a face of his own. */
export function drawSpeaker(id: string, gender?: string): string {
  // Only the first letter counts, in either case. A missing gender gives false, so an unlisted id
  // without one gets a man's face.
  const isWoman = /^f/i.test(gender ?? "");
  // A plain lookup would also find inherited members, for an id such as "constructor".
  const speaker = Object.hasOwn(SPEAKERS, id) ? SPEAKERS[id] : undefined;
  // Finished drawings are returned whatever the gender says.
  if (typeof speaker === "string") return speaker;
  // Without a gender the listed face stands. With one, it must agree with the back hair: 1 has
  // "bob", so a man with that number fails and goes to `stranger`, as does a woman with number 5,
  // whose back is "none". `some` is used because `includes` on the narrower tuple wouldn't accept
  // every back.
  const fits = speaker && (!gender || isWoman === WOMEN.some((back) => back === speaker.back));
  return drawPerson(fits ? speaker : stranger(id, isWoman));
}
