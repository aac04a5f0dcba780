import type { Value } from "../../cloud/documents.ts";
import { groupBy } from "../../rules/lists.ts";
import type { Addressed } from "../../rules/records/address.ts";
import { isData, moment, text } from "../../rules/records/kinds.ts";
import type { Shape } from "../../rules/records/shape.ts";
import { COURSE_IDS } from "../../rules/texts/textProgress.ts";
import { COLLECTIONS, type CollectionRule } from "./table.ts";

/** Ids of people may hold "_", those of texts don't, but for courses. So where both meet, the text tells them apart. */
const TEXT_BEHIND_PERSON = `_(?<text>${COURSE_IDS.join("|")}|[^/_]+)`;

/**
 * "users/{uid}/private/data" as an expression with groups of these names. Each is as short as can be, or the person of
 * "reminders/{uid} {kind}" would swallow half of the kind.
 */
export const pathPattern = ({ address }: Addressed) =>
  new RegExp(
    `^${address
      .replaceAll("|", "\\|")
      .replace("_{text}", TEXT_BEHIND_PERSON)
      .replaceAll(/\{(\w+)\}/g, "(?<$1>[^/]+?)")}$`,
  );

/** A line of the table of collections. */
export interface CollectionRow extends Addressed {
  readonly rule: CollectionRule;
  readonly fits: RegExp;
  /** What people may write there. */
  readonly shape: Shape;
  /** What stands around "{uid}", or null when nobody is named. */
  readonly around: readonly [before: string, after: string] | null;
}

/** Every document of a person carries these, and the app sends them along. */
const MARKS = { user_id: text.shape, updated: moment.shape };

/** All records that have a part in the document. */
function shapeOf({ of, with: others = [], ...rule }: (typeof COLLECTIONS)[number]): Shape {
  if (!rule.write && !rule.create && !rule.change) return { is: "nothing" };
  const shapes = [of, ...others].map(({ shape }) => shape);
  const records = shapes.flatMap((shape) => (shape?.is === "fields" ? [shape.of] : []));
  return (
    shapes.find((shape) => shape?.is === "map") ?? {
      is: "fields",
      of: Object.assign({ ...MARKS }, ...records),
    }
  );
}

function rowOf(rule: (typeof COLLECTIONS)[number]): CollectionRow {
  const [before = "", rest] = rule.of.address.split("{uid}");
  return {
    address: rule.of.address,
    rule,
    fits: pathPattern(rule.of),
    shape: shapeOf(rule),
    around: rest === undefined ? null : [before, rest.replace(/\{.*/, "")],
  };
}

const rootOf = (path: string) => path.slice(0, path.indexOf("/"));

export const COLLECTION_ROWS: readonly CollectionRow[] = COLLECTIONS.map(rowOf);
/** By the first part of their paths, since each frame asks for some. */
const BY_ROOT = groupBy(COLLECTION_ROWS, ({ address }) => rootOf(address));

export const rowFor = (path: string) => BY_ROOT.get(rootOf(path))?.find(({ fits }) => fits.test(path));
export const isNamed = (path: string) => rowFor(path) !== undefined;

/** Whose a document is, by its own word or by its path. */
export function ownerOf(path: string, data: Value | undefined): string | null {
  const row = rowFor(path);
  const owner = row?.rule.owner && isData(data) ? data[row.rule.owner] : undefined;
  return typeof owner === "string" ? owner : (row?.fits.exec(path)?.groups?.uid ?? null);
}
