import type { Documents } from "../documents/index.ts";
import { awards } from "./reachedAwards.ts";
import { classLessons } from "./classLessons.ts";
import { completedTexts } from "./completedTexts.ts";
import { discussions } from "./discussions.ts";
import { drawnFaces } from "./drawnFaces.ts";
import { followNotices } from "./followNotices.ts";
import { lessonLists } from "./lessonLists.ts";
import { publicProfile } from "./publicProfile.ts";
import { countedPath } from "./countedPath.ts";
import { countedStudy } from "./countedStudy.ts";
import { Reactions } from "./reactions.ts";
import { supportChats } from "./supportChats.ts";
import { textLists } from "./textLists.ts";

const ALL = [
  lessonLists,
  classLessons,
  textLists,
  followNotices,
  publicProfile,
  completedTexts,
  countedStudy,
  countedPath,
  awards,
  discussions,
  supportChats,
  drawnFaces,
];

export const startReactions = (documents: Documents, reportError: (tag: string, error: unknown) => void) =>
  new Reactions(documents, ALL, reportError);
