import { createHash } from "node:crypto";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { promisify } from "node:util";
import { brotliDecompress, brotliDecompressSync, gzip as toGzip } from "node:zlib";
import type { FastifyInstance, FastifyReply, FastifyRequest } from "fastify";
import {
  type Column,
  columnsIn,
  Dictionary,
  openSimplifier,
  type Simplifier,
} from "../../rules/dictionary/index.ts";
import { sendInPieces, takingPauses, turn } from "../limits/index.ts";

const YEAR = 31_536_000;
const WEEK = 604_800;

/** The open data that comes with the program: the dictionary and how characters are drawn. */
interface Content {
  dictionary(): Dictionary;
  /** A text in either script. */
  simplify(text: string): string;
  /** The record of a character as JSON, packed with brotli. */
  strokes(character: string): Buffer | undefined;
}

const FOLDER = "data/dictionary";
const PICTURES = "data/pictures.json";
const dictionaryIn = (folder: string) => readFileSync(join(folder, "dictionary.txt.br"));
/** Half a second, 40 MB. */
export const readDictionary = () => new Dictionary(brotliDecompressSync(dictionaryIn(FOLDER)));

/** Opens the files of `folder`, and hands them out below /api. */
export function openContent(app: FastifyInstance, folder = FOLDER): Content {
  const packed = dictionaryIn(folder);
  const hash = createHash("sha256").update(packed).digest("hex").slice(0, 12);
  const drawings = readPack(readFileSync(join(folder, "strokes.bin")));
  let dictionary: Dictionary | undefined;
  // Each form is made once, beside the others' work: one for each of thousands who ask would fill the memory.
  let gzip: Promise<Buffer> | undefined;
  let plain: Promise<Buffer> | undefined;
  const forms = {
    gzip: () => (gzip ??= promisify(brotliDecompress)(packed).then(promisify(toGzip))),
    plain: () => (plain ??= promisify(brotliDecompress)(packed)),
  };

  /** Unpacked, for those who want to know how far they are. */
  let size: Promise<number> | undefined;
  const measured = () => (size ??= promisify(brotliDecompress)(packed).then(({ length }) => length));

  app.get("/api/dictionary", async (_, reply) =>
    reply
      .header("cache-control", "no-cache")
      .send({ file: `/api/dictionary/${hash}.txt`, size: await measured() }),
  );
  app.get<{ Params: { name: string } }>("/api/dictionary/:name", (request, reply) => {
    if (request.params.name !== `${hash}.txt`) return reply.code(404).send({ error: "not-found" });
    const type = "text/plain; charset=utf-8";
    return sendPacked(request, reply, packed, type, `max-age=${YEAR}, immutable`, forms);
  });
  app.get<{ Params: { character: string } }>("/api/strokes/:character", (request, reply) => {
    const drawing = drawings.get(request.params.character);
    if (!drawing) return reply.code(404).send({ error: "not-found" });
    return sendPacked(request, reply, drawing, "application/json; charset=utf-8", `max-age=${WEEK}`);
  });

  const pictures = readPictures();
  app.get<{ Params: { word: string } }>("/api/pictures/:word", (request, reply) => {
    const picture = pictures.get(request.params.word);
    if (picture === undefined) return reply.code(404).send({ error: "not-found" });
    return reply
      .headers({ "content-type": "text/plain; charset=utf-8", "cache-control": `public, max-age=${WEEK}` })
      .send(picture);
  });

  let simplifier: Simplifier | undefined;
  const opened = () => (dictionary ??= new Dictionary(brotliDecompressSync(packed)));
  const simplify = (text: string) => (simplifier ??= openSimplifier(opened())).simplify(text);

  async function getReady() {
    const file = await promisify(brotliDecompress)(packed);
    const pause = takingPauses();
    const columns: [Column, string][] = [];
    for (const column of columnsIn(file)) {
      columns.push(column);
      await pause();
    }
    dictionary ??= new Dictionary(columns);
    for (const [column] of columns) {
      dictionary.linesOf(dictionary.column(column));
      await pause();
    }
    // Both make their tables when they are first asked.
    dictionary.find("");
    await pause();
    simplify("");
  }
  // Before anybody is let in: the first one who looks up a word would make all others wait.
  app.addHook("onReady", getReady);

  return { dictionary: opened, simplify, strokes: (character) => drawings.get(character) };
}

/** The drawing of each word that has one: new phones get them one by one, all others with the app. */
function readPictures(): ReadonlyMap<string, string> {
  const { words, drawings } = JSON.parse(readFileSync(PICTURES, "utf8")) as {
    words: Record<string, number>;
    drawings: string[];
  };
  return new Map(Object.entries(words).map(([word, index]) => [word, drawings[index]!]));
}

/** Browsers only take brotli over https and from their own machine. */
async function sendPacked(
  request: FastifyRequest,
  reply: FastifyReply,
  packed: Buffer,
  type: string,
  caching: string,
  forms?: Readonly<Record<"gzip" | "plain", () => Promise<Buffer>>>,
) {
  reply
    .header("content-type", type)
    .header("cache-control", `public, ${caching}`)
    .header("vary", "accept-encoding");
  const accepted = request.headers["accept-encoding"] ?? "";
  if (/\bbr\b/.test(accepted)) return sendInPieces(reply.header("content-encoding", "br"), packed);
  if (!forms) return reply.send(await promisify(brotliDecompress)(packed));
  const isPacked = /\bgzip\b/.test(accepted);
  const file = await (isPacked ? forms.gzip() : forms.plain());
  await turn();
  return sendInPieces(isPacked ? reply.header("content-encoding", "gzip") : reply, file);
}

/** The first line tells the length of each part by its name. */
function readPack(file: Buffer): ReadonlyMap<string, Buffer> {
  const head = file.indexOf("\n");
  const lengths = Object.entries(JSON.parse(file.toString("utf8", 0, head)) as Record<string, number>);
  let at = head + 1;
  return new Map(lengths.map(([name, length]) => [name, file.subarray(at, (at += length))]));
}
