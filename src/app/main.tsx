import { when } from "mobx";
import { createRoot } from "react-dom/client";
import { copySentencesAsText, fetchFontsSurely, Look, takeDoubleTapsAsOne } from "../controls/index.ts";
import { fillBackSteps } from "../journeys/backStep.ts";
import { fillJourneys } from "../journeys/journeys.ts";
import { tellWhetherInTime } from "../journeys/untilAnswered.ts";
import { appUpdate } from "../learner/appUpdate.ts";
import { ErrorReports } from "../learner/errorReports.ts";
import { whenReplaced } from "../learner/fetchCode.ts";
import { interfaceTexts } from "../learner/interfaceTextStore.ts";
import { LAST_PERSON } from "../learner/rememberedAccount.ts";
import { SignedIn } from "../learner/signedIn.ts";
import { openSoundsAtFirstTap } from "../learner/sound/firstTap.ts";
import { INTERFACE_TEXTS, lookUpText } from "../rules/interfaceTexts.ts";
import { AccountQuestion, tellProviderAnswer } from "../subjects/accounts/index.ts";
import { journeysThrough } from "./journeysThrough.ts";
import { linksFor } from "./navigation/links.ts";
import { Navigation } from "./navigation/navigation.ts";
import { sectionMemory } from "./navigation/sectionMemory.ts";
import { keepAppOnPhone } from "./offline.ts";
import { Root } from "./Root.tsx";
import { leadTheWay } from "./session/arrival.ts";
import { Session } from "./session/session.ts";
import { InsecurePage } from "./session/SessionPages.tsx";
import { fetchLinkedPage } from "./shell/fetchScreensAhead.ts";
import { EventLog } from "./usage/events.ts";
import { trackScreens } from "./usage/screenTracker.ts";

const reports = new ErrorReports();
const { reportError, logBreadcrumb } = reports;

const reportPage = (error: unknown) => {
  console.error(error);
  reportError("page", error);
};
const root = createRoot(document.getElementById("root")!, {
  onCaughtError: reportPage,
  onUncaughtError: reportPage,
});

function startApp() {
  reports.watch(window);
  takeDoubleTapsAsOne(window);
  copySentencesAsText(document);
  openSoundsAtFirstTap();
  fetchFontsSurely();
  const signedIn = new SignedIn({
    reportError,
    logBreadcrumb,
    tookBack: tellWhetherInTime,
    askWhoIsHere: () => void session.confirm(),
    leftElsewhere: () => void session.end(),
  });
  const session: Session = new Session(signedIn, reportError);
  const events = new EventLog(logBreadcrumb);
  const question = new AccountQuestion();
  const hasSignedIn = tellProviderAnswer(window, events.log);
  const navigation = new Navigation(
    window,
    sectionMemory(() => session.learner),
    linksFor(() => session.learner),
  );
  whenReplaced(() => {
    if (session.learner) void session.learner.use(appUpdate).install();
    else window.location.reload();
  });
  fillBackSteps(navigation);
  fillJourneys(journeysThrough(navigation, session, question, events));
  leadTheWay(session, navigation);

  events.start();
  events.log("app_open", {});
  trackScreens(navigation, events, (code) =>
    session.learner ? session.learner.use(interfaceTexts).lookUp(code) : lookUpText(INTERFACE_TEXTS, code),
  );

  // Somebody began to learn in another tab: this one needs no start page any more.
  window.addEventListener("storage", ({ key, newValue }) => {
    if (key === LAST_PERSON && newValue && session.state.step === "signed-out") void session.start();
  });

  void (hasSignedIn ? session.startAgain() : session.start());
  void fetchLinkedPage(
    navigation.route,
    when(() => session.state.step !== "starting"),
  );
  keepAppOnPhone(navigation.openAddress).catch((error: unknown) => reportError("offline start", error));
  root.render(<Root session={session} navigation={navigation} question={question} />);
}

async function startGallery() {
  const { Gallery } = await import("../controls/gallery/Gallery.tsx");
  root.render(<Gallery />);
}

const hasLook = () => getComputedStyle(document.documentElement).getPropertyValue("--ink") !== "";

function start() {
  const mayStore = document.documentElement.dataset.stuck !== "forbidden";
  if (!mayStore) {
    // The page says so already.
  } else if (!hasLook()) {
    // The line was cut between the code and its style sheet: the page keeps its offer of another try.
    reportError("start", new Error("The style sheet is missing"));
  } else if (import.meta.env.DEV && location.pathname === "/gallery") void startGallery();
  else if (window.isSecureContext) startApp();
  else {
    root.render(
      <Look level={1} theme="system">
        <InsecurePage address={new URL(location.href)} />
      </Look>,
    );
  }
}

// Now and then Safari runs the code a moment before the style sheet is there.
if (hasLook()) start();
else window.addEventListener("load", start, { once: true });
