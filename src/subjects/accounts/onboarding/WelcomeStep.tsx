import { Bear, takeFocus } from "../../../controls/index.ts";
import styles from "./OnboardingPage.module.css";

export const WelcomeStep = () => (
  <>
    <Bear pose="waving" height={220} className={styles.greeter} />
    <h1 ref={takeFocus}>Welcome!</h1>
    <p className={styles.note}>
      We will set up your profile and ask you a few questions to help us personalize your learning experience.
      Let’s get started!
    </p>
  </>
);
