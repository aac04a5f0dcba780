import type { CloudFunction } from "./index.ts";

export const pushKey: CloudFunction<"pushKey"> = (_, { notices }) => notices.pushKey;
