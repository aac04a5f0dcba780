import { randomBytes } from "node:crypto";
import { createReadStream, createWriteStream, mkdirSync, rmSync } from "node:fs";
import { mkdir, readdir, rename, rm, stat, unlink } from "node:fs/promises";
import { join } from "node:path";
import type { Readable } from "node:stream";
import { pipeline } from "node:stream/promises";
import { CloudError } from "../../cloud/errors.ts";
import { FILE_KINDS, type FileKind } from "../../cloud/uploads.ts";
import { userProfile } from "../../rules/people/profiles.ts";
import { DAY } from "../../rules/time.ts";
import type { Documents } from "../documents/index.ts";
import { type Disk, eachAlone, freeSpace, KEPT_FOR_PROGRESS, type Payer } from "../limits/index.ts";
import type { Person } from "../person.ts";
import { hasTooManyPasses, readPicture } from "./pictures.ts";

export interface FileStorage {
  readonly folder: string;
  readonly now: () => number;
  readonly sureNow: () => number;
  readonly disk: Pick<Disk, "admit">;
  readonly documents: Pick<Documents, "countSize" | "readFields" | "isGone">;
}

interface Sender {
  readonly person: Person;
  readonly payer: Payer;
}

/** The latest ones: other phones may still show those of before. The picture in use stays in any case. */
const KEPT: Record<FileKind, number> = { user_images: 3, user_feedback: 200, chat_images: 200 };

const LATEST_MESSAGE = 30 * DAY;

/** Nothing that leads to another folder, or to a file that is still being written. */
export const isPlainName = (name: string) => name !== "" && !/^\.|[/\\]/.test(name);

/** Enough to tell what a file is, and how large. Cameras write a lot before it, the app nothing. */
const HEAD = 100_000;

/** What people uploaded, below one folder: <kind>/<uid>/<name chosen here>. */
export class Files {
  readonly folder: string;
  /** For what is still on its way. */
  readonly #coming: string;
  readonly #now: () => number;
  readonly #sureNow: () => number;
  readonly #disk: Pick<Disk, "admit">;
  readonly #documents: FileStorage["documents"];

  constructor({ folder, now, sureNow, disk, documents }: FileStorage) {
    this.folder = folder;
    this.#now = now;
    this.#sureNow = sureNow;
    this.#disk = disk;
    this.#documents = documents;
    this.#coming = join(folder, ".coming");
    rmSync(this.#coming, { recursive: true, force: true });
    mkdirSync(this.#coming, { recursive: true, mode: 0o700 });
  }

  /** Stores a picture of this person, sent by somebody from some network. Returns the storage path. */
  async add(kind: FileKind, uid: string, picture: Readable, from: Sender): Promise<string> {
    if ((await freeSpace(this.folder)) < KEPT_FOR_PROGRESS) {
      throw new CloudError("resource-exhausted", "The disk is nearly full.");
    }
    const coming = join(this.#coming, randomBytes(6).toString("hex"));
    try {
      const { mostBytes, mostPixels } = FILE_KINDS[kind];
      const size = await save(picture, coming, mostBytes);
      const head = await createReadStream(coming, { end: HEAD }).toArray();
      const found = readPicture(Buffer.concat(head as Buffer[]));
      if (!found) throw new CloudError("invalid-argument", "This is no JPEG, PNG or WebP picture.");
      if (found.width * found.height > mostPixels) {
        throw new CloudError("resource-exhausted", "The picture has too many pixels.");
      }
      if (found.type === "jpg" && (await hasTooManyPasses(createReadStream(coming)))) {
        throw new CloudError("resource-exhausted", "The picture is drawn in too many passes.");
      }
      this.#disk.admit(from.person, from.payer, size, true);
      this.#documents.countSize(uid, size);
      const folder = join(this.folder, kind, uid);
      await mkdir(folder, { recursive: true, mode: 0o700 });
      const name = `${this.#now()}-${randomBytes(6).toString("hex")}.${found.type}`;
      await rename(coming, join(folder, name));
      // Their account may have ended while it was on its way.
      if (this.#documents.isGone(uid)) {
        await this.forgetPerson(uid);
        throw new CloudError("unauthenticated");
      }
      const names = (await readdir(folder)).sort();
      // A phone that never heard of its success sends the same photo again, and its person still has the old one.
      const inUse = this.#pictureOf(uid);
      const old = names.slice(0, -KEPT[kind]).filter((one) => `${kind}/${uid}/${one}` !== inUse);
      await Promise.all(old.map((one) => this.#remove(uid, join(folder, one))));
      return `${kind}/${uid}/${name}`;
    } finally {
      await rm(coming, { force: true });
    }
  }

  /** Only what lies in this folder of this person, whatever the path says. */
  async remove(kind: FileKind, uid: string, path: string) {
    const name = path.slice(`${kind}/${uid}/`.length);
    if (path !== `${kind}/${uid}/${name}` || !isPlainName(name)) return;
    await this.#remove(uid, join(this.folder, kind, uid, name));
  }

  /** Whoever is leaving Vexilo has no profile, and nobody sees their picture any more. */
  isShown = (uid: string) => this.#documents.readFields(userProfile.at(uid), ["user_id"]) !== null;

  #pictureOf(uid: string) {
    const profile = this.#documents.readFields(userProfile.at(uid), [userProfile.nameOf("avatar")]);
    return userProfile.fromCloud(profile).avatar;
  }

  async #remove(uid: string, file: string) {
    try {
      const { size } = await stat(file);
      await unlink(file);
      this.#documents.countSize(uid, -size);
    } catch (error) {
      // Somebody else has removed it, and given back its room.
      if ((error as { code?: unknown }).code !== "ENOENT") throw error;
    }
  }

  /** Removes pictures whose message never came: `sentBy` lists those that did. A phone may be late by weeks. */
  async removeUnsent(kind: FileKind, sentBy: (uid: string) => Promise<readonly string[]>) {
    const people = await readdir(join(this.folder, kind)).catch(() => []);
    const latest = Math.min(this.#now(), this.#sureNow()) - LATEST_MESSAGE;
    await eachAlone(people, async (uid) => {
      const names = await readdir(join(this.folder, kind, uid));
      const old = names.filter((name) => Number.parseInt(name, 10) < latest);
      const sent = old.length > 0 ? await sentBy(uid) : [];
      for (const name of old) {
        const path = `${kind}/${uid}/${name}`;
        if (!sent.includes(path)) await this.remove(kind, uid, path);
      }
    });
  }

  async forgetPerson(uid: string) {
    for (const kind of Object.keys(KEPT)) {
      await rm(join(this.folder, kind, uid), { recursive: true, force: true });
    }
  }
}

/** Goes to the disk as it comes: a thousand slow phones take no memory. */
async function save(picture: Readable, file: string, mostBytes: number) {
  let size = 0;
  await pipeline(
    picture,
    async function* (chunks: AsyncIterable<Buffer>) {
      for await (const chunk of chunks) {
        size += chunk.length;
        if (size > mostBytes) throw new CloudError("resource-exhausted", "The picture is too large.");
        yield chunk;
      }
    },
    createWriteStream(file, { mode: 0o600 }),
  );
  return size;
}
