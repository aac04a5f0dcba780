import { nothingElseUntil, openUnasked, showAppDialog, showNotice } from "../controls/index.ts";
import { journeys, type Journeys } from "../journeys/journeys.ts";
import { trainingParameters } from "../journeys/trainingRequest.ts";
import type { FeedbackDetails } from "../rules/support/feedbackDetails.ts";
import type { AccountQuestion } from "../subjects/accounts/index.ts";
import { feedbackForm } from "../subjects/support/index.ts";
import type { Navigation } from "./navigation/navigation.ts";
import { screenCode, topPage, type OpenPage } from "./navigation/routes.ts";
import { lacksFirstAnswers } from "./session/missingAnswers.ts";
import type { Session } from "./session/session.ts";
import type { EventLog } from "./usage/events.ts";

/** Fills in the ways through the app that screens ask for. */
export function journeysThrough(
  navigation: Navigation,
  session: Session,
  question: AccountQuestion,
  events: EventLog,
): Journeys {
  /** A dialog that opened by itself before a slow phone has gone back would close in place of the page. */
  const openNothingYet = () => void nothingElseUntil(navigation.whenBack);
  return {
    openPage: navigation.openPage,
    replacePage: navigation.replacePage,
    goBack() {
      navigation.goBack();
      openNothingYet();
    },
    goBackOver(inside) {
      navigation.goBackOver(inside);
      openNothingYet();
    },
    openAddress: navigation.openAddress,
    openEntrance: navigation.openEntrance,
    replaceEntrance: navigation.replaceEntrance,
    arrive() {
      const hasAnswered = navigation.route.entrance === "aboutYou";
      if (!hasAnswered && session.learner && lacksFirstAnswers(session.learner))
        navigation.openEntrance("aboutYou");
      else navigation.arrive();
    },
    startSession() {
      navigation.comeBack();
      return session.startAgain();
    },
    startAsGuest: session.startAsGuest,
    endSession: session.end,
    openWordEntry: ({ word, pinyin, form }) =>
      navigation.openPage("word", { word, ...(pinyin && { pinyin }), ...(form && { form }) }),
    openProfilePage: (uid) => navigation.openPage("person", { uid }),
    requestTab: navigation.requestTab,
    startTraining(training) {
      const open = () => navigation.openPage("training", trainingParameters(training));
      // A guest can practise what lies before them. What is due over months belongs to an account.
      if (training.words || training.textId !== undefined) open();
      else
        void journeys()
          .needAccount()
          .then((mayGoOn) => mayGoOn && open());
    },
    openFeedbackForm: ({
      kind = "feedback",
      screen = screenCode(navigation.route),
      details = shownBy(topPage(navigation.route)),
    } = {}) => {
      const opened = session.learner?.use(feedbackForm).open({ kind, screen, details });
      if (opened) void nothingElseUntil(opened);
    },
    needAccount: async (message) => session.learner !== undefined && question.ask(session.learner, message),
    logEvent: events.log,
    tell: (sentence) => showNotice(sentence),
    explainWait: ({ message, label, onTap, until, over }) =>
      openUnasked({
        kind: "waiting",
        passes: (open) => over.includes(open),
        open: () =>
          showAppDialog({
            title: "Waiting for the connection",
            icon: "wifi-slash",
            message,
            primaryLabel: label,
            ...(onTap && { onPrimary: onTap }),
            until,
          }),
      }),
  };
}

/** The text or word of a page. */
function shownBy(page: OpenPage | undefined): FeedbackDetails {
  const { text, word } = page?.parameters ?? {};
  return { articleId: text, word };
}
