import { appUpdate } from "../../data/appUpdate.ts";
import { deviceIntroduction } from "../../data/deviceIntroduction.ts";
import { fetchCode } from "../../data/fetchCode.ts";
import type { Learner } from "../../data/learner.ts";
import { line } from "../../data/line.ts";
import { pushRegistration } from "../../data/pushRegistration.ts";
import { whenQuiet } from "../../data/quiet.ts";
import { daysOfUse } from "../../data/usage/daysOfUse.ts";
import { announceVisit } from "../../data/visit.ts";
import { wordRepository } from "../../data/words/wordRepository.ts";
import { journeys } from "../../journeys/journeys.ts";
import { ownProfile } from "../../subjects/accounts/index.ts";

/** What begins behind the first screen once somebody is here. It ends by itself when they leave. */
export function beginBehindFirstScreen(learner: Learner) {
  // So that the dictionary is there when somebody taps a word.
  learner.use(wordRepository);
  learner.use(deviceIntroduction);
  learner.use(pushRegistration);
  learner.use(appUpdate);
  learner.use(daysOfUse);
  // Pages that miss something say at once that the line is dead.
  learner.use(line);
  // Others change it, too: what this phone shows of it in the next tunnel should be fresh.
  learner.use(ownProfile);
  // What is read anywhere counts for the learning path, also before somebody looks at it.
  void whenQuiet()
    .then(() => learner.surroundings.ask(() => fetchCode(() => import("../../subjects/articles/index.ts"))))
    .then(({ learningPathOf }) => learningPathOf(learner));
  void announceVisit(learner);
  const { leftBehind } = learner;
  if (leftBehind > 0) {
    const changes = leftBehind === 1 ? "One change" : `${leftBehind} changes`;
    journeys().tell(`Welcome back! ${changes} from your last visit can be sent now.`);
  }
}
