import { isData } from "../../rules/records/kinds.ts";

/** The ids that stand in this field, one or a list of them. Whatever else comes from outside is left out. */
export function idsIn(data: unknown, field: string): readonly string[] {
  const ids = isData(data) ? [data[field]].flat() : [];
  return [...new Set(ids)].filter((id) => typeof id === "string");
}
