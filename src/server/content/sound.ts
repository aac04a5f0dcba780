/**
 * What learners hear. A recording laid into the server's storage goes first; otherwise the speech program reads
 * the words from their pinyin, once, and the result is kept.
 */

import { createHash } from "node:crypto";
import { existsSync } from "node:fs";
import { access, mkdir, readdir, readFile, rename, rm, writeFile } from "node:fs/promises";
import { join, resolve } from "node:path";
import type { FastifyInstance } from "fastify";
import { isOutOfReach } from "../../cloud/errors.ts";
import { DAY } from "../../rules/time.ts";
import { SpeechProgram, type SpokenLine } from "./speechProgram.ts";
import { type Saying, type SayingNeeds, whatToSay } from "./whatToSay.ts";

type Program = Pick<SpeechProgram, "speak" | "stop" | "version">;

interface SoundNeeds extends SayingNeeds {
  /** Holds the recordings (in "sound", by their storage paths) and what was synthesised (in "speech"). */
  readonly folder: string;
  readonly program?: Program;
}

export function openSound(app: FastifyInstance, needs: SoundNeeds) {
  const { folder, reportError, program = speechProgram() } = needs;
  const [recordings, speech] = [join(folder, "sound"), join(folder, "speech")];
  const speechFolder = join(speech, program?.version ?? "");
  const sayingOf = whatToSay(needs);
  const say = program && sayingWith(program, speechFolder);
  app.addHook("onClose", async () => program?.stop());
  if (program) void forgetOthers(speech, program.version).catch((error) => reportError("speech", error));

  /** `?recorded` asks for recordings alone. */
  app.get<{ Params: { "*": string }; Querystring: { recorded?: string } }>(
    "/api/sound/*",
    async (request, reply) => {
      const path = request.params["*"];
      // One may take the place of a synthesised sound any day.
      const caching = { cacheControl: true, maxAge: DAY };
      if (await isRecorded(recordings, path)) return reply.sendFile(path, recordings, caching);
      const missing = () => reply.code(404).send({ error: "not-found" });
      const saying = request.query.recorded === undefined ? sayingOf(path, request) : undefined;
      if (!say || !saying) return missing();
      try {
        const recording = await say(saying);
        void reply.headers({ "x-synthesised": "1", "x-word-starts": recording.starts.join() });
        if ("file" in recording) return reply.sendFile(recording.file, speechFolder, caching);
        return reply
          .headers({ "content-type": "audio/mpeg", "cache-control": "private, no-store" })
          .send(recording.mp3);
      } catch (error) {
        reportError("speech", error);
        // Phones pass over what is missing for good. While the server is restarted or busy they ask again.
        return isOutOfReach(error) ? reply.code(503).send({ error: "unavailable" }) : missing();
      }
    },
  );
}

/** What is kept is said once, however many ask for the same words and under whichever path. */
function sayingWith(program: Program, folder: string) {
  const underWay = new Map<string, Promise<readonly number[]>>();

  async function keep(name: string, line: SpokenLine) {
    const file = join(folder, name);
    try {
      return JSON.parse(await readFile(`${file}.json`, "utf8")) as number[];
    } catch {
      const { mp3, starts } = await program.speak(line);
      await mkdir(folder, { recursive: true, mode: 0o700 });
      await writeFile(`${file}.mp3`, mp3);
      // Renamed last: with the starts in place, the sound is complete.
      await writeFile(`${file}.tmp`, JSON.stringify(starts));
      await rename(`${file}.tmp`, `${file}.json`);
      return starts;
    }
  }

  return async ({ line, isKept }: Saying) => {
    if (!isKept) return program.speak(line);
    const name = createHash("sha256").update(JSON.stringify(line)).digest("hex").slice(0, 32);
    const saying = underWay.get(name) ?? keep(name, line).finally(() => underWay.delete(name));
    underWay.set(name, saying);
    return { file: `${name}.mp3`, starts: await saying };
  };
}

/** What a program of another voice or speed has said. */
async function forgetOthers(folder: string, version: string) {
  const names = await readdir(folder).catch(() => []);
  await Promise.all(
    names.filter((name) => name !== version).map((name) => rm(join(folder, name), { recursive: true })),
  );
}

/** Its packages are installed apart, and may be missing: then phones read aloud themselves. */
function speechProgram() {
  const folder = resolve("tools/speech");
  return existsSync(join(folder, "node_modules")) ? new SpeechProgram(join(folder, "speak.mjs")) : undefined;
}

/** `path` comes from outside: only the three folders and plain names are looked up. */
const isRecorded = (folder: string, path: string) =>
  /^cn_audio_(?:words|sentences|articles)\/[^/\\.][^/\\]*\.mp3$/.test(path)
    ? access(join(folder, path)).then(
        () => true,
        () => false,
      )
    : Promise.resolve(false);
