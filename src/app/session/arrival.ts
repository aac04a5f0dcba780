import { reaction, when } from "mobx";
import { openUnasked, type Unasked } from "../../controls/index.ts";
import { appUpdate } from "../../learner/appUpdate.ts";
import { fetchCodeSurely } from "../../learner/fetchCode.ts";
import type { Learner } from "../../learner/learner.ts";
import { pause } from "../../rules/time.ts";
import { hasAnswered } from "../../subjects/accounts/index.ts";
import type { Navigation } from "../navigation/navigation.ts";
import { isOutside, isWayIn } from "../navigation/routes.ts";
import { fetchFirstQuestions, fetchScreensAhead } from "../shell/fetchScreensAhead.ts";
import { showArrivingNotices } from "./arrivingNotices.ts";
import { lacksFirstAnswers, lacksNameOrPicture } from "./missingAnswers.ts";
import { noticesQuestion } from "./noticesQuestion.ts";
import type { Session } from "./session.ts";
import { beginBehindFirstScreen } from "./welcome.ts";

const AFTER_FIRST_SCREEN = 1_000;

/**
 * Leads people to the right page whenever a session begins or ends: newcomers to the first questions, and
 * anyone who followed a link to what it names, also when they have to sign in before.
 */
export function leadTheWay(session: Session, navigation: Navigation) {
  let forget = () => {};
  return reaction(
    () => session.state,
    (state) => {
      forget();
      forget = () => {};
      if (state.step === "signed-out" && !isWayIn(navigation.route.entrance)) {
        if (state.dismissed !== undefined && state.why !== "guest") navigation.interrupt(state.dismissed);
        else navigation.openEntrance("start");
      }
      if (state.step === "signed-out" && navigation.route.entrance === "start") fetchFirstQuestions();
      if (state.step !== "open") return;
      showArrivingNotices(state.learner, navigation.openAddress);
      beginBehindFirstScreen(state.learner);
      void fetchScreensAhead();
      if (hasAnswered(state.learner)) state.learner.settings.change({ onboardingCompleted: true });
      const { learner } = state;
      const ask = (isNew: boolean) => (forget = askBetweenPages(learner, navigation, isNew));
      if (lacksFirstAnswers(learner)) {
        navigation.openEntrance("aboutYou");
        // When they come back from their first page: who has seen nothing yet wants no notices of it.
        forget = when(
          () => !lacksFirstAnswers(learner) && !isOutside(navigation.route) && !navigation.showsSection,
          () => ask(true),
        );
        return;
      }
      navigation.arrive();
      ask(false);
    },
  );
}

/**
 * Questions and news that come by themselves, but never in the middle of a text or an exercise. Who `isNew` has just
 * answered the first questions. Returns how to stop.
 */
function askBetweenPages(learner: Learner, navigation: Navigation, isNew: boolean) {
  const ends: (() => void)[] = [];
  let isOver = false;
  const ask = (kind: Unasked["kind"], finding: Promise<(() => unknown) | undefined>) => {
    finding
      .then((open) => {
        if (open && !isOver) ends.push(openUnasked({ kind, open, fits: () => navigation.showsSection }));
      })
      .catch((error: unknown) => learner.surroundings.reportError(`ask ${kind}`, error));
  };
  const lateQuestions = async () =>
    (await lacksNameOrPicture(learner)) ? () => navigation.openEntrance("aboutYou") : undefined;
  // Soon the server notes the build that runs now.
  const { configuredFor } = learner.settings.value;
  const loading = pause(AFTER_FIRST_SCREEN).then(() =>
    fetchCodeSurely(() => import("../news/newsAndUpdate.tsx")),
  );
  if (!isNew) ask("firstQuestions", lateQuestions());
  ask("notices", noticesQuestion(learner));
  ask(
    "news",
    loading.then(({ newsToTell }) => newsToTell(learner, configuredFor)),
  );
  // An app on the home screen stays open for weeks.
  const update = learner.use(appUpdate);
  ends.push(
    reaction(
      () => update.offer && `${update.offer} ${learner.clock.today}`,
      (offer) => {
        if (!offer) return;
        ask(
          "update",
          loading.then(({ updateToOffer }) => updateToOffer(learner)),
        );
      },
      { fireImmediately: true },
    ),
  );
  return () => {
    isOver = true;
    for (const end of ends) end();
  };
}
