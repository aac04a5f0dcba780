import { fetchInTime } from "../../cloud/fetchInTime.ts";
import { DRAWINGS_ADDRESS } from "../../cloud/functions.ts";
import type { Cloud } from "../../learner/cloud/cloud.ts";
import { soughtText } from "../../rules/dictionary/index.ts";

/** A drawing that can stand for a word. */
export interface IconDrawing {
  /** Tells it from those of other sets. */
  readonly key: string;
  readonly name: string;
  /** What it shows, in one word. */
  readonly label: string;
  readonly svg: string;
}

/** One drawing in a line: "fluent_apple_red apple_<path …>". */
export function readDrawings(text: string): ReadonlyMap<string, IconDrawing> {
  const drawings = new Map<string, IconDrawing>();
  for (const line of text.split("\n")) {
    const [set, label, listed, ...rest] = line.trim().split("_");
    if (!set || !label || !listed || rest.length === 0) continue;
    const key = `${set}_${listed}`.trim();
    const name = listed.replace(/^[\d-]+-/, "").trim();
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">${rest.join("_")}</svg>`;
    drawings.set(key, { key, name, label: label.trim(), svg });
  }
  return drawings;
}

/** The file is sealed; the server gives its key to administrators. */
export async function loadDrawings(cloud: Pick<Cloud, "call">): Promise<ReadonlyMap<string, IconDrawing>> {
  const [[, , , key], answer] = await Promise.all([
    cloud.call("iconKey", null),
    fetchInTime(DRAWINGS_ADDRESS),
  ]);
  if (!answer.ok) throw new Error(`The drawings could not be loaded: ${answer.status}`);
  const file = await answer.arrayBuffer();
  const secret = await crypto.subtle.importKey("raw", new Uint8Array(key), "AES-CBC", false, ["decrypt"]);
  const opened = await crypto.subtle.decrypt(
    { name: "AES-CBC", iv: file.slice(16, 32) },
    secret,
    file.slice(32),
  );
  const unpacked = new Blob([opened]).stream().pipeThrough(new DecompressionStream("gzip"));
  return readDrawings(await new Response(unpacked).text());
}

/** First by their names, then those that show just this. Short words count only as a whole: "cat" is no "category". */
export function findDrawings(drawings: Iterable<IconDrawing>, query: string): IconDrawing[] {
  const wanted = soughtText(query);
  if (wanted === "") return [];
  const byName: IconDrawing[] = [];
  const byLabel: IconDrawing[] = [];
  for (const drawing of drawings) {
    const name = drawing.name.toLowerCase();
    if (wanted.length >= 4 ? name.includes(wanted) : name === wanted) byName.push(drawing);
    else if (drawing.label.toLowerCase() === wanted) byLabel.push(drawing);
  }
  return [...byName, ...byLabel];
}
