import { CloudError } from "../../cloud/errors.ts";
import type { CloudFunction } from "../functionContext.ts";

export const iconKey: CloudFunction<"iconKey"> = (_, { person, drawingsKey }) => {
  if (person.role !== "admin") throw new CloudError("permission-denied");
  return [null, null, null, [...drawingsKey]];
};
