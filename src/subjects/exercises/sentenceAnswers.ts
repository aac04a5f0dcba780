import type { Surroundings } from "../../learner/surroundings.ts";
import { answersTo } from "../../rules/texts/answers.ts";

export type Recorder = Pick<Surroundings, "cloud" | "uid">;

interface JudgedAnswer {
  /** Of the sentence or the question. */
  readonly id: string;
  readonly type: "se" | "openQuestion";
  readonly answer: string;
  readonly isCorrect: boolean;
  readonly correction?: string;
}

/** Keeps a judged answer and how often it was given. */
export function recordAnswer(judged: JudgedAnswer, { cloud, uid }: Recorder) {
  const { id, type, answer, isCorrect, correction } = judged;
  const place = ["userAnswers", answer];
  cloud.write({
    do: "merge",
    path: answersTo.at(uid, id),
    data: { id, type },
    changes: [
      answersTo.change("timestamp", "now"),
      answersTo.change(isCorrect ? "timesCorrect" : "timesIncorrect", "inc", 1),
      [[...place, "timestamp"], "now"],
      [[...place, "isCorrect"], "set", isCorrect],
      [[...place, "timesAnswered"], "inc", 1],
      ...(correction === undefined ? [] : [[[...place, "correction"], "set", correction] as const]),
    ],
  });
}
