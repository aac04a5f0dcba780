import { observer } from "mobx-react-lite";
import { useRef } from "react";
import { dayOf } from "../../../rules/calendar.ts";
import { Button, DateParts, takeFocus } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { dayFrom, partsOf } from "./birthday.ts";
import cake from "./cake.svg";
import { type StepProps, Fault } from "./Fault.tsx";
import styles from "./OnboardingPage.module.css";

export const BirthdayStep = observer(function BirthdayStep({ onboarding }: StepProps) {
  const { surroundings } = useLearner();
  const calendar = useRef<HTMLInputElement>(null);
  return (
    <>
      <img className={styles.drawing} src={cake} alt="" />
      <h1 ref={takeFocus}>What is your date of birth?</h1>
      <DateParts value={onboarding.birthday} onChange={onboarding.typeBirthday} />
      <Fault onboarding={onboarding} step="birthday" />
      <div className={styles.calendar}>
        <Button kind="quiet" icon="calendar-blank" onClick={() => calendar.current?.showPicker()}>
          Select Date
        </Button>
        <input
          ref={calendar}
          type="date"
          tabIndex={-1}
          aria-hidden="true"
          min="1900-01-01"
          max={dayOf(surroundings.now())}
          value={dayFrom(onboarding.birthday, surroundings.now()) ?? ""}
          onChange={(event) => {
            if (event.target.value) onboarding.typeBirthday(partsOf(event.target.value));
          }}
        />
      </div>
      <p className={styles.note}>
        This information allows us to customize content and features that are best suited for your age group,
        especially for our younger users.
      </p>
    </>
  );
});
