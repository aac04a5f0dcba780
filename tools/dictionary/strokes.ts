import { existsSync, readFileSync } from "node:fs";
import { ownGlosses, ownStories, packageFile, radicals, unihan, type CharacterShape } from "./sources.ts";

interface RawStrokes {
  readonly strokes: readonly string[];
  readonly medians: readonly (readonly (readonly [number, number])[])[];
  readonly radStrokes?: readonly number[];
}

interface Borrowed {
  readonly from: string;
  readonly stroke: number;
  /** How it is stretched and moved, each by x and y. */
  readonly stretch?: readonly [number, number];
  readonly move?: readonly [number, number];
}

/** The font draws 為 as 爲, with 12 strokes. It is put together from those of its relatives. */
const OWN_DRAWINGS: Readonly<Record<string, readonly Borrowed[]>> = {
  為: [
    { from: "为", stroke: 0, move: [-10, 25] },
    { from: "为", stroke: 1, move: [5, 5] },
    { from: "為", stroke: 6, stretch: [1.12, 1], move: [-95, 172] },
    { from: "為", stroke: 6, stretch: [0.9, 1], move: [133, 58] },
    { from: "為", stroke: 7, stretch: [0.93, 1.15], move: [102, 11] },
    { from: "為", stroke: 8, move: [55, 15] },
    { from: "為", stroke: 9, move: [60, 15] },
    { from: "為", stroke: 10, move: [65, 15] },
    { from: "為", stroke: 11, move: [65, 10] },
  ],
};

/** Undefined: nobody has drawn it. */
function drawingOf(character: string): RawStrokes | undefined {
  const file = packageFile(`hanzi-writer-data/${character}.json`);
  return existsSync(file) ? (JSON.parse(readFileSync(file, "utf8")) as RawStrokes) : undefined;
}

function ownDrawing(character: string, borrowed: readonly Borrowed[]): RawStrokes {
  const strokes = borrowed.map(({ from, stroke, stretch = [1, 1], move = [0, 0] }) => {
    const { strokes, medians, radStrokes = [] } = drawingOf(from)!;
    const placed = (value: number, axis: 0 | 1) => Math.round(value * stretch[axis] + move[axis]);
    // In a path every second number is a y.
    let count = 0;
    const outline = strokes[stroke]!.replace(/-?\d+(?:\.\d+)?/g, (number) =>
      String(placed(Number(number), count++ % 2 === 0 ? 0 : 1)),
    );
    const median = medians[stroke]!.map(([x, y]) => [placed(x, 0), placed(y, 1)] as const);
    return { outline, median, isRadical: from === character && radStrokes.includes(stroke) };
  });
  return {
    strokes: strokes.map(({ outline }) => outline),
    medians: strokes.map(({ median }) => median),
    radStrokes: strokes.flatMap(({ isRadical }, index) => (isRadical ? [index] : [])),
  };
}

/** Radicals inside characters, for which Unicode's table only has a number. */
const RADICAL_MEANINGS: Readonly<Record<string, string>> = Object.fromEntries(
  (
    "亻 person|讠 speech|氵 water|扌 hand|忄 heart|辶 walking|艹 grass, plants|⺮ bamboo|疒 illness|宀 roof|" +
    "饣 food|纟 silk, thread|糹 silk, thread|钅 metal|釒 metal|訁 speech|飠 food|礻 altar, spirit|衤 clothes|犭 animal|刂 knife|" +
    "灬 fire|彳 step|冫 ice|囗 enclosure|阝 hill or town|⻖ hill|⻏ town|攵 action|⺼ flesh, body|月 moon or body|" +
    "罒 net|爫 claw|冖 cover|勹 wrapping|匚 box|尸 body|广 shelter|厂 cliff|彡 hair|耂 old|虍 tiger|穴 cave|" +
    "隹 bird|酉 wine|頁 head|页 head|贝 shell, money|貝 shell, money|足 foot|⻊ foot|王 jade|𤣩 jade|木 tree, wood|" +
    "火 fire|土 earth|石 stone|禾 grain|米 rice|虫 insect|鱼 fish|魚 fish|鸟 bird|鳥 bird|马 horse|馬 horse|车 cart|" +
    "車 cart|雨 rain|目 eye|口 mouth|耳 ear|日 sun|女 woman|山 mountain|巾 cloth|弓 bow|力 strength|走 walking|" +
    "门 gate|門 gate|牜 ox|革 leather|骨 bone|舟 boat|田 field|大 big|欠 breath|心 heart|手 hand|皿 dish|歹 death|矢 arrow"
  )
    .split("|")
    .map((entry) => [entry.slice(0, entry.indexOf(" ")), entry.slice(entry.indexOf(" ") + 1)]),
);

/** Parts that sound alike by chance, and those whose meaning explains nothing. */
const SILENT = "艹阝丶亠";
const EMPTY = "一十又士二七八";

const withoutTone = (pinyin: string) => pinyin.normalize("NFD").replace(/[\u0300\u0301\u0304\u030c]/g, "");
/** Tables of characters begin with what scholars need: the hours from 9 to 11, marks in old Korean texts. */
const isLearned = (meaning: string) =>
  meaning.length > 20 ||
  /kwukyel|radical|stem|branch|hours|surname|dynasty|archaic|ancient|rare/i.test(meaning);

/** The record of each character that has a drawing, as JSON in the form in which the app reads it. */
export function characterStrokes(
  characters: readonly string[],
  shapeOf: (character: string) => CharacterShape,
) {
  const readings = unihan("Readings", ["kMandarin", "kHanyuPinlu", "kDefinition"]);
  const radicalNumbers = unihan("IRGSources", ["kRSUnicode"]).get("kRSUnicode")!;
  const radicalOf = radicals();
  const pinyinOf = (character: string) => {
    const common = [...(readings.get("kHanyuPinlu")!.get(character) ?? "").matchAll(/([^\s(]+)\(/g)];
    const main = readings.get("kMandarin")!.get(character)?.split(" ") ?? [];
    return [...new Set([...main, ...common.map((found) => found[1]!)])].map((text) => text.normalize("NFD"));
  };
  const definitionOf = (character: string) => readings.get("kDefinition")!.get(character);
  const glosses = ownGlosses();
  const stories = ownStories();
  const meaningOfPart = (part: string) => {
    const known = RADICAL_MEANINGS[part] ?? glosses.get(part)?.meaning.replace(/ \([^)]*\)/g, "");
    if (known && !known.startsWith("(")) return known.split("; ")[0];
    const [first = ""] = (definitionOf(part) ?? "").split(/[;,]/);
    return first && !isLearned(first) ? first.trim() : undefined;
  };

  /** A part that sounds like the whole was most likely chosen for its sound, the other for its meaning. */
  function etymology(character: string, parts: readonly string[]) {
    const story = stories.get(character);
    if (story) return { type: "ideographic", hint: story };
    if (parts.length !== 2) return undefined;
    const sounds = new Set(pinyinOf(character).map(withoutTone));
    const phonetic = parts.find((part) => pinyinOf(part).some((pinyin) => sounds.has(withoutTone(pinyin))));
    const semantic = parts.find((part) => part !== phonetic);
    if (!phonetic || !semantic || SILENT.includes(phonetic) || EMPTY.includes(semantic)) return undefined;
    const hint = meaningOfPart(semantic);
    // Strokes like 一 and 勹 with no meaning of their own help nobody.
    return hint ? { type: "pictophonetic", phonetic, semantic, hint } : undefined;
  }

  const records = new Map<string, string>();
  for (const character of characters) {
    const own = OWN_DRAWINGS[character];
    const drawing = own ? ownDrawing(character, own) : drawingOf(character);
    if (!drawing) continue;
    const { strokes, medians, radStrokes = [] } = drawing;
    const shape = shapeOf(character);
    const history = etymology(character, shape.parts);
    const definition = definitionOf(character);
    const record = {
      character,
      decomposition: shape.arrangement + shape.parts.join(""),
      matches: strokes.map((_, stroke) => (radStrokes.includes(stroke) ? [0] : null)),
      pinyin: pinyinOf(character),
      radical: radicalOf.get(radicalNumbers.get(character)?.split(/[. ]/)[0] ?? "") ?? "",
      strokes_data: JSON.stringify({ strokes, medians, radStrokes }),
      ...(history && { etymology: history }),
      ...(definition && { definition }),
    };
    records.set(character, JSON.stringify(record));
  }
  return records;
}
