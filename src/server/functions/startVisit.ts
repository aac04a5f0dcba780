import type { CloudFunction } from "../functionContext.ts";
import { phoneKeyOf } from "../people/phoneKey.ts";

/** Lets a session begin. */
export const startVisit: CloudFunction<"startVisit"> = async (_, { person, documents }) => [
  true,
  true,
  false,
  await phoneKeyOf(documents, person.uid),
];
