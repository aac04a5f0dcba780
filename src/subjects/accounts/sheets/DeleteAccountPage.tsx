import { observer } from "mobx-react-lite";
import { useCallback, useState } from "react";
import { DELETION_GRACE } from "../../../cloud/account.ts";
import { CloudError, isOutOfReach } from "../../../cloud/errors.ts";
import { QUERIES } from "../../../cloud/queries.ts";
import {
  Card,
  Frame,
  ProgressButton,
  Row,
  tellWhenFree,
  type SaveProgress,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { useLearner } from "../../../learner/learner.ts";
import { ownFigures } from "../../../learner/progress/ownFigures.ts";
import { useAnswer } from "../../../learner/useAnswer.ts";
import { dayText, momentText } from "../../../rules/calendar.ts";
import { family } from "../../../rules/people/families.ts";
import { DAY } from "../../../rules/time.ts";
import { counted } from "../../../rules/wording.ts";
import styles from "./DeleteAccountPage.module.css";

const TEACHES: readonly string[] = ["teacher", "admin"];
const GRACE = DELETION_GRACE / DAY;

/** "430 words, 51 lessons": more than "all" tells. */
const WhatGoes = observer(function WhatGoes() {
  const { totalWordsStudied: words, totalArticlesCompleted: lessons } = ownFigures(useLearner());
  const parts = [words && counted(words, "word"), lessons && counted(lessons, "lesson")].filter(Boolean);
  return parts.length > 0 ? `You lose ${parts.join(" and ")}` : "All of it goes";
});

const SharedArticles = observer(function SharedArticles() {
  const { own = [] } = useLearner().textLists;
  const areShared = own.some(
    ({ userCount = 0, visibility = [] }) => userCount > 0 || visibility.includes("shared"),
  );
  return (
    areShared && (
      <Row icon="users" title="Articles that you share" note="They end with it, for all who read them." />
    )
  );
});

/** It belongs to whoever began it. */
function FamilyGroup() {
  const { cloud, uid } = useLearner();
  const ownFamily = useCallback(() => cloud.find(QUERIES.ownFamily(uid)), [cloud, uid]);
  const { value = [] } = useAnswer(ownFamily);
  const endsForOthers = value.some(({ data }) => {
    const { administrator, members } = family.fromCloud(data);
    return administrator === uid && members.length > 1;
  });
  return (
    endsForOthers && (
      <Row
        icon="users-three"
        title="Your family group"
        note="Your family group ends with it, for all who are in it."
      />
    )
  );
}

export const Page = observer(function Page() {
  const { cloud, account, clock } = useLearner();
  const [progress, setProgress] = useState<SaveProgress>("waiting");
  const [fault, setFault] = useState("");

  async function deleteAccount() {
    setProgress("thinking");
    // Never kept for later: by then the person may have changed their mind.
    const wasAsked = cloud.online;
    setFault("");
    try {
      if (!wasAsked) throw new CloudError("unavailable");
      await cloud.call("deleteAccount", null);
    } catch (error) {
      // Nobody may believe the account gone while it is still there, nor safe while it is gone.
      const isUnknown = wasAsked && isOutOfReach(error);
      setFault(
        isUnknown
          ? "No answer came, so your account may be deleted already. Please try again"
          : "Your account could not be deleted. Please check your connection and try again",
      );
      setProgress("waiting");
      return;
    }
    setProgress("completed");
    const goneAt = clock.now + DELETION_GRACE;
    await journeys().endSession();
    void tellWhenFree(
      account.isGuest
        ? { title: "Everything is deleted", message: "Nothing is left of what you did here as a guest." }
        : {
            title: "Your account will be deleted",
            message: `You can change your mind until ${momentText(goneAt)}: sign in by then, and everything stays as it is.`,
          },
    );
  }

  return (
    <Frame onBack={() => journeys().goBack()} backIcon="close" className={styles.page}>
      <div className="stack">
        <h1>Delete account</h1>
        <p>Tap the delete account button to delete your Vexilo account.</p>
        <Card rows>
          <Row
            icon="trash"
            title={<WhatGoes />}
            note="This will permanently remove all your learning progress, badges, saved articles and content."
          />
          {TEACHES.includes(account.role) && (
            <Row
              icon="chalkboard-teacher"
              title="Your classes"
              note="Your classes end with it: your students lose their lessons."
            />
          )}
          <SharedArticles />
          <FamilyGroup />
          {account.isGuest ? (
            <Row
              icon="warning"
              title="There is no way back"
              note="You learn as a guest, so everything is deleted at once. This cannot be undone."
            />
          ) : (
            <Row
              icon="arrow-counter-clockwise"
              title={`You can change your mind until ${dayText(clock.now + DELETION_GRACE, "d MMM")}`}
              note={`We provide a ${GRACE} day period where you can cancel the deletion by logging into your account. If you do not log into your account during this period, the account will be deleted after ${GRACE} days. Once completed this cannot be undone.`}
            />
          )}
        </Card>
      </div>
      <div>
        <p className={styles.fault} role="alert">
          {fault}
        </p>
        <ProgressButton
          wide
          className={styles.delete}
          progress={progress}
          onClick={() => void deleteAccount()}
        >
          Delete account
        </ProgressButton>
      </div>
    </Frame>
  );
});
