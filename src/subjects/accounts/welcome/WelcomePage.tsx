import { useEffect, useState } from "react";
import { Bear, Button, Frame, ProgressButton, type SaveProgress, Wordmark } from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { signUpErrorMessage } from "../signIn/authMessages.ts";
import { askForProviders } from "../signIn/providersHere.ts";
import { sayingWhy, WAITING_FOR_LINE } from "../signIn/sayingWhy.ts";
import styles from "./WelcomePage.module.css";

/** The first screen of somebody who is not signed in: one tap makes a guest account. */
export function Page() {
  const [progress, setProgress] = useState<SaveProgress>("waiting");
  const [failure, setFailure] = useState("");
  const [takesLong, setTakesLong] = useState(false);
  useEffect(askForProviders, []);

  async function startAsGuest() {
    setProgress("thinking");
    setFailure("");
    try {
      await sayingWhy(journeys().startAsGuest(), () => setTakesLong(true));
    } catch (error) {
      setFailure(`${signUpErrorMessage(error)}. Please try again`);
      setProgress("waiting");
    } finally {
      setTakesLong(false);
    }
  }

  return (
    <Frame landscape="top" className={styles.page}>
      <div className={styles.greeting}>
        <Bear pose="sitting" height={180} />
        <h1>
          <Wordmark />
        </h1>
        <p>Personalized, fun and effective language learning</p>
      </div>
      <div className={styles.actions}>
        <p className={`${styles.message} ${failure && styles.failure}`} role="alert">
          {takesLong ? WAITING_FOR_LINE : failure}
        </p>
        <ProgressButton wide progress={progress} onClick={() => void startAsGuest()}>
          Get started
        </ProgressButton>
        <Button
          wide
          kind="quiet"
          disabled={progress !== "waiting"}
          onClick={() => journeys().openEntrance("login")}
        >
          Log in to existing account
        </Button>
      </div>
    </Frame>
  );
}
