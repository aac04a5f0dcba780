import type { CloudFunction } from "./index.ts";

export const push_key: CloudFunction<"push_key"> = (_, { notices }) => notices.pushKey;
