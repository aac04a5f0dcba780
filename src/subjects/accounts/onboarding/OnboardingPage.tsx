import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { callAccount } from "../../../cloud/account.ts";
import {
  Dock,
  Frame,
  PageMarkers,
  RoundButton,
  showConfirmDialog,
  showFault,
  takeFocus,
} from "../../../controls/index.ts";
import { useBackStep } from "../../../journeys/backStep.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner, type Learner } from "../../../learner/learner.ts";
import { within } from "../../../rules/time.ts";
import { AvatarPicker } from "../avatars/AvatarPicker.tsx";
import { BirthdayStep } from "./BirthdayStep.tsx";
import { CreateAccountStep } from "./CreateAccountStep.tsx";
import { LevelStep } from "./LevelStep.tsx";
import { NameStep } from "./NameStep.tsx";
import { Onboarding } from "./onboarding.ts";
import { TopicsStep } from "./TopicsStep.tsx";
import { WelcomeStep } from "./WelcomeStep.tsx";
import styles from "./OnboardingPage.module.css";

/** The room that scrolls stays the same from one question to the next. */
const beginAtTop = (step: HTMLElement | null) => step?.closest(".page")?.scrollTo(0, 0);

/** The first questions: who somebody is, what they like, how much Chinese they know. */
export const Page = observer(function Page() {
  const learner = useLearner();
  const [onboarding] = useState(() => new Onboarding(learner, { callAccount, finish }));
  useEffect(() => onboarding.followOtherPhones(), [onboarding]);
  // The phone's back leads to the question before.
  useBackStep(true, () => void (onboarding.index > 0 ? onboarding.back() : leave(learner)));
  return (
    <Frame
      landscape="foot"
      backIcon="close"
      onBack={() => void leave(learner)}
      className={styles.page}
      dock={<Steps onboarding={onboarding} />}
    >
      <div className={styles.step} key={onboarding.step} ref={beginAtTop}>
        <Step onboarding={onboarding} />
      </div>
    </Frame>
  );
});

const Step = observer(function Step({ onboarding }: { onboarding: Onboarding }) {
  switch (onboarding.step) {
    case "welcome":
      return <WelcomeStep />;
    case "displayName":
      return <NameStep onboarding={onboarding} />;
    case "avatar":
      return (
        <>
          <h1 ref={takeFocus}>Choose your avatar</h1>
          {/* Above the faces, which go on and on. */}
          <p className={styles.fault} role="alert">
            {onboarding.faults.avatar}
          </p>
          <AvatarPicker choice={onboarding.avatar} catalogue={onboarding.catalogue} name={onboarding.name} />
        </>
      );
    case "birthday":
      return <BirthdayStep onboarding={onboarding} />;
    case "topics":
      return <TopicsStep onboarding={onboarding} />;
    case "hskLevel":
      return <LevelStep onboarding={onboarding} />;
    case "createAccount":
      return <CreateAccountStep onboarding={onboarding} />;
  }
});

const Steps = observer(function Steps({ onboarding }: { onboarding: Onboarding }) {
  const { steps, index, isMoving } = onboarding;
  return (
    <Dock>
      <nav className={styles.steps} aria-label="Questions">
        <RoundButton
          big
          kind="flat"
          icon="arrow-left"
          label="Previous question"
          disabled={index === 0}
          onClick={() => void onboarding.back()}
        />
        <PageMarkers label="Question" count={steps.length} current={index} />
        <RoundButton
          big
          kind="filled"
          icon="arrow-right"
          label="Next question"
          busy={isMoving}
          onClick={() => void onboarding.next().then(showFault)}
        />
      </nav>
    </Dock>
  );
});

function finish() {
  journeys().logEvent("tutorial_complete", { completed: 1 });
  journeys().arrive();
}

const ARRIVAL_TIMEOUT = 2_000;

/** A guest who leaves here leaves nothing behind. Whoever has answered before, and is only asked for a picture, goes on. */
async function leave({ account, cloud, settings }: Learner) {
  if (settings.value.onboardingCompleted) return journeys().arrive();
  const leaves = await showConfirmDialog({
    title: "Exit Onboarding?",
    message:
      "It looks like you haven’t completed the onboarding process. Exiting now will discard any progress you’ve made. Would you like to continue with onboarding or exit?",
    proceed: "Yes",
    cancel: "No",
  });
  if (!leaves) return;
  journeys().logEvent("tutorial_complete", { completed: 0 });
  // Nobody waits for a weak line: an account without answers harms no one.
  if (account.isGuest && cloud.online)
    await within(cloud.call("deleteAccount", null), ARRIVAL_TIMEOUT).catch(() => {});
  await journeys().endSession();
}
