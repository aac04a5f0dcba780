import type { Data, Value } from "../cloud/documents.ts";

/**
 * What lies on a learner's phone and belongs to one person: what each area holds, by key.
 * A new area adds a line here and one in AREAS.
 */
export interface AreaContents {
  /** Single values of this person on this phone; the keys stand in src/learner/local.ts. */
  local: Value;
  /** Profiles of other people, by uid. */
  profiles: Data;
  /** Seconds of use of one day, by the start of the half hour. */
  usage: Readonly<Record<string, number>>;
  /** What teachers last saw of the students of their classes, by class. */
  classes: Value;
  lessons: Data;
  /** Words that were opened, with the examples and corrections that only the server has. */
  words: Data;
  /** The traditional forms of simplified words, for those who read them. */
  writing: Readonly<Record<string, string>>;
  /** Unfinished work, by page and id. */
  drafts: Value;
  /** The phone's copy of the cloud, by path. */
  documents: Data;
  /**
   * Up to which commit of the server the copy knows what was followed, and of the next one up to which path.
   * `isPart`: the rest of the list has never come.
   */
  followed: {
    readonly epoch: string;
    readonly v: number;
    readonly after?: string;
    readonly isPart?: boolean;
  };
  /** When documents that the phone doesn't follow were last read, by path. */
  lastReads: number;
}

export type AreaName = keyof AreaContents;
export type AreaGroup = "person" | "texts" | "cloud";

interface AreaKey {
  /** The name under which it lies on the phone: it tells a curious eye nothing. */
  readonly code: string;
  /** Areas of one group share a line to the worker, so a long read of texts holds up no other group. */
  readonly group: AreaGroup;
  /**
   * Entries are encrypted in this many blocks: one for a few small entries, some dozen for thousands,
   * very many where each entry is large.
   */
  readonly blocks: number;
  /** Stays sealed on the phone when the person signs out, and is there again when they return. */
  readonly outlastsSignOut?: boolean;
}

export const AREAS: { readonly [Name in AreaName]: AreaKey } = {
  local: { code: "hhpo486fo2ey6fmsd9uy3r", group: "person", blocks: 1 },
  profiles: { code: "fv873idkjsjgbn2n9csjs3", group: "person", blocks: 16 },
  usage: { code: "hfpofzjg331x37h4d8fga1", group: "person", blocks: 1 },
  writing: { code: "t5rb9xe2wm7kq4zj8hs3fd", group: "person", blocks: 1 },
  drafts: { code: "q1m8xk30vd7s5ghr2tn6wb", group: "person", blocks: 256, outlastsSignOut: true },
  classes: { code: "k4vd8ws1zq7hm3xt9rb5nc", group: "person", blocks: 16 },
  lessons: { code: "930hibs98j4lfp91ba96nb", group: "texts", blocks: 65_536 },
  words: { code: "c7p2yq94vnt6hx1mdk8e3s", group: "texts", blocks: 65_536 },
  documents: { code: "w6z3rk9bq0tc4pm7yx1hvd", group: "cloud", blocks: 128 },
  followed: { code: "u8n2gd5fj7sa1le6oc9ipk", group: "cloud", blocks: 1 },
  lastReads: { code: "e4xk7tv2hq9zc1rw5bn8sj", group: "cloud", blocks: 1 },
};
