import { reaction } from "mobx";
import { pause } from "../../content/time.ts";
import type { Learner } from "../../data/learner.ts";
import type { Navigation } from "../navigation/navigation.ts";
import { showArrivingNotices } from "./arrivingNotices.ts";
import { fetchScreensAhead } from "../shell/fetchAhead.ts";
import { isNewcomer, lacksNameOrPicture } from "./firstQuestions.ts";
import type { Session } from "./session.ts";
import { askForNotices } from "./noticesQuestion.ts";
import { beginBehindFirstScreen } from "./welcome.ts";

const QUIET = 1_000;

/** Nobody wants to be asked in the middle of a text or an exercise, nor two things at once. */
async function rest(navigation: Navigation) {
  do await pause(QUIET);
  while (!navigation.isAtRest);
}

/**
 * Leads people to the right page whenever a session begins or ends: newcomers to the first questions, and
 * anyone who followed a link to what it names, also when they have to sign in before.
 */
export function leadTheWay(session: Session, navigation: Navigation) {
  return reaction(
    () => session.state,
    (state) => {
      if (state.step === "signed-out" && !navigation.place.entrance) {
        if (state.dismissed) navigation.interrupt();
        else navigation.openEntrance("start");
      }
      if (state.step !== "open") return;
      showArrivingNotices(state.learner, navigation.openAddress);
      beginBehindFirstScreen(state.learner);
      void fetchScreensAhead();
      if (isNewcomer(state.learner)) return navigation.openEntrance("aboutYou");
      navigation.arrive();
      void lacksNameOrPicture(state.learner)
        .then(async (lacking) => {
          if (session.state !== state) return;
          if (lacking) return navigation.openEntrance("aboutYou");
          const ask = async (question: (learner: Learner) => Promise<void>) => {
            await rest(navigation);
            if (session.state === state) await question(state.learner);
          };
          await ask(askForNotices);
          const { offerUpdate, tellNews, updateArrives } = await import("../news/questions.tsx");
          await ask(tellNews);
          await updateArrives(state.learner);
          await ask(offerUpdate);
        })
        .catch((error: unknown) => state.learner.surroundings.reportError("arrival", error));
    },
  );
}
