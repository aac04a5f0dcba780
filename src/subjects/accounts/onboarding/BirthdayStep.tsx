import { observer } from "mobx-react-lite";
import { DateParts, DayButton, takeFocus } from "../../../controls/index.ts";
import { useLearner } from "../../../learner/learner.ts";
import { dayOf } from "../../../rules/calendar.ts";
import { dayFrom, dateParts } from "./birthday.ts";
import cake from "./cake.svg";
import { type OnboardingStepProps, Fault } from "./Fault.tsx";
import styles from "./OnboardingPage.module.css";

export const BirthdayStep = observer(function BirthdayStep({ onboarding }: OnboardingStepProps) {
  const { surroundings } = useLearner();
  return (
    <>
      <img className={styles.drawing} src={cake} alt="" />
      <h1 ref={takeFocus}>What is your date of birth?</h1>
      <DateParts value={onboarding.birthday} onChange={onboarding.typeBirthday} />
      <Fault onboarding={onboarding} step="birthday" />
      <DayButton
        label="Select Date"
        value={dayFrom(onboarding.birthday, surroundings.now())}
        from="1900-01-01"
        to={dayOf(surroundings.now())}
        onChange={(day) => onboarding.typeBirthday(dateParts(day))}
      />
      <p className={styles.note}>
        This information allows us to customize content and features that are best suited for your age group,
        especially for our younger users.
      </p>
    </>
  );
});
