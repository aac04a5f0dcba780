import type { CloudFunction } from "../functionContext.ts";

export const hasLanguageModel: CloudFunction<"hasLanguageModel"> = (_, { judge }) => judge !== undefined;
