import type { Value } from "../../cloud/documents.ts";
import { isData } from "../../rules/records/kinds.ts";
import type { Addressed } from "../../rules/records/address.ts";
import { COLLECTIONS, type Rule } from "./table.ts";

/** "users/{uid}/private/data" as an expression with groups of these names. */
export const pathPattern = ({ address }: Addressed) =>
  new RegExp(`^${address.replaceAll("|", "\\|").replaceAll(/\{(\w+)\}/g, "(?<$1>[^/]+)")}$`);

/** A line of the table of collections. */
export interface Line {
  readonly rule: Rule;
  readonly fits: RegExp;
  /** What stands around "{uid}", or null when nobody is named. */
  readonly around: readonly [before: string, after: string] | null;
}

function lineOf(rule: (typeof COLLECTIONS)[number]): Line {
  const [before = "", rest] = rule.of.address.split("{uid}");
  return {
    rule,
    fits: pathPattern(rule.of),
    around: rest === undefined ? null : [before, rest.replace(/\{.*/, "")],
  };
}

const rootOf = (path: string) => path.slice(0, path.indexOf("/"));

/** By the first part of their paths, since each frame asks for some. */
const LINES = new Map<string, Line[]>();
for (const line of COLLECTIONS) {
  const root = rootOf(line.of.address);
  LINES.set(root, [...(LINES.get(root) ?? []), lineOf(line)]);
}

export const lineFor = (path: string) => LINES.get(rootOf(path))?.find(({ fits }) => fits.test(path));
export const isNamed = (path: string) => lineFor(path) !== undefined;

/** Whose a document is, by its own word or by its path. */
export function ownerOf(path: string, data: Value | undefined): string | null {
  const line = lineFor(path);
  const owner = line?.rule.owner && isData(data) ? data[line.rule.owner] : undefined;
  return typeof owner === "string" ? owner : (line?.fits.exec(path)?.groups?.uid ?? null);
}
