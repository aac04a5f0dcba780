import { useEffect, useState } from "react";
import {
  Bear,
  Button,
  Page as Frame,
  ProgressButton,
  type SaveProgress,
  Wordmark,
} from "../../../controls/index.ts";
import { journeys } from "../../../journeys/journeys.ts";
import { signUpErrorMessage } from "../signIn/authMessages.ts";
import { askForProviders } from "../signIn/providersHere.ts";
import styles from "./WelcomePage.module.css";

/** The first screen of somebody who is not signed in: one tap makes a guest account. */
export function Page() {
  const [progress, setProgress] = useState<SaveProgress>("waiting");
  const [failure, setFailure] = useState("");
  useEffect(askForProviders, []);

  async function startAsGuest() {
    setProgress("thinking");
    setFailure("");
    try {
      await journeys().startAsGuest();
    } catch (error) {
      setFailure(`${signUpErrorMessage(error)}. Please try again`);
      setProgress("waiting");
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
        <p className={styles.failure} role="alert">
          {failure}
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
