import * as adventurer from "@dicebear/adventurer";
import * as bigEars from "@dicebear/big-ears";
import * as bigSmile from "@dicebear/big-smile";
import { createAvatar, type Style } from "@dicebear/core";
import * as funEmoji from "@dicebear/fun-emoji";
import * as micah from "@dicebear/micah";
import * as miniavs from "@dicebear/miniavs";
import * as openPeeps from "@dicebear/open-peeps";
import * as personas from "@dicebear/personas";
import * as pixelArt from "@dicebear/pixel-art";
import * as thumbs from "@dicebear/thumbs";
import * as toonHead from "@dicebear/toon-head";
import { type AvatarCollection, avatarCollectionOf, type AvatarId } from "../../rules/people/avatars.ts";
import { SCENES } from "./scenes.ts";

/** The styles of drawing. */
const STYLES = {
  adventurer,
  bigEars,
  bigSmile,
  funEmoji,
  micah,
  miniavs,
  openPeeps,
  personas,
  pixelArt,
  thumbs,
  toonHead,
};

interface Collection {
  readonly style: keyof typeof STYLES;
  readonly scene: keyof typeof SCENES;
  /** What sets these people apart from others in the same style. */
  readonly options?: object;
}

const FRIENDLY_PIXELS = {
  mouth: ["happy01", "happy02", "happy03", "happy05", "happy07", "happy09", "happy10", "happy12"],
  glassesProbability: 0,
};
const FRIENDLY_PEEPS = {
  face: ["awe", "calm", "cheeky", "cute", "driven", "lovingGrin1", "smile", "smileBig", "smileTeethGap"],
  maskProbability: 0,
};
const SMILES = { mouth: ["smile", "bigSmile", "smirk"], eyes: ["open", "happy", "wink", "glasses"] };

const DRAWN_COLLECTIONS = {
  "science fiction": {
    style: "pixelArt",
    scene: "stars",
    options: {
      ...FRIENDLY_PIXELS,
      skinColor: ["91cb15", "5bc0de", "b79cff", "8be0c4"],
      accessoriesProbability: 60,
    },
  },
  spring: { style: "bigEars", scene: "blossom", options: { mouth: ["variant0702", "variant0703"] } },
  general: { style: "adventurer", scene: "plain" },
  sport: { style: "miniavs", scene: "court", options: { glassesProbability: 0, body: ["tShirt"] } },
  profession: {
    style: "openPeeps",
    scene: "mint",
    options: {
      ...FRIENDLY_PEEPS,
      accessories: ["glasses", "glasses2", "glasses3"],
      accessoriesProbability: 50,
    },
  },
  kid: { style: "bigSmile", scene: "party", options: { accessories: ["catEars", "clownNose", "glasses"] } },
  superhero: {
    style: "pixelArt",
    scene: "sun",
    options: { ...FRIENDLY_PIXELS, glassesProbability: 100, glassesColor: ["a62116", "2663a3", "191919"] },
  },
  autumn: {
    style: "personas",
    scene: "leaves",
    options: { ...SMILES, clothingColor: ["f3b63a", "e24553", "6dbb58"] },
  },
  business: {
    style: "micah",
    scene: "office",
    options: { shirt: ["collared"], mouth: ["smile", "laughing", "smirk"] },
  },
  halloween: {
    style: "openPeeps",
    scene: "moon",
    options: { face: ["monster", "cyclops", "angryWithFang", "awe"], maskProbability: 0 },
  },
  cultural: {
    style: "openPeeps",
    scene: "sand",
    options: {
      ...FRIENDLY_PEEPS,
      head: ["hijab", "turban", "bantuKnots", "cornrows", "dreads1", "twists", "bun2", "hatHip", "longAfro"],
    },
  },
  "older adult": {
    style: "openPeeps",
    scene: "plain",
    options: {
      face: ["old", "smile", "calm", "smileBig"],
      head: ["grayBun", "grayMedium", "grayShort", "noHair1"],
      accessories: ["glasses", "glasses2", "glasses4"],
      accessoriesProbability: 60,
      headContrastColor: ["e8e1e1", "d5d5dc", "c9c3bd"],
      maskProbability: 0,
    },
  },
  christmas: {
    style: "personas",
    scene: "snow",
    options: { ...SMILES, hair: ["beanie", "long", "cap", "bobCut"], clothingColor: ["e24553", "6dbb58"] },
  },
  cute: {
    style: "thumbs",
    scene: "plain",
    options: { shapeColor: ["f88c49", "69d2e7", "f7a8c4", "9ad17b"] },
  },
  gamer: { style: "pixelArt", scene: "mint", options: { ...FRIENDLY_PIXELS, hatProbability: 40 } },
  "family member": {
    style: "toonHead",
    scene: "sand",
    options: { mouth: ["laugh", "smile"], eyebrows: ["happy", "raised", "neutral"], beardProbability: 20 },
  },
  student: { style: "adventurer", scene: "books", options: { glassesProbability: 70 } },
  party: {
    style: "funEmoji",
    scene: "party",
    options: { mouth: ["cute", "wideSmile", "lilSmile", "smileTeeth", "smileLol", "tongueOut"] },
  },
} as const satisfies Record<AvatarCollection, Collection>;

/** Chance in the drawings follows the first letters of its seed: ids that begin alike would look alike. */
const spread = (id: AvatarId) => {
  let mixed = 2166136261;
  for (const letter of id) mixed = Math.imul(mixed ^ letter.codePointAt(0)!, 16777619);
  return `${Math.imul(mixed ^ (mixed >>> 15), 2246822507) >>> 0} ${id}`;
};

/** The same id gives the same drawing, an SVG text, in a tenth of a millisecond. */
export function drawAvatar(id: AvatarId): string {
  const { style, scene, options = {} }: Collection = DRAWN_COLLECTIONS[avatarCollectionOf(id)];
  // Each style has its own type of options.
  const person = createAvatar(STYLES[style] as unknown as Style<object>, {
    ...options,
    backgroundColor: ["transparent"],
    seed: spread(id),
  }).toString();
  const placed = person.replace(
    "<svg ",
    '<svg x="8" y="12" width="84" height="88" preserveAspectRatio="xMidYMax" ',
  );
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">${SCENES[scene]}${placed}</svg>`;
}
