import type { Data, Value } from "../cloud/documents.ts";

/**
 * Everything a learner's phone keeps beside its copy of the cloud: what each area holds, by key.
 * A new area adds a line here and one in AREA_CODES.
 */
export interface AreaContents {
  /** Single values of this person on this phone; the keys stand in src/data/local.ts. */
  local: Value;
  /** Profiles of other people, by uid. */
  profiles: Data;
  /** Seconds of use of one day, by the start of the half hour. */
  usage: Readonly<Record<string, number>>;
  lessons: Data;
  sharedTexts: Data;
  privateTexts: Data;
  /** Drafts and other unfinished work, by page and id. */
  drafts: Value;
}

export type AreaName = keyof AreaContents;

/** The names under which the areas lie on the phone: they tell a curious eye nothing. */
export const AREA_CODES: { readonly [Name in AreaName]: string } = {
  local: "hhpo486fo2ey6fmsd9uy3r",
  profiles: "fv873idkjsjgbn2n9csjs3",
  usage: "hfpofzjg331x37h4d8fga1",
  lessons: "930hibs98j4lfp91ba96nb",
  sharedTexts: "84uj1o05jd5cbbmaldp9rg",
  privateTexts: "jdjp0q084hfn9nsfu4fdwa",
  drafts: "q1m8xk30vd7s5ghr2tn6wb",
};
