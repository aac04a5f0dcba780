import type { Documents } from "../documents/index.ts";
import { completedByCategory } from "./completedByCategory.ts";
import { lessonLists } from "./lessonLists.ts";
import { publicProfile } from "./publicProfile.ts";
import { countedDays } from "./countedDays.ts";
import { Reactions } from "./reactions.ts";
import { sharedTexts } from "./sharedTexts.ts";

const ALL = [lessonLists, sharedTexts, publicProfile, completedByCategory, countedDays];

export const startReactions = (documents: Documents, reportError: (tag: string, error: unknown) => void) =>
  new Reactions(documents, ALL, reportError);
