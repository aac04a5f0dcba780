import type { CloudFunction } from "../functionContext.ts";

export const pushKey: CloudFunction<"pushKey"> = (_, { notices }) => notices.pushKey;
