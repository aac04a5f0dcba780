import { journeys } from "../../journeys/journeys.ts";
import { appUpdate } from "../../learner/appUpdate.ts";
import { connectionState } from "../../learner/connectionState.ts";
import { fetchCodeAhead } from "../../learner/fetchCode.ts";
import type { Learner } from "../../learner/learner.ts";
import { pushRegistration } from "../../learner/pushRegistration.ts";
import { whenQuiet } from "../../learner/quiet.ts";
import { daysOfUse } from "../../learner/usage/daysOfUse.ts";
import { visits } from "../../learner/visits.ts";
import { wordRepository } from "../../learner/words/wordRepository.ts";
import { ownProfile } from "../../subjects/accounts/index.ts";

/** What begins behind the first screen once somebody is here. It ends by itself when they leave. */
export function beginBehindFirstScreen(learner: Learner) {
  // So that the dictionary is there when somebody taps a word.
  learner.use(wordRepository);
  learner.use(visits);
  learner.use(pushRegistration);
  learner.use(appUpdate);
  learner.use(daysOfUse);
  // Pages that miss something say at once that the line is dead.
  learner.use(connectionState);
  // Others change it, too: what this phone shows of it in the next tunnel should be fresh.
  learner.use(ownProfile);
  // What is read anywhere counts for the learning path, also before somebody looks at it.
  void whenQuiet()
    .then(() => learner.surroundings.ask(() => fetchCodeAhead(() => import("../../subjects/texts/index.ts"))))
    .then(({ learningPathOf }) => learningPathOf(learner));
  // In the next tunnel words are asked as the learner met them, also on a phone that never opened their lessons.
  void whenQuiet()
    .then(() =>
      learner.surroundings.ask(() => fetchCodeAhead(() => import("../../learner/words/metWords.ts"))),
    )
    .then(({ metWords }) => learner.use(metWords).fetchAhead());
  const { leftBehind } = learner;
  if (leftBehind > 0) {
    const changes = leftBehind === 1 ? "One change" : `${leftBehind} changes`;
    journeys().tell(`Welcome back! ${changes} from your last visit can be sent now.`);
  }
}
