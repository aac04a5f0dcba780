import { fetchInTime } from "../../cloud/fetchInTime.ts";
import { SECOND } from "../../rules/time.ts";

/** The file goes behind all that somebody waits for. */
const DICTIONARY_TIMEOUT = 30 * SECOND;

/** Kept by the browser under its name, which holds a hash: a new version is a new name. */
const CACHE = "dictionary";

export interface FileSource {
  fetch: typeof fetch;
  /** Missing on insecure connections; then the browser's own cache has to do. */
  caches?: CacheStorage;
  /** Hears how much of the file has come, from 0 to 1. */
  loaded?: (share: number) => void;
}

interface Current {
  readonly file: string;
  /** In bytes, unpacked. */
  readonly size?: number;
}

const openCache = (source: FileSource) => source.caches?.open(CACHE).catch(() => undefined);

/** Quick to tell, before any code that opens the file is here. */
export async function isDictionaryKept(source: FileSource): Promise<boolean> {
  const files = await (await openCache(source))?.keys();
  return files !== undefined && files.length > 0;
}

/**
 * The dictionary file, if it is on this phone. `renewed` hears of a newer version, which is fetched in the background.
 */
export async function keptDictionary(
  source: FileSource,
  renewed: (file: Uint8Array) => void,
): Promise<Uint8Array | undefined> {
  const cache = await openCache(source);
  const [request] = (await cache?.keys()) ?? [];
  const file = request && (await cache!.match(request));
  if (!file) return undefined;
  void renew(source, cache!, request, renewed);
  return bytesOf(file);
}

/** From the server, to stay on this phone: then it also opens in a tunnel. */
export const loadDictionary = async (source: FileSource): Promise<Uint8Array> =>
  download(source, await openCache(source), await currentFile(source));

async function renew(
  source: FileSource,
  cache: Cache,
  request: Request,
  renewed: (file: Uint8Array) => void,
) {
  try {
    const current = await currentFile(source);
    if (new URL(request.url).pathname === current.file) return;
    const file = await download(source, cache, current);
    await cache.delete(request);
    // There may have been no room for both.
    if (!(await cache.match(current.file))) await keep(cache, current.file, file);
    renewed(file);
  } catch {
    // No connection: the version that is here serves until the next start.
  }
}

async function currentFile(source: FileSource) {
  const answer = await fetchInTime("/api/dictionary", { from: source.fetch });
  if (!answer.ok) throw new Error(`The dictionary's name could not be had: ${answer.status}`);
  return (await answer.json()) as Current;
}

async function download(source: FileSource, cache: Cache | undefined, { file: name, size = 0 }: Current) {
  const answer = await fetchInTime(name, {
    from: source.fetch,
    priority: "low",
    silence: DICTIONARY_TIMEOUT,
  });
  if (!answer.ok) throw new Error(`The dictionary could not be loaded: ${answer.status}`);
  let length = 0;
  const counter = new TransformStream<Uint8Array, Uint8Array>({
    transform(part, line) {
      length += part.length;
      if (size > 0) source.loaded?.(Math.min(1, length / size));
      line.enqueue(part);
    },
  });
  const file = await bytesOf(new Response(answer.body?.pipeThrough(counter)));
  if (cache) await keep(cache, name, file);
  return file;
}

/** Unpacked: without a header that says otherwise. A full phone only loads it again next time. */
const keep = (cache: Cache, name: string, file: Uint8Array<ArrayBuffer>) =>
  cache.put(name, new Response(file)).catch(() => {});

const bytesOf = async (response: Response) => new Uint8Array(await response.arrayBuffer());
