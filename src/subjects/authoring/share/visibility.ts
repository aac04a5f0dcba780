import type { ArticleVisibility } from "../../../rules/records/codes.ts";
import type { LearningText } from "../../../rules/texts/texts.ts";

/** Who may read a text: anyone with the link, chosen people, or nobody but its author. */
export interface Access {
  readonly shared: boolean;
  readonly privateShared: boolean;
  readonly private: boolean;
}
export type AccessWay = keyof Access;

export function accessOf({ visibility, users }: Pick<LearningText, "visibility" | "users">): Access {
  const has = (way: ArticleVisibility) => visibility?.includes(way) ?? false;
  const shared = has("shared");
  // Whoever is named can read it, also where another phone has chosen "private" meanwhile.
  const privateShared = has("privateShared") || users.length > 0;
  return { shared, privateShared, private: !shared && !privateShared };
}

/**
 * Switches one way on or off. The others follow: a private text is shared with nobody, and one way always counts. So
 * "private" ends only with another way: nobody publishes a text by an idle tap.
 */
export function switched(access: Access, way: AccessWay, on: boolean): Access {
  if (way === "private") return on ? { shared: false, privateShared: false, private: true } : access;
  const next = { ...access, [way]: on };
  return { ...next, private: !next.shared && !next.privateShared };
}

export const visibilityOf = (access: Access): ArticleVisibility[] =>
  (["shared", "privateShared", "private"] as const).filter((way) => access[way]);
