/*
 * Puts together the list of reactions and starts them on the given documents. The list is built
 * anew at each start, because articleLists has to be made with the ledger of that start; the other
 * entries are ready objects. The returned Reactions object is what a caller waits on with settled
 * and ends with close.
 */
import type { Documents } from "../documents/index.ts";
import type { Ledger } from "../limits/index.ts";
import { drawnFaces } from "../migrations/drawnFaces.ts";
import { lostReports } from "../migrations/lostReports.ts";
import { articleLists } from "./articleLists.ts";
import { chatSummaries } from "./chatSummaries.ts";
import { classLessons } from "./classLessons.ts";
import { completedTexts } from "./completedTexts.ts";
import { countedPath } from "./countedPath.ts";
import { countedStudy } from "./countedStudy.ts";
import { countedWords } from "./countedWords.ts";
import { deletedTexts } from "./deletedTexts.ts";
import { discussions } from "./discussions.ts";
import { lessonLists } from "./lessonLists.ts";
import { publicProfile } from "./publicProfile.ts";
import { reachedAwards } from "./reachedAwards.ts";
import { type Reaction, Reactions } from "./reactions.ts";
import { withdrawnFollowNotices } from "./withdrawnFollowNotices.ts";

/**
 * Two entries come from the migrations: they are reactions like the others, so they need no
 * separate run at the start. Without a ledger articleLists is called with undefined.
 */
const all = (ledger?: Pick<Ledger, "pay">): readonly Reaction[] => [
  lessonLists,
  classLessons,
  articleLists(ledger),
  deletedTexts,
  withdrawnFollowNotices,
  publicProfile,
  completedTexts,
  countedStudy,
  countedWords,
  countedPath,
  reachedAwards,
  discussions,
  chatSummaries,
  drawnFaces,
  lostReports,
];

/** With a ledger people pay for what they change with others. */
export const startReactions = (
  documents: Documents,
  reportError: (tag: string, error: unknown) => void,
  ledger?: Pick<Ledger, "pay">,
) => new Reactions(documents, all(ledger), reportError);
