import { pathPattern, type Documents, type Outboxes, type Shares } from "./documents/index.ts";
import { leaveAllClasses } from "./people/classes.ts";
import { RIGHTS } from "./rights/table.ts";

interface Storage {
  readonly documents: Documents;
  readonly outboxes: Outboxes;
  readonly shares: Shares;
}

type Names = Readonly<Record<string, string>>;

const ALL = Object.entries(RIGHTS);

/** Removes everything the server keeps of a person whose account is gone, as the table of rights says. */
export async function forgetPerson(uid: string, { documents, outboxes, shares }: Storage) {
  await leaveAllClasses(documents, uid);
  const own = ALL.flatMap(([pattern, { owner }]) => [
    ...pathsNamed(documents, pattern, { uid }),
    ...(owner ? pathsOwned(documents, pattern, owner, uid) : []),
  ]);
  await documents.erase([...new Set(own)]);
  outboxes.forget(uid);
  shares.forget(uid);
  for (const [pattern, { people = [] }] of ALL) {
    for (const field of people) {
      const naming = documents.find({ collection: collectionIn(pattern), where: [[field, "has", uid]] });
      await documents.put(
        ...naming.map(({ path }) => ({ do: "merge", path, changes: [[[field], "remove", [uid]]] }) as const),
      );
    }
  }
}

const collectionIn = (pattern: string) => pattern.slice(0, pattern.lastIndexOf("/"));

/** What names its owner in a field, with all that is part of it. */
function pathsOwned(documents: Documents, pattern: string, owner: string, uid: string): string[] {
  const fits = pathPattern(pattern);
  const parts = ALL.filter(([, { partOf }]) => partOf === pattern);
  const owned = documents.find({ collection: collectionIn(pattern), where: [[owner, "==", uid]] });
  return owned.flatMap(({ path }) => {
    const names = fits.exec(path)?.groups ?? {};
    const others = parts.flatMap(([part]) => pathsNamed(documents, part, names));
    return [path, ...documents.pathsFrom(`${path}/`), ...others];
  });
}

/** What has one of these names right behind its collection, and all below it. */
function pathsNamed(documents: Documents, pattern: string, names: Names): string[] {
  const [collection = "", name = "", after = ""] = pattern.split(/[{}]/);
  if (!Object.hasOwn(names, name)) return [];
  const path = `${collection}${names[name]}${after}`;
  return after === "" ? [path, ...documents.pathsFrom(`${path}/`)] : documents.pathsFrom(path);
}
