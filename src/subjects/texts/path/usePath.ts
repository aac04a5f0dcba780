import { useEffect } from "react";
import { useLearner } from "../../../learner/learner.ts";
import { learningPathOf } from "./learningPathOf.ts";

/** The path of a level. Anyone who has none yet gets one. For observers. */
export function usePath(hskLevel?: number) {
  const path = learningPathOf(useLearner(), hskLevel);
  const { state } = path;
  useEffect(() => {
    if (state === "missing") path.build();
  }, [path, state]);
  return path;
}
