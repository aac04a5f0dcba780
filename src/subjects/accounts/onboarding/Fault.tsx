import { observer } from "mobx-react-lite";
import type { Onboarding, OnboardingStep } from "./onboarding.ts";
import styles from "./OnboardingPage.module.css";

export interface OnboardingStepProps {
  onboarding: Onboarding;
}

export const Fault = observer(function Fault({
  onboarding,
  step,
}: OnboardingStepProps & { step: OnboardingStep }) {
  return (
    <p className={styles.fault} role="alert">
      {onboarding.faults[step]}
    </p>
  );
});
