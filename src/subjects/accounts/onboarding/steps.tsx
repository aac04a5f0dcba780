import { observer } from "mobx-react-lite";
import { useEffect, useRef } from "react";
import { dayOf } from "../../../content/calendar.ts";
import { LONGEST_NAME } from "../../../content/profiles.ts";
import {
  Bear,
  Button,
  Chip,
  DateParts,
  Field,
  LevelFlag,
  LevelTheme,
  Scene,
  takeFocus,
  topicIcon,
} from "../../../controls/index.ts";
import { useLearner } from "../../../data/learner.ts";
import { dayFrom, partsOf } from "./birthday.ts";
import { TOPICS_TO_ASK, type Onboarding, type OnboardingStep } from "./onboarding.ts";
import cake from "./cake.svg";
import plant from "./plant.svg";
import styles from "./OnboardingPage.module.css";

interface StepProps {
  onboarding: Onboarding;
}

const Fault = observer(function Fault({ onboarding, step }: StepProps & { step: OnboardingStep }) {
  return (
    <p className={styles.fault} role="alert">
      {onboarding.faults[step]}
    </p>
  );
});

export const WelcomeStep = () => (
  <>
    <Bear pose="waving" height={220} />
    <h1 ref={takeFocus}>Welcome!</h1>
    <p className={styles.note}>
      We will set up your profile and ask you a few questions to help us personalize your learning experience.
      Let’s get started!
    </p>
  </>
);

export const NameStep = observer(function NameStep({ onboarding }: StepProps) {
  const place = useRef<HTMLDivElement>(null);
  useEffect(() => {
    // There is nothing else to do here, so the keyboard may open at once.
    if (onboarding.name === "") place.current?.querySelector("input")?.focus();
  }, [onboarding]);
  return (
    <>
      <img className={styles.drawing} src={plant} alt="" />
      <h1 ref={takeFocus}>What should we call you?</h1>
      <div className={styles.name} ref={place}>
        <Field
          label="Your name"
          value={onboarding.name}
          onChange={onboarding.typeName}
          maxLength={LONGEST_NAME}
          autoComplete="given-name"
          onEnter={() => void onboarding.next()}
        />
      </div>
      <Fault onboarding={onboarding} step="displayName" />
    </>
  );
});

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

export const TopicsStep = observer(function TopicsStep({ onboarding }: StepProps) {
  return (
    <>
      <h1 ref={takeFocus}>Select topics you are interested in</h1>
      <div className={styles.topics}>
        {TOPICS_TO_ASK.map((topic, index) => (
          <LevelTheme key={topic} level={(index % 7) + 1}>
            <Chip
              icon={topicIcon(topic)}
              kind={onboarding.topics.includes(topic) ? "on" : "rest"}
              onClick={() => onboarding.toggleTopic(topic)}
            >
              {topic}
            </Chip>
          </LevelTheme>
        ))}
      </div>
      <Fault onboarding={onboarding} step="topics" />
    </>
  );
});

const GROUPS = [
  { name: "Beginner", levels: [1, 2, 3] },
  { name: "Intermediate", levels: [4, 5, 6] },
  { name: "Advanced", levels: [7] },
] as const;

export const LevelStep = observer(function LevelStep({ onboarding }: StepProps) {
  return (
    <>
      <h1 ref={takeFocus}>Choose your Chinese level</h1>
      <div className={styles.levels}>
        {GROUPS.map(({ name, levels }) => (
          <fieldset key={name} className={styles.group}>
            <legend>{name}</legend>
            {levels.map((level) => (
              <LevelTheme key={level} level={level}>
                <button
                  type="button"
                  className={styles.level}
                  aria-pressed={onboarding.hskLevel === level}
                  onClick={() => onboarding.chooseLevel(level)}
                >
                  <Scene className={styles.scene} />
                  <LevelFlag />
                </button>
              </LevelTheme>
            ))}
          </fieldset>
        ))}
      </div>
      <Fault onboarding={onboarding} step="hskLevel" />
      <p className={styles.note}>
        Please choose your Chinese level from the options above. We use the HSK 3.0 (Hanyu Shuiping Kaoshi)
        system with levels from 1 to 9
      </p>
    </>
  );
});
