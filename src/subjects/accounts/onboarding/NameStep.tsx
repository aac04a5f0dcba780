import { observer } from "mobx-react-lite";
import { useEffect, useRef } from "react";
import { Field, takeFocus } from "../../../controls/index.ts";
import { LONGEST_NAME } from "../../../rules/people/profiles.ts";
import type { OnboardingStepProps } from "./Fault.tsx";
import plant from "./plant.svg";
import styles from "./OnboardingPage.module.css";

export const NameStep = observer(function NameStep({ onboarding }: OnboardingStepProps) {
  const anchor = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // There is nothing else to do here, so the keyboard may open at once.
    if (onboarding.name === "") anchor.current?.querySelector("input")?.focus();
  }, [onboarding]);
  return (
    <>
      <img className={styles.drawing} src={plant} alt="" />
      <h1 ref={takeFocus}>What should we call you?</h1>
      <div className={styles.name} ref={anchor}>
        <Field
          label="Your name"
          value={onboarding.name}
          onChange={onboarding.typeName}
          maxLength={LONGEST_NAME}
          autoComplete="given-name"
          autoCapitalize="words"
          error={onboarding.faults.displayName ?? ""}
          onEnter={() => void onboarding.next()}
        />
      </div>
    </>
  );
});
