import type { ReactNode } from "react";
import { Empty } from "../../controls/index.ts";
import type { Knowledge } from "../../data/knowledge.ts";

interface NothingProps {
  knowledge: Knowledge;
  /** In the shape of what comes. */
  placeholder: ReactNode;
  /** There is really nothing. */
  children: ReactNode;
}

/** In place of a list that holds nothing: is it empty, on its way, or out of reach? */
export function Nothing({ knowledge, placeholder, children }: NothingProps) {
  if (knowledge === "known") return children;
  if (knowledge === "loading") return placeholder;
  return <Empty title="No connection" text="This comes as soon as you are online." />;
}
