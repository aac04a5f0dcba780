import { useEffect, useEffectEvent, useState } from "react";
import type { Learner } from "../../learner/learner.ts";
import { useLearner } from "../../learner/learner.ts";
import type { Classroom } from "./classroom.ts";

/**
 * What the server says of one student, asked again whenever the figures of the class come. Until then, and without a
 * connection, the last answer stands. Only for observers, with a key of their own for each student.
 */
export function useFigures<Figures>(
  { loads }: Classroom,
  ask: (cloud: Learner["cloud"]) => Promise<Figures>,
): Figures | undefined {
  const { cloud } = useLearner();
  const [figures, setFigures] = useState<Figures>();
  const askNow = useEffectEvent(() => ask(cloud));
  useEffect(() => {
    let isShown = true;
    askNow().then(
      (answer) => isShown && setFigures(answer),
      () => {
        // The next round asks again.
      },
    );
    return () => void (isShown = false);
  }, [loads]);
  return figures;
}
