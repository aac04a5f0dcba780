import { lastSegment } from "../cloud/documents.ts";
import { CloudError } from "../cloud/errors.ts";
import type { Addressed } from "../rules/records/address.ts";
import { collectionOf } from "../rules/records/address.ts";
import { pathPattern } from "./collections/patterns.ts";
import { leavingPerson } from "./collections/serverDocuments.ts";
import { COLLECTIONS } from "./collections/table.ts";
import { type Documents, inPortions, type Outboxes } from "./documents/index.ts";
import type { Files } from "./files/index.ts";
import { eachAlone, Gate } from "./limits/index.ts";
import type { Notices } from "./notices/index.ts";
import { leaveAllClasses, tellEndOfClasses } from "./people/classMembers.ts";
import { tellEndOfFamily } from "./people/familyMembers.ts";
import type { Connections } from "./socket/index.ts";

interface Storage {
  readonly documents: Documents;
  readonly outboxes: Outboxes;
  readonly files: Pick<Files, "forgetPerson">;
}

interface Leaving extends Storage {
  readonly connections: Pick<Connections, "end">;
  readonly notices: Pick<Notices, "notifySoon">;
}

type Names = Readonly<Record<string, string>>;

/** A thousand guests who sign out together go one after the other. */
const leaving = new Gate(1);

/**
 * The end of an account: who is told, and what goes. What is told at once still finds the person's documents. If the
 * disk has no room to note who leaves, it throws, and the account stays for now.
 */
export function endAccount(uid: string, needs: Leaving): Promise<void> {
  note(uid, needs);
  needs.connections.end(uid);
  tellEndOfFamily(needs, uid);
  tellEndOfClasses(needs, uid);
  return forgetPerson(uid, needs);
}

/** Whatever happens from now on, the server will forget this person: `forgetRest`. */
function note(uid: string, { documents }: Storage) {
  const path = leavingPerson.at(uid);
  void documents.put({ do: "set", path, data: {} });
  documents.saveNow();
  if (!documents.read(path)) throw new CloudError("unavailable", "Could not note who leaves");
}

/** Removes everything the server keeps of a person, as the table of rights says. */
const forgetPerson = (uid: string, storage: Storage) => leaving.pass("", () => forget(uid, storage));

async function forget(uid: string, { documents, outboxes, files }: Storage) {
  const note = leavingPerson.at(uid);
  await files.forgetPerson(uid);
  await leaveAllClasses(documents, uid);
  const own = new Set<string>();
  for (const { of, owner } of COLLECTIONS) {
    for (const path of await pathsNamed(documents, of, { uid })) own.add(path);
    if (owner) for (const path of await pathsOwned(documents, of, owner, uid)) own.add(path);
  }
  own.delete(note);
  await documents.erase([...own]);
  outboxes.forget(uid);
  for (const { of, people = [] } of COLLECTIONS) {
    for (const field of people) {
      const naming = documents.findPaths({
        collection: collectionOf(of.address),
        where: [[field, "has", uid]],
      });
      const change = [[field], "remove", [uid]] as const;
      // What has gone meanwhile, such as the place of a profile whose person came back, stays away.
      await inPortions(naming, async (path) =>
        documents.read(path) ? documents.put({ do: "update", path, changes: [change] }) : undefined,
      );
    }
  }
  await documents.erase([note]);
  // What the person deleted before has left notes with the name of each word.
  await documents.forgetDeletions(COLLECTIONS.flatMap(({ of }) => named(of, { uid })?.beginning ?? []));
  documents.forgetSize(uid);
}

/** Goes on with those whose documents were being removed when the server stopped or the disk was full. */
export async function forgetRest(storage: Storage) {
  const leaving = storage.documents.findPaths({ collection: leavingPerson.collection() });
  await eachAlone(leaving, (path) => forgetPerson(lastSegment(path), storage));
}

/** Whether documents can lie below those of this address. Nobody looks below each single word. */
const hasOthersBelow = (of: Addressed) => {
  const unnamed = ({ address }: Addressed) => address.replaceAll(/\{\w+\}/g, "{}");
  return COLLECTIONS.some((other) => unnamed(other.of).startsWith(`${unnamed(of)}/`));
};

/** What names its owner in a field, with all that is part of it. */
async function pathsOwned(documents: Documents, of: Addressed, owner: string, uid: string) {
  const collection = collectionOf(of.address);
  const owned = await documents.findManyPaths({ collection, where: [[owner, "==", uid]] });
  const isAlone = partsOf(of).length === 0 && !hasOthersBelow(of);
  if (isAlone) return owned;
  const all = [owned];
  for (const path of owned)
    all.push(await documents.findManyFrom(`${path}/`), await pathsOfParts(documents, of, path));
  return all.flat();
}

const partsOf = (of: Addressed) => COLLECTIONS.filter(({ partOf }) => partOf === of);

/** What lies elsewhere and belongs to this document. */
export async function pathsOfParts(documents: Documents, of: Addressed, path: string) {
  const names = pathPattern(of).exec(path)?.groups ?? {};
  const all: (readonly string[])[] = [];
  for (const part of partsOf(of)) all.push(await pathsNamed(documents, part.of, names));
  return all.flat();
}

/** What has one of these names right behind its collection: the path, if it ends there, and how all others begin. */
function named({ address }: Addressed, names: Names) {
  const [collection = "", name = "", after = ""] = address.split(/[{}]/);
  if (!Object.hasOwn(names, name)) return undefined;
  const path = `${collection}${names[name]}${after}`;
  return after === "" ? { path, beginning: `${path}/` } : { beginning: path };
}

async function pathsNamed(documents: Documents, of: Addressed, names: Names): Promise<readonly string[]> {
  const { path, beginning } = named(of, names) ?? {};
  return [...(path ? [path] : []), ...(beginning ? await documents.findManyFrom(beginning) : [])];
}
