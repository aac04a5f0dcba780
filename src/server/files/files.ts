import { randomBytes } from "node:crypto";
import { mkdir, readdir, rename, rm, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { CloudError } from "../../cloud/errors.ts";
import type { FileKind } from "../../cloud/files.ts";
import { pictureType } from "./pictures.ts";

/** The one in use, and those before it that other phones may still show. */
const KEPT: Record<FileKind, number> = { user_images: 3, user_feedback: 200, chat_images: 200 };

/** Nothing that leads to another folder, or to a file that is still being written. */
export const isPlainName = (name: string) => name !== "" && !/^\.|[/\\]/.test(name);

/** What people uploaded, below one folder: <kind>/<uid>/<name chosen here>. */
export class Files {
  readonly folder: string;
  readonly #now: () => number;

  constructor(folder: string, now: () => number) {
    this.folder = folder;
    this.#now = now;
  }

  /** Returns the storage path. */
  async add(kind: FileKind, uid: string, bytes: Uint8Array): Promise<string> {
    const type = pictureType(bytes);
    if (!type) throw new CloudError("invalid-argument", "This is no JPEG, PNG or WebP picture.");
    const folder = join(this.folder, kind, uid);
    const name = `${this.#now()}-${randomBytes(6).toString("hex")}.${type}`;
    await mkdir(folder, { recursive: true, mode: 0o700 });
    // Renamed when complete: nobody is ever served half a picture.
    await writeFile(join(folder, `.${name}`), bytes, { mode: 0o600 });
    await rename(join(folder, `.${name}`), join(folder, name));
    const names = (await readdir(folder)).filter((file) => !file.startsWith(".")).sort();
    await Promise.all(names.slice(0, -KEPT[kind]).map((old) => rm(join(folder, old), { force: true })));
    return `${kind}/${uid}/${name}`;
  }

  /** Only what lies in this folder of this person, whatever the path says. */
  async remove(kind: FileKind, uid: string, path: string) {
    const name = path.slice(`${kind}/${uid}/`.length);
    if (path !== `${kind}/${uid}/${name}` || !isPlainName(name)) return;
    await rm(join(this.folder, kind, uid, name), { force: true });
  }

  async forgetPerson(uid: string) {
    for (const kind of Object.keys(KEPT)) {
      await rm(join(this.folder, kind, uid), { recursive: true, force: true });
    }
  }
}
