import { COLLECTIONS } from "./table.ts";

/** "users/{uid}/private/{document}" as an expression with groups of these names. */
export const pathPattern = (pattern: string) =>
  new RegExp(`^${pattern.replaceAll("|", "\\|").replaceAll(/\{(\w+)\}/g, "(?<$1>[^/]+)")}$`);

const NAMED = Object.keys(COLLECTIONS).map(pathPattern);
export const isNamed = (path: string) => NAMED.some((pattern) => pattern.test(path));
